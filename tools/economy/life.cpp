/*
 * Plays a whole life as a player with given habits: the game's own handlers, prices and rewards
 * run on the real UserInfo, and only the decisions come from here. Live goes from level to level
 * and calls Attempt until each is won; Attempt begins a new day whenever the day's share of games
 * is used up. Coins are watched through the balance: Book names the source of whatever changed
 * since the last booking, so it must follow each source before the next one begins. Live loads the
 * levels once; GameData must be loaded before.
 */
#include "tools/economy/life.h"

#include <algorithm>

#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "framework/core/platform/game_context.h"
#include "game/cards/card_manager.h"
#include "game/data/extension_method.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/events/lottery/lottery.h"
#include "game/events/quests/quests_manager.h"
#include "game/events/signin/daily_reward.h"
#include "game/klondike/klondike_normal_handler.h"
#include "game/modes/game_ex.h"
#include "game/shell/start_game/start_game_play_button.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"
#include "game/tripeaks/rules/rewards.h"
#include "online/service/configuration.h"
#include "shop/offers/monthly_pass/monthly_pass_manager.h"
#include "tools/economy/town.h"
#include "tools/klondike/player.h"
#include "tools/levels/players.h"

namespace Tools {

using namespace Game;

namespace {

constexpr int FeelsRich = 12;  // entries
constexpr double Sees = 0.85;  // a card that fits, when luck is bad
// Ends a level that can't be won, which would otherwise be tried forever.
constexpr int TriesAtMost = 500;
constexpr double TakesBooster = 0.15;
constexpr double OverlooksInKlondike = 0.1;
constexpr int PuzzlesBegin = 20;  // or a little later

// Expects a map under this name with a whole number for the key; neither is checked.
int Configured(const char* key) {
    return *(*Cloud::ReadServiceData("gradual").If<ValueMap>())[key].If<int>();
}

// Changes UserInfo as it plays, so the constructor first takes away what an earlier life has left
// there.
class Player {
public:
    // The remainder spreads the first evening over the seven days of a week: seed 9 begins two
    // days later than seed 7.
    Player(const Habits& habits, uint64_t seed)
        : habits(habits), firstEvening(2026, 1, 5 + static_cast<int>(seed % 7), 19), dice(seed) {
        // The game draws from its own dice and the player from another; both get the seed, so that
        // their draws repeat.
        Dice().Seed(seed);
        for (const auto& [tool, count] : UserInfo::Counts(user.FreeToolTimes()))
            user.AddFreeTool(tool, -count);
        user.CollectDailyRewardHistory.clear();
        user.SetScore(0);
        user.SetCoins(GameData::DefaultCoins);
        user.SetGems(GameData::DefaultGems);
        // Must follow SetCoins, or the starting coins would be booked as income.
        booked = user.Coins();
    }

    Life Live() {
        // The greatest int lets the first attempt set the minimum.
        life.lowestCoins = std::numeric_limits<int>::max();
        for (const auto& [number, config] : GameData::Instance().LevelConfig) {
            user.SetLevel(number);
            account = {.level = number};
            Improve();
            // Read after Improve, so that whatever the story changes doesn't count for the level.
            const int before = user.Coins();
            // Gives up after 500 lost attempts; a win in the 500th still counts.
            while (!Attempt(config))
                if (account.attempts == TriesAtMost)
                    throw std::runtime_error(Fmt("nobody can win level {0} like that", number));
            user.AddScore(1);
            TakeWhatWaits(number);
            Book("boxes and wheels");
            account.day = life.days;
            account.coins = user.Coins();
            account.gems = user.Gems();
            account.stars = user.Score();
            // Spending has lowered the balance and is added back: from 100 to 150 coins with 80
            // spent makes 130 earned. Gifts and harvests of days that begin during the level are
            // part of it.
            account.earned = account.coins - before + account.spent;
            life.levels.push_back(account);
        }
        // Taken before the last level is played again and again until the wanted days are over.
        // Those games still change purse, evenings and races, but no level's account.
        life.gemsOfPass = gemsOfPass;
        while (life.days < habits.days) Attempt(GameData::Instance().LevelConfig.rbegin()->second);
        // The town keeps its own count of the gems it has used; they are taken off only here.
        life.gems = user.Gems() - town.GemsSpent();
        life.races = races.run;
        return life;
    }

private:
    // What has changed since the last time is due to this.
    void Book(const std::string& what) {
        // With 500 booked and 620 in hand, 120 go to this name. A source that isn't booked falls
        // to the next name.
        life.purse[what] += user.Coins() - booked;
        booked = user.Coins();
    }

