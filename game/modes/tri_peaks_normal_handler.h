#pragma once

#include <map>

#include "framework/core/single_instance.h"
#include "game/modes/game_play_base.h"

namespace Game {

// The TriPeaks levels, one after the other.
class TriPeaksNormalHandler final : public GamePlayBase, public SingleInstanceBase<TriPeaksNormalHandler> {
public:
    GameCategory Category() const override { return GameCategory::TriPeaks; }
    PlayMode Mode() const override { return PlayMode::Normal; }

    bool LoadLevelData() override;
    std::shared_ptr<ActiveLevel> StartPlay(const GameParameters& parameters) override;
    // A level gone back to doesn't take the place of a later one.
    void SaveLevelData() override;
    // A win opens the next level.
    void PlayOver(const LevelCompletedData& data) override;

private:
    using Templates = OrderedMap<LevelDifficulty, std::vector<LevelTemplate>>;

    const char* LogTag() const override { return "TriPeaksNormalHandler"; }
    LevelData GetLevelData() override;

    void LoadLayouts();
    static std::map<std::string, std::string> ReadLevelFiles();
    void LoadTemplateData();
    void LoadCardNumSeqData();

    std::optional<LevelTemplate> SelectTemplate(ActiveLevel& level) const;
    std::optional<CardNumSeqEntity> SelectSeq(const ActiveLevel& level) const;
    std::vector<int> GenerateCardNumers(ActiveLevel& level) const;
    std::vector<int> FillTemplate(ActiveLevel& level) const;
    void Report(const char* subCategory, const std::string& thirdCategory, const char* remark) const;

    std::map<int, Templates> levelTemplates;                                  // by layout
    std::map<int, std::map<int, std::vector<CardNumSeqEntity>>> cardNumSeqs;  // by layout and template
};

}  // namespace Game
