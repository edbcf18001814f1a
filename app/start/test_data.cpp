/*
 * Runs the developers' panel: it decides whether the player is on the list of test devices, and
 * lets whoever opens the panel change level, coins and gems, restart a level, open pages and run
 * trials. AfterInitalCompleted reads the list and ties the buttons to their actions, so it has to
 * run before the panel or IsTestDevice is of use. The buttons under pages and trials are found by
 * node name, which serves as page id or as key into Trials(). IsTestDevice also notes the name of
 * the matching device, which Confirm puts in front of its report.
 */
#include "app/start/test_data.h"

#include "app/start/trials.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/json.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/resource_helper.h"
#include "framework/ui/pages/message_popups.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_events.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/events/puzzle/daily_puzzle_popups.h"
#include "game/events/quests/quests_manager.h"
#include "game/shell/home/top_message_popup.h"
#include "game/shell/level/game_page.h"
#include "game/tripeaks/levels/tri_peaks_daily_puzzle_handler.h"
#include "online/leaderboards/group_leaderboard_extras.h"
#include "shop/offers/packages/gift_package_manager.h"
#include "shop/offers/packages/independent_package_manager.h"

namespace Game {

COMPONENT(TestData)

namespace {

constexpr auto LogTag = "TestData";
constexpr int MaxLevel = 5036;

void ReportFailure(const std::string& what, const std::string& remark) {
    EventLog::Instance().Info(CommHelper::CreateEventEntity(LogTag, EventCategory::Exception,
                                                            "LoadTestDeviceConfig", what, remark));
}

Quest SampleQuest() {
    // Needs at least one quest for today, since front() of an empty list is undefined.
    const Quest quest = SelectTodayQuest(GameContext::Today(), false).front();
    quest->StageDetail.TotalStage = 2;
    quest->AddProgress(quest->StageDetail.Benchmark);
    return quest;
}

// Today's puzzle is solved, which the calendar celebrates.
DailyPuzzleResult SolvedPuzzle() {
    // This writes into the handler's own records, so today's puzzle counts as solved there after
    // the page has closed, too.
    auto& puzzles = TriPeaksDailyPuzzleHandler::Instance();
    puzzles.InitialDate(GameContext::Today());
    puzzles.HistoryRecords[puzzles.GetKey(GameContext::Today())] = 1;
    return {10, 10};
}

Product SamplePackage() {
    // A copy, so that the new end time doesn't reach the product in the game's tables.
    const Product package =
        std::make_shared<IAP::ProductEntity>(*GameData::Instance().GetProduct("starter_package_1"));
    package->EndTime = GameContext::Now().AddHours(12);
    return package;
}

RoundPrize SamplePrize() {
    const Rewards rewards{{RewardType::Coin, 500}};
    return {std::make_shared<CollectRewardContext>(LogTag, rewards, ""), 2};
}

// What the page needs to have something to show.
PageData InputFor(const std::string& page) {
    // Some pages take their input from here, others only need an activity or the welcome package
    // to be running. The latter start it if it isn't yet and fall through to the empty data at the
    // end, as does a page that isn't named here. Opening such a page twice doesn't start its
    // activity anew.
    IGameActivities& activities = IGameActivities::Current();
    if (page == PageId::KeepWinPopup && !activities.HasStart(GameActivityCategory::KeepWinActivity))
        activities.StartActivity(GameActivityCategory::KeepWinActivity, 60);
    if (page.starts_with("CollectClover") &&
        !activities.HasStart(GameActivityCategory::CollectTargetActivity))
        activities.StartActivity(GameActivityCategory::CollectTargetActivity, 60);
    if (page == PageId::GiftPackagePopup) return SamplePackage();
    if (page == PageId::WelcomePackagePopup && !IndependentPackageManager::Instance().HasStartWelComePack())
        IndependentPackageManager::Instance().StartWelcomePack();
    if (page == PageId::DailyPuzzleOverPopup) return SolvedPuzzle();
    if (page == PageId::QuestsFinishMessagePopup) return SampleQuest();
    if (page == PageId::GroupLeaderboardRewardPopup) return SamplePrize();
    if (page == PageId::TopMessagePopup) return TopMessage{"", "A line from above"};
    if (page == PageId::TipMsgPopup) return MsgData{"Tip", "A message with a button", "OK", nullptr};
    return {};
}

}  // namespace

std::string TestDeviceEntity::ToString() const {
    return Fmt("TestDevice|UserName:{0}|UserId:{1}|FacebookId:{2}|DeviceId:{3}", UserName, UserId, FacebookId,
               DeviceId);
}

void TestData::Init() {
    SingletonComponent::Init();
    Use(*this);
}

// ---- the devices

void TestData::AfterInitalCompleted() {
    LoadDevices();
    closeBtn->AddListener([this] { Close(); });
    confirmBtn->AddListener([this] { Confirm(); });
    // ShowSettingGameInfo shows this button only while the game page is the current screen, which
    // the lookup of GamePage relies on.
    restartButton->AddListener([this] {
        Close();
        ScreenManager::Instance().CurrentScreen()->GetNode().Get<GamePage>()->Restart();
    });
    for (YQButton* page : pages->GetAllInChildren<YQButton>())
        page->AddListener([this, id = page->GetNode().name] {
            Close();
            PopupManager::Instance().Open(id, InputFor(id));
        });
    for (YQButton* trial : trials->GetAllInChildren<YQButton>())
        trial->AddListener([this, act = Trials().at(trial->GetNode().name)] {
            Close();
            act();
        });
}

// Each way to fail has its own report: no file, a blank one, text that isn't valid, and a list
// without entries. After any of them the list holds no device, so IsTestDevice says no and the
// start goes on.
void TestData::LoadDevices() {
    const auto file = ResourceHelper::LoadTextAsset(ResPath::TestDeviceConf);
    if (!file) return ReportFailure("LoadFailed", "加载测试设备名单失败");
    if (Trim(file->Value).empty()) return ReportFailure("ParseFailed", "解析测试设备名单失败");
    try {
        // If this throws, nothing is assigned and the list stays as it was.
        _TestDeviceList = JSon::Deserialize<std::vector<TestDeviceEntity>>(file->Value);
    } catch (const std::exception& error) {
        return EventLog::Instance().ReportException(TypeName, "反序列化测试设备", error);
    }
    if (_TestDeviceList.empty()) return ReportFailure("ReadFailed", "读取测试设备名单失败");
    for (const TestDeviceEntity& device : _TestDeviceList) Log::Info(LogTag, "{0}", device.ToString());
}

bool TestData::IsTestDevice() {
    const UserInfo& user = UserInfo::Instance();
    const std::string& deviceId = GameContext::EnvironmentInfo.DeviceId;
    // An empty id matches nothing. Otherwise a player without a Facebook id would match every
    // entry that leaves FacebookId blank.
    const auto isSame = [](const std::string& own, const std::string& listed) {
        return !own.empty() && own == listed;
    };
    for (const TestDeviceEntity& device : _TestDeviceList) {
        // One equal id of the three is enough, and the first such entry in the list wins.
        if (!isSame(user.UserId, device.UserId) && !isSame(user.FacebookId, device.FacebookId) &&
            !isSame(deviceId, device.DeviceId))
            continue;
        Log::Debug(LogTag, "matches test device:{0}", device.ToString());
        // Only the first name found is kept, so later calls don't change whom the reports of
        // Confirm name.
        if (_TestUserName.empty()) _TestUserName = device.UserName;
        return true;
    }
    return false;
}

// ---- the panel

void TestData::ShowSettingGameInfo() {
    restartButton->SetActive(ScreenManager::Instance().CurrentScreenId() == PageId::GamePage, false);
    setGameInfoContainer->SetActive(true);
}

void TestData::Close() {
    setGameInfoContainer->SetActive(false);
    // Confirm takes an empty field as "leave it alone", so a number left here would be applied
    // again at the next confirmation.
    for (const auto& input : {inputLevel, inputCoin, inputDiamond}) input->SetText("");
}

// Handles each field by itself: a refused one adds to the message and the others still count. With
// level 0 and 500 coins the level stays, the coins become 500, and the toast holds both the
// refusal and the success. With all fields empty the panel just closes.
void TestData::Confirm() {
    UserInfo& user = UserInfo::Instance();
    std::string note = _TestUserName + ":", message;
    bool isChanged = false;
    const auto change = [&](const char* what, int from, int to) {
        note += Fmt("{0}:{1}->{2};", what, from, to);
        isChanged = true;
    };
    if (const std::string text = inputLevel->GetText(); !text.empty()) {
        const int level = ExtensionHelper::ToInt(text);
        if (level < 1) {
            message = "Level can not be less than 1.";
        } else {
            // Noted before SetLevel, while user.Level() still gives the old value.
            change("Level", user.Level(), level);
            if (level > MaxLevel) message = Fmt("The Max Level is {0}.", MaxLevel);
            // 6000 is not refused but cut to 5036, and the message names the limit.
            user.SetLevel(std::min(level, MaxLevel));
        }
    }
    const auto read = [&](InputField& input, const char* what, int before, auto set) {
        if (input.GetText().empty()) return;
        // Zero is allowed here, unlike for the level; a negative number leaves the value as it
        // was.
        const int value = ExtensionHelper::ToInt(input.GetText(), -1);
        if (value < 0) {
            message += Fmt("{0} can not be less than 0.", what);
            return;
        }
        change(what, before, value);
        set(value);
    };
    read(*inputCoin, "Coins", user.Coins(), [&](int coins) { user.SetCoins(coins); });
    read(*inputDiamond, "Gems", user.Gems(), [&](int gems) { user.SetGems(gems); });
    if (isChanged) {
        // Sent once, after all fields are set, so that listeners find the new level, coins and
        // gems together.
        MessageHub::Instance().Broadcast(MessageId::SynchronizedData);
        EventLog::Instance().Info(
            CommHelper::CreateEventEntity(LogTag, EventCategory::Feedback, "Test", "ChangeData", note));
        message += "Set game info successfully.";
    }
    if (!message.empty()) MsgBox::Toast(message);
    Close();
}

}  // namespace Game
