/*
 * Shows one card as two halves that fly apart while fragments burst, then fades the whole and
 * returns it to its pool. Init has to run before SetAnim, which moves the halves from where Init
 * put them and reads the card's number.
 */
#include "game/tripeaks/cards/split_card_item.h"

#include "framework/core/behaviour/obj_pool.h"
#include "game/cards/card_numbers.h"

namespace Game {

COMPONENT(SplitCardItem)

namespace {

constexpr float CutAngle = 14;  // as the halves lie in the template

}  // namespace

void SplitCardItem::Init(const CardData& data) {
    // Both halves share this copy, so the caller's data keeps its own place and face.
    const auto face = std::make_shared<CardData>(data);
    face->IsShow = true;
    face->Position = {0, 0, 0};
    face->Rotation = {0, 0, 0, 1};
    face->Scale = {1, 1, 1};
    for (const auto& [half, card] : {std::pair{&up, &upCard}, {&down, &downCard}}) {
        Node& node = **half;
        Tweens::Kill(node);
        node.SetLocalPosition({});
        // The half leans by 14 degrees and the card inside it by -14, so the cut is slanted but
        // the face stands upright.
        node.SetLocalEuler({0, 0, CutAngle});
        (*card)->Init(face);
        (*card)->GetNode().SetLocalEuler({0, 0, -CutAngle});
    }
    Tweens::Kill(GetNode());
    CanvasGroup().alpha = 1;
}

void SplitCardItem::SetAnim(bool fromLeft, float seconds) {
    const float side = fromLeft ? -1 : 1;
    Tweens::MoveBy(*up, {side * 130, 0}, seconds);
    Tweens::MoveBy(*up, {0, 110}, seconds / 2);
    Tweens::Spin(*up, {0, 0, side * -50}, seconds);
    Tweens::MoveBy(*down, {side * -110, 0}, seconds);
    Tweens::MoveBy(*down, {0, -420}, seconds).SetEase(Ease::InQuad);
    Tweens::Spin(*down, {0, 0, side * 70}, seconds);
    // A number of 0 or less takes the black fragments without a look at its colour.
    const bool isRed = upCard->Data->Number > 0 && CardNumbers::IsRedColor(upCard->Data->Number);
    (isRed ? redFragmentPtcl : blackFragmentPtcl)->Restart();
    // With one second in all, the fade runs from 0.5 to 1, so the node goes back when the halves
    // have finished moving.
    Tweens::Fade(GetNode(), 0, seconds / 2).SetDelay(seconds / 2).OnComplete([this] {
        ObjPool::BackToPool(GetNode());
    });
}

}  // namespace Game
