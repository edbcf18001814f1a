#pragma once

#include <optional>

#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// The player's stars. A touch makes a card of them that can be shared.
class ScoreButton final : public YQButton {
public:
    void SetActive(bool show, bool showAnim) override;
    void RenewScoreToUI();
    // So many of them fly in from there, and are counted as they land.
    Routine ScoreImageAnim(const Node* from, int score);

protected:
    void Init() override;

private:
    void FlyStar(Vec3 from, float delay);
    Routine PlayAnim(int addScore, float seconds);

    Handle<YQText> scoreText;
    OptionalHandle<Node> scoreImage;
    Prefab scoreImageTemplate;  // only where they fly
    std::optional<ObjPool> scoreImagePool;
    TEMPLATE_FIELDS(ScoreButton, YQButton, scoreText, scoreImage, scoreImageTemplate)
};

}  // namespace Game
