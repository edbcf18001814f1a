/*
 * A component that Set drives alone: it switches its own node on or off and fills an icon and two
 * texts from the label.
 */
#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/yq_text.h"
#include "game/common.h"
#include "game/data/records/product_records.h"

namespace Game {

// The ribbon on a store card.
class IapLabelUI final : public UIBaseBehaviour {
public:
    void Set(IAP::IapLabel label);

private:
    Handle<Image> icon;
    Handle<YQText> text1, text2;
    TEMPLATE_FIELDS(IapLabelUI, UIBaseBehaviour, icon, text1, text2)
};

}  // namespace Game
