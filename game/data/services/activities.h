/*
 * Describes timed activities and the questions lower floors may ask about them. Callers reach the
 * manager through IGameActivities::Current(); before a real one is registered, no activity has
 * started and StartActivity does nothing.
 */
#pragma once

#include "engine/basics/record.h"
#include "game/common.h"
#include "game/data/services/registered.h"

namespace Game {

NAMED_ENUM(GameActivityCategory, None, NoAds, FreePlayActivity, TicketDiscountActivity,
           RemoveThreeCardsActivity, RemoveCardsActivity, DeskWildActivity, RedBlackWildActivity,
           FlipupActivity, KeepWinActivity, CollectTargetActivity, AddFiveCardsActivity, BackActivity,
           WildActivity, MagicActivity, ShuffleActivity, AssetRewardActivity, AssetExtraAddRewardActivity)

struct ActivityParameter {
    GameActivityCategory Category = GameActivityCategory::None;
    bool HasStart = false;
    int Stage = 0;  // runs so far
    int Progress = 0;
    DateTime BeginTime;
    DateTime EndTime;
    int EndLevel = 0;  // the player's, when the last run ended
    RECORD(Category, HasStart, Stage, Progress, BeginTime, EndTime, EndLevel)
};

struct IGameActivities : Registered<IGameActivities> {
    virtual bool HasStart(GameActivityCategory) { return false; }
    // The pointer is writable, so a caller can change the activity's state in place. Null is a
    // normal answer, and the one given before a real manager is registered, so check it before
    // use.
    virtual ActivityParameter* GetActivity(GameActivityCategory) { return nullptr; }
    // Extends a running one.
    virtual void StartActivity(GameActivityCategory, int /*minutes*/) {}
};

}  // namespace Game
