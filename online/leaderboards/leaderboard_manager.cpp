/*
 * Fetches the leaderboards, keeps them in a cache file and works out where the player stands.
 * LoadData starts a fetch whose rows and score bands are delivered separately, and a Context
 * becomes LoadCompleted when both are in. At the start the file is read in the background, and
 * Take moves what is still fresh into _Dic; GetSaveData writes a snapshot back once hasChanged is
 * set. Callers check HasData before GetData, which merges the player's present score into a copy
 * and leaves the stored board as it was.
 */
#include "online/leaderboards/leaderboard_manager.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/res_path.h"
#include "online/cloud/record/fire_base_manager.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "LeaderBoardManager";

// One board as text, its rows being JSON within the JSON of the file. The key in StoredBoards is
// the number of the LeaderboardType, so renumbering that enum would hand cached boards to the
// wrong type.
struct StoredBoard {
    std::string Time, Data, Thresholds;
    RECORD(Time, Data, Thresholds)
};
using StoredBoards = OrderedMap<int, StoredBoard>;

std::string CacheFile() {
    return ResPath::ResourcesRootDir() + "/lbd";
}

// Keeps the last eight characters, or the whole id if it is shorter: "abcdef123456" becomes
// "IDef123456".
std::string ShortId(const std::string& id) {
    constexpr size_t shown = 8;
    return "ID" + id.substr(id.size() - std::min(id.size(), shown));
}

// Used by the background jobs, which leave the reporting to ThreadManager::Action. The reason is
// copied, but the title is captured as a bare pointer, so it has to be a literal or live as long.
void ReportLater(const char* title, const std::string& reason) {
    ThreadManager::Action(
        [title, reason] { EventLog::Instance().ReportException(LogTag, title, std::runtime_error(reason)); });
}

// Rank -1 means that no place is known, and a line of the page shows no number for it.
LeaderBoardEntity ConvertMyInfo(int score) {
    const UserInfo& user = UserInfo::Instance();
    return {.UserId = UserInfoEx::GetKey(user),
            .AccountType = user.FacebookId.empty() ? AccountType::Anonymous : AccountType::Facebook,
            .Name = user.Name(),
            .HeadImage = user.HeadImage,
            .Level = user.Level(),
            .Score = score,
            .Extension = "",
            .Rank = -1};
}

// Score and Rank stay untouched, and without a UserName so does the name that came with the board.
void ResetPersonalInfo(LeaderBoardEntity& row) {
    const UserInfo& user = UserInfo::Instance();
    if (!user.UserName.empty()) row.Name = user.UserName;
    row.HeadImage = user.HeadImage;
    row.Level = user.Level();
}

}  // namespace

// ---- one board

void LeaderBoardManager::Context::Reset() {
    // Data and LastRenewTime stay behind, so it is Status, not Data, that tells whether a board
    // can be used.
    Status = LoadingStatus::Initial;
    LoadDataSuccess = LoadStageThresholdSuccess = false;
    Thresholds.clear();
}

// Of those with the same score, the first says what it is worth.
void LeaderBoardManager::Context::SetData(std::vector<LeaderBoardEntity> rows) {
    if (rows.empty()) return;
    Data = std::move(rows);
    for (const LeaderBoardEntity& row : Data) Thresholds.try_emplace(row.Score, std::to_string(row.Rank));
    LoadDataSuccess = true;
    CheckStatus();
}

void LeaderBoardManager::Context::SetThreshold(const OrderedMap<int, std::string>& bands) {
    // A score that is already there keeps its text. If the rows came first, a rank taken from them
    // therefore wins over a band that begins at the same score.
    for (const auto& [score, name] : bands) Thresholds.try_emplace(score, name);
    LoadStageThresholdSuccess = true;
    CheckStatus();
}

void LeaderBoardManager::Context::CheckStatus() {
    // Both halves end here, so their order does not matter. A board that was reset or has failed
    // is not Loading, and a late answer cannot complete it.
    if (Status != LoadingStatus::Loading || !LoadDataSuccess || !LoadStageThresholdSuccess) return;
    Status = LoadingStatus::LoadCompleted;
    LastRenewTime = GameContext::Now();
}

// ---- the file

