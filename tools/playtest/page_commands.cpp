/*
 * Commands that bring the player and the screen into a wanted state without playing up to it:
 * pages, results, possessions, level, story, events and skins. They change the game's own
 * singletons directly and then, where needed, open a page or broadcast that the data has changed.
 * Commands that depend on a screen call ExpectStarted first, before they change anything. Wrong
 * input ends in an exception, which the caller of the driver reports.
 */
#include "tools/playtest/page_commands.h"

#include <sstream>

#include "engine/basics/json.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/cards/card_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/services/accounts.h"
#include "game/data/services/activities.h"
#include "game/data/services/coins.h"
#include "game/events/clover/collect_clover_popups.h"
#include "game/modes/game_base.h"
#include "game/story/progress/story_manager.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"
#include "tools/playtest/gallery/gallery.h"
#include "tools/playtest/page_inputs.h"

using namespace Pellam;

namespace {

void Open(const std::string& line) {
    ExpectStarted();
    // Without a space find gives npos, and min turns that into the length, so the whole line is
    // the ID. The page then gets an empty list of values.
    const auto end = std::min(line.find(' '), line.size());
    const std::string id = line.substr(0, end);
    const Value json = end < line.size() ? ParseJson(line.substr(end)) : Value(ValueList());
    const auto* values = json.If<ValueList>();
    // Valid JSON that is no array, such as a single number, fails here too.
    if (!values) throw Driver::Failure{"open ID [JSON-ARRAY]"};
    const PageData data = MakePageInput(id, *values);
    PopupManager& popups = PopupManager::Instance();
    // Popups are looked up before screens, so an ID known to both opens the popup.
    if (popups.GetPopupById(id)) {
        popups.Open(id, data);
        // A popup can close itself while it opens. Without this check the command would seem to
        // have worked.
        if (!popups.CheckPopupIsActive(id)) throw Driver::Failure{"\"" + id + "\" closed at once"};
    } else if (ScreenManager::Instance().GetScreenById(id)) {
        ScreenManager::Instance().ForceOpen(id, data);
    } else {
        throw Driver::Failure{"there is no page \"" + id + "\""};
    }
}

// The end of a level without playing it: result won|lost COINS GEMS [STARS]
void ShowResult(const std::string& line) {
    ExpectStarted();
    std::istringstream words(line);
    std::string outcome;
    Game::LevelCompletedData result;
    words >> outcome >> result.RewardCoins >> result.RewardGems;
    // Coins and gems are required. The stars are read after this check, so leaving them out is no
    // error.
    if (!words || (outcome != "won" && outcome != "lost"))
        throw Driver::Failure{"result won|lost COINS GEMS [STARS]"};
    words >> result.Stars;
    Game::UserInfo& user = Game::UserInfo::Instance();
    result.Level.LevelNumber = user.Level();
    // A won level counts as completed for the first time as well, whatever the player has done
    // before.
    result.IsSucess = result.IsFirstCompleted = outcome == "won";
    if (result.IsSucess) {
        result.NeedRewardCoins = result.RewardCoins;
        result.CompleteStreaks = 1;
        Game::TriPeaksNormalHandler::Instance().OpenNext(user.Level());
    }
    // The order matters: the reward is paid before the save, so the save contains it, and the page
    // comes last.
    Game::GameBase::Pay(result);
    SaveManager::Instance().Save();
    ScreenManager::Instance().ForceOpen(Game::PageId::LevelCompletedPage, result);
}

// give Coin -500, give Ticket 2: the player owns more or less of something.
void Give(const std::string& line) {
    std::istringstream words(line);
    std::string type;
    int quantity = 0;
    if (!(words >> type >> quantity)) throw Driver::Failure{"give TYPE QUANTITY"};
    Game::UserInfo& user = Game::UserInfo::Instance();
    // A negative quantity takes away. Coin, Gem and Star have their own accounts; any other name
    // goes to the free tools without a check, so a misspelt one is not reported.
    if (type == Game::RewardType::Coin)
        user.AddCoins(quantity);
    else if (type == Game::RewardType::Gem)
        user.AddGems(quantity);
    else if (type == Game::RewardType::Star)
        user.AddScore(quantity);
    else
        user.AddFreeTool(type, quantity);
    Game::ICoinController::Current().RenewCoinToUI(false);
}

// What a player would not want to lose, a line a thing.
std::string PrintPossessions(const std::string&) {
    const Game::UserInfo& user = Game::UserInfo::Instance();
    std::string text = Fmt("Level {0}\nStar {1}\nGem {2}\n", user.Level(), user.Score(), user.Gems());
    // Tools the player has none of get no line, so two printouts differ only in what was gained or
    // lost.
    for (const char* type : Game::RewardType::All)
        if (const int count = user.GetFreeToolTimes(type)) text += Fmt("{0} {1}\n", type, count);
    return text;
}

// level N: the player has come that far.
void SetLevel(const std::string& number) {
    ExpectStarted();
    // stoi throws if the text does not begin with a number, and then neither level nor screen has
    // changed.
    Game::UserInfo::Instance().SetLevel(std::stoi(number));
    ScreenManager::Instance().ForceOpen(Game::PageId::HomePage);
    MessageHub::Instance().Broadcast(MessageId::SynchronizedData);
}

// story 1:-1,2:21|23: these pieces of the chapters' pictures are there; -1 means all.
void SetStory(const std::string& progress) {
    Game::StoryManager::Instance().SynchronizeData(progress);
    MessageHub::Instance().Broadcast(MessageId::SynchronizedData);
}

// skin Garden: the cards look like that, whoever owns it.
void ChangeSkin(const std::string& id) {
    Game::CardManager& cards = Game::CardManager::Instance();
    // Checked first, so that an unknown name cannot change one side of the cards and not the
    // other.
    if (!cards.Images.contains(id)) throw Driver::Failure{"there is no skin \"" + id + "\""};
    for (const bool isFront : {false, true}) cards.ChangeSkin(id, isFront);
}

Game::ActivityParameter& StartEvent(Game::GameActivityCategory category) {
    Game::IGameActivities& activities = Game::IGameActivities::Current();
    // An event that is already running is kept. What comes back is the event itself and not a
    // copy, so SetWins can write the progress straight into it.
    if (!activities.HasStart(category)) activities.StartActivity(category, 60);
    return *activities.GetActivity(category);
}

// The events that are switched off begin with these.
void SetWins(const std::string& number) {
    StartEvent(Game::GameActivityCategory::KeepWinActivity).Progress = std::stoi(number);
}

void FindClovers(const std::string& number) {
    StartEvent(Game::GameActivityCategory::CollectTargetActivity);
    // The popup must be open before clovers are added to it. If it closes at once, Open throws and
    // Add is not reached.
    Open(Game::PageId::CollectCloverPopup);
    PopupManager::Instance()
        .GetPopupById(Game::PageId::CollectCloverPopup)
        ->GetNode()
        .Get<Game::CollectCloverPopup>()
        ->Add(std::stoi(number));
}

}  // namespace

