/*
 * Plays an endless demo with one deck: shuffle, pile, deal, wait, collect, then the same with the
 * next seed. Play drives these phases one after another, while Wave runs beside it and taps come
 * in through Answer. Both look at whether clearable is active, which holds from the end of Deal
 * until Collect, to learn that the cards lie still. Seed, deadline and taps are saved, so a
 * restart before the deadline deals the same cards for the time that is left.
 */
#include "app/demo/deal_scene.h"

#include <numeric>

#include "engine/basics/random.h"
#include "engine/host/application.h"
#include "engine/motion/tween.h"
#include "framework/core/extension_helper.h"
#include "framework/core/game_context.h"
#include "framework/core/task_manager.h"
#include "framework/core/thread_manager.h"
#include "framework/ui/sound_manager.h"

using namespace Pellam;

namespace Demo {
namespace {

constexpr Vec2 PilePlace{0, -140};
constexpr float PileScale = 0.7f, FlightTime = 0.85f;
constexpr Vec3 FaceDown{0, 180, 0};
constexpr int SecondsOnTable = 60;

void Sound(const std::string& id) {
    SoundManager::Instance()->Play(id);
}

}  // namespace

void DealScene::Init() {
    std::vector<SoundInfo> sounds;
    // Every id that Sound is called with stands in this list.
    for (const char* id : {"flip_up_card", "jump", "card_click_wrong", "desk_cards_down", "klondike_shuffle"})
        sounds.push_back({.Id = id, .ResourceFilePath = std::string("Audio/") + id, .AudioClip = {}});
    const auto on = [] { return true; };
    GetNode().Get<SoundManager>()->Initial(sounds, AudioClip::Load, on, on);

    SaveManager::Instance().Register(*this);
    Application::OnPause([](bool) { SaveManager::Instance().Save(); });
    Application::OnQuit([] { SaveManager::Instance().Save(); });
    Load();
    // Play takes its cards from the pool, so the pool must exist before OnStart.
    pool.emplace(card, CardCount, &*table);
}

void DealScene::Load() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    // Without a save the defaults stay: seed 1 and no taps.
    if (!saved) return;
    taps = ExtensionHelper::Parse(*saved, "Taps", taps);
    seed = ExtensionHelper::Parse(*saved, "Seed", seed);
    nextDeal = ExtensionHelper::Parse(*saved, "NextDeal", nextDeal);
}

std::optional<ValueMap> DealScene::GetSaveData() {
    return ValueMap{{"Taps", taps}, {"Seed", seed}, {"NextDeal", ExtensionHelper::ToDatetimeStr(nextDeal)}};
}

void DealScene::OnStart() {
    ShowTaps();
    StartCoroutine(Play());
    StartCoroutine(Wave());
}

void DealScene::ShowTaps() {
    tapCount->SetText(std::to_string(taps));
}

void DealScene::ShowTimeLeft() {
    // Rounding up keeps 0:01 on show until the deadline itself: 59.2 seconds left read as 1:00,
    // 0.3 as 0:01. A deadline already past gives 0:00.
    const int seconds =
        std::max(0, static_cast<int>(std::ceil((nextDeal - GameContext::Now()).TotalSeconds())));
    timeLeft->SetText(Fmt("{0}:{1:00}", seconds / 60, seconds % 60));
}

// ---- the deal

Routine DealScene::Play() {
    for (;; ++seed) {
        // A loaded deadline that still lies ahead is kept; one that has passed starts a full
        // minute with the same seed.
        if (nextDeal <= GameContext::Now()) nextDeal = GameContext::Now().AddSeconds(SecondsOnTable);
        const auto tick = [this] { ShowTimeLeft(); };
        TaskManager::Instance()->Add(TaskEntity::MultiTimes("TimeLeft", nextDeal, tick, tick));
        ShowTimeLeft();
        PutOnPile();
        CountClearable();
        co_await Deal();
        // The minute runs from the start of the round, so shuffling and dealing, a good 3 seconds,
        // are part of it.
        co_await Until([this] { return GameContext::Now() >= nextDeal; });
        co_await Collect();
    }
}