LeaderBoardManager::LeaderBoardManager() {
    SaveManager::Instance().Register(*this);
    ISocialAccount::OnLoginSuccess += [this] { Board(LeaderboardType::Friends).Reset(); };
    // The job fills boards of its own and does not touch _Dic; that is left to Take, which is
    // handed to ThreadManager::Action below.
    ThreadManager::RunOnChildThread([this, now = GameContext::Now()] {
        auto boards = std::make_shared<Boards>();
        try {
            const auto stored =
                JSon::Deserialize<StoredBoards>(FileHelper::ReadBinary(CacheFile(), true).value_or(""));
            for (const auto& [type, board] : stored) {
                const DateTime time = ToDateTime(board.Time, {});
                const double age = (now - time).TotalDays();
                // A negative age means that the clock was set back since the board was saved. The
                // type comes from the file and is used as an index, so it is checked as well.
                if (age < 0 || age >= 1 || type < 0 || type >= static_cast<int>(boards->size())) continue;
                Context& read = (*boards)[type];
                // Without this CheckStatus would refuse to complete the board, and Take would
                // ignore it.
                read.Status = LoadingStatus::Loading;
                read.SetData(JSon::Deserialize<std::vector<LeaderBoardEntity>>(board.Data));
                read.SetThreshold(ToDic(
                    board.Thresholds, [](const std::string& score) { return ToIntWithException(score); },
                    [](const std::string& name) { return name; }));
                // CheckStatus has just stamped the board with the present time. The stored time is
                // put back, or each start of the game would make an old board last another day.
                read.LastRenewTime = time;
            }
        } catch (const std::exception& error) {
            // Boards read before the error are kept. The one at which reading broke off is still
            // Loading, so Take passes over it.
            ReportLater("加载本地排行榜数据", error.what());
        }
        // Has to happen after an error too, because the page waits until IsReading is false.
        ThreadManager::Action([this, boards] { Take(*boards); });
    });
}

// Friends may be those of somebody who has signed out since.
void LeaderBoardManager::Take(Boards& read) {
    read[static_cast<size_t>(LeaderboardType::Friends)].Reset();
    // A board whose loading was started in the meantime is no longer Initial and is not
    // overwritten.
    for (size_t i = 0; i < read.size(); ++i)
        if (read[i].Status == LoadingStatus::LoadCompleted && _Dic[i].Status == LoadingStatus::Initial)
            _Dic[i] = std::move(read[i]);
    isReading = false;
    Log::Info(LogTag, "本地数据加载成功");
}

// Nothing of it belongs into the player's record.
std::optional<ValueMap> LeaderBoardManager::GetSaveData() {
    // The flag is cleared as it is read, so an unchanged set of boards is not written again.
    if (!std::exchange(hasChanged, false)) return ValueMap();
    // The background job works on this copy, so _Dic may change while it writes.
    const auto boards = std::make_shared<const Boards>(_Dic);
    const auto write = [boards] {
        try {
            StoredBoards stored;
            for (size_t i = 0; i < boards->size(); ++i) {
                const Context& board = (*boards)[i];
                if (board.Status != LoadingStatus::LoadCompleted) continue;
                stored[static_cast<int>(i)] = {ToDatetimeStr(board.LastRenewTime),
                                               JSon::Serialize(board.Data), ToStr(board.Thresholds)};
            }
            FileHelper::SaveBinary(CacheFile(), JSon::Serialize(stored), true);
        } catch (const std::exception& error) {
            ReportLater("保存本地排行榜数据", error.what());
        }
    };
    ThreadManager::RunOnChildThread(write);
    return ValueMap();
}

// ---- fetching

void LeaderBoardManager::LoadData(LeaderboardType type) {
    Context& board = Board(type);
    if (board.Status == LoadingStatus::Loading)
        return Log::Info(LogTag, "[{0}]排行榜数据已在加载中...", type);
    // Reset comes first, since it sets Status back to Initial and clears the marks of both halves.
    board.Reset();
    board.Status = LoadingStatus::Loading;
    Log::Info(LogTag, "[{0}]加载数据中...", type);
    if (type == LeaderboardType::Friends)
        return ExternalAccount::FacebookAccount::Instance().GetFriendInGame(
            [this](const auto& friends) { LoadFriendsData(friends); });
    const bool hasStarted = FireBaseManager::Instance().QueryLeaderBoard(
        type,
        [this](LeaderboardType of, std::vector<LeaderBoardEntity> rows) {
            LoadDataCompleted(of, std::move(rows));
        },
        [this](LeaderboardType of, const OrderedMap<int, std::string>& bands) {
            Board(of).SetThreshold(bands);
            // True only once the board is complete. Whichever half comes last therefore asks for
            // the file to be written.
            hasChanged |= HasData(of);
        },
        [&board] { board.Status = LoadingStatus::Error; });
    if (!hasStarted) board.Status = LoadingStatus::Error;
}