    void Improve() {
        town.Improve(user.Score(), user.Gems());
        // New entries get the present day: growing from 3 to 5 repairs adds this day twice.
        life.repairs.resize(town.Repairs(), life.days);
        Book("story");
    }

    // One sitting a day, after work.
    DateTime Now() const {
        constexpr double minutesAGame = 3;
        // With 10 games a day, 12 games played put the clock 6 minutes into the evening.
        return firstEvening.AddDays(life.days).AddMinutes(games % habits.levelsADay * minutesAGame);
    }

    bool Attempt(const LevelEntity& config) {
        // Tests the count before raising it, so the first game begins day 1, and with 10 a day the
        // 11th begins day 2. levelsADay must be above 0.
        if (games++ % habits.levelsADay == 0) BeginDay();
        ++account.attempts;
        // Measured after the gifts of the day and before the entry is paid, in whole entries.
        life.lowestCoins = std::min(life.lowestCoins, user.Coins() / config.Cost);
        auto costs = StartGamePlayButton::GetCosts(config.LevelNumber, 1);
        if (!StartGamePlayButton::CanPay(costs)) {
            ++life.gamesOnTheHouse;
            user.AddFreeTool(RewardType::Ticket, 1);
            // The costs are asked for again because the first answer was given before the ticket
            // was there.
            costs = StartGamePlayButton::GetCosts(config.LevelNumber, 1);
        }
        if (!races.IsFree(Now())) {
            StartGamePlayButton::Pay(costs);
            account.spent += costs.coins;
            Book("entries");
        }

        const auto level = TriPeaksNormalHandler::Instance().StartPlay({});
        // Judged after the entry is paid. An unlucky player never counts as rich and so buys no
        // tools.
        const bool isRich = !habits.isUnlucky && user.Coins() > FeelsRich * config.Cost;
        // The dice are thrown only if the player is rich and the level offers a booster.
        if (isRich && !config.Tools.empty() && dice.Chance(TakesBooster))
            Spend(GameData::Instance().GetToolCost(config.LevelNumber, config.Tools[0], 1, 0), "tools");
        // A rich player pays for one undo in each attempt, at its first price.
        if (isRich) Spend(config.BackCost[0], "tools");
        const bool wins = Play(*level, isRich);
        Book("levels");
        return wins;
    }

    // Pays out while the cards move, so a lost game keeps what it has earned until then; the
    // rewards below are for a win.
    bool Play(const ActiveLevel& level, bool isRich) {
        std::vector<StreakEntity> streaks;
        for (const int id : level.Config.StreakIds)
            streaks.push_back(GameData::Instance().StreakConfig.at(id));
        TriPeaksTable table(level, dice, streaks);
        const auto starSteps = Rules::StarSteps(static_cast<int>(table.Desk().size()));
        const Watch watch = [&](const Changes& changes) {
            for (const Change& change : changes) Earn(level, change, isRich);
        };
        const bool wins = habits.isUnlucky ? PlayBadly(table, watch) : PlayOrdinarily(table, dice, watch);
        if (!wins) return false;
        int left = 0;
        // `left` numbers the remaining cards from 0, which sets the pay for each, and ends as
        // their count for the stars.
        for (auto card = table.Stock().rbegin(); card != table.Stock().rend(); ++card)
            user.AddCoins(Rules::RemainCardCoins(left++, GameEx::GetRemainCardsReward(level),
                                                 GameEx::IsNumberCard(**card)));
        const int stars = Rules::Stars(table.StarProgress() + left * Rules::StarsPerCardLeft, starSteps);
        // Booked before the race pays out, to keep the two sources apart.
        Book("levels");
        ExtensionMethod::GiveReward(races.Add(Now(), level.LevelNumber(), stars));
        Book("star races");
        // These coins are booked by the caller, under levels or puzzles.
        user.AddCoins(GameEx::GetRewardCoins(level));
        user.AddGems(GameEx::GetCompletedRewardTargets(level));
        PassStages();
        return true;
    }

