/*
 * Draws what is known of a level before it starts: a small picture of its cards and up to three
 * rows that explain special kinds. LevelPreview takes the cards from the layout, scales them into
 * the shape node, then picks one card of each kind worth telling. KindRow shows that card as a
 * sample, beside its partner if it has one. Both parts clear their nodes before they fill them, so
 * Show can be called again for another level.
 */
#include "game/shell/start_game/level_preview.h"

#include "engine/graphics/pictures.h"
#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/core/extension_helper.h"
#include "framework/ui/localization_manager.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"

namespace Game {

COMPONENT(KindRow)
COMPONENT(LevelPreview)

namespace {

constexpr Vec2 CardSize{190, 268};
constexpr size_t MostKinds = 3;      // there is room for
constexpr float LargestCard = 0.4f;  // in the small picture of the level

// Maps a kind to the one shown beside it. It works one way: a key looks for a lock, but a lock
// finds no partner.
const std::map<CardType, CardType> Partners{{CardType::Key, CardType::Lock},
                                            {CardType::Balloon, CardType::Scissors},
                                            {CardType::Connected, CardType::Connected}};

// What stands over the edge of its card needs room on that side.
const std::map<CardType, float> Shifts{
    {CardType::TimeBomb, -10}, {CardType::StepBomb, -10}, {CardType::Obstacle, 6}, {CardType::Connected, 6}};
constexpr float Beside = 48, Turn = 6;

const CardData* FindPartner(const std::vector<CardDataPtr>& cards, const CardData& card) {
    const auto kind = Partners.find(card.CardType);
    if (kind == Partners.end()) return nullptr;
    // A connected card has its own kind as partner, so the card itself must be skipped or it would
    // be paired with itself.
    for (const CardDataPtr& other : cards)
        if (other->CardType == kind->second && &*other != &card) return &*other;
    return nullptr;
}

std::string SmallCard(const CardData& card) {
    // Open cards share four faces, chosen by serial number: serial 6 gives 6 % 4 + 1 = 3, hence
    // SmallFace3.
    return card.IsShow ? "Images/Level/SmallFace" + std::to_string(card.SerialNo % 4 + 1)
                       : "Images/Level/SmallBack";
}

}  // namespace

// ---- a kind

void KindRow::Show(const CardData& card, const CardData* partner) {
    describe->SetText(LocalizedText(GameData::CardGuidePrefix + EnumName(card.CardType)));
    if (!partner) {
        AddSample(card, {}, 0);
        return;
    }
    // The pair stands 48 to either side of the middle, turned by 6 in opposite directions.
    CardItem& first = AddSample(card, {-Beside, 0}, Turn);
    CardItem& second = AddSample(*partner, {Beside, 0}, -Turn);
    if (card.CardType != CardType::Connected) return;
    // Only connected cards get a rope, and both samples must exist by now, since it is tied to
    // their buckles.
    auto& rope = Templates::Create<Rope>(Templates::Load("TriPeaks/Rope"), *samples);
    rope.from = first.Buckle();
    rope.to = second.Buckle();
}

// As it looks in the level.
CardItem& KindRow::AddSample(const CardData& card, Vec2 at, float turn) {
    static const std::map<CardType, const char*> overlays{{CardType::Increase, "TriPeaks/Increase"},
                                                          {CardType::Reduce, "TriPeaks/Reduce"},
                                                          {CardType::Balloon, "TriPeaks/Balloon"},
                                                          {CardType::LockAndCloud, "TriPeaks/CloudLock"}};
    // The sample is changed below, so it has to be a clone: the card itself belongs to the level's
    // layout.
    const CardDataPtr sample = card.Clone();
    sample->IsShow = true;
    sample->Position = {0, 0, 0};
    sample->Rotation = {0, 0, 0, 1};
    sample->Scale = {1, 1, 1};
    // Fixed numbers, so that the sample doesn't depend on the card that happened to be found
    // first.
    sample->Number = 7;
    sample->Number2 = 10;
    Node& place = Templates::Create(samplePrefab, *samples);
    const auto shift = Shifts.find(card.CardType);
    place.SetLocalPosition({at.x, at.y + (shift == Shifts.end() ? 0 : shift->second)});
    place.SetLocalEuler({0, 0, turn});
    if (card.CardType == CardType::LockAndCloud) place.SetLocalScale(place.LocalScale() * 0.5f);
    const auto overlay = overlays.find(card.CardType);
    auto& item = *place.GetInChildren<CardItem>();
    // The overlay hangs on the same place as the card, and so moves and turns with it. Kinds
    // without one pass null.
    item.Init(sample, overlay == overlays.end()
                          ? nullptr
                          : Templates::Create(overlay->second, place).Get<CardPropertyBase>());
    return item;
}

// ---- a level

void LevelPreview::Show(const LevelData* layout, const std::vector<GuideType>& guides) {
    // Without a layout the list is empty, which clears the picture and hides the kinds.
    const auto cards = layout ? layout->GetDeskCards() : std::vector<CardDataPtr>();
    ShowShape(cards);
    ShowKinds(cards, guides);
}

void LevelPreview::ShowShape(const std::vector<CardDataPtr>& cards) {
    // Comes before the early return, or the picture of the previous level would remain.
    shape->DestroyChildren();
    if (cards.empty()) return;
    // Starts inside out, so that the first card sets both corners.
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const CardDataPtr& card : cards) {
        const Vec2 at{card->Position[0], card->Position[1]};
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    // Positions are taken as the middles of cards, so half a card is added on each side. Positions
    // from -300 to 300 across need 600 + 190 = 790. Even a single card needs 190 by 268, so the
    // division below never meets zero.
    const Vec2 middle = (low + high) * 0.5f, room = shape->Size(), needed = high - low + CardSize;
    // The tighter direction decides, up to the limit: ratios of 0.5 and 1 give 0.4, while 0.3 and
    // 1 give 0.3.
    const float scale = std::min({room.x / needed.x, room.y / needed.y, LargestCard});
    for (const CardDataPtr& card : cards) {
        Node& node = Scene::Current().Create("card", *shape);
        auto& image = node.Add<Image>();
        image.touchable = false;
        image.SetSprite(Pictures::Get(SmallCard(*card)));
        node.SetSize(CardSize * (scale * card->Scale[0]));
        // Taking off the middle puts the centre of the layout at the origin of the shape node,
        // wherever the cards lie in the level.
        node.SetLocalPosition((Vec2{card->Position[0], card->Position[1]} - middle) * scale);
        node.SetLocalRotation(ExtensionHelper::ToQuaternion(card->Rotation));
    }
}

void LevelPreview::ShowKinds(const std::vector<CardDataPtr>& cards, const std::vector<GuideType>& guides) {
    kinds->DestroyChildren();
    std::map<CardType, CardDataPtr> found;
    // Keeps the first card of each kind. The map is sorted by kind, so when there are more than
    // three, those with the lowest enum values get the rows.
    for (const CardDataPtr& card : cards) found.try_emplace(card->CardType, card);
    for (const GuideType guide : guides)
        if (!UserInfo::Instance().HasGuid(guide)) found.erase(static_cast<CardType>(guide));
    // Common cards need no words, and scissors appear as the partner in the balloon's row.
    for (const CardType told : {CardType::Common, CardType::Scissors}) found.erase(told);
    // The key's row already shows a lock beside it. A lock keeps a row of its own when no key is
    // left in the list.
    if (found.contains(CardType::Key)) found.erase(CardType::Lock);
    // The limit counts the rows made so far, which is why the node has to be emptied first.
    for (const auto& [kind, card] : found)
        if (kinds->Children().size() < MostKinds)
            Templates::Create<KindRow>(kindPrefab, *kinds).Show(*card, FindPartner(cards, *card));
    kinds->SetActive(!found.empty());
}

}  // namespace Game
