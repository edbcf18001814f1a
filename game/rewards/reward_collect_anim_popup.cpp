/*
 * Pays a reward and then shows it flying to the counters. BeforeOpen gives the whole reward before
 * it starts CollectRewards, which launches one flight for each line with a positive quantity,
 * waits for them, renews the counters, runs the caller's callback, closes and uploads.
 * CollectRewardAnim chooses the target and the style of movement, and the icons end in Arrive, or
 * directly in Land if there is no target. The icons of one line share a Flight, whose flag lets
 * the first arrival alone update the counter. Icons and bursts come from pools that
 * BeforeFirstOpen creates and BeforeOpen takes back.
 */
#include "game/rewards/reward_collect_anim_popup.h"

#include <array>

#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/screen_manager.h"
#include "framework/ui/widgets/top_menu.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/coins.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/reward_targets.h"

namespace Game {

COMPONENT(FlyingReward)
COMPONENT(RewardCollectAnimPopup)

namespace {

// Also the length of both tables of offsets. IconCount never returns more than this, so an icon's
// index is a valid index into them.
constexpr int MostIcons = 10;
constexpr float MoveTime = 0.55f, IntervalTime = 0.05f, PauseBeforeFlight = 0.2f, WaitAtTheEnd = 0.5f;

// Where coins lie before they fly, and where gems swing out to.
constexpr std::array<Vec2, MostIcons> CoinPosBias{{{45, 20},
                                                   {-50, -15},
                                                   {-65, 15},
                                                   {75, -5},
                                                   {-45, -50},
                                                   {35, -45},
                                                   {-95, -35},
                                                   {70, -55},
                                                   {-20, -38},
                                                   {33, 6}}};
constexpr std::array<Vec2, MostIcons> GemPosBias{{{100, 100},
                                                  {-110, -110},
                                                  {140, 90},
                                                  {-145, -35},
                                                  {-90, -140},
                                                  {170, -30},
                                                  {130, 175},
                                                  {-110, -170},
                                                  {145, -30},
                                                  {-50, -85}}};

bool IsOnHome() {
    return ScreenManager::Instance().CurrentScreenId() == PageId::HomePage;
}

// None for gems while their counter can't be seen.
Node* TargetOf(const RewardEntity& line) {
    // A target set on the line itself wins over the type. Without one, coins go to the top menu
    // even on the home page, while types other than coins and gems go to the play button there and
    // to the top menu elsewhere. Null means that FadeAway is used.
    if (line.AnimToTran) return line.AnimToTran.Get();
    if (line.RewardType == RewardType::Gem)
        return IsOnHome() ? RewardTargets::HomeGemIconRect.Get() : nullptr;
    if (line.RewardType != RewardType::Coin && IsOnHome()) return RewardTargets::HomePlayBtnRect.Get();
    return TopMenu::Exists() ? &TopMenu::Instance()->CoinRect() : nullptr;
}

int IconCount(const RewardEntity& line) {
    if (line.RewardType == RewardType::Coin || line.RewardType == RewardType::Gem) return MostIcons;
    // A line of 3 stars sends 3 icons and one of 25 sends 10. The remaining types send a single
    // icon whatever the quantity.
    return line.RewardType == RewardType::Star ? std::min(line.RewardQuantity, MostIcons) : 1;
}

}  // namespace

// ---- one icon

void FlyingReward::Begin(const Sprite* sprite, Vec3 place) {
    Node& node = GetNode();
    // The icon comes from a pool, so tweens left from its last flight must end before its state is
    // reset. Scale and rotation are reset for the same reason: ToolAnim shrinks icons and spins
    // stars.
    Tweens::Kill(node);
    icon->SetSprite(sprite);
    icon->GetNode().SetActive(true);
    node.SetWorldPosition(place);
    node.SetLocalScale(1);
    node.SetLocalEuler({});
    // Icons start invisible; each of the four styles of flight fades them in itself.
    CanvasGroup().alpha = 0;
}

// Its trail goes out before it can be used again.
void FlyingReward::Land() {
    icon->GetNode().SetActive(false);
    trail->Stop();
    Tweens::Call(GetNode(), 0.5f, [this] { ObjPool::BackToPool(GetNode()); });
}

// ---- paying

std::string RewardCollectAnimPopup::Id() const {
    return PageId::RewardCollectAnimPopup;
}

// Both BeforeOpen and WhenOpenFailed pay through here, so every payment is followed by its event.
void RewardCollectAnimPopup::GiveReward(CollectRewardContext& reward) {
    reward.GiveReward();
    EventLog::Instance().Info(CommHelper::CreateEventEntity(TypeName, EventCategory::Reward, reward.Title,
                                                            reward.SubTitle, reward.Remark));
}

// Something still flies: the player gets this without.
void RewardCollectAnimPopup::WhenOpenFailed(const PageData& data) {
    const auto reward = data.As<CollectReward>();
    Log::Warn(Id(), "弹窗无法展示,直接收集奖励");
    // The same steps in the same order as with an animation: pay, renew the counters, run the
    // callback, upload. A caller that waits for AfterCollect therefore goes on in either case.
    GiveReward(*reward);
    RewardTargets::RenewCounters();
    if (reward->AfterCollect) Guard(Id(), reward->AfterCollect);
    UserInfoEx::UploadData(UserInfo::Instance(), false);
}

// Nothing is paid at this point. The reward waits in the popup queue and is given by BeforeOpen,
// or by WhenOpenFailed if the popup can't be shown.
void RewardCollectAnimPopup::PayLate(const RewardInfo& earned, const std::string& title) {
    PopupManager::Instance().Insert(
        PageId::RewardCollectAnimPopup,
        std::make_shared<CollectRewardContext>(title, earned.RewardType, earned.RewardQuantity, "增加奖励"));
}

void RewardCollectAnimPopup::BeforeFirstOpen() {
    icons.emplace(iconTemplate, MostIcons, ptclContainer.Get());
    endPoints.emplace(endPointTemplate, 3, ptclContainer.Get());
}

void RewardCollectAnimPopup::BeforeOpen(const CollectReward& reward) {
    // Bursts are not handed back one by one after they play, so this is where those of the last
    // opening return to their pool.
    icons->BackToPool();
    endPoints->BackToPool();
    // Paid before the first icon moves, so the animation has no influence on what the player gets.
    GiveReward(*reward);
    StartCoroutine(CollectRewards(reward), true);
}

Routine RewardCollectAnimPopup::CollectRewards(CollectReward reward) {
    constexpr float apart = 170;
    std::vector<RoutineHandle> flights;
    const auto count = static_cast<float>(reward->Rewards.size());
    // Centres the row around 0: three lines start at -170, 0 and 170, two at -85 and 85. A line
    // without quantity launches nothing but still takes up its place.
    float aside = -apart * (count - 1) / 2;
    for (const auto& [type, line] : reward->Rewards) {
        if (line.RewardQuantity > 0) flights.push_back(StartCoroutine(CollectRewardAnim(line, aside), true));
        // Without parallel collecting, a flight must end before the next line starts. The check
        // for empty covers lines without quantity at the front, when there is no flight to wait
        // for yet.
        if (!reward->EnableParallelCollect && !flights.empty()) co_await flights.back();
        aside += apart;
    }
    co_await AllEnded(flights);
    // Gems that fade away for want of a target never reach Arrive, so the counters are brought up
    // to date here for all lines.
    RewardTargets::RenewCounters();
    if (reward->AfterCollect) Guard(Id(), reward->AfterCollect);
    Close(false);
    UserInfoEx::UploadData(UserInfo::Instance(), false);
}

// ---- flying

Routine RewardCollectAnimPopup::CollectRewardAnim(RewardEntity line, float aside) {
    const Vec3 from = line.AnimFromTran ? line.AnimFromTran->WorldPosition() : Vec3{aside, 0};
    // Shared, because the callbacks of the tweens still need it after the coroutine that launched
    // them has gone on.
    const auto flight = std::make_shared<Flight>(Flight{.Line = line, .Icons = {}});
    for (int i = 0; i < IconCount(line); ++i) {
        FlyingReward& icon = icons->GetObject<FlyingReward>(*ptclContainer);
        icon.Begin(RewardPicture(line.RewardType), from);
        flight->Icons.push_back(icon);
    }
    Node* target = TargetOf(line);
    if (!target)
        co_await FadeAway(flight);
    else if (line.RewardType == RewardType::Coin)
        co_await CoinAnim(flight, target);
    else if (line.RewardType == RewardType::Gem)
        co_await GemAnim(flight, target);
    else
        co_await ToolAnim(flight, target);
    // The styles return soon after the last launch, not after the last arrival. For coins and
    // gems, the 0.05 s after that launch and these 0.5 s add up to the 0.55 s of MoveTime.
    co_await Seconds(WaitAtTheEnd);
}

// They spill out, and jump to the counter one after the other.
Routine RewardCollectAnimPopup::CoinAnim(FlightPtr flight, Node* target) {
    for (size_t i = 0; i < flight->Icons.size(); ++i) {
        Node& node = flight->Icons[i]->GetNode();
        // The first coin, with an offset of 45, 20, comes to lie 63, 28 away from the start.
        node.SetLocalPosition(node.LocalPosition() + CoinPosBias[i] * 1.4f);
        node.SetLocalScale(0.6f);
        Tweens::Fade(node, 1, 0.05f);
        Tweens::Scale(node, 0.75f, 0.2f).SetEase(Ease::OutBack);
        // Coins appear in pairs, so ten of them take five pauses, 0.3 s in all.
        if (i % 2 == 1) co_await Seconds(0.06f);
    }
    co_await Seconds(PauseBeforeFlight);
    for (const auto& icon : flight->Icons) {
        Node& node = icon->GetNode();
        // Read anew for each coin, since the target may move during the pauses between launches.
        const Vec3 goal = target->WorldPosition();
        // Half the vertical distance with a negative sign: 800 units between coin and counter give
        // -400.
        const float height = -0.5f * std::abs(goal.y - node.WorldPosition().y);
        icon->SetOff();
        Tweens::JumpWorld(node, goal, height, 1, MoveTime)
            .SetEase(Ease::InOutSine)
            .OnComplete([this, flight, icon] { Arrive(flight, *icon); });
        co_await Seconds(IntervalTime);
    }
}

// They burst apart and swing round.
Routine RewardCollectAnimPopup::GemAnim(FlightPtr flight, Node* target) {
    for (const auto& icon : flight->Icons) {
        icon->GetNode().SetLocalScale(0.6f);
        Tweens::Fade(icon->GetNode(), 1, 0.05f);
    }
    co_await Seconds(0.06f);
    for (size_t i = 0; i < flight->Icons.size(); ++i) {
        const Handle<FlyingReward> icon = flight->Icons[i];
        Node& node = icon->GetNode();
        // The path is in local coordinates, so the counter's world position is first converted
        // into the space of the container that holds the icons. The offset from the table is the
        // first stop and the counter the second.
        const Vec2 goal = ptclContainer->WorldToLocal(target->WorldPosition().Flat());
        icon->SetOff();
        Tweens::PathLocal(node, {node.LocalPosition() + GemPosBias[i], goal}, MoveTime)
            .SetEase(Ease::InSine)
            .OnComplete([this, flight, icon] { Arrive(flight, *icon); });
        co_await Seconds(IntervalTime);
    }
}

Routine RewardCollectAnimPopup::ToolAnim(FlightPtr flight, Node* target) {
    const bool isStar = flight->Line.RewardType == RewardType::Star;
    for (const auto& icon : flight->Icons)
        Tweens::Fade(icon->GetNode(), 1, isStar ? 0.1f : 0.4f).SetEase(Ease::OutSine);
    co_await Seconds(isStar ? 0.1f : 0.4f + PauseBeforeFlight);
    // The first stop of the path, relative to the icon. On the home page it is the same for all
    // types; elsewhere stars take a shorter bend than the others.
    const Vec2 bend = IsOnHome() ? Vec2{200, -300} : isStar ? Vec2{-150, 125} : Vec2{-200, 300};
    for (const auto& icon : flight->Icons) {
        Node& node = icon->GetNode();
        const Vec2 goal = ptclContainer->WorldToLocal(target->WorldPosition().Flat());
        icon->SetOff();
        // One full turn in the same time as the path, so the star is upright again when it
        // arrives.
        if (isStar) Tweens::Spin(node, {0, 0, 360}, MoveTime).SetEase(Ease::Linear);
        Tweens::Scale(node, 0.3f, MoveTime).SetEase(Ease::InQuart);
        Tweens::PathLocal(node, {node.LocalPosition() + bend, goal}, MoveTime)
            .SetEase(Ease::InSine)
            .OnComplete([this, flight, icon] { Arrive(flight, *icon); });
        co_await Seconds(2 * IntervalTime);
    }
}

// What has no counter here rises and is gone.
Routine RewardCollectAnimPopup::FadeAway(FlightPtr flight) {
    for (const auto& icon : flight->Icons) {
        Node& node = icon->GetNode();
        Tweens::Fade(node, 1, 0.05f);
        Tweens::MoveBy(node, {0, 260}, MoveTime);
        // The delay of 0.35 s and the fade of 0.2 s end together with the rise, after 0.55 s. Land
        // is called directly and not through Arrive, so there is no sound, no burst and no
        // DuringAnimAction.
        Tweens::Fade(node, 0, 0.2f).SetDelay(MoveTime - 0.2f).OnComplete([icon] { icon->Land(); });
        co_await Seconds(IntervalTime);
    }
}

// The first to arrive tells the counter.
void RewardCollectAnimPopup::Arrive(const FlightPtr& flight, FlyingReward& icon) {
    const RewardEntity& line = flight->Line;
    const bool isCoin = line.RewardType == RewardType::Coin, isGem = line.RewardType == RewardType::Gem;
    // The exchange returns the old value and sets the flag in one step: the first icon sees false
    // and enters, later ones see true. The counter, the line's action and the burst thus happen
    // once for each line, while the sound and the landing below happen for each icon.
    if (!std::exchange(flight->HasLanded, true)) {
        if (isCoin) ICoinController::Current().RenewCoinToUI(true);
        // The text belongs to the home screen and may not be there, in which case the number isn't
        // animated.
        if (isGem && RewardTargets::HomeGemText)
            StartCoroutine(ExtensionMethod::DisplayToolNumAnim(RewardTargets::HomeGemText, -1,
                                                               UserInfo::Instance().Gems(), 0, 0.5f),
                           true);
        if (line.DuringAnimAction) line.DuringAnimAction();
        Node& burst = endPoints->GetObject(*ptclContainer);
        burst.SetWorldPosition(icon.GetNode().WorldPosition());
        burst.Get<Particles>()->Restart();
    }
    CommHelper::PlayAudio(isCoin ? ResPath::CollectCoinAudio : ResPath::CollectRewardAudio);
    icon.Land();
}

}  // namespace Game
