#pragma once

#include "framework/core/behaviour/source_item.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// A player's picture that can be touched: one of many to choose from, or the player's own.
class InnerHeadImageItemUI final : public YQButton {
public:
    std::string ImageName;
    bool HasSelected = false;

    void Initial(const SourceItem<const Sprite*>& sprite,
                 std::function<void(InnerHeadImageItemUI&)> onClick = nullptr);
    void Renew(const SourceItem<const Sprite*>& sprite);
    void SeStatus(bool isSelected);

protected:
    void Init() override;

private:
    bool registerEvent = false;  // follows the player's profile
    Handle<Image> headImage;
    OptionalHandle<Node> selectedBackground;
    TEMPLATE_FIELDS(InnerHeadImageItemUI, YQButton, registerEvent, headImage, selectedBackground)
};

}  // namespace Game
