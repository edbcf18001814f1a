#include "online/cloud/social/score_button.h"

#include "engine/motion/tween.h"
#include "framework/core/extension_helper.h"
#include "framework/ui/anim_helper.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(ScoreButton)

namespace {

constexpr int _MaxAnimCnt = 10;  // stars in the air, and sounds while they are counted
constexpr float Flight = 0.5f, BetweenStars = 0.1f;

}  // namespace

void ScoreButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Insert(PageId::SharePopup); });
}

void ScoreButton::SetActive(bool show, bool showAnim) {
    if (!show || !showAnim) return GetNode().SetActive(show);
    RenewScoreToUI();
    AnimHelper::AnimShowByZoom(GetNode());
}

void ScoreButton::RenewScoreToUI() {
    SetScore(UserInfo::Instance().Score());
}

void ScoreButton::SetScore(int score) {
    scoreText->SetText(std::to_string(score));
}

// ---- stars that fly in

void ScoreButton::Initialize() {
    if (scoreImagePool) return;
    Node& idle = ObjPool::CreatePoolContainer(GetNode());
    scoreImagePool.emplace(imageTemplate, 1, &idle);
    scoreTrailPtclPool.emplace(trailTemplate, 1, &idle);
}

Routine ScoreButton::ScoreImageAnim(Vec3 scoreImageBegin, int score,
                                    std::function<void()> afterAnimCompleted) {
    co_await NextFrame();
    scoreImagePool->BackToPool();
    scoreTrailPtclPool->BackToPool();
    const int num = std::min(_MaxAnimCnt, score);
    const std::function<void()> count = [this, score, afterAnimCompleted, num] {
        AddScore(score, afterAnimCompleted, BetweenStars, num);
    };
    for (int i = 0; i < num; ++i) {
        Fly(scoreImageBegin, i == 0 ? count : nullptr);
        co_await Seconds(BetweenStars);
    }
}

void ScoreButton::Fly(Vec3 from, std::function<void()> landed) {
    const Vec3 to = scoreImage->WorldPosition();
    for (ObjPool* pool : {&*scoreTrailPtclPool, &*scoreImagePool}) {
        Node& part = pool->GetObject(GetNode());
        part.SetWorldPosition(from);
        Tweens::JumpWorld(part, to, std::abs(from.y - to.y) * 3 / 5, 1, Flight).OnComplete([&part] {
            ObjPool::BackToPool(part);
        });
    }
    if (landed) Tweens::Call(GetNode(), Flight, std::move(landed));
}

void ScoreButton::AddScore(int addScore, std::function<void()> afterAnimCompleted, float interval, int num) {
    CommHelper::LoopPlayAudio(ResPath::AddScoreAudio, 0.1f, std::min(addScore, _MaxAnimCnt), 0.1f);
    StartCoroutine(PlayAnim(addScore, std::move(afterAnimCompleted), interval, num));
}

Routine ScoreButton::PlayAnim(int addScore, std::function<void()> afterAnimCompleted, float interval,
                              int num) {
    Node& node = GetNode();
    const int begin = ExtensionHelper::ToInt(scoreText->Text());
    node.SetLocalScale({1.05f, 0.95f, 1});
    Tween wobble = Tweens::Scale(node, Vec3{0.95f, 1.05f, 1}, interval)
                       .SetEase(Ease::InOutQuad)
                       .SetLoops(-1, Tween::LoopKind::ThereAndBack);
    const auto first = [] { return 1.f; };
    const auto show = [this, begin](float counted) { SetScore(begin + static_cast<int>(counted)); };
    co_await Tweens::Float(node, first, show, static_cast<float>(addScore),
                           interval * static_cast<float>(num))
        .SetEase(Ease::Linear);
    CommHelper::PlayAudio(ResPath::AddScoreAudio);
    wobble.Kill();
    co_await Tweens::Scale(node, 1.2f, 0.1f).SetDelay(0.2f);
    Tweens::Scale(node, 1, 0.1f);
    CommHelper::PlayAudio(ResPath::CompletedNewLevelAudio);
    if (afterAnimCompleted) afterAnimCompleted();
}

}  // namespace Game
