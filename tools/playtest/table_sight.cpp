#include "tools/playtest/table_sight.h"

#include <algorithm>

using namespace Game;

namespace {

constexpr float SmallestCover = 0.025f;  // of a card; who sees less than this on it calls it open
constexpr float FullAlpha = 0.9f;        // out of view, or tied, cards are dimmed

bool IsAt(const CardItem& card, Vec2 place) {
    return card.GetNode().LocalRect().Contains(card.GetNode().WorldToLocal(place));
}

bool IsOver(const CardItem& upper, const CardItem& lower) {
    const auto order = [](const CardItem& card) {
        return std::pair{card.GetNode().sortOrder.value_or(0), card.GetNode().SiblingIndex()};
    };
    return order(upper) > order(lower);
}

// By a grid of points.
bool Covers(const CardItem& upper, const CardItem& lower) {
    constexpr int steps = 40;
    const float apart = (upper.GetNode().WorldPosition() - lower.GetNode().WorldPosition()).Flat().Length();
    if (!IsOver(upper, lower) || apart > upper.GetNode().Size().Length()) return false;
    const Rect rect = lower.GetNode().LocalRect();
    int covered = 0;
    for (int i = 0; i < steps * steps; ++i) {
        const Vec2 part{(static_cast<float>(i % steps) + 0.5f) / steps,
                        (static_cast<float>(i / steps) + 0.5f) / steps};
        covered += IsAt(upper, lower.GetNode().LocalToWorld(rect.Min() + rect.Size() * part));
    }
    return static_cast<float>(covered) > SmallestCover * steps * steps;
}

// A card that turns shows its face from half-way on.
bool ShowsItsFace(const CardItem& card) {
    const auto* face = card.Face().Get<Engine::CanvasGroup>();
    return card.Face().Active() && std::abs(card.GetNode().LocalScale().x) > card.Data->Scale[0] / 2 &&
           card.CanvasGroup().alpha > FullAlpha && (!face || face->alpha > FullAlpha);
}

bool LiesIn(const CardItem& card, const char* pile) {
    return card.GetNode().Parent()->name == pile;
}

}  // namespace

TableSight::TableSight(const TriPeaksGame& game) : game(game) {
    for (const CardItem* card : game.GetNode().GetAllInChildren<CardItem>(false)) {
        if (LiesIn(*card, "boardContent")) lying.push_back(card);
        stockGrows |= card->Data->CardType == CardType::Add &&
                      (LiesIn(*card, "flightContainer") || LiesIn(*card, "addStockCardAnimContainer"));
    }
}

bool TableSight::LiesOpen(const CardItem& card) const {
    // What goes by itself is no longer on the desk, though it may still be seen there.
    return Rules::Find(game.Table().Desk(), card.Data->SerialNo) && LiesIn(card, "boardContent") &&
           ShowsItsFace(card) && std::none_of(lying.begin(), lying.end(), [&card](const CardItem* other) {
               return other != &card && Covers(*other, card);
           });
}

bool TableSight::IsPlayable(const CardItem& card) const {
    if (!Rules::IsAvailable(*card.Data, false)) return false;
    const TriPeaksTable& table = game.Table();
    const bool isTied = card.Data->CardType == CardType::Connected;
    const bool isPartnerOpen = !isTied || std::all_of(lying.begin(), lying.end(), [&](const CardItem* other) {
        return other->Data->SerialNo != card.Data->Param() || LiesOpen(*other);
    });
    return Rules::CanEliminate(*card.Data, table.WasteTop(), isPartnerOpen).IsAllowed && LiesOpen(card);
}

std::vector<const CardItem*> TableSight::Playable() const {
    std::vector<const CardItem*> playable;
    for (const CardItem* card : lying)
        if (IsPlayable(*card)) playable.push_back(card);
    return playable;
}

const CardItem* TableSight::CardAt(Vec2 place) const {
    const CardItem* top = nullptr;
    for (const CardItem* card : lying)
        if (IsAt(*card, place) && (!top || IsOver(*card, *top))) top = card;
    return top;
}

const CardItem* TableSight::StockTop() const {
    const CardItem* top = nullptr;
    for (const CardItem* card : game.StockNodes())
        if (LiesIn(*card, "stockContainer") && card->CanvasGroup().alpha > FullAlpha &&
            std::abs(card->GetNode().LocalPosition().y) < 1)
            top = card;
    return stockGrows ? nullptr : top;
}
