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
    // Chooses the cards for the level's layout, as hard as its configuration says.
    void Deal(ActiveLevel& level) const;
    // A level gone back to doesn't take the place of a later one.
    void SaveLevelData() override;
    // A win opens the next level.
    void PlayOver(const LevelCompletedData& data) override;
    // After the last level the player stays there.
    void OpenNext(int wonLevel) const;
    bool HasWonAll() const;

private:
    using Templates = OrderedMap<LevelDifficulty, std::vector<LevelTemplate>>;
    using Sequences = std::map<int, std::vector<CardNumSeqEntity>>;  // by template

    const char* LogTag() const override { return "TriPeaksNormalHandler"; }
    LevelData GetLevelData() override;

    void LoadLayouts();
    static OrderedMap<std::string, std::string> ReadLevelFiles();
    void LoadTemplateData();
    void LoadCardNumSeqData();
    template <class Record, class Layouts, class Add>
    void LoadDeals(const char* content, const char* filesName, const char* recordsName, Layouts& layouts,
                   Add add);

    std::optional<LevelTemplate> SelectTemplate(ActiveLevel& level) const;
    std::optional<CardNumSeqEntity> SelectSeq(const ActiveLevel& level) const;
    std::vector<int> GenerateCardNumers(ActiveLevel& level) const;
    std::vector<int> FillTemplate(ActiveLevel& level) const;
    void Report(const char* subCategory, const std::string& thirdCategory, const char* remark) const;

    std::map<int, Templates> levelTemplates;  // by layout
    std::map<int, Sequences> cardNumSeqs;     // by layout
};

}  // namespace Game
