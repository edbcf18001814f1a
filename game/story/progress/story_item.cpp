#include "game/story/progress/story_item.h"

#include "engine/graphics/pictures.h"
#include "engine/motion/tween.h"
#include "framework/core/extension_helper.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(FragmentItem)
COMPONENT(StoryItem)

namespace {
constexpr float SparkleTime = 3;
}

void FragmentItem::Init() {
    GetNode().Get<Image>()->SetNativeSize();
}

void FragmentItem::SetActive(bool active, bool anim) {
    GetNode().SetActive(active);
    appearEffect->SetActive(active && anim);
    if (!active || !anim) return;
    CommHelper::PlayAudio(ResPath::LightShine);
    CanvasGroup().alpha = 0;
    Tweens::Fade(RectT(), 1, 0.25f);
    RectT().SetLocalScale(0.4f);
    Tweens::Scale(RectT(), 1, 0.7f).SetEase(Ease::OutBack, 2);
    Tweens::Call(RectT(), SparkleTime, [effect = appearEffect] { effect->SetActive(false); });
}

void StoryItem::UnlockFraments(const std::vector<int>& fragmentIds) {
    for (FragmentItem* piece : fragments->GetAllInChildren<FragmentItem>())
        piece->SetActive(std::ranges::find(fragmentIds, ExtensionHelper::ToInt(piece->GetNode().name)) !=
                             fragmentIds.end(),
                         false);
}

void StoryItem::UnlockFrament(int fragmentId) {
    if (const Node* piece = fragments->Find(std::to_string(fragmentId)))
        piece->Get<FragmentItem>()->SetActive(true, true);
}

void StoryItem::SetGameMode(bool flag) {
    if (flag) gameBkg->SetSprite(CommSprite::GetGameBkg());
    gameBkg->GetNode().SetActive(flag);
}

void StoryItem::Release() {
    Pictures::Release(img->GetSprite());
}

}  // namespace Game