    bool PlayBadly(TriPeaksTable& table, const Watch& watch) {
        while (!table.IsWon()) {
            const Cards playable = table.PlayableCards();
            // With an empty stock a card that fits is always seen. Otherwise it is overlooked in
            // 15 of 100 cases and a card is drawn instead.
            const bool sees = !playable.empty() && (!table.CanDraw() || dice.Chance(Sees));
            // Reached only when nothing fits and nothing can be drawn, so the game is lost.
            if (!sees && !table.CanDraw()) return false;
            watch(sees ? table.Play(dice.Pick(playable)) : table.Draw());
        }
        return true;
    }

    void Earn(const ActiveLevel& level, const Change& change, bool isRich) {
        if (const auto* cleared = std::get_if<Cleared>(&change)) {
            user.AddCoins(GameEx::GetComboRewardCoins(level, cleared->Combo) + cleared->Coins);
            user.AddGems(cleared->Gems);
        } else if (const auto* streak = std::get_if<StreakCompleted>(&change)) {
            // A streak that pays in cards adds nothing to the purse.
            if (streak->Reward.RewardType == RewardType::Coin) user.AddCoins(streak->Reward.RewardQuantity);
        } else if (std::holds_alternative<WildPlayed>(change) && isRich) {
            Spend(level.Config.WildCardCost[0], "tools");
        }
    }

    // Lowers `booked` along with the balance, so that the next Book doesn't count the purchase
    // again. From 500 booked, spending 100 leaves both at 400.
    void Spend(int coins, const std::string& what) {
        user.AddCoins(-coins);
        account.spent += coins;
        life.purse[what] -= coins;
        booked -= coins;
    }

    // The box or the wheel on the map.
    void TakeWhatWaits(int level) {
        const GameData& data = GameData::Instance();
        const auto stops = data.LevelAdditional.find(level);
        if (stops == data.LevelAdditional.end()) return;
        for (const AdditionalEntity& stop : stops->second) {
            if (stop.Type == AdditionalType::ChapterReward)
                ExtensionMethod::GiveReward(data.LevelChapterRewards.at(stop.RelationId));
            // Stops of other types bring nothing to the purse.
            if (stop.Type != AdditionalType::RewardLevel) continue;
            const auto& wheel = data.LottoryConfig.at(stop.RelationId);
            const LotteryEntity& prize = wheel[Lottery::Draw(wheel)];
            ExtensionMethod::GiveReward({{prize.RewardType, prize.RewardQuantity}});
        }
    }

    // The free track, which begins anew each month.
    void PassStages() {
        if (user.Level() < passStartLevel) return;
        // The month is 0 until the pass begins, so this is noted once.
        if (passMonth == 0) life.gemsBeforePass = user.Gems();
        // A new month starts from no points. This must happen before the stage is taken below.
        if (Now().Month() != passMonth) passPoints = 0;
        passMonth = Now().Month();
        const int gems = user.Gems();
        int stage = MonthlyPassManager::CalulateStage(passPoints).Stage;
        passPoints += passPointsPerWin;
        // Gives the reward of each stage completed by this win: going from stage 2 to 4 gives
        // those of 2 and 3. A stage without a free reward is passed over.
        for (; stage < MonthlyPassManager::CalulateStage(passPoints).Stage; ++stage)
            if (const Rewards* reward = MonthlyPassManager::GetRewards(MonthlyPassCategory::Free, stage))
                ExtensionMethod::GiveReward(*reward);
        gemsOfPass += user.Gems() - gems;
    }

