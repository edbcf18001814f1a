#pragma once

#include <optional>

#include "engine/widgets/effects.h"
#include "engine/widgets/image.h"
#include "framework/core/ui_base_behaviour.h"
#include "game/modes/active_level.h"

namespace Game {

// Counts the cards cleared one after the other, and shows what the next full row will bring. Drawing a card
// empties the row.
class StreakWidget final : public UIBaseBehaviour {
public:
    void Begin(const std::shared_ptr<ActiveLevel>& level);
    // A card was cleared; `suit`, a picture from a pool, flies to its place. Answers the reward of a full
    // row.
    std::optional<StreakEntity> Correct(int cardNumber, Image* suit);
    void Clear();
    // Takes the last of these back, and answers the reward that goes with it.
    std::optional<StreakEntity> Back();

    int Stage() const { return Now().stage; }  // full rows so far
    int Current() const { return static_cast<int>(Now().numbers.size()); }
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
    struct Step {
        int stage = 0;
        std::vector<int> numbers;  // in the row now
        std::optional<StreakEntity> reward;
    };

    const Step& Now() const { return _History.back(); }
    StreakEntity Reward(int stage) const;
    void UpdateUI();
    void Colour(size_t slot, int cardNumber);
    void ShowRewards();
    void AnimRewards();
    void AnimSuit(Image& suit, size_t slot, int cardNumber, bool completes);

    std::vector<StrikeItem> strikeItems;
    Handle<Image> firstRewardIcon, secondRewardIcon;
    Handle<Shine> rewardShiny;

    std::shared_ptr<ActiveLevel> _Level;
    std::vector<Step> _History;
    unsigned breaks = 0;  // a suit that is still flying when the row changes has no place any more
    TEMPLATE_FIELDS(StreakWidget, UIBaseBehaviour, strikeItems, firstRewardIcon, secondRewardIcon,
                    rewardShiny)
};

}  // namespace Game
