#pragma once

#include <set>

#include "engine/motion/routine.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/cache_queue.h"
#include "game/data/services/accounts.h"

namespace Game {

// The pictures of players: those that come with the game, and those that players have uploaded.
class CacheHelper final : public ICacheHelper, public SingleInstanceBase<CacheHelper> {
public:
    // Looks for new levels a while after the start.
    void Run();

    // Asks for a picture that isn't there yet; whoever wants it comes again.
    const Sprite* GetHeadImage(const std::string& id, const std::string& imageName,
                               const std::string& module) override;
    void CheckHeadImage(const std::string& id);
    // Frees what `module` has asked for.
    void DestroyHeadImage(const std::string& module);
    // Shares the player's picture as soon as it lies on this computer.
    void UploadFacebookImage(std::function<void()> afterCompleted) override;

private:
    friend SingleInstanceBase;
    CacheHelper();
    static Routine CheckLevelData();
    Routine DestroyLater(std::string module);
    static Routine UploadWhenThere(std::string fname, std::function<void()> afterCompleted);

    CacheQueue<const Sprite*> _HeadImageCacheQueue;
    std::set<std::string> fetching;
};

}  // namespace Game
