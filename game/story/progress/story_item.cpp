/*
 * Shows a chapter's picture as far as its pieces are unlocked. Pieces known from the saved
 * progress appear silently, while a newly won one fades in, grows and sparkles. During a level the
 * game's table is faded in over the picture and faded out again afterwards.
 */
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
    // Switched off as well as on, because pieces unlocked silently mustn't sparkle.
    appearEffect->SetActive(active && anim);
    if (!active || !anim) return;
    CommHelper::PlayAudio(ResPath::LightShine);
    CanvasGroup().alpha = 0;
    Tweens::Fade(RectT(), 1, 0.25f);
    RectT().SetLocalScale(0.4f);
    Tweens::Scale(RectT(), 1, 0.7f).SetEase(Ease::OutBack, 2);
    // The sparkle outlasts the growing, which takes 0.7 seconds, and is then switched off.
    Tweens::Call(RectT(), SparkleTime, [effect = appearEffect] { effect->SetActive(false); });
}

void StoryItem::UnlockFraments(const std::vector<int>& fragmentIds) {
    // Also hides the pieces that aren't in the list, so the picture matches it exactly.
    for (FragmentItem* piece : fragments->GetAllInChildren<FragmentItem>())
        piece->SetActive(std::ranges::find(fragmentIds, ExtensionHelper::ToInt(piece->GetNode().name)) !=
                             fragmentIds.end(),
                         false);
}

void StoryItem::UnlockFrament(int fragmentId) {
    if (const Node* piece = fragments->Find(std::to_string(fragmentId)))
        piece->Get<FragmentItem>()->SetActive(true, true);
}

// A won level is celebrated on its own table, though the next one may lie on another.
void StoryItem::SetGameMode(bool flag) {
    constexpr float fade = 0.25f;
    // Asking for the present mode again changes nothing and doesn't restart the fade.
    if (std::exchange(isGame, flag) == flag) return;
    Node& table = gameBkg->GetNode();
    Tweens::Kill(table);
    if (flag) gameBkg->SetSprite(CommSprite::GetGameBkg());
    // Only a hidden table starts transparent. One caught while fading out goes on from its present
    // alpha, without a jump.
    if (!table.ActiveSelf()) gameBkg->SetColor({1, 1, 1, 0});
    table.SetActive(true);
    Tween fading = Tweens::FadeGraphic(table, flag ? 1 : 0, fade);
    if (!flag) fading.OnComplete([&table] { table.SetActive(false); });
}

void StoryItem::Release() {
    Pictures::Release(img->GetSprite());
}

}  // namespace Game
