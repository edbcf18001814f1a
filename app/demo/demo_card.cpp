/*
 * Picks a card's pictures from its number and, from the node's rotation alone, which side is seen
 * and how bright it is, so a tween that turns the card need not know about sides.
 */
#include "app/demo/demo_card.h"

#include "engine/graphics/pictures.h"

using namespace Engine;

namespace Demo {
namespace {

const Sprite* Part(const std::string& name, int number) {
    return Pictures::Get("Images/SpriteSheets/Cards1/Classic-" + name + std::to_string(number));
}

}  // namespace

void DemoCard::Show(int card) {
    const bool isRed = card / 13 < 2;
    // Card 30 has suit 2 and rank 4: black, so picture 31, with suit picture 55.
    const int number = card % 13 + (isRed ? 1 : 27);
    rank->SetSprite(Part("", number));
    suit->SetSprite(Part("", 53 + card / 13));
    centre->SetSprite(Part("Centre", number));
}

void DemoCard::ShowSide() {
    const Vec3 towardsPlayer = GetNode().ToWorld().z * (1 / GetNode().LocalScale().z);
    const bool isFront = towardsPlayer.z >= 0;
    front->GetNode().SetActive(isFront);
    back->GetNode().SetActive(!isFront);
    const float upwards = isFront ? towardsPlayer.y : -towardsPlayer.y;
    // Lying flat gives 1, edge-on 0.62.
    const float light = std::clamp(0.62f + 0.38f * std::abs(towardsPlayer.z) + 0.3f * upwards, 0.4f, 1.f);
    for (const auto& side : {front, back}) side->SetColor({light, light, light, 1});
}

}  // namespace Demo
