#pragma once

#include <functional>

#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "framework/core/behaviour/singleton_component.h"

namespace Pellam {

// The one loading mask: lies over whoever waits for something until it is hidden or asked for elsewhere.
class LoadingMaskLayer final : public SingletonComponent<LoadingMaskLayer> {
public:
    // Over `destionRect`; without one, where its template has put it.
    void Show(Node* destionRect = nullptr, bool showMask = true,
              std::function<void()> onClosedCallback = nullptr, bool reverseColor = false,
              bool needFitNotch = true);
    void Hide();

protected:
    void Init() override;

private:
    Handle<Text> loadingText;
    Handle<Image> loadingImage;
    Handle<Node> defaultParent;
    std::function<void()> _OnClosedCallback;
    TEMPLATE_FIELDS(LoadingMaskLayer, BaseBehaviour, loadingText, loadingImage)
};

}  // namespace Pellam