void DealScene::PutOnPile() {
    // Shuffling starts from the sorted deck each time, so the order depends on the seed alone and
    // not on the round before.
    std::iota(deck.begin(), deck.end(), 0);
    Engine::Random(static_cast<uint64_t>(seed)).Shuffle(deck);
    pool->BackToPool();
    // From the last card to the first: card 51 lies 0.5 above the pile's place, card 0 lies 26
    // above it and is dealt first.
    for (int i = CardCount - 1; i >= 0; --i) {
        DemoCard& next = pool->GetObject<DemoCard>(*table);
        Node& node = next.GetNode();
        node.SetAnchoredPosition(PilePlace + Vec2{0, static_cast<float>(CardCount - i) * 0.5f});
        node.SetLocalEuler(FaceDown);
        node.SetLocalScale(PileScale);
        next.Show(deck[i]);
        next.ShowSide();
        // The tap carries the position in the deal, not the card's value, since the position
        // decides the answer.
        next.onTap = [this, i] { Answer(i); };
        cards[i] = next;
    }
}

void DealScene::CountClearable() {
    clearable->SetActive(false);
    // The thread gets its own copy of the deck, because a later round shuffles the member again.
    ThreadManager::RunOnChildThread([scene = Handle<DealScene>(this), deck = deck] {
        const int count = MostCleared(deck);
        ThreadManager::Action(
            [scene, count] { scene->clearableCount->SetText(Fmt("{0} / {1}", count, PeakCards)); });
    });
}

Routine DealScene::Deal() {
    Sound("klondike_shuffle");
    co_await Seconds(0.7f);
    Sound("desk_cards_down");
    for (int i = 0; i < CardCount; ++i) {
        Send(i);
        co_await Seconds(0.035f);
    }
    // The last card is still in the air here. Activating clearable earlier would let taps and
    // gusts move flying cards.
    co_await Seconds(FlightTime);
    clearable->SetActive(true);
    clearable->SetLocalScale(0);
    Tweens::Scale(*clearable, 1, 0.4f).SetEase(Ease::OutBack);
}

void DealScene::Send(int i) {
    const Place place = PlaceOf(i);
    Node& node = cards[i]->GetNode();
    node.SetAsLastSibling();
    const float side = place.at.x < 0 ? -1 : 1;
    Tweens::JumpLocal(node, place.at, 220, 1, FlightTime);
    // The extra 360 degrees are whole turns: they make the card tumble to its own side but leave
    // its final tilt at place.turn.
    Tweens::Turn(node, {360 * side, 360, place.turn + 360 * side}, FlightTime);
    Tweens::Scale(node, place.scale, FlightTime).SetEase(Ease::OutBack, 4);
}

Routine DealScene::Collect() {
    Sound("desk_cards_down");
    clearable->SetActive(false);
    // Backwards, so that card 0 ends on top, as PutOnPile will lay it.
    for (int i = CardCount - 1; i >= 0; --i) {
        Node& node = cards[i]->GetNode();
        node.SetAsLastSibling();
        Tweens::MoveLocal(node, PilePlace, 0.5f).SetEase(Ease::InOutQuad);
        Tweens::Rotate(node, FaceDown, 0.5f);
        Tweens::Scale(node, PileScale, 0.5f);
        co_await Seconds(0.015f);
    }
    // Longer than the 0.5 seconds of a move, so the last card is home before PutOnPile takes the
    // cards back.
    co_await Seconds(0.6f);
}

// Now and then a gust turns the peaks over, from left to right.
Routine DealScene::Wave() {
    for (;;) {
        co_await Seconds(9);
        if (!clearable->Active()) continue;
        // The peaks reach from x = -414 to 414, which makes delays from about 0.01 to 0.93
        // seconds.
        for (int i = 0; i < PeakCards; ++i)
            Tweens::Spin(cards[i]->GetNode(), {0, 360, 0}, 1)
                .SetEase(Ease::InOutSine)
                .SetDelay((PlaceOf(i).at.x + 420) / 900);
    }
}

// ---- taps

void DealScene::Answer(int i) {
    if (!clearable->Active()) return;
    ++taps;
    ShowTaps();
    Node& node = cards[i]->GetNode();
    // Positions from 28 on are the fan, which hops on the spot; 18 to 27 are the open bottom row,
    // which turns over; those below 18 begin covered and only shake.
    if (i >= PeakCards) {
        Sound("jump");
        Tweens::JumpLocal(node, PlaceOf(i).at, 70, 1, 0.4f);
    } else if (i >= FirstFreeCard) {
        Sound("flip_up_card");
        Tweens::Spin(node, {0, 180, 0}, 0.4f);
    } else {
        Sound("card_click_wrong");
        ShakeContainer(node);
    }
}

}  // namespace Demo