void ExpectStarted() {
    // An empty ID means that no screen has been opened yet.
    if (ScreenManager::Instance().CurrentScreenId().empty())
        throw Driver::Failure{"the game is still starting; \"until HomePage\" waits for it"};
}

void KnowTheStory(bool known) {
    using namespace Game;
    UserInfo& user = UserInfo::Instance();
    for (const GuideType guide :
         {GuideType::FirstOpenDialogue, GuideType::ClickStoryButton, GuideType::DoStoryTask,
          GuideType::GoToAssets, GuideType::RepairAssets, GuideType::GetFreeCoins, GuideType::RepariAssetTip,
          GuideType::CloseAssetPage, GuideType::ClickAssetTaskList, GuideType::LocateAssetDetail}) {
        // Erased in both cases: for a newcomer the guides are then simply absent, and otherwise
        // AfterGuid runs for each as if it had not been seen. Other guides in the history stay
        // untouched.
        std::erase(user.GuidHistory, guide);
        if (known) user.AfterGuid(guide);
    }
}

void AddPageCommands(Driver& driver) {
    driver.AddCommand("open", [&driver](const std::string& line) {
        Open(line);
        // One frame passes, so the next command meets the page after it has had a step of its own.
        // If Open fails, no time passes.
        driver.Wait(1.0 / 60);
        return "";
    });
    // The comma runs the command and then gives the empty text as the answer, since these
    // functions return nothing.
    driver.AddCommand("newcomer", [](const std::string&) { return KnowTheStory(false), ""; });
    driver.AddCommand("result", [](const std::string& line) { return ShowResult(line), ""; });
    driver.AddCommand("level", [](const std::string& line) { return SetLevel(line), ""; });
    driver.AddCommand("story", [](const std::string& progress) { return SetStory(progress), ""; });
    driver.AddCommand("owns", PrintPossessions);
    driver.AddCommand("give", [](const std::string& line) { return Give(line), ""; });
    driver.AddCommand("wins", [](const std::string& number) { return SetWins(number), ""; });
    driver.AddCommand("clovers", [](const std::string& number) { return FindClovers(number), ""; });
    driver.AddCommand("skin", [](const std::string& id) { return ChangeSkin(id), ""; });
    driver.AddCommand("developer", [](const std::string&) {
        Game::ITestData::Current().ShowSettingGameInfo();
        return "";
    });
    driver.AddCommand("gallery", [](const std::string&) { return ShowGallery(), ""; });
}
