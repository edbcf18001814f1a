/*
 * Keeps the home screen's story button in step with the player's progress and stars. Whenever it
 * is renewed it reads the story manager afresh, choosing between its normal and completed look and
 * setting bar, badge and gift box. A click queues the story's page. When the next piece can be
 * paid for, the button may also take a turn at pointing to itself.
 */
#include "game/story/progress/story_button.h"

#include "engine/graphics/pictures.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/story/progress/story_manager.h"

namespace Game {

COMPONENT(StoryButton)

namespace {
constexpr auto _StaticAnimName = "baoxiang_static", _TipAnimName = "baoxiang_Tips";
constexpr auto Reminder = "StoryReminder";
constexpr int ForgottenStars = 3;

// Saves stars, and may not know what for.
bool HasForgotten(const UserInfo& user) {
    // The reminder needs three saved stars, no `DoStoryTask` guide so far, and no earlier
    // reminder.
    return user.Score() >= ForgottenStars && !user.HasGuid(GuideType::DoStoryTask) &&
           user.GetTimes(Reminder) == 0;
}
}  // namespace

void StoryButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Enqueue(PageId::StoryMainPopup); });
}

// Points at itself when the first stars can be spent, and once more when nobody has come.
bool StoryButton::Offer() {
    UserInfo& user = UserInfo::Instance();
    const int cost = StoryManager::Instance().GetCurrentFragmentTaskCost();
    // The cost is -1 when no piece is left, so a finished chapter gets no hint either.
    if (cost < 1 || user.Score() < cost) return false;
    const GuidParameters guide{.GuideType = GuideType::ClickStoryButton,
                               .GuideTarget = RectT(),
                               .FingerFade = true,
                               .ExtraX = 28,  // with its badge
                               .ExtraY = 28};
    if (ExtensionMethod::Guide(guide, true)) return true;
    if (!HasForgotten(user)) return false;
    // Counted before it is shown, so `HasForgotten` turns false and the reminder isn't repeated.
    user.AddTimes(Reminder, 1);
    PopupManager::Instance().Enqueue(PageId::GuidPopup, guide);
    return true;
}

void StoryButton::SetActive(bool show, bool playAnim) {
    const StoryManager& story = StoryManager::Instance();
    normalContainer->SetActive(!story.AllCompleted);
    completedContainer->SetActive(story.AllCompleted);
    UpdateText();
    YQButton::SetActive(show, playAnim);
    // One number drives both badge and box, so the box waves exactly when the badge counts at
    // least one piece.
    const int pieces = story.CountAffordable();
    affordable->Show(pieces);
    PrepareTasks();
    giftBoxSklGraphy->Play(pieces > 0 ? _TipAnimName : _StaticAnimName, FigureMode::Loop);
}

// The page behind it shows all pieces of the chapter at once.
void StoryButton::PrepareTasks() {
    const StoryManager& story = StoryManager::Instance();
    const IllustrationEntity* illustration = story.CurrentIllustration();
    // With the whole story complete there are no pieces left to buy, so no icons are loaded ahead.
    if (!illustration || story.AllCompleted) return;
    for (const IllustrationFragmentEntity& piece : illustration->Fragments)
        Pictures::Prepare(story.GetIllustrationFragmentIcon(piece));
}

void StoryButton::UpdateText() {
    const StoryManager& story = StoryManager::Instance();
    const IllustrationEntity* illustration = story.CurrentIllustration();
    Text()->SetText(
        LocalizedText(Fmt("txt_story_name_{0}", illustration ? illustration->IllustrationId : 1)));
    // The last piece comes after the last box.
    const int total = CountForAllBoxes(story.CurrentBoxes());
    // Pieces beyond the last box don't lengthen the bar: with a total of 10, an eleventh piece
    // still shows 10 of 10.
    const int pieces = std::min(story.GetCurrentIllurationUnlockFragmentCount(), total);
    progressbar->SetValue(pieces, total);
    // The bar is full, but a piece is still for sale, so words replace the numbers.
    if (pieces == total && story.NextFragment()) progressbar->SetText(LocalizedText("txtLastPiece"));
}

}  // namespace Game
