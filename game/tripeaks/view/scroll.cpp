// Boards wider than the screen follow the cards that are left.

#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// Where the board lies so that the leftmost cards are in view.
float TriPeaksGame::BoardX() const {
    if (!CurrentLevel().LevelData.IsScrollLevel) return 0;
    return -(_Table->ViewLeft() + Rules::ViewWidth / 2) * boardContent->LocalScale().x;
}

void TriPeaksGame::FollowCards() {
    if (!CurrentLevel().LevelData.IsScrollLevel || _Table->IsWon()) return;
    if (const float from = std::exchange(boardX, BoardX()); from != boardX) {
        constexpr float slide = 0.3f;
        Tweens::Kill(*boardContent);
        Tweens::MoveLocal(*boardContent, {boardX, boardContent->LocalPosition().y}, slide)
            .SetEase(Ease::Linear);
        ScrollAnimArrow(boardX < from, slide);
    }
    bool all = true;
    for (CardItem* card : DeskNodes()) {
        const bool isInView = _Table->IsInView(*card->Data);
        all &= isInView;
        const float alpha = isInView ? 1 : CardItem::TranslucentAlpha;
        if (card->CG().alpha != alpha) Tweens::Fade(card->GetNode(), alpha, 0.3f);
    }
    ShowScrollArrow(!all);
}

void TriPeaksGame::ShowScrollArrow(bool show) {
    if (std::exchange(showsScrollArrow, show) == show) return;
    Tweens::Kill(*scrollLeft);
    scrollLeft->SetActive(true);
    Tweens::Fade(*scrollLeft, show ? 1 : 0, 0.5f).OnComplete([this, show] { scrollLeft->SetActive(show); });
}

// It moves as if it pulled the board along.
void TriPeaksGame::ScrollAnimArrow(bool left, float animTime) {
    const Vec2 aside{scrollLeftArrow->Size().x / 2, 0};
    Tweens::Kill(*scrollLeftArrow);
    scrollLeftArrow->SetAnchoredPosition(left ? Vec2{} : aside);
    Tweens::MoveAnchored(*scrollLeftArrow, left ? aside : Vec2{}, animTime).SetEase(Ease::Linear);
}

}  // namespace Game
