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
    void SetScore(int score);

    // Before the first flight.
    void Initialize();
    // Stars fly in from a place on the screen; with the first, the count goes up.
    Routine ScoreImageAnim(Vec3 scoreImageBegin, int score, std::function<void()> afterAnimCompleted);

protected:
    void Init() override;

private:
    void Fly(Vec3 from, std::function<void()> landed);
    void AddScore(int addScore, std::function<void()> afterAnimCompleted, float interval, int num);
    Routine PlayAnim(int addScore, std::function<void()> afterAnimCompleted, float interval, int num);

    Handle<YQText> scoreText;
    Handle<Node> scoreImage;
    Prefab imageTemplate, trailTemplate;
    std::optional<ObjPool> scoreImagePool, scoreTrailPtclPool;
    TEMPLATE_FIELDS(ScoreButton, YQButton, scoreText, scoreImage, imageTemplate, trailTemplate)
};

}  // namespace Game