// The player stands among them with what he has reached by now; whoever is as good comes before him.
void LeaderBoardManager::LoadFriendsData(
    const std::optional<std::vector<Model::AccountInfoEntity>>& friends) {
    // No list is a failure, whereas an empty one is a valid answer.
    if (!friends) {
        Board(LeaderboardType::Friends).Status = LoadingStatus::Error;
        return;
    }
    std::vector<std::string> keys;
    for (const auto& person : *friends) keys.push_back(CommHelper::Getkey(AccountType::Facebook, person.Id));
    FireBaseManager::Instance().QueryUserInfo(
        keys, [this](const OrderedMap<std::string, FirebaseEntity>& found) {
            std::vector<LeaderBoardEntity> rows;
            for (const auto& [key, record] : found)
                rows.push_back({.UserId = key,
                                .AccountType = record.AccountType,
                                .Name = record.Name,
                                .HeadImage = record.HeadImage,
                                .Level = record.Level,
                                .Score = record.Score,
                                .Extension = record.Extension,
                                .Rank = 0});
            // Added last, so that the stable sort leaves the player behind his equals: friends
            // with 80 and 50 and a player with 50 get the ranks 1, 2 and 3. This row also keeps
            // the list from being empty, which SetData would ignore.
            rows.push_back(ConvertMyInfo(UserInfo::Instance().Score()));
            std::ranges::stable_sort(rows, std::greater(), &LeaderBoardEntity::Score);
            for (size_t i = 0; i < rows.size(); ++i) rows[i].Rank = static_cast<int>(i) + 1;
            LoadDataCompleted(LeaderboardType::Friends, std::move(rows));
            // Friends have no bands, but the second half must still be reported, or the board
            // would stay Loading.
            Board(LeaderboardType::Friends).SetThreshold({});
        });
}

void LeaderBoardManager::LoadDataCompleted(LeaderboardType type, std::vector<LeaderBoardEntity> rows) {
    for (LeaderBoardEntity& row : rows)
        if (row.Name.empty())
            row.Name = row.AccountType == AccountType::Facebook ? row.UserId : ShortId(row.UserId);
    Log::Info(LogTag, "加载[{0}]排行榜数据完成,总共{1}条记录", type, rows.size());
    Board(type).SetData(std::move(rows));
    hasChanged |= HasData(type);
}

// ---- the player among them

LeaderBoardManager::View LeaderBoardManager::GetData(LeaderboardType type) const {
    const UserInfo& user = UserInfo::Instance();
    const Context& board = Board(type);
    const std::string key = UserInfoEx::GetKey(user);
    const int score = type == LeaderboardType::Weekly ? user.Context.ScoreInThisWeek : user.Score();
    View view{.Rows = board.Data, .Mine = ConvertMyInfo(score), .RankText = ""};

    auto mine = std::ranges::find(view.Rows, key, &LeaderBoardEntity::UserId);
    // The board may be older than the player's last game, so his row is raised to the present
    // score but not lowered. If he is missing, he joins when he is at least as good as the last
    // row, which relies on the stored rows being sorted from best to worst.
    if (mine != view.Rows.end())
        mine->Score = std::max(mine->Score, score);
    else if (!view.Rows.empty() && score >= view.Rows.back().Score)
        view.Rows.push_back(view.Mine);
    else if (board.Thresholds.empty())
        return view;

    std::ranges::stable_sort(view.Rows, std::greater(), &LeaderBoardEntity::Score);
    int rank = 0;
    for (LeaderBoardEntity& row : view.Rows) row.Rank = ++rank;
    mine = std::ranges::find(view.Rows, key, &LeaderBoardEntity::UserId);
    if (mine != view.Rows.end()) {
        ResetPersonalInfo(*mine);
        // On the day on which weeks begin, everybody begins anew.
        if (!user.Context.IsResetDataInToday()) {
            view.Mine = *mine;
            if (mine->Score > 0) view.RankText = std::to_string(mine->Rank);
        }
    }
    // Reached without a text when the player is not in the list or weeks begin today; the bands
    // then speak for him.
    if (score <= 0 || !view.RankText.empty()) return view;
    // Finds the highest band that is not above the score. With bands at 100, 500 and 1000, a score
    // of 700 stops at 1000 and steps back to 500; a score of 50 lies below the first band and gets
    // no text.
    const auto above = board.Thresholds.upper_bound(score);
    if (above != board.Thresholds.begin()) view.RankText = std::prev(above)->second;
    return view;
}

}  // namespace Game
