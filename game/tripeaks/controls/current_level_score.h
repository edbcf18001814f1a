#pragma once

#include "engine/motion/tween.h"
#include "engine/widgets/particles.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/yq_text.h"
#include "game/common.h"

namespace Game {

// A score that counts up while pictures of what was earned fly to it.
class CurrentLevelScore final : public UIBaseBehaviour {
public:
    void Initialize();  // once, where the counter stands
    void Reset();
    // With `animNum` the number rolls up.
    void AddScore(int score, bool animNum, bool playAudio);
    int Score() const { return _Score; }

    // A picture jumps up and flies from one place to the score, which it raises when it lands. The gain is
    // told at the other place. After a level the pictures drop first, and may wait until few are under way.
    Routine ScoreImageAnim(Vec3 imageBegin, Vec3 numBegin, int score, bool levelCompleteFlag = false,
                           bool waitComboAnim = false);

    void SetActive(bool isActive) { GetNode().SetActive(isActive); }
    void SetMask(bool showMask);  // under or over the dark layer
    Node& ScoreImageTran() const { return *scoreImage; }

private:
    void TellGain(Node& label, int score);
    void Land(int score);

    Handle<YQText> scoreText;
    Handle<Node> scoreImage, poolContainer;
    Handle<Particles> addScorePtcl;
    Prefab imageTemplate, labelTemplate, trailTemplate;
    std::optional<ObjPool> scoreImagePool, addScoreNumPool, scoreTrailPtclPool;
    Handle<Node> latestLabel;
    int _Score = 0, flights = 0;
    Tween pulse;
    TEMPLATE_FIELDS(CurrentLevelScore, UIBaseBehaviour, scoreText, scoreImage, poolContainer, addScorePtcl,
                    imageTemplate, labelTemplate, trailTemplate)
};

}  // namespace Game
