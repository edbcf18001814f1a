#pragma once

#include "engine/widgets/effects.h"
#include "engine/widgets/image.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "game/modes/active_level.h"
#include "game/tripeaks/rules/tri_peaks_table.h"

namespace Game {

// Counts the cards cleared one after the other, and shows what the next full row will bring. Drawing a card
// empties the row.
class StreakWidget final : public UIBaseBehaviour {
public:
    using Streak = TriPeaksTable::Streak;

    void Begin(const std::shared_ptr<ActiveLevel>& level);
    // A card counts: `suit`, a picture from a pool, flies to its slot.
    void Correct(const Cleared& card, Image& suit);
    void Clear() { Back({Stage(), {}}); }
    // Shows an earlier row again.
    void Back(Streak streak);

    int Stage() const { return now.Stage; }  // full rows so far
    int Current() const { return static_cast<int>(now.Numbers.size()); }
    int Total() const { return Reward(Stage()).Total; }

    Node& FirstRewardIcon() const { return firstRewardIcon->GetNode(); }
    void AnimShiny();
    void AnimStreakShake();

private:
    struct StrikeItem {
        Handle<Node> border;
        Handle<Image> content;
        void BindFields(FieldBinder& binder) { binder.All("border, content", border, content); }
    };

    StreakEntity Reward(int stage) const;
    void UpdateUI();
    void Colour(size_t slot, int cardNumber);
    void ShowRewards();
    void AnimRewards();
    void AnimSuit(const Cleared& card, Image& suit);

    std::vector<StrikeItem> strikeItems;
    Handle<Image> firstRewardIcon, secondRewardIcon;
    Handle<Shine> rewardShiny;

    std::shared_ptr<ActiveLevel> _Level;
    Streak now;
    unsigned breaks = 0;  // a suit that is still flying when the row changes has no place any more
    TEMPLATE_FIELDS(StreakWidget, UIBaseBehaviour, strikeItems, firstRewardIcon, secondRewardIcon,
                    rewardShiny)
};

}  // namespace Game
