/*
 * Builds the game's pages, opens the home page and ties sounds, banner ads, reports and the hiding
 * of screens to each change of page. BeforeStart must run before Initial: it creates the loading
 * page, then all others, and hands the collected screens and popups to their managers, which
 * Initial listens to and opens pages with. A damaged page list or a missing template ends the
 * start with a UIBootError that carries the text for the player, while the log gets a text of its
 * own.
 */
#include "game/shell/boot/ui_controller.h"

#include <ranges>
#include <set>

#include "engine/basics/clock.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/json.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/storage/resource_helper.h"
#include "framework/ui/effects/particle_control.h"
#include "framework/ui/theme_manager.h"
#include "framework/ui/widgets/loader_progress.h"
#include "framework/ui/widgets/top_menu.h"
#include "game/cards/card_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/services/accounts.h"
#include "game/data/services/ads.h"
#include "game/data/services/coins.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/story/dialogue/dialogue_popup.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_manager.h"

namespace Game {

COMPONENT(UIController)

namespace {

constexpr auto LogTag = "UIController";
constexpr double ShortestLoading = 1;     // seconds
constexpr double LongestWaitForCopy = 2;  // seconds

// The player reads the reason.
[[noreturn]] void StopBoot(const std::string& reason, const std::string& logText) {
    Log::Error(LogTag, logText);
    throw UIBootError(reason);
}

[[noreturn]] void StopWithout(const std::string& file) {
    StopBoot(Fmt("{0} is missing or damaged.", file), Fmt("加载对象[{0}]失败", file));
}

void ReportSwitch(const std::string& left, double seconds, const std::string& remark) {
    EventLog::Instance().Info(CommHelper::CreateEventEntity(LogTag, EventCategory::PageSwitching, left,
                                                            std::to_string(std::lrint(seconds)), remark));
}

}  // namespace

void UIController::Init() {
    SingletonComponent::Init();
    // Initial measures the loading time from this moment.
    InitialBeginTime = Clock::Current().RealSeconds();
}

void UIController::Click() {
    const Vec2 place = Pointer::Instance().Position();
    MouseDown(place, Pointer::TopmostAt(place));
}

// ---- making the pages

std::string UIController::UIEntity::Path() const {
    // Special comes first: an entry marked both special and popup is looked for in the special
    // folder.
    return std::string("Pages/") + (IsSpecial ? "Sepcial/" : IsPopup ? "Popups/" : "Common/") + Name;
}

std::vector<UIController::UIEntity> UIController::ReadUIList() {
    const auto list = ResourceHelper::LoadTextAsset(ResPath::UIConf);
    if (!list) StopWithout(ResPath::UIConf);
    const auto pages = JSon::Deserialize<std::vector<UIEntity>>(list->Value);
    std::set<std::string> names;
    for (const UIEntity& page : pages)
        if (!names.insert(page.Name).second)
            StopBoot(Fmt("{0} lists {1} twice.", ResPath::UIConf, page.Name),
                     Fmt("界面[{0}]重复", page.Name));
    return pages;
}

Routine UIController::BeforeStart() {
    InitialGameContext();
    const std::vector<UIEntity> list = ReadUIList();

    // Special pages are made in a pass of their own, so that the loading page is already there
    // while the rest is built.
    Log::Info(LogTag, "正在加载高优先级对象...");
    for (const UIEntity& entity : list) {
        if (!entity.IsSpecial) continue;
        Node& page = Create(entity, *specialContainer);
        // The first special page with a LoaderProgress becomes the loading page and is not
        // registered with any manager; a second one would be treated like other pages.
        if (!loaderPage && page.Get<LoaderProgress>())
            loaderPage = page;
        else
            Register(entity, page);
        page.SetActive(entity.IsShow);
    }
    Log::Info(LogTag, "加载高优先级对象完成,总数:{0}",
              std::ranges::count_if(list, [](const UIEntity& entity) { return entity.IsSpecial; }));
    if (!loaderPage) StopBoot("The list of pages has no loading page.", "没有加载页面");
    ThemeManager::Instance()->Initial();
    // Shown whatever the list says about it. The frame that follows gives it a chance to be drawn
    // before the loop below creates the remaining pages in one go.
    loaderPage->SetActive(true);
    co_await NextFrame();

    Log::Info(LogTag, "正在加载UI...");
    for (const UIEntity& entity : list) {
        if (entity.IsSpecial) continue;
        Node& page = Create(entity, entity.IsPopup ? *PopupContainer : *rootContainer);
        Register(entity, page);
        page.SetActive(entity.IsShow);
    }
    Log::Info(LogTag, "加载UI完成,总数:{0},页面数:{1},弹窗数:{2}", list.size(), screens.size(),
              popups.size());
    ScreenManager::Instance().Initial(screens);
    PopupManager::Instance().Initial(popups);
    if (TopMenu* menu = TopMenu::Instance()) menu->Initial(PopupContainer->SiblingIndex());
}

Node& UIController::Create(const UIEntity& entity, Node& parent) {
    const std::string path = entity.Path();
    // Checked beforehand, so that a missing template stops the start with its path in the message.
    if (!Templates::Exists(path)) StopWithout(path);
    return Templates::Create(path, parent);
}

void UIController::Register(const UIEntity& entity, Node& page) {
    if (entity.IsPopup) {
        Popup* popup = page.Get<Popup>();
        // The list and the template must agree: an entry marked as popup without a Popup on its
        // node ends the start. A page that is neither popup, screen nor top menu is created but
        // handed to no manager.
        if (!popup) StopBoot(Fmt("{0} is no popup.", entity.Path()), Fmt("加载弹窗[{0}]失败", entity.Path()));
        popups.push_back(popup);
    } else if (Screen* screen = page.Get<Screen>()) {
        screens.push_back(screen);
    } else if (page.Get<TopMenu>()) {
        // The top menu leaves the container it was made in and becomes the second child of the
        // root.
        page.SetParent(*rootTransform);
        page.SetSiblingIndex(1);
    }
}

// ---- opening the game

Routine UIController::Initial() {
    LoaderHelper::RenewProgress(0.95f);
    co_await NextFrame();
    Log::Info(LogTag, "正在初始化界面...");
    // The listeners must be in place before the home page opens further down, so that its first
    // showing is handled like later ones.
    ListenToPages();
    ICoinController::Current().RenewCoinToUI(false);

    const double loading = Clock::Current().RealSeconds() - InitialBeginTime;
    if (loading < ShortestLoading) {
        Log::Info(LogTag, "加载过快,延迟{0}s", ShortestLoading - loading);
        // Keeps the loading page up for at least a second: after 0.4 s of loading it waits another
        // 0.6 s.
        co_await RealSeconds(static_cast<float>(ShortestLoading - loading));
    }
    // The clock's reading itself serves as the total, so it also includes the time before Init,
    // unlike the difference from InitialBeginTime.
    const double total = Clock::Current().RealSeconds();
    Log::Info(LogTag, "初始化界面完成,初始化耗时:{0}s,启动总耗时:{1}s", total - InitialBeginTime, total);
    ReportSwitch("LoadingPage", total, Fmt("从[LoadingPage]切换到[{0}]", PageId::HomePage));
    LoaderHelper::RenewProgress(0.98f);
    co_await NextFrame();

    CardManager::Instance().Initial();
    if (UserInfo::Instance().IsFirstTimeOpen()) {
        // A first start waits for the cloud copy until its answer is in or no longer expected, but
        // for no more than about two seconds.
        const double patience = Clock::Current().RealSeconds() + LongestWaitForCopy;
        const auto answered = [patience] {
            return !ICloudCopy::Current().IsExpected() || Clock::Current().RealSeconds() > patience;
        };
        co_await Until(answered);
        // Taken before the home page opens and before WelcomeNewPlayer looks at the level and the
        // finished tasks, so both work with whatever the copy has brought.
        ICloudCopy::Current().TakeWaiting();
    }
    ScreenManager::Instance().Open(PageId::HomePage);
    TopMenu::Instance()->SetActive(true, true);
    LoaderHelper::LoadCompleted();
    MessageHub::Instance().Broadcast(MessageId::AdjustForAd);
    WelcomeNewPlayer();
}

void UIController::WelcomeNewPlayer() {
    UserInfo& user = UserInfo::Instance();
    const auto& assets = GameData::Instance().Assets;
    // The minimum of an empty range is undefined, so the unlocking below needs at least one asset.
    if (assets.empty()) return;
    AssetManager& buildings = AssetManager::Instance();
    // The asset with the smallest key is unlocked at every start, also for players who don't get
    // the welcome.
    buildings.UnlockAsset(std::ranges::min(assets | std::views::keys));
    // A level above 1 or a single finished task counts as having begun, even if the dialogue was
    // never marked as seen.
    const bool hasBegun = user.Level() > 1 || !buildings.CompletedTaskIds().empty();
    if (hasBegun || user.HasGuid(GuideType::FirstOpenDialogue)) return;
    // Whoever leaves in the middle of his welcome is welcomed when he comes back.
    const auto over = [](bool, const PageData&) {
        UserInfo::Instance().AfterGuid(GuideType::FirstOpenDialogue);
    };
    PopupManager::Instance().Enqueue(PageId::AssetPopup, over, DialogueRequest{GameData::FirstOpenDialogId});
}

// ---- what every change of page brings with it

namespace {

// One tap often closes some pages and opens others: that is one sound.
void PlayPageSound(const char* id) {
    constexpr double together = 0.5;
    // Starts half a second below zero, so that a sound at time 0 is already allowed.
    static double latest = -together;
    const double now = Clock::Current().RealSeconds();
    // Opening and closing sounds share this window, and the first one wins: after a sound at 10.0
    // the next can play from 10.5 on. Silenced calls don't extend the window, and a clock that
    // reads earlier than the last sound doesn't silence anything.
    if (now >= latest && now < latest + together) return;
    latest = now;
    CommHelper::PlayAudio(id);
}

void AfterSwitching(const Screen& from, const Screen& to) {
    StoryManager::Instance().ChangePage(to.Id() == PageId::HomePage);
    Log::Debug(LogTag, "页面切换:" + from.Id() + "-->" + to.Id());
    ReportSwitch(from.Id(), from.ResidenceTime.TotalSeconds(), Fmt("从[{0}]切换到[{1}]", from.Id(), to.Id()));
}

void BeforePopupOpens(const Popup& popup) {
    // Every opening of a popup is also used to check the day, before anything else happens.
    UserInfo::Instance().CheckDay();
    if (popup.HideActiveScreen()) ScreenManager::Instance().HideCurrentScreen();
    Log::Debug(LogTag, "Show " + popup.Id());
    if (!popup.EnableShowAd()) IMobileAdsHelper::Current().HideBannerAd();
}

void AfterPopupClosed(const Popup& popup) {
    // These popups still bring the sound and the return of the screen, but their closing isn't
    // reported as a change of page.
    static const std::set<std::string> unreported{PageId::TopMessagePopup, PageId::RewardCollectAnimPopup,
                                                  PageId::RewardBoxCollectAnimPopup, PageId::GuidPopup};
    const std::string id = popup.Id();
    Log::Debug(LogTag, "Hide " + id);
    PlayPageSound(ResPath::ClosePageAudio);
    const Popup* top = PopupManager::Instance().GetTop();
    // The screen stays hidden if the popup that is now on top hides it as well; otherwise it would
    // show up behind that one.
    if (popup.HideActiveScreen() && !(top && top->HideActiveScreen()))
        ScreenManager::Instance().ShowCurrentScreen();
    if (!unreported.contains(id))
        ReportSwitch(id, popup.ResidenceTime.TotalSeconds(), "关闭页面[" + id + "]");
}

}  // namespace

// Each call adds the handlers once more, so it belongs in the start alone; a second call would
// report every change of page twice.
void UIController::ListenToPages() {
    ScreenManager& screens = ScreenManager::Instance();
    screens.AfterShow += [](Screen&) {
        PlayPageSound(ResPath::OpenPageAudio);
        CommHelper::ShowBannerAd();
    };
    screens.OnSwitching += AfterSwitching;
    screens.AfterHide += [](const std::string&) { PlayPageSound(ResPath::ClosePageAudio); };

    PopupManager& popups = PopupManager::Instance();
    popups.BeforeOpen += BeforePopupOpens;
    popups.AfterOpen += [](Popup&) { PlayPageSound(ResPath::OpenPageAudio); };
    popups.AfterClose += AfterPopupClosed;
    popups.TopPopupChanged += [](Popup* top) {
        if (top && !top->EnableShowAd()) CommHelper::ShowBannerAd();
        // Particles are hidden whenever a popup that covers the screen comes to the top, and
        // return only in the handler below, once no popup is left.
        if (top && top->HideActiveScreen()) ParticleControl::Instance().HideItem();
    };
    popups.AfterAllClose += [] {
        Log::Debug(LogTag, "所有弹窗已关闭");
        // Runs whatever kind of popup was the last to close, so the screen is back even if that
        // one didn't hide it.
        ScreenManager::Instance().ShowCurrentScreen();
        ParticleControl::Instance().ResumeItem();
        CommHelper::ShowBannerAd();
    };
}

}  // namespace Game
