/*
 * Checks a finished level against the rules the game depends on and collects a line of text for
 * each broken one. Laws goes through the piles, the desk cards, the look, the templates and the
 * sequences in turn. A broken rule doesn't end the check, so one run can report several. The steps
 * share one list of faults, which is moved out at the end, so a Laws object is good for a single
 * Check.
 */
#include "tools/levels/laws.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>

#include "game/modes/game_ex.h"
#include "game/tripeaks/levels/level_check.h"
#include "game/tripeaks/rules/rules.h"
#include "tools/levels/layout.h"

namespace Tools {

using namespace Game;

namespace {

class Laws {
public:
    explicit Laws(const DesignedLevel& level)
        : level(level), layout(level.layout), desk(layout.GetDeskCards()) {}

    std::vector<std::string> Check() {
        CheckPiles();
        for (const CardDataPtr& card : desk) CheckCard(*card);
        for (const std::string& fault : FaultsOfLook(Places())) Require(false, fault);
        for (const LevelTemplate& levelTemplate : level.templates) CheckTemplate(levelTemplate);
        for (const CardNumSeqEntity& sequence : level.sequences) CheckSequence(sequence);
        return std::move(broken);
    }

private:
    void Require(bool holds, const std::string& law) {
        if (!holds) broken.push_back(Fmt("level {0}: {1}", layout.LevelNumber, law));
    }

    void CheckPiles() {
        // CheckPlayable reports by throwing. Its message becomes an entry in the list, and the
        // remaining checks still run.
        try {
            CheckPlayable(layout);
        } catch (const std::exception& error) {
            Require(false, error.what());
        }
        Require(layout.DesktopNodePointer == 0, "desk cards come first");
        Require(layout.WasteNodeCount == 1, "there is one waste card");
        // Cards that cover each other are linked by index in MakeLayout but looked up by serial
        // number during play, so the two must agree.
        for (size_t i = 0; i < layout.Cards.size(); ++i)
            Require(layout.Cards[i]->SerialNo == static_cast<int>(i),
                    Fmt("card {0} stands at place {1}", layout.Cards[i]->SerialNo, i));
        Require(layout.Cards.size() <= 52u * layout.InitialDeck, "there are more cards than the decks hold");
        const auto common = std::count_if(
            desk.begin(), desk.end(), [](const auto& card) { return card->CardType == CardType::Common; });
        Require(common >= 8, "coins and gems need 8 common cards");
    }

    void CheckCard(const CardData& card) {
        const auto require = [&](bool holds, const char* law) {
            Require(holds, Fmt("card {0} ({1}): {2}", card.SerialNo, card.CardType, law));
        };
        const std::string fault = DesignFault(card);
        Require(fault.empty(), fault);
        const bool isFree = card.UpNodes.empty();
        const bool isOpen = !GameEx::IsNumberCard(card);
        // This works both ways: a free card lying face down is a fault, and so is a covered number
        // card lying face up.
        require(card.IsShow == (isFree || isOpen), "free cards lie face up, covered ones face down");
        if (card.CardType == CardType::Random) {
            require(!isFree, "it must be covered at the start");
            require(card.BottomNodes.empty(), "nothing may wait for it");
        }
        if (card.CardType == CardType::Key) {
            // Only a key with nothing on it can fail here; a covered one passes whatever its
            // partner is.
            const auto partner = Rules::FindKeyPartner(desk, card);
            require(!(isFree && partner), "key and lock may not both be free at the start");
        }
    }

    std::vector<Place> Places() const {
        std::vector<Place> places;
        for (const CardDataPtr& card : desk) {
            // Undoes the half angle of MakeLayout. A card turned by 30 degrees is stored as 0.2588
            // and 0.9659, whose arc is 0.2618; times 360 / pi that is 30 again.
            const float angle =
                360 / std::numbers::pi_v<float> * std::atan2(card->Rotation[2], card->Rotation[3]);
            places.push_back({card->Position[0], card->Position[1], angle, card->Scale[0],
                              card->CardType == CardType::LockAndCloud});
        }
        return places;
    }

    void CheckTemplate(const LevelTemplate& levelTemplate) {
        std::map<int, int> planned;
        for (const GroupEntity& group : levelTemplate.Groups) {
            Require(!group.SerialNoList.empty(), Fmt("group {0} is empty", group.GroupNumber));
            Require(group.KeyInHandle(),
                    Fmt("group {0} can only be played by who buys cards", group.GroupNumber));
            for (const int serial : group.SerialNoList) ++planned[serial];
        }
        // The comparison turns IsNumberCard into 1 or 0: a number card must be in exactly one
        // group, another card in none. Serials that no group names count as 0.
        for (const CardDataPtr& card : desk)
            Require(planned[card->SerialNo] == GameEx::IsNumberCard(*card),
                    Fmt("template {0}: card {1} is in {2} groups", levelTemplate.TemplateId, card->SerialNo,
                        planned[card->SerialNo]));
    }

    void CheckSequence(const CardNumSeqEntity& sequence) {
        // Indexed by rank, so place 13 is the last. A rank outside the array makes at() throw,
        // which ends the whole check instead of adding a fault.
        std::array<int, 14> counts{};
        const auto count = [&](const std::vector<int>& ranks) {
            for (const int rank : ranks) ++counts.at(rank);
        };
        for (const CardNumSeqDetailEntity& detail : sequence.Detail) {
            count({detail.KeyNumber});
            count(detail.Numbers);
            count(detail.UnvalidNumbers);
        }
        count(sequence.TailUnvalidNumbers);
        // Each deck has four cards of a rank, so two decks allow 8, counted over the whole
        // sequence with its unvalid numbers.
        const int most = *std::max_element(counts.begin(), counts.end());
        Require(most <= 4 * layout.InitialDeck, Fmt("sequence {0}-{1} wants {2} cards of a rank",
                                                    sequence.TemplateId, sequence.SerialNo, most));
    }

    // Both are references, so the level must outlive this object. The desk is filled from the
    // layout and has to stay declared after it.
    const DesignedLevel& level;
    const LevelData& layout;
    const Cards desk;
    std::vector<std::string> broken;
};

}  // namespace

std::vector<std::string> BrokenLaws(const DesignedLevel& level) {
    return Laws(level).Check();
}

}  // namespace Tools
