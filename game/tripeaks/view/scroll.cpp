// Boards wider than the screen follow the cards that are left.

#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// Where the board lies so that the leftmost cards are in view.
float TriPeaksGame::BoardX() const {
    if (!CurrentLevel().LevelData.IsScrollLevel) return 0;
    const float middle = Rules::ViewLeft(Desk(), lastX) + Rules::ViewWidth / 2;
    return -middle * boardContent->LocalScale().x;
}

bool TriPeaksGame::IsInView(const CardItem& card) const {
    return !CurrentLevel().LevelData.IsScrollLevel ||
           Rules::IsInView(*card.Data, Rules::ViewLeft(Desk(), lastX));
}

void TriPeaksGame::CheckNeedMoveGameBoard() {
    if (_DeskNodes.empty()) return;
    Tweens::Kill(*boardContent);
    Tweens::MoveLocal(*boardContent, {BoardX(), boardContent->LocalPosition().y}, 0.3f);
    RefreshView();
}

void TriPeaksGame::RefreshView() {
    bool all = true;
    for (CardItem* card : _DeskNodes) {
        const bool isInView = IsInView(*card);
        all &= isInView;
        Tweens::Fade(card->GetNode(), isInView ? 1 : CardItem::TranslucentAlpha, 0.3f);
        card->SetInteractable(card->IsAvailable());
    }
    scrollLeft->SetActive(!all);
}

}  // namespace Game
