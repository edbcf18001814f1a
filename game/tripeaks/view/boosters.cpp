// What was chosen before the level takes effect on the dealt table, one after the other.

#include "engine/scene/game_time.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/hurry.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/cards/split_card_item.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

// ConjureWild builds its pause from both: the wild card rises for 0.45 seconds, then rests for
// 1.45 - 0.5 - 0.45 = 0.5 before it flies.
constexpr float Conjuring = 0.5f, WildsFly = 1.45f;  // seconds after the hat has come

}  // namespace

// The list here sets the order of use, and each type is queued as often as it was chosen. Two
// DeskWild and one ThreeCards become ThreeCards, DeskWild, DeskWild.
void TriPeaksGame::TakeBoosters() {
    for (const char* type : {RewardType::ThreeCards, RewardType::RemoveThreeCards, RewardType::RemoveCards,
                             RewardType::DeskWild})
        if (const auto chosen = _Parameters.Tools.find(type); chosen != _Parameters.Tools.end())
            _Boosters.insert(_Boosters.end(), chosen->second, type);
}

Routine TriPeaksGame::CheckParamsTools() {
    if (_Boosters.empty()) co_return;
    Log::Info(LogTag(), "本次游戏开始使用的道具包含:{0}", ExtensionHelper::ToStr(_Parameters.Tools));
    const RoutineHandle hurry = StartInLevel(HurryOnTouch());
    while (IsPlaying() && !_Boosters.empty()) {
        // A copy, because pop_front destroys the entry. SaveEarnings holds its save back as long
        // as the queue has entries.
        const std::string type = _Boosters.front();
        _Boosters.pop_front();
        UseBooster(type);
        // The next booster acts on the table only when the flights of this one are over. If play
        // ends meanwhile, the loop stops and leaves the rest in the queue.
        co_await Until([this] { return GameTime::Now() >= _FlightsEnd; });
    }
    hurry.Stop();
}

void TriPeaksGame::UseBooster(const std::string& type) {
    // The table changes first and reports what happened; the view follows with Show. A type that
    // isn't compared here ends in PlaceRemoveCards, which among the queued ones is RemoveCards.
    const Changes changes = type == RewardType::ThreeCards         ? _Table->GiveThreeCards()
                            : type == RewardType::RemoveThreeCards ? _Table->RemoveThreeCards()
                            : type == RewardType::DeskWild
                                ? _Table->MakeWild()
                                : _Table->PlaceRemoveCards(UserInfo::Instance().GetTimes(type));
    // No changes mean no effect: the booster goes back and is neither counted nor shown.
    if (changes.empty()) return GiveBack(type);
    // The tool card counts as used when it is drawn.
    if (type != RewardType::RemoveCards) AfterUseTool(type, 0);
    if (type == RewardType::RemoveThreeCards) PlayParticles(CardType::RemoveThreeCards, *flightContainer);
    Show(changes);
}

// What has had no effect costs nothing.
void TriPeaksGame::GiveBack(const std::string& type) {
    const GameActivityCategory activity = ExtensionMethod::ParseActivityCategory("Infinity" + type);
    // While the "Infinity" activity of this type is running, there is nothing to return.
    if (IGameActivities::Current().HasStart(activity)) return;
    // A booster counts as often as the multiple says, so with a multiple of 2 two free ones come
    // back.
    UserInfo::Instance().AddFreeTool(type, _Parameters.Multiple.BoosterMultiple);
}

// ---- cards cut in two

// Into the whirlwind in the middle of the table, where it falls apart.
void TriPeaksGame::CutCard(CardItem& card) {
    constexpr float flight = 0.7f, falling = 0.8f;
    constexpr Vec2 middle{0, 120};
    Node& node = card.GetNode();
    // Noted before the flight, because in the middle the card no longer tells which side it came
    // from. The halves need it in SetAnim; x = 0 counts as left.
    const float side = node.WorldPosition().x > 0 ? 1 : -1;
    Tweens::Kill(node);
    node.SetParent(*flightContainer, Node::Keep::World);
    node.sortOrder.reset();
    card.SetClick(nullptr);
    card.CG().alpha = 1;
    const float turned = node.LocalEuler().z;
    // Both goals are full circles, so the card arrives upright. From 270 degrees, 360 would be
    // only a quarter turn; 720 makes it 450.
    Tweens::Turn(node, {0, 0, turned > 180 ? 720.0f : 360.0f}, flight).SetEase(Ease::InOutSine);
    Tweens::Scale(node, 1.2f, flight).SetEase(Ease::InSine);
    // The farther the card lies from the middle, the higher the arc: at y = 520 it is 150 + 400 /
    // 2 = 350.
    const float height = 150 + std::abs(node.LocalPosition().y - middle.y) / 2;
    Tweens::JumpLocal(node, middle, height, 1, flight).SetEase(Ease::InOutSine).OnComplete([=, this, &card] {
        CommHelper::PlayAudio(ResPath::UseRemoveThreeCards);
        // The halves take over at the spot and scale the card has reached, so the swap isn't seen.
        // They read the card's data before it is returned.
        SplitCardItem& halves = _SplitPool->GetObject<SplitCardItem>(*flightContainer);
        halves.GetNode().SetLocalPosition(middle);
        halves.GetNode().SetLocalScale(1.2f);
        halves.Init(*card.Data);
        halves.SetAnim(side < 0, falling);
        ReturnCard(card);
    });
    // 0.7 + 0.8 = 1.5 seconds, so the time counts until the halves have fallen.
    ExpectLanding(flight + falling);
}

