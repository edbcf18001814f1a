/*
 * Lets simulated players play a level's deals and counts their wins. TryLevel hands each card
 * sequence with its template to Try, which makes the deals with Deal and gives each player a fresh
 * table of the same deal. One random source runs through dealing and playing, so changing the
 * order of the calls changes the results.
 */
#include "tools/levels/trial.h"

#include "game/tripeaks/levels/card_number_generator.h"
#include "tools/levels/players.h"

namespace Tools {

using namespace Game;

ActiveLevel Deal(const LevelData& layout, const LevelTemplate& plan, const CardNumSeqEntity& sequence,
                 int offset, Random& dice) {
    ActiveLevel level(GameCategory::TriPeaks, PlayMode::Normal);
    level.LevelData = layout.Clone();
    level.Template = plan;
    CardNumSeqEntity dealt = sequence.Clone();
    dealt.Offset = offset;
    level.CardNumbers = CardNumberGenerator(level, dice).Generate(dealt, false);
    return level;
}

void Try(Trial& trial, const LevelData& layout, const LevelTemplate& plan, const CardNumSeqEntity& sequence,
         const std::vector<StreakEntity>& streaks, int rounds, Random& dice) {
    // A guide level is dealt unturned: 10 rounds make 10 deals there, and 130 elsewhere, where `i
    // % offsets` goes through the 13 turns.
    const int offsets = plan.Difficulty == LevelDifficulty::Guide ? 1 : 13;
    for (int i = 0; i < rounds * offsets; ++i) {
        const ActiveLevel level = Deal(layout, plan, sequence, i % offsets, dice);
        const auto play = [&](Score& score, auto player) {
            TriPeaksTable table(level, dice, streaks);
            score.Add(player(table));
        };
        play(trial.intended, [&](TriPeaksTable& table) { return PlayIntended(table, plan); });
        play(trial.careless, [&](TriPeaksTable& table) { return PlayCarelessly(table, dice); });
        play(trial.careful, [&](TriPeaksTable& table) { return PlayCarefully(table, dice); });
        TriPeaksTable table(level, dice, streaks);
        // Taken before play, while the desk is full: of 30 cards 7 count as few, of 12 cards 4.
        const size_t few = std::max<size_t>(4, table.Desk().size() / 4);
        const bool wins = PlayOrdinarily(table, dice);
        trial.ordinary.Add(wins);
        if (!wins) trial.close.Add(table.Desk().size() <= few);
    }
}

Trial TryLevel(const DesignedLevel& level, const std::vector<StreakEntity>& streaks, int rounds) {
    Trial trial;
    // Seeding with the level number makes repeated runs give equal scores.
    Random dice(level.layout.LevelNumber);
    // TemplateId counts from 1; `at` throws if there is no such template.
    for (const CardNumSeqEntity& sequence : level.sequences)
        Try(trial, level.layout, level.templates.at(sequence.TemplateId - 1), sequence, streaks, rounds,
            dice);
    return trial;
}

}  // namespace Tools
