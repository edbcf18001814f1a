#pragma once

namespace Pellam {

class ExternalBridge;

// Plays the makers' phone library on the desktop.
void ProvideDesktopLibrary(ExternalBridge& bridge);

}  // namespace Pellam
