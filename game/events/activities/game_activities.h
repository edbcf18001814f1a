#pragma once

#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/data/services/activities.h"

namespace Game {

// What is on for a time: free play, boosters without end, a break from ads, events. Everybody may start and
// ask; the times are kept here, and survive the end of the game.
class GameActivities final : public IGameActivities,
                             public ISaveable,
                             public SingleInstanceBase<GameActivities> {
public:
    // Once, when the player's record has been read.
    void Initial();

    // Ends it when its time is up.
    bool HasStart(GameActivityCategory category) override;
    void StartActivity(GameActivityCategory category, int minutes) override;
    // Also one that is over; none when it has never run.
    ActivityParameter* GetActivity(GameActivityCategory category) override;
    void Stop(ActivityParameter& activity);

    std::string SaveId() const override { return "GameActivities"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadSave();
    void CheckStatus(ActivityParameter& activity);

    OrderedMap<GameActivityCategory, ActivityParameter> activities;
    bool _HasInitialed = false;
};

}  // namespace Game
