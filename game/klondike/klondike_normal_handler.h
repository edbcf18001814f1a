#pragma once

#include "framework/core/single_instance.h"
#include "game/modes/game_play_base.h"

namespace Game {

// Deals the Klondike games. There is one level only: it is the deal that changes.
class KlondikeNormalHandler final : public GamePlayBase, public SingleInstanceBase<KlondikeNormalHandler> {
public:
    using Deal = std::vector<int>;
    // With fewer of them, chance deals.
    static constexpr int EnoughLevels = 101;

    GameCategory Category() const override { return GameCategory::Klondike; }
    PlayMode Mode() const override { return PlayMode::Normal; }

    // Can all be won; the gentle ones first.
    std::vector<Deal> SolvableLevels;

    bool LoadLevelData() override;
    std::shared_ptr<ActiveLevel> StartPlay(const GameParameters& parameters) override;
    Deal GenerateCardNumers(const ActiveLevel& level) const;

    static const Deal& FirstDeal();
    // A deal a line. Reads up to the first line that is none.
    static std::vector<Deal> ReadDeals(const std::string& text);

private:
    const char* LogTag() const override { return "KlondikeNormalHandler"; }
    LevelData GetLevelData() override;
};

}  // namespace Game
