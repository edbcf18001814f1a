// Card views and whatever else comes and goes on the table are used again and again.

#include <utility>

#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "game/data/extension_method.h"
#include "game/data/services/coins.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// Takes views and effects from object pools and puts them back. GenerateCard links a card's data
// to its view in _Views and gives the data an Id if it has none; ReturnCard undoes the link. Pools
// for overlays and particles are made when a card type first needs them. BackToPool clears a whole
// level, ending its routines before any view is handed back.
CardItem& TriPeaksGame::GenerateCard(const CardDataPtr& data, Node& parent, CardPropertyBase* cardProperty) {
    CardItem& card = _CardPool->GetObject<CardItem>(parent);
    if (data->Id.empty()) data->Id = GenerateId();
    card.GetNode().name =
        Fmt("{0}{1}_{2}", EnumName(data->Category), data->SerialNo, GameEx::NumberStr(*data));
    card.Init(data, cardProperty, &*_Table);
    _Views[data.get()] = &card;
    return card;
}

std::string TriPeaksGame::GenerateId() {
    // Counts on over all levels, but starts again with the program, so an Id is unique only within
    // one run.
    static int last = 0;
    return "card" + std::to_string(++last);
}

CardPropertyBase* TriPeaksGame::GenerateCardProperty(CardType cardType) {
    // try_emplace makes the pool the first time and finds it after that. Kinds without an overlay
    // get nullptr.
    for (const CardProperty& entry : cardProperties)
        if (entry.cardType == cardType && entry.overlay)
            return &_PropertyPools.try_emplace(cardType, entry.overlay, 0, &*poolsContainer)
                        .first->second.GetObject<CardPropertyBase>();
    return nullptr;
}

void TriPeaksGame::PlayParticles(CardType cardType, const Node& at) {
    constexpr float longest = 4;
    for (const CardProperty& entry : cardProperties) {
        if (entry.cardType != cardType || !entry.particles) continue;
        ObjPool& pool =
            _ParticlePools.try_emplace(cardType, entry.particles, 0, &*poolsContainer).first->second;
        Node& node = pool.GetObject(*flightContainer);
        node.SetWorldPosition(at.WorldPosition());
        // Given back after 4 s whatever it shows, so a longer effect would be cut off.
        DelayInLevel(longest, [&node] { ObjPool::BackToPool(node); });
    }
}

// A picture that flies over the table, from the middle of `at` on.
Image& TriPeaksGame::GenerateImage(const Sprite* sprite, Node& at, Vec2 size) {
    Image& image = _ImagePool->GetObject<Image>(*flightContainer);
    Node& node = image.GetNode();
    // A used image may still carry the motion, size, turn and colour of its last flight.
    Tweens::Kill(node);
    node.SetLocalScale(1);
    node.SetLocalEuler({});
    image.SetColor({});
    ExtensionMethod::SetImageWithOriginSize(image, sprite, size);
    node.SetWorldPosition(at.WorldPosition());
    return image;
}

void TriPeaksGame::ReturnCard(CardItem& card) {
    // The data is the key here, so it is read before the card is released.
    _Views.erase(card.Data.get());
    _Flights.erase(&card);
    card.Release();
    ObjPool::BackToPool(card.GetNode());
}

void TriPeaksGame::StopFlight(const CardItem& card) {
    const auto flight = _Flights.find(&card);
    if (flight == _Flights.end()) return;
    // Stopped before the erase, which drops the handle.
    flight->second.Stop();
    _Flights.erase(flight);
}

// Those whose turn has not come.
void TriPeaksGame::GiveBackBoosters() {
    // The list is emptied before the loop, so GiveResult and BackToPool can both call this and
    // nothing is given back twice.
    for (const std::string& type : std::exchange(_Boosters, {})) GiveBack(type);
}

void TriPeaksGame::BackToPool() {
    GiveBackBoosters();
    ICoinController::Current().UnderWay = 0;
    GameTime::SetScale(1);
    // A routine that went on after this could move a view already in the pool.
    EndLevelRoutines();
    _FlightsEnd = _TakenBackAt = 0;
    // The stored tap and the held-back card both refer to views that are returned below.
    _NextTap = nullptr;
    ForgetNewCards();
    // Without a card pool the work ends here, but the resets above are done all the same.
    if (!_CardPool) return;
    for (Node* card : _CardPool->GetUsingObjects()) ReturnCard(*card->Get<CardItem>());
    for (auto& [cardType, pool] : _ParticlePools) pool.BackToPool();
    for (std::optional<ObjPool>* pool : {&_SplitPool, &_RopePool, &_ImagePool, &_LabelPool})
        if (*pool) {
            // Otherwise a tween would go on moving a pooled object, and a rope's fade would return
            // it a second time.
            for (Node* object : (*pool)->GetUsingObjects()) Tweens::Kill(*object);
            (*pool)->BackToPool();
        }
}

Tween TriPeaksGame::DelayInLevel(float seconds, std::function<void()> action) {
    // Hangs on the level's node, so _Level must exist when this is called.
    return Tweens::Call(_Level->GetNode(), seconds, std::move(action));
}

}  // namespace Game