    void BeginDay() {
        // The balance at the start of a day is that of the evening before, which the first day
        // doesn't have.
        if (life.days > 0) life.evenings.push_back(user.Coins());
        auto& history = user.CollectDailyRewardHistory;
        const int today = ++life.days;
        // The row is chosen from the history before today is entered in it.
        ExtensionMethod::GiveReward(DailyReward::GetRewards(DailyReward::RowOn(today, history).Today + 1));
        history.push_back(today);
        Book("gifts of the day");
        user.AddCoins(habits.harvestsADay * town.Harvest() + town.Bonus());
        Book("harvests");
        // account.level is the level being played, which Live sets before the first attempt.
        if (habits.takesQuests && account.level >= ConfigHelper::Instance().DailyQustStartLevel)
            ExtensionMethod::GiveReward(SelectTodayQuest({}, false).front()->StageDetail.Reward);
        Book("quests");
        if (account.level >= ConfigHelper::Instance().KlondikeStartLevel) PlayKlondike();
        Book("Klondike");
        if (habits.playsPuzzles && account.level >= PuzzlesBegin)
            Play(*TriPeaksNormalHandler::Instance().StartPlay({}), false);
        Book("puzzles");
        if (habits.adsADay > 0)  // the store pays best, once
            user.AddCoins(ConfigHelper::WatchAdInStoreRewardCoins +
                          (habits.adsADay - 1) * ConfigHelper::WatchAdRewardCoins);
        Book("ads");
        Improve();
        // The price of 12 entries must remain after buying; at 100 coins an entry that is 1200. At
        // most one skin is bought a day.
        const int reserve = FeelsRich * GameData::Instance().LevelConfig.at(account.level).Cost;
        if (user.Coins() < CardManager::CardSkinCost + reserve) return;
        if (static_cast<int>(life.skins.size()) == SkinsForSale()) return;
        Spend(CardManager::CardSkinCost, "skins");
        life.skins.push_back(today);
    }

    void PlayKlondike() {
        const auto& deals = KlondikeNormalHandler::Instance().SolvableLevels;
        for (int i = 0; i < std::min(habits.klondikeADay, freeKlondike); ++i) {
            // The count runs on from day to day and starts over at the end of the deals.
            KlondikeTable table(deals[klondikeGames++ % deals.size()]);
            PlayAsPeopleDo(table, OverlooksInKlondike, dice);
            // AutoComplete does its work in the condition and is repeated until it answers false.
            while (table.AutoComplete()) {
            }
            // A game that ends below 0 costs the player nothing.
            user.AddCoins(std::max(0, table.CurrentCoins()));
        }
    }