// ---- new cards

// They show themselves in the middle of the table before they slip into the stock.
void TriPeaksGame::ShowChange(const StockGiven& change) {
    constexpr float gap = 230, growing = 0.5f, pause = 0.35f, flight = 0.6f;
    CommHelper::PlayAudio(ResPath::ToolOverview);
    // Centres the row on x = 0: three cards stand at -230, 0 and 230. The exchange below hands out
    // the place and steps to the next.
    float x = -gap * static_cast<float>(change.New.size() - 1) / 2;
    for (CardItem* card : Views(change.New)) {
        Node& node = card->GetNode();
        node.SetParent(*flightContainer);
        node.SetLocalPosition({std::exchange(x, x + gap), 120});
        node.SetLocalScale(0);
        card->CG().alpha = 1;
        TweenSequence way = Tweens::Sequence(node);
        way.Append(Tweens::Scale(node, 1.2f, growing).SetEase(Ease::OutBack));
        way.AppendInterval(pause);
        // The card hangs in the flight container here, so its place in the fan is turned into
        // world coordinates, and the scale of the stock is taken on during the flight.
        const Vec3 place = stockContainer->LocalToWorld(Vec2{card->Data->Position[0], 0});
        way.Append(Tweens::JumpWorld(node, place, 80, 1, flight).SetEase(Ease::InOutSine));
        way.Join(Tweens::Scale(node, stockContainer->LocalScale(), flight));
        way.AppendCallback([this, card] { LandInStock(*card); });
    }
    // 0.5 + 0.35 + 0.6 = 1.45 seconds of motion, and 0.3 to spare.
    ExpectLanding(growing + pause + flight + 0.3f);
}

// ---- wild cards for the desk

void TriPeaksGame::ShowChange(const MadeWild& change) {
    constexpr float gap = 260;
    PlayParticles(CardType::Wild, *flightContainer);
    // Timed to the moment when the wild cards leave their row.
    DelayInLevel(WildsFly, [] { CommHelper::PlayAudio(ResPath::UseDeskWilds); });
    // Centred like the given cards: two stand at -130 and 130.
    float x = -gap * static_cast<float>(change.Changed.size() - 1) / 2;
    for (CardItem* card : Views(change.Changed)) ConjureWild(*card, {std::exchange(x, x + gap), 260});
}

// Out of a hat to its place, and from there onto the card that becomes wild.
void TriPeaksGame::ConjureWild(CardItem& card, Vec3 place) {
    constexpr float rising = 0.45f, flight = 0.9f;
    // The table has made the change already. The view keeps its old looks until the flying card
    // arrives and RenewUI is called.
    card.SetWaits(true);
    CardItem& wild = _CardPool->GetObject<CardItem>(*flightContainer);
    // The flying card is only for show, with data of its own that the table doesn't know. It goes
    // back to the pool after fading.
    const auto looks = std::make_shared<CardData>();
    looks->CardType = CardType::Wild;
    looks->IsShow = true;
    wild.Init(looks);
    Node &node = wild.GetNode(), &goal = card.GetNode();
    node.SetLocalScale(0);
    // At least 150 high. With a goal 400 below the start it is (400 + 100) / 2 = 250.
    const float height = std::max(300.0f, std::abs(goal.WorldPosition().y - place.y) + 100) / 2;
    TweenSequence way = Tweens::Sequence(node);
    way.AppendInterval(Conjuring);
    way.Append(Tweens::MoveLocal(node, place, rising).SetEase(Ease::OutBack));
    way.Join(Tweens::Scale(node, 1, rising));
    way.AppendInterval(WildsFly - Conjuring - rising);
    way.Append(Tweens::JumpWorld(node, goal.WorldPosition(), height, 1, flight).SetEase(Ease::OutSine));
    // One full turn more than needed, ending at the angle of the card below.
    way.Join(Tweens::Turn(node, {0, 0, goal.LocalEuler().z + 360}, flight));
    // The goal is scaled by the board as well, the flying card is not, so both factors go in.
    way.Join(Tweens::Scale(node, goal.LocalScale() * boardContent->LocalScale().x, flight));
    way.AppendCallback([this, &card, &wild] {
        card.SetWaits(false);
        card.RenewUI();
        PlayParticles(CardType::Common, card.GetNode());
        Tweens::Fade(wild.GetNode(), 0, 0.3f).OnComplete([this, &wild] { ReturnCard(wild); });
    });
    // 1.45 + 0.9 = 2.35 seconds until it lands, and 0.3 for the fade.
    ExpectLanding(WildsFly + flight + 0.3f);
}

}  // namespace Game
