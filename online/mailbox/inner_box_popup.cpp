/*
 * Slides in a page that lists the waiting letters and starts the payment when a letter's button is
 * pressed. Opening runs a routine that waits until the manager has started and then makes a row
 * for each entry in its Context.Rewards. A press strikes the letter off in the manager, puts the
 * reward page in the popup queue and closes the mailbox, which is queued again afterwards while
 * letters remain. Closing and collecting share isLeaving, so the first of them in an opening wins.
 */
#include "online/mailbox/inner_box_popup.h"

#include "engine/motion/tween.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/widgets/loading_mask_layer.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

COMPONENT(InnerBoxItem)
COMPONENT(InnerBoxPopup)
COMPONENT(InnerBoxIconControl)

namespace {

constexpr float Outside = -1000, SlideSeconds = 0.3f;
constexpr int FirstLevelWithMail = 7;

SystemMessageManager& Mailbox() {
    return SystemMessageManager::Instance();
}

struct Words {
    std::string title, text;
};

// Letters arrive in English, and are read in the player's language as far as the game knows them.
Words InPlayersLanguage(const SystemMessageEntity& letter) {
    // Keyed by the exact English title. The manager's own gifts use some of these titles, so a
    // title changed there must be changed here too. The values are keys of texts, not texts.
    static const std::map<std::string, Words> known{
        {"A letter for you", {"txtLetterWeekly", "txtLetterWeeklyText"}},
        {"Welcome back", {"txtLetterWelcomeBack", "txtLetterWelcomeBackText"}},
        {"NEW USER GIFT", {"txtLetterNewUser", "txtLetterNewUserText"}},
        {"PURCHASE GIFT", {"txtLetterPurchase", "txtLetterPurchaseText"}},
        {"COMMON GIFT", {"txtLetterCommon", "txtLetterCommonText"}},
        {"RANK GIFT", {"txtLetterRank", "txtLetterRankText"}}};
    const auto found = known.find(letter.Title);
    if (found == known.end()) return {letter.Title, letter.Describe};
    // The first gift has the title "NEW USER GIFT" like later ones for newcomers, so only its id
    // can tell it apart. It gets another text under the same title.
    const bool isFirst = letter.Id == SystemMessageManager::FirstGift;
    const std::string text = isFirst ? "txtLetterFirstText" : found->second.text;
    return {LocalizedText(found->second.title), LocalizedText(text, ConfigHelper::AppName)};
}

}  // namespace

// ---- a letter

void InnerBoxItem::Initial(const SystemMessageEntity& entity, std::function<void()> collect) {
    Data = entity;
    const Words words = InPlayersLanguage(Data);
    title->SetText(words.title);
    describe->SetText(words.text);
    rewardIcon->SetSprite(RewardPicture(Data.RewardType));
    rewardNumber->SetText(RewardNumber(Data.RewardType, Data.RewardQuantity));
    // Rows come from a pool and may have served another letter: a listener left over would collect
    // that one as well, and the last press left the button disabled.
    clamButton->RemoveAllListeners();
    clamButton->SetInteractable(true);
    clamButton->AddListener([this, collect = std::move(collect)] {
        clamButton->SetInteractable(false);
        collect();
    });
}

// ---- the mailbox

std::string InnerBoxPopup::Id() const {
    return PageId::SystemMessagePopup;
}

void InnerBoxPopup::BeforeFirstOpen() {
    itemPool.emplace(itemPrefab, 1, &ObjPool::CreatePoolContainer(scrollRect->GetNode(), Id() + "Pool"));
    maskButton->AddListener([this] { CloseButtonClick(); });
}

void InnerBoxPopup::BeforeOpen() {
    // The page object is used again, and a flag left set would block both ways out. SlideOut also
    // reads it after its tween, so a slide still pending from before does not close the reopened
    // page.
    isLeaving = false;
    Tweens::Kill(*animContainer);
    animContainer->SetAnchoredPosition({Outside, animContainer->AnchoredPosition().y});
    Tweens::MoveAnchoredX(*animContainer, 0, SlideSeconds);
    // An earlier Display must not go on filling the same list beside the new one.
    display.Stop();
    display = StartCoroutine(Display(), true);
}

void InnerBoxPopup::BeforeClose() {
    // A stopped Display never reaches its own Hide, so the mask has to be taken away here.
    display.Stop();
    LoadingMaskLayer::Instance()->Hide();
}

void InnerBoxPopup::CloseButtonClick() {
    if (!std::exchange(isLeaving, true)) StartCoroutine(SlideOut(), true);
}

Routine InnerBoxPopup::SlideOut() {
    co_await Tweens::MoveAnchoredX(*animContainer, Outside, SlideSeconds);
    if (isLeaving) Close(true);
}

Routine InnerBoxPopup::Display() {
    scrollRect->GetNode().SetActive(false);
    blankContiner->SetActive(false);
    itemPool->BackToPool();
    if (!Mailbox().HasStart) LoadingMaskLayer::Instance()->Show(&*maskContainer);
    while (!Mailbox().HasStart) co_await Seconds(1);
    LoadingMaskLayer::Instance()->Hide();
    for (const SystemMessageEntity& letter : Mailbox().Context.Rewards)
        itemPool->GetObject<InnerBoxItem>(*scrollRect->content).Initial(letter, [this, letter] {
            Collect(letter);
        });
    // Asked only after the wait, since the number is 0 until the manager has started.
    const bool isEmpty = Mailbox().NumberOfRewards() == 0;
    blankContiner->SetActive(isEmpty);
    scrollRect->GetNode().SetActive(!isEmpty);
}

// Comes back for the next one, when the reward has landed.
void InnerBoxPopup::Collect(const SystemMessageEntity& letter) {
    if (std::exchange(isLeaving, true)) return;
    Log::Info(_LogTag(), "领取系统奖励[{0}({1})],内容:{2}个{3}", letter.Title, letter.Id,
              letter.RewardQuantity, letter.RewardType);
    const auto reward =
        std::make_shared<CollectRewardContext>("InBox", letter.RewardType, letter.RewardQuantity, "系统奖励");
    // Holds a copy of the id rather than the page, which is closed by the time this runs.
    reward->AfterCollect = [id = Id()] {
        if (Mailbox().NumberOfRewards() > 0) PopupManager::Instance().Enqueue(id);
    };
    // Struck off before AfterCollect counts: of two letters one is left and the mailbox comes
    // back, of one none is left and it stays shut.
    Mailbox().CollectReward(letter);
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, reward);
    Close(false);
}

// ---- the way to it

void InnerBoxIconControl::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Insert(PageId::SystemMessagePopup); });
    // Raised again when cloud letters arrive after the first start, so the badge catches up with
    // them.
    Mailbox().InitialCompleted += [this] { Renew(); };
}

void InnerBoxIconControl::Renew() {
    const int waiting = Mailbox().NumberOfRewards();
    GetNode().SetActive(waiting > 0 && UserInfo::Instance().Level() >= FirstLevelWithMail);
    numerContainer->Show(waiting);
}

}  // namespace Game
