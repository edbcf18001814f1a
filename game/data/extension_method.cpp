/*
 * Holds steps that many features share: day numbers, level gates, guides, rewards and small
 * effects on labels and images. A purchase passes through GetRewards, which turns a product into a
 * list of rewards, and GiveReward, which books each one on UserInfo or starts an activity. Guide
 * also writes to UserInfo, and what it records there decides whether it will open again.
 * DisplayToolNumAnim is a routine that lives across frames, so it looks again after each wait
 * whether its label still exists.
 */
#include "game/data/extension_method.h"

#include <algorithm>

#include "engine/basics/clock.h"
#include "engine/motion/tween.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_events.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/services/activities.h"
#include "game/data/tables/res_path.h"

namespace Game::ExtensionMethod {

namespace {

constexpr auto LogTag = "ExtensionMethod";

// Built at the first call, so it does not depend on the order in which static objects of other
// files are set up.
const DateTime& FirstDay() {
    static const DateTime day(2000, 1, 1);
    return day;
}

}  // namespace

// The time of day is cut off first: the first day gives 0, and the day after it at 23:00 gives 1.
// ToDate therefore gives back the date, but not the hour.
int ToInt(DateTime date) {
    return (date.Date() - FirstDay()).Days();
}

DateTime ToDate(int day) {
    return FirstDay().AddDays(day);
}

// `refusal` is a format text for the log and receives the start level as its argument.
bool HasReached(int startLevel, const char* refusal) {
    if (UserInfo::Instance().Level() >= startLevel) return true;
    Log::Info(LogTag, refusal, startLevel);
    return false;
}

bool Guide(const GuidParameters& parameters, bool isEnqueue) {
    if (UserInfo::Instance().HasGuid(parameters.GuideType)) return false;
    Log::Debug(LogTag, "{0}引导,排队:{1}", parameters.GuideType, isEnqueue);
    // Recorded before the popup is shown, so a second call is refused even while the first guide
    // still waits in the queue.
    UserInfo::Instance().AfterGuid(parameters.GuideType);
    if (isEnqueue)
        PopupManager::Instance().Enqueue(PageId::GuidPopup, parameters);
    else
        PopupManager::Instance().Open(PageId::GuidPopup, parameters);
    // A guide may have no target; the event then carries an empty name.
    const std::string target = parameters.GuideTarget ? parameters.GuideTarget->name : "";
    EventLog::Instance().Info(CommHelper::CreateEventEntity("PopupManager", EventCategory::Guide,
                                                            EnumName(parameters.GuideType), target, "引导"));
    return true;
}

void GiveReward(const Rewards& rewards) {
    UserInfo& user = UserInfo::Instance();
    for (const auto& [type, quantity] : rewards) {
        // Zero and negative quantities are skipped, so a reward can never take anything away.
        if (quantity < 1) continue;
        // A type that fits none of these branches is passed over in silence.
        if (type == RewardType::Coin)
            user.AddCoins(quantity);
        else if (type == RewardType::Gem)
            user.AddGems(quantity);
        else if (RewardType::IsTool(type))
            user.AddFreeTool(type, quantity);
        else if (RewardType::IsActivity(type))
            IGameActivities::Current().StartActivity(ParseActivityCategory(type), quantity);
    }
}

Rewards GetRewards(const IAP::ProductEntity& product) {
    // Products from outside may name what no game knows.
    Rewards rewards;
    for (const auto& [type, quantity] : product.Tools)
        if (quantity > 0 && std::ranges::count(RewardType::All, type)) rewards[type] = quantity;
    // Assigned and not added: positive Coins replace a coin entry taken from Tools.
    if (product.Coins > 0) rewards[RewardType::Coin] = product.Coins;
    return rewards;
}

// None is the answer for all other types; GiveReward asks only after IsActivity has agreed.
GameActivityCategory ParseActivityCategory(const std::string& rewardType) {
    if (rewardType == RewardType::InfinityTicket) return GameActivityCategory::FreePlayActivity;
    if (rewardType == RewardType::InfinityRemoveThreeCards)
        return GameActivityCategory::RemoveThreeCardsActivity;
    if (rewardType == RewardType::InfinityRemoveCards) return GameActivityCategory::RemoveCardsActivity;
    if (rewardType == RewardType::InfinityDeskWild) return GameActivityCategory::DeskWildActivity;
    return GameActivityCategory::None;
}

void ReportRewardEvent(const std::string& module, const Rewards& rewards, const std::string& title,
                       const std::string& remark) {
    EventLog::Instance().Info(CommHelper::CreateEventEntity(module, EventCategory::Reward, title,
                                                            ExtensionHelper::ToStr(rewards), remark));
}

Routine DisplayToolNumAnim(Handle<YQText> text, int from, int to, float delay, float duration,
                           std::string prefix, std::function<void()> action) {
    co_await Seconds(delay);
    if (!text) co_return;
    // Keeps the digits alone, so a prefix and separators vanish: "x1,250" is read as 1250.
    if (from < 0) {
        std::string shown = text->Text();
        std::erase_if(shown, [](char c) { return c < '0' || c > '9'; });
        from = ExtensionHelper::ToInt(shown);
    }

    // Widened before subtracting, since the distance between two ints may not fit into an int.
    const int64_t way = int64_t(to) - from;
    // Measured by the clock, so slow frames make larger steps and not a longer count. With a
    // duration of 0 the loop is never entered, and nothing is divided by it.
    const double end = Clock::Current().RealSeconds() + duration;
    if (std::abs(way) > 1) {
        for (double now; (now = Clock::Current().RealSeconds()) < end;) {
            const double first = way < 0 ? -1 : 1;
            // Starts one step away from `from`, so the label moves at once. From 10 to 20 it shows
            // 11 first and 15 at half time, where step is 5.5 and the fraction is cut.
            const double step = first + (way - first) * (1 - (end - now) / duration);
            text->SetText(prefix + LocalizedNumber(from + static_cast<int64_t>(step)));
            co_await NextFrame();
            // The label may have gone during the frame; then `action` is not called either.
            if (!text) co_return;
        }
    }
    // The loop ends short of the target, and a distance of 1 skips it, so the final number is set
    // here. With no distance the text stays untouched, but `action` still runs.
    if (way != 0) text->SetText(prefix + LocalizedNumber(to));
    if (action) action();
}

void SetRewardNumber(YQText& text, int number) {
    text.SetText(ResPath::RewardNumberPrefix + LocalizedNumber(number));
}

void SetImageWithOriginSize(Image& image, const Sprite* sprite) {
    image.SetSprite(sprite);
    // Needs the new sprite in place, since the size is taken from it.
    image.SetNativeSize();
    image.GetNode().SetLocalPosition({});
    image.GetNode().SetAnchoredPosition({});
}

void SetImageWithOriginSize(Image& image, const Sprite* sprite, Vec2 maxSize) {
    SetImageWithOriginSize(image, sprite);
    const Vec2 size = image.GetNode().Size();
    // Only shrinks: a sprite within both limits keeps its native size.
    if (size.x <= maxSize.x && size.y <= maxSize.y) return;
    image.GetNode().SetSize(size * (size.x >= size.y ? maxSize.x / size.x : maxSize.y / size.y));
}

void StartRotate(Node& node) {
    // Ends an earlier spin first, so that repeated calls do not leave several running on one node.
    Tweens::Kill(node);
    Tweens::Spin(node, {0, 0, 360}, 15).SetEase(Ease::Linear).SetLoops(-1);
}

}  // namespace Game::ExtensionMethod
