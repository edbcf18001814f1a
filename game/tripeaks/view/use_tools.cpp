// What tools and boosters do is seen here.

#include "game/data/comm_helper.h"
#include "game/data/res_path.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

void TriPeaksGame::ShowChange(const WildPlayed& change) {
    constexpr float flight = 0.7f;
    CardItem& card = GenerateCard(change.Card, *wasteContainer);
    PutOnWaste(card);
    Node& node = card.GetNode();
    node.SetWorldPosition(toolButtonsContainer->WorldPosition());
    Tweens::Spin(node, {0, 0, 360}, flight).SetEase(Ease::Linear);
    Tweens::JumpLocal(node, {}, 500, 1, flight).SetEase(Ease::Linear).OnComplete([this, &card] {
        LandOnWaste(card);
    });
    card.Lift(flight);
    ExpectLanding(flight);
}

void TriPeaksGame::ShowChange(const RemoveCardsUsed& change) {
    CardItem& card = ViewOf(change.Card);
    Tweens::Fade(card.GetNode(), 0, 0.4f).OnComplete([this, &card] { ReturnCard(card); });
    CommHelper::PlayAudio(ResPath::UseRemoveCards);
}

}  // namespace Game
