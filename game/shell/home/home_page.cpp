/*
 * Opens the home page, keeps its texts current and turns touches and messages into actions.
 * BeforeFirstOpen connects buttons and messages once. BeforeOpen locks input and either passes a
 * level's result to PlayAnimCollect or just renews the texts; AfterOpen or the result's routine
 * unlocks it later. Synchronized data and closing popups lead to DealPopup, which picks what comes
 * next. It is held back by _DealPopupExecutable, which is false while a result is shown; a touch
 * during that time sets _InHurry.
 */
#include "game/shell/home/home_page.h"

#include "engine/input/keys.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/ui/widgets/top_menu.h"
#include "game/data/comm_helper.h"
#include "game/data/comm_outside.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/coins.h"
#include "game/data/services/features.h"
#include "game/data/tables/res_path.h"
#include "game/modes/offer_level.h"
#include "game/rewards/reward_targets.h"
#include "game/shell/boot/ui_controller.h"
#include "game/shell/start_game/start_game_popup.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_manager.h"

namespace Game {

COMPONENT(HomePage)

std::string HomePage::Id() const {
    return PageId::HomePage;
}

// ---- opening

void HomePage::BeforeFirstOpen() {
    IHomeScreen::Use(*this);
    RewardTargets::HomePlayBtnRect = playButton->RectT();
    RewardTargets::HomeGemIconRect = diamonIconRect;
    RewardTargets::HomeGemText = diamonText;

    setingButton->AddListener([] { PopupManager::Instance().Enqueue(PageId::SettingPopup); });
    headImage->Initial(UserInfoEx::GetHeadeImage(UserInfo::Instance()), [](InnerHeadImageItemUI&) {
        PopupManager::Instance().Insert(PageId::EditProfilePopup);
    });
    playButton->AddListener([this] {
        // However play is pressed, the automatic start is used up, so it can't start a second
        // level later.
        _AutoBegin = false;
        OfferLevel({.Source = PageId::HomePage});
    });
    klondikeButton->AddListener([] { PopupManager::Instance().Enqueue(PageId::KlondikeStartGamePopup); });
    // Goes through the button, so that the map and the automatic start share the listener above.
    levelMapWidget->PlayLevel = [this] { playButton->InvokeClick(); };
    levelMapWidget->Initial();
    // A story that was left unfinished waits here until Deal finds the page free.
    _StoryContext = StoryManager::Instance().LeftUnfinished();
    ListenToOthers();
}

void HomePage::ListenToOthers() {
    MessageHub& hub = MessageHub::Instance();
    hub.AddListener(MessageId::GetInternetTimeScucess, [this](const Args&) { Reconsider(); });
    hub.AddListener(MessageId::ChangeLanguage, [this](const Args&) {
        RenewFeatures();
        RenewTopText();
    });
    hub.AddListener(MessageId::SynchronizedData, [this](const Args&) {
        RenewUI();
        RenewTopText();
        levelMapWidget->Initial();
        // While a result is being shown, the context that waits is left alone.
        if (_DealPopupExecutable) _StoryContext = StoryManager::Instance().LeftUnfinished();
        DealPopup(0.5f);
    });
    // Only stored. Deal takes it before any feature gets its turn, once nothing else is open.
    hub.AddListener(MessageId::CompleteStoryTask,
                    [this](const Args& data) { _StoryContext = Arg<StoryCompleteContext>(data, 0); });

    AssetManager::Instance().AfterRepair += [this] { RenewTopText(); };

    PopupManager& popups = PopupManager::Instance();
    popups.AfterAllClose += [this] {
        // The hurry belonged to what was shown before. If it stayed, Pause would skip the waits
        // that follow.
        _InHurry = false;
        RenewFeatures();
        DealPopup(0.2f);
    };
    popups.AfterOpen += [](Popup& popup) {
        if (popup.Id() == PageId::AssetPopup) CommHelper::ChangeBackgroundMusicById(ResPath::AssetBgm);
    };
    popups.AfterClose += [](Popup& popup) {
        if (popup.Id() == PageId::AssetPopup) CommHelper::ChangeBackgroundMusic();
    };
}

void HomePage::BeforeOpen(const std::optional<LevelCompletedData>& result) {
    CommHelper::ChangeBackgroundMusic();
    // Clears what an earlier visit may have left behind. A result sets it to false again in
    // AfterCollectReward.
    _DealPopupExecutable = true;
    BeginDay();
    RenewUI();
    _CheckLevelMap = false;
    _AutoBegin = _InHurry = false;
    UISetInteractable(false);
    // Returns early because PlayAnimCollect writes the top texts itself, with the new star held
    // back.
    if (result) return PlayAnimCollect(*result);
    RenewTopText();
}

void HomePage::AfterOpen() {
    SetAnimationType(ScreenTransition::Fade);
    if (!_DealPopupExecutable) return;  // the result of a level comes first
    UISetInteractable(true);
    // Whoever has just started the game is offered what there is; later the next popup that closes does that.
    if (OpenTimes <= (UserInfo::Instance().IsFirstTimeOpen() ? 2 : 1)) DealPopup(0.5f);
}

void HomePage::Show(bool anim) {
    Screen::Show(anim);
    if (DisplayTimes >= 2) AnimUI(true);
    levelMapWidget->LocateCurrent(false);
    RenewFeatures();
}

void HomePage::OnFrame() {
    if (!IsActive) return;
    // BeginDay stores the new day, so this comes true once for each change of date.
    if (_Day != GameContext::Today()) BeginDay();
    if (Pointer::Instance().WentDownThisFrame()) {
        // Counts only while a result is shown with no popup over it. It stays set until the popups
        // close, the page opens again or the next result begins.
        _InHurry |= !_DealPopupExecutable && !PopupManager::Instance().HasActivePopup();
        return UIController::Instance()->Click();
    }
    // An open popup keeps the back key from bringing up the question about quitting.
    if (!Keys::BackWentDown() || PopupManager::Instance().HasActivePopup()) return;
    PopupManager::Instance().Enqueue(PageId::QuitTipPopup, [](bool cancelled, const PageData&) {
        if (!cancelled) CommHelper::QuitApp();
    });
}

// ---- what it shows

void HomePage::RenewUI() {
    Log::Debug(_LogTag(), "刷新主界面");
    TopMenu::Instance()->SetInteractable(true);
    // Who has just arrived is shown the way to a level, and nothing else.
    const bool isNew = UserInfo::Instance().Level() <= 1;
    // Set both ways, so that these come back as soon as the player is past level 1.
    for (Node* extra : {&*leftContainer, &*rightContainer, &klondikeButton->GetNode()})
        extra->SetActive(!isNew);
    RenewFeatures();
}

// Also while somebody looks at it at midnight.
void HomePage::BeginDay() {
    _Day = GameContext::Today();
    UserInfo::Instance().CheckDay();
    RenewFeatures();
}

void HomePage::RenewFeatures() {
    for (HomeFeature* feature : Features()) Guard(Id(), [feature] { feature->Renew(); });
}

void HomePage::RenewTopText() {
    const UserInfo& user = UserInfo::Instance();
    ICoinController::Current().RenewCoinToUI(false);
    diamonText->SetText(LocalizedNumber(user.Gems()));
    starText->SetText(std::to_string(user.Score()));
}

// The top menu is switched together with the page, so that neither takes touches while the other
// refuses them.
void HomePage::UISetInteractable(bool interactable) {
    CanvasGroup().interactable = CanvasGroup().blocksRaycasts = interactable;
    TopMenu::Instance()->SetInteractable(interactable);
}

// Slides the four edges of the page in from 120 units outside, or back out there, while they fade.
void HomePage::AnimUI(bool show) {
    const std::pair<Node&, Vec2> edges[] = {{*topContainer, {0, 120}},
                                            {*bottomContainer, {0, -120}},
                                            {*leftContainer, {-120, 0}},
                                            {*rightContainer, {120, 0}}};
    const float time = show ? 0.4f : 0.2f;
    for (const auto& [edge, away] : edges) {
        // The tweens are given only their goal, so an edge that is to come in has to be put
        // outside and made transparent first. On the way out it leaves from where it stands.
        if (show) {
            edge.GetOrAdd<Engine::CanvasGroup>().alpha = 0;
            edge.SetAnchoredPosition(away);
        }
        Tweens::Fade(edge, show ? 1 : 0, time).SetEase(Ease::OutSine);
        Tweens::MoveAnchored(edge, show ? Vec2{} : away, time).SetEase(Ease::OutBack, 1);
    }
}

}  // namespace Game
