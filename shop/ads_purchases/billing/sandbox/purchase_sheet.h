#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/yq_button.h"

namespace Pellam::IAP {

// Where the sandbox asks whether the player pays, and with what the store shall answer.
class PurchaseSheet final : public UIBaseBehaviour {
public:
    static constexpr auto Refused = "6";

    // The answer is an error code; an empty one means that he pays.
    void Open(const std::string& sku, std::function<void(const std::string& errorCode)> answered);

protected:
    void OnFrame() override;

private:
    void Answer(const std::string& errorCode);

    Handle<YQButton> buyButton, cancelButton, failButton;
    Handle<YQText> nameText, priceText;
    Handle<Image> picture;
    Handle<Node> paper;
    std::function<void(const std::string&)> answered;
    TEMPLATE_FIELDS(PurchaseSheet, UIBaseBehaviour, buyButton, cancelButton, failButton, nameText, priceText,
                    picture, paper)
};

}  // namespace Pellam::IAP
