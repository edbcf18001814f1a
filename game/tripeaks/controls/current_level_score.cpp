/*
 * Keeps the level's score and sends pictures flying to it. Initialize makes the three pools, which
 * Reset and ScoreImageAnim need. ScoreImageAnim is a routine that tells the gain on a label, lets
 * a picture and its trail fly to the counter and then calls Land, which adds the score. `flights`
 * counts these routines from their start to their landing, so that one of them can wait for the
 * others.
 */
#include "game/tripeaks/controls/current_level_score.h"

#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(CurrentLevelScore)

namespace {
constexpr float CountTime = 0.3f, SoundInterval = 0.1f;
constexpr int MostSounds = 4;
constexpr float Flight = 0.5f, Jump = 200;
constexpr int OverMask = -2, UnderMask = -4;
}  // namespace

void CurrentLevelScore::Initialize() {
    if (scoreImagePool) return;
    scoreImagePool.emplace(imageTemplate, 2, &*poolContainer);
    addScoreNumPool.emplace(labelTemplate, 1, &*poolContainer);
    scoreTrailPtclPool.emplace(trailTemplate, 1, &*poolContainer);
}

void CurrentLevelScore::Reset() {
    _Score = flights = 0;
    scoreText->SetText("0");
    latestLabel = nullptr;
    for (auto* pool : {&scoreImagePool, &addScoreNumPool, &scoreTrailPtclPool}) (*pool)->BackToPool();
}

void CurrentLevelScore::AddScore(int score, bool animNum, bool playAudio) {
    // With 120 held and 30 added, `from` is 120 and the score is 150 at once, so Score() is ahead
    // of the number that still rolls.
    const int from = std::exchange(_Score, _Score + score);
    if (!animNum) {
        if (playAudio) CommHelper::PlayAudio(ResPath::AddScoreAudio);
        return scoreText->SetText(LocalizedNumber(_Score));
    }
    // A hidden counter, or a gain of nothing, gets its text at once, without roll or sound.
    if (!GetNode().Active() || score <= 0) return scoreText->SetText(LocalizedNumber(_Score));
    // The count follows the score up to four: a gain of 2 asks for two sounds, a gain of 50 for
    // four.
    CommHelper::LoopPlayAudio(ResPath::AddScoreAudio, SoundInterval, std::min(score, MostSounds),
                              SoundInterval);
    StartCoroutine(ExtensionMethod::DisplayToolNumAnim(scoreText, from, _Score, 0, CountTime), true);
}

Routine CurrentLevelScore::ScoreImageAnim(Vec3 imageBegin, Vec3 numBegin, int score, bool levelCompleteFlag,
                                          bool waitComboAnim) {
    ++flights;
    if (flights > 1 && latestLabel) ObjPool::BackToPool(*latestLabel);
    const Handle<Node> label = addScoreNumPool->GetObject(GetNode());
    latestLabel = label;
    label->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    if (!GetNode().ActiveSelf()) {
        CanvasGroup().alpha = 0;
        SetActive(true);
        Tweens::Fade(GetNode(), 1, 0.3f);
    }
    // A gain of one point starts at once; others wait as long as a hidden counter takes to fade
    // in.
    if (score != 1) co_await Seconds(0.3f);

    const Handle<Node> picture = scoreImagePool->GetObject(GetNode());
    const Handle<Node> trail = scoreTrailPtclPool->GetObject(GetNode());
    trail->SetActive(false);
    picture->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    picture->SetLocalScale(1);
    picture->SetWorldPosition(imageBegin);
    trail->SetWorldPosition(imageBegin);
    label->SetWorldPosition(levelCompleteFlag ? imageBegin : numBegin);
    if (levelCompleteFlag) {
        // Picture and label start from the same point here, so they are moved 80 to either side
        // and don't cover each other.
        for (Node* part : {&*picture, &*trail})
            part->SetLocalPosition(part->LocalPosition() + Vec3{-80, -100, 0});
        label->SetLocalPosition(label->LocalPosition() + Vec3{80, -100, 0});
        // This flight counts itself, so the wait ends when no other is under way.
        const auto fewFly = [this] { return flights < 2; };
        if (waitComboAnim) co_await Until(fewFly);
    }
    Tweens::Scale(*picture, 2, 0.5f);
    Tweens::Fade(*picture, 1, 0.5f);
    TellGain(*label, score);
    co_await Seconds(0.5f);

    trail->SetActive(true);
    // The negative height of -400 bends the path downwards first; otherwise it rises by 200.
    const float height = levelCompleteFlag ? -2 * Jump : Jump;
    for (Node* part : {&*picture, &*trail})
        Tweens::JumpWorld(*part, scoreImage->WorldPosition(), height, 1, Flight);
    // 0.2 of delay and 0.3 of scaling fill the flight of 0.5, so the picture lands at its normal
    // size.
    Tweens::Scale(*picture, 1, 0.3f).SetDelay(0.2f);
    co_await Seconds(Flight);
    ObjPool::BackToPool(*trail);
    ObjPool::BackToPool(*picture);
    Land(score);
}

void CurrentLevelScore::TellGain(Node& label, int score) {
    label.Get<YQText>()->SetText(Fmt("+{0}", score));
    label.SetLocalScale(0);
    Tweens::Scale(label, 1, 0.5f);
    // The label is gone after 0.8 seconds, before the picture lands 1 second after this call, and
    // takes itself back to the pool.
    Tweens::Sequence(label)
        .Append(Tweens::Fade(label, 1, 0.5f))
        .Append(Tweens::Fade(label, 0, 0.3f))
        .OnComplete([&label] { ObjPool::BackToPool(label); });
}

void CurrentLevelScore::Land(int score) {
    // Reset may have set the count to 0 while this flight was in the air, so it is kept from going
    // below.
    flights = std::max(0, flights - 1);
    AddScore(score, false, true);
    addScorePtcl->Play();
    // A landing during a pulse adds its score but no second pulse, so two of them never pull at
    // the scale together.
    if (pulse.Running()) return;
    pulse = Tweens::Sequence(GetNode())
                .Append(Tweens::Scale(GetNode(), 1.1f, 0.1f))
                .Append(Tweens::Scale(GetNode(), 1, 0.1f));
}

void CurrentLevelScore::SetMask(bool showMask) {
    // A counter that isn't active keeps the order it had.
    if (GetNode().Active()) GetNode().sortOrder = showMask ? UnderMask : OverMask;
}

}  // namespace Game
