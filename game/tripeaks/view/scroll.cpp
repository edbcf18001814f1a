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
    const Vec3 place{BoardX(), boardContent->LocalPosition().y};
    if (place != boardContent->LocalPosition()) {
        Tweens::Kill(*boardContent);
        Tweens::MoveLocal(*boardContent, place, 0.3f);
    }
    bool all = true;
    for (CardItem* card : DeskNodes()) {
        const bool isInView = _Table->IsInView(*card->Data);
        all &= isInView;
        const float alpha = isInView ? 1 : CardItem::TranslucentAlpha;
        if (card->CG().alpha != alpha) Tweens::Fade(card->GetNode(), alpha, 0.3f);
    }
    scrollLeft->SetActive(!all);
}

}  // namespace Game