    const Habits habits;
    const DateTime firstEvening;  // on any day of the week
    Random dice;
    UserInfo& user = UserInfo::Instance();
    Life life;
    Races races;
    LevelAccount account;
    Town town;
    // Counts attempts at levels; puzzles and Klondike games don't move the day along.
    int games = 0;
    int passPoints = 0, passMonth = 0, gemsOfPass = 0;
    // The balance up to which all changes have a name in the purse.
    int booked = 0;
    // As players get it.
    const int passStartLevel = Configured("MonthlyPassStartLevel");
    const int passPointsPerWin = Configured("MonthlyPassPointsPerWin");
    const int freeKlondike = Configured("KlondikeFreePlayTimes");
    size_t klondikeGames = 0;
};

}  // namespace

Life Live(const Habits& habits, uint64_t seed) {
    // The handlers keep what they have loaded, so only the first life loads. One test stands for
    // both games.
    if (TriPeaksNormalHandler::Instance().LevelDictionary.empty()) {
        GameContext::Orientation = ScreenOrientation::Portrait;
        TriPeaksNormalHandler::Instance().LoadLevelData();
        KlondikeNormalHandler::Instance().LoadLevelData();
    }
    return Player(habits, seed).Live();
}

// Needs at least one finished level.
double CoinsALevel(const Life& life) {
    double earned = 0;
    for (const LevelAccount& level : life.levels) earned += level.earned;
    return earned / static_cast<double>(life.levels.size());
}

int SkinsForSale() {
    // Counted at the first call and kept. Each picture whose name ends this way adds 1.
    static const int skins = [] {
        Engine::Pictures::Open(Engine::Paths::Resources() / "pictures");
        int backs = 0;
        for (const char* folder : ResPath::CardImages)
            for (const Engine::Sprite* picture : Engine::Pictures::InFolder(folder))
                backs += picture->name.ends_with("-Bkg");
        return backs;
    }();
    // Six backs give 2 * 5 = 10 skins.
    return 2 * (skins - 1);  // everybody has the first one
}

int RepairsForSale() {
    size_t repairs = 0;
    for (const auto& [part, tasks] : GameData::Instance().AssetTasks) repairs += tasks.size();
    return static_cast<int>(repairs);
}

int GemsAsked() {
    int gems = 0;
    for (const auto& [part, tasks] : GameData::Instance().AssetTasks)
        for (const AssetTaskEntity& task : tasks) {
            // A repair may have no price in gems, so a missing entry adds nothing.
            const auto cost = task.CompleteConditions.find(RewardType::Gem);
            if (cost != task.CompleteConditions.end()) gems += cost->second;
        }
    return gems;
}

int StarsAsked() {
    int stars = 0;
    for (const auto& [id, illustration] : GameData::Instance().Illustrations)
        for (const auto& fragment : illustration.Fragments) stars += fragment.Cost;
    return stars;
}

void Print(const Life& life, std::ostream& out) {
    out << "level\tday\ttries\tearned\tspent\tcoins\tgems\tstars\n";
    for (const LevelAccount& level : life.levels)
        out << Fmt("{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}\t{7}\n", level.level, level.day, level.attempts,
                   level.earned, level.spent, level.coins, level.gems, level.stars);
    for (const auto& [what, coins] : life.purse) out << what << ": " << coins << " coins\n";
    out << "coins in the evenings:";
    for (const int coins : life.evenings) out << ' ' << coins;
    out << '\n';
    for (const int day : life.skins) out << "A new skin for the cards on day " << day << ".\n";
    for (const int day : life.repairs) out << "A repair on day " << day << ".\n";
    out << Fmt("{0} of {1} skins, {2} of {3} repairs, and {4} gems.\n", life.skins.size(), SkinsForSale(),
               life.repairs.size(), RepairsForSale(), life.gems);
    for (const Race& race : life.races)
        out << Fmt("round of {0} hours: {1} stars, place {2}\n", (race.end - race.begin).TotalHours(),
                   race.stars, race.rank);
    out << Fmt("{0} days. At the worst moment there were coins for {1} entries; {2} games were on the "
               "house.\n",
               life.days, life.lowestCoins, life.gamesOnTheHouse)
        << Fmt("When the monthly pass begins he has {0} gems; its free track brings {1} more.\n",
               life.gemsBeforePass, life.gemsOfPass)
        << Fmt("All repairs ask for {0} gems, the whole story for {1} stars.\n", GemsAsked(), StarsAsked());
    // Values each product in levels played: 5000 coins at 250 a level are worth 20.
    for (const Product& product : GameData::Instance().ProductList)
        out << Fmt("{0}\t${1}\t{2} coins\tas {3} levels\n", product->ProductId, product->Price,
                   product->Coins, std::lround(product->Coins / CoinsALevel(life)));
}

}  // namespace Tools
