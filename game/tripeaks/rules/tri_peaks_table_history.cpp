// What was: a copy of the table before every move that can be taken back.

#include "game/tripeaks/rules/tri_peaks_table.h"

namespace Game {

namespace {

std::optional<CardCategory> PileOf(const std::vector<std::pair<CardDataPtr, CardCategory>>& places,
                                   const CardDataPtr& card) {
    // Compares pointers, not serial numbers, so cards made during play are told apart too.
    for (const auto& [one, pile] : places)
        if (one == card) return pile;
    return std::nullopt;
}

}  // namespace

TriPeaksTable::Face::Face(const CardData& card)
    : type(card.CardType),
      category(card.Category),
      isShow(card.IsShow),
      number(card.Number),
      param(card.Param()) {}

// A card without NodeParams has no place for a Param, so there is nothing to put back.
void TriPeaksTable::Face::PutOn(CardData& card) const {
    card.CardType = type;
    card.Category = category;
    card.IsShow = isShow;
    card.Number = number;
    if (!card.NodeParams.empty()) card.NodeParams.front() = param;
}

void TriPeaksTable::Remember(CardOperatorType operation, int cost) {
    if (!keepsHistory) return;
    // The copied state shares its cards with the table, and moves write into those cards. So the
    // face of each one is saved beside it.
    Step step{now, {}, operation, cost};
    for (const Cards* pile : {&now.desk, &now.waste, &now.stock})
        for (const CardDataPtr& card : *pile) step.faces.emplace_back(card, Face(*card));
    history.push_back(std::move(step));
}

// The last played first.
TriPeaksTable::Places TriPeaksTable::WhereCardsLie() const {
    Places places;
    for (const Cards* pile : {&now.waste, &now.desk, &now.stock})
        for (auto card = pile->rbegin(); card != pile->rend(); ++card)
            places.emplace_back(*card, (*card)->Category);
    return places;
}

// Needs a history that isn't empty; callers ask CanUndo.
TakenBack TriPeaksTable::Undo() {
    const Step step = std::move(history.back());
    history.pop_back();
    TakenBack answer;
    answer.Operation = step.operation;
    answer.Cost = step.cost;
    // Taken before any face is put back, since Category is both what PutOn overwrites and what
    // this list records.
    const Places before = WhereCardsLie();
    for (const auto& [card, face] : step.faces) {
        // Cards that stay on the desk are reported as Turned when they flip and as Changed
        // otherwise. Those that switch piles show up in Moved below.
        const bool stays = card->Category == CardCategory::Desk && face.category == CardCategory::Desk;
        if (stays && face != Face(*card))
            (face.isShow == card->IsShow ? answer.Changed : answer.Turned).push_back(card);
        face.PutOn(*card);
    }
    now = step.state;
    const Places after = WhereCardsLie();
    // A null destination means the card ceases to be on the table, such as a wild card from
    // UseWild. The next loop finds the opposite, cards that had left and return.
    for (const auto& [card, from] : before)
        if (const auto to = PileOf(after, card); to != from) answer.Moved.push_back({card, from, to});
    for (const auto& [card, to] : after)
        if (!PileOf(before, card)) answer.Moved.push_back({card, std::nullopt, to});
    return answer;
}

void TriPeaksTable::KeepInHistory(const Cards& bought) {
    for (Step& step : history) {
        // Bought cards join the bottom of every remembered stock. The numbers left are replaced as
        // well, or an undo would deal again those that the bought cards already carry.
        step.state.stock.insert(step.state.stock.begin(), bought.begin(), bought.end());
        step.state.numbers = now.numbers;
        for (const CardDataPtr& card : bought) step.faces.emplace_back(card, Face(*card));
    }
}

// Time can't be taken back: a bomb that went off by itself stays a plain card.
void TriPeaksTable::KeepHarmless(const CardData& bomb) {
    // Undo would otherwise put the TimeBomb kind back from the saved faces.
    for (Step& step : history)
        for (auto& [card, face] : step.faces)
            if (card.get() == &bomb) face.type = CardType::Common;
}

}  // namespace Game
