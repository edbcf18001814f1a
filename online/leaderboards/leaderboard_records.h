#pragma once

#include <string>
#include <vector>

#include "engine/basics/record.h"
#include "game/common.h"
#include "game/data/comm_outside.h"

// What the boards are made of. The fields bear the names that the cloud and saved games know.
namespace Game {

NAMED_ENUM(LeaderboardType, Global, Weekly, Friends, Aquarium)

// A line of a board of all players.
struct LeaderBoardEntity {
    std::string UserId;  // the player's key in the cloud
    Game::AccountType AccountType{};
    std::string Name, HeadImage;
    int Level = 0;
    int Score = 0;
    std::string Extension;
    int Rank = 0;  // -1: not on the board
    RECORD(UserId, AccountType, Name, HeadImage, Level, Score, Extension, Rank)
};

// Where a round stands: no round, set up, running, time is up, the reward waits, finished.
NAMED_ENUM(GroupLeaderBoardStatus, Unopened, Initialized, Started, Completed, WaitReward, Over)

struct GroupLeaderboardContext {
    int StartTimes = 0;  // rounds so far
    GroupLeaderBoardStatus Status = GroupLeaderBoardStatus::Unopened;
    int BeginLevel = 0;
    int Score = 0;
    int MyRank = 1;
    DateTime BeginTime;
    double ValidTime = 72;  // hours
    DateTime EndTime;
    DateTime LasRenewTime;
    bool HasPopup = false;  // the player has been told of the round
    bool HasReward = false;
    int LastOverLevel = 0;
    RECORD(StartTimes, Status, BeginLevel, Score, MyRank, BeginTime, ValidTime, EndTime, LasRenewTime,
           HasPopup, HasReward, LastOverLevel)
};

// A line of a round's board.
struct GroupLeaderBoardEntity {
    int Rank = 0;
    std::string Id;  // the key in the cloud, or "vu_" and a number for somebody invented
    std::string Name;
    std::string Image;
    int Score = 0;
    bool IsVirtual = false;
    RECORD(Rank, Id, Name, Image, Score, IsVirtual)
};
using GroupBoard = std::vector<GroupLeaderBoardEntity>;

// Who takes part in rounds, as the cloud keeps it.
struct GroupLeaderboardDTO {
    std::string Id, Name, Image;
    DateTime StartTime;  // of the round, universal
    RECORD(Id, Name, Image, StartTime)
};

}  // namespace Game
