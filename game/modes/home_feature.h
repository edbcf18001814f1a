#pragma once

#include "engine/motion/routine.h"
#include "game/common.h"
#include "game/data/services/registered.h"
#include "game/modes/game_parameters.h"

namespace Game {

// The order in which features are asked for an offer, whatever their place on the screen. The first that has
// one keeps the others waiting.
enum class HomeTurn {
    CloudCopy,
    Waiting,  // what pages have attached to the home screen
    LevelStrip,
    FirstLevels,
    Story,
    Buildings,
    PiggyBank,
    GroupRound,
    MonthlyPass,
    Quests,
    DailyPuzzle,
    WelcomePack,
    GiftPackage,
    Event,
    None  // offers nothing
};

// What makes something a part of the home screen: a component that derives from this and stands in the
// template of the home screen. The screen finds it there; its node may well have nothing to see.
class HomeFeature {
public:
    virtual ~HomeFeature() = default;
    virtual HomeTurn Turn() const { return HomeTurn::None; }

    // Shows how things stand, or hides. Called whenever the player comes back to the home screen, also from a
    // popup.
    virtual void Renew() {}
    // May start to show what a level has brought; LevelResults has told of it before. The new star waits for
    // that.
    virtual RoutineHandle AfterLevel(const LevelCompletedData&) { return {}; }
    // The player has nothing else to do. Opens or queues a popup or a guide, or answers that there is none.
    virtual bool Offer() { return false; }
};

// What a feature may ask of the home screen.
struct IHomeScreen : Registered<IHomeScreen> {
    // Something has changed by itself: features are renewed, and asked for an offer as soon as there is time.
    virtual void Reconsider() {}
    // Goes on to the next level, unless something else is open.
    virtual void Play() {}
};

}  // namespace Game
