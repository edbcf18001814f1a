#pragma once

namespace Cloud {
class LocalService;
}

// Brings up what the game talks to, before anything asks for an address. The setting "services" says what
// that is: "local" for a service of the game's own, "hosted" for the addresses in the settings, "off" for
// none.
void StartServices();
// After the last request.
void StopServices();

// Null unless the game has brought its own.
Cloud::LocalService* OwnService();
