/*
 * Tells which cards of a TriPeaks game a player could see, touch or play, from their places, their
 * visibility and the rules. The constructor gathers in `lying` the cards that are on the board or
 * belong to the desk, and most other methods search that list. LiesOpen joins the tests for pile,
 * face and cover, and IsPlayable adds the rules. The list holds pointers and isn't renewed, so a
 * TableSight fits only the moment it was made in; after a move, make another.
 */
#include "tools/playtest/table_sight.h"

#include <algorithm>

#include "framework/core/extension_helper.h"

using namespace Game;

namespace {

constexpr float SmallestCover = 0.025f;  // of a card; who sees less than this on it calls it open
constexpr float Edge = 0.1f;             // of a card that turns; more than this is its face
constexpr float FullAlpha = 0.9f;        // out of view, or tied, cards are dimmed

// Where a card lies on the board, even while it turns over or comes back there.
Affine PlaceOf(const CardItem& card) {
    const CardData& data = *card.Data;
    return Affine::From(ExtensionHelper::ToVector(data.Position),
                        ExtensionHelper::ToQuaternion(data.Rotation), ExtensionHelper::ToVector(data.Scale));
}

bool IsOver(const CardItem& upper, const CardItem& lower) {
    // Strictly greater, so a card is never over itself, and IsCovered needn't leave it out of the
    // list.
    return upper.Data->SiblingIndex > lower.Data->SiblingIndex;
}

// By a grid of points.
bool Covers(const CardItem& upper, const CardItem& lower) {
    // 1600 points, of which 0.025 are 40, so the 41st covered point makes the card covered.
    constexpr int steps = 40;
    // The lower card's rectangle stands for both cards, which takes them to be of one size.
    const Rect shape = lower.GetNode().LocalRect();
    const Affine above = PlaceOf(upper), below = PlaceOf(lower);
    // Spares the grid for cards too far apart to meet: at 30 by 40 the diagonal is 50, and a
    // greater distance is no cover.
    if (!IsOver(upper, lower) || (above.origin - below.origin).Flat().Length() > shape.Size().Length())
        return false;
    int covered = 0;
    for (int i = 0; i < steps * steps && covered <= SmallestCover * steps * steps; ++i) {
        // The middle of a cell as a share of the card: i = 41 is column 1, row 1, so 0.0375 both
        // ways.
        const Vec2 share = Vec2{i % steps + 0.5f, i / steps + 0.5f} * (1.0f / steps);
        // The point goes from the lower card to the board and from there into the upper card, so
        // turned and scaled cards are measured rightly.
        covered += shape.Contains(above.Unproject(below.Project(shape.Min() + shape.Size() * share)));
    }
    return covered > SmallestCover * steps * steps;
}

// A card that turns shows its face from half-way on.
bool ShowsItsFace(const CardItem& card) {
    const auto* face = card.Face().Get<Engine::CanvasGroup>();
    // A turning card gets narrow: with a scale of 0.8 its width must be above 0.08. A face without
    // a CanvasGroup of its own counts as fully visible.
    return card.Face().Active() && std::abs(card.GetNode().LocalScale().x) > card.Data->Scale[0] * Edge &&
           card.CanvasGroup().alpha > FullAlpha && (!face || face->alpha > FullAlpha);
}

bool LiesIn(const CardItem& card, const char* pile) {
    return card.GetNode().Parent()->name == pile;
}

}  // namespace

TableSight::TableSight(const TriPeaksGame& game) : game(game) {
    for (const CardItem* card : game.GetNode().GetAllInChildren<CardItem>(false)) {
        // The second test takes in desk cards that are still on their way from another parent.
        if (LiesIn(*card, "boardContent") || IsOnDesk(*card)) lying.push_back(card);
        // Once one such card is seen away from the desk, it stays true for this TableSight, and
        // StockTop names no card.
        stockGrows |= card->Data->CardType == CardType::Add && !IsOnDesk(*card);
    }
}

// What goes by itself no longer is, though it may still be seen there.
bool TableSight::IsOnDesk(const CardItem& card) const {
    return Rules::Find(game.Table().Desk(), card.Data->SerialNo) && card.Data->Category == CardCategory::Desk;
}

bool TableSight::IsCovered(const CardItem& card) const {
    return std::any_of(lying.begin(), lying.end(),
                       [&card](const CardItem* other) { return Covers(*other, card); });
}

bool TableSight::LiesOpen(const CardItem& card) const {
    return IsOnDesk(card) && LiesIn(card, "boardContent") && ShowsItsFace(card) && !IsCovered(card);
}

bool TableSight::CardsCome() const {
    // Cards are still coming while one that is lying has another parent, or shows its back
    // although the data has it open.
    return std::any_of(lying.begin(), lying.end(), [](const CardItem* card) {
        return !LiesIn(*card, "boardContent") || (card->Back().Active() && card->Data->IsShow);
    });
}

bool TableSight::IsPlayable(const CardItem& card) const {
    if (!Rules::IsAvailable(*card.Data, false)) return false;
    const TriPeaksTable& table = game.Table();
    // A connected card's Param is the SerialNo of its partner, which must lie open as well. A
    // partner that is no longer in the list counts as open.
    const bool isTied = card.Data->CardType == CardType::Connected;
    const bool isPartnerOpen = !isTied || std::all_of(lying.begin(), lying.end(), [&](const CardItem* other) {
        return other->Data->SerialNo != card.Data->Param() || LiesOpen(*other);
    });
    // The rules are asked first, as LiesOpen may have to run the grid against each lying card.
    return Rules::CanEliminate(*card.Data, table.WasteTop(), isPartnerOpen).IsAllowed && LiesOpen(card);
}

std::vector<const CardItem*> TableSight::Playable() const {
    std::vector<const CardItem*> playable;
    for (const CardItem* card : lying)
        if (IsPlayable(*card)) playable.push_back(card);
    return playable;
}

const CardItem* TableSight::CardAt(Vec2 place) const {
    // PlaceOf works in the board's coordinates, so the touched place must be brought there first.
    const Vec2 onBoard = game.GetNode().FindDeep("boardContent")->WorldToLocal(place);
    const CardItem* top = nullptr;
    // Of the cards under the point, the one with the highest SiblingIndex wins; null when there is
    // none.
    for (const CardItem* card : lying)
        if (card->GetNode().LocalRect().Contains(PlaceOf(*card).Unproject(onBoard)) &&
            (!top || IsOver(*card, *top)))
            top = card;
    return top;
}

const CardItem* TableSight::StockTop() const {
    const CardItem* top = nullptr;
    // No break: the last card that fits is the top. One that is dimmed, or a unit or more off in
    // height, doesn't fit.
    for (const CardItem* card : game.StockNodes())
        if (LiesIn(*card, "stockContainer") && card->CanvasGroup().alpha > FullAlpha &&
            std::abs(card->GetNode().LocalPosition().y) < 1)
            top = card;
    return stockGrows ? nullptr : top;
}
