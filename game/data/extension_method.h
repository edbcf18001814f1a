#pragma once

#include "engine/graphics/sprite.h"
#include "engine/motion/routine.h"
#include "game/common.h"
#include "game/data/records/guid_parameters.h"
#include "game/data/records/product_records.h"

namespace Engine {
class Image;
}
namespace Pellam {
class YQText;
}
namespace Game {
enum class GameActivityCategory : int;
}

// What every feature does in the same way: start where its level allows, guide the player, give rewards.
namespace Game::ExtensionMethod {

// Days are stored as their distance from 1 January 2000.
int ToInt(DateTime date);
DateTime ToDate(int day);

// Whether a feature that opens at this level does so for the player. Otherwise the log says why not.
bool HasReached(int startLevel, const char* refusal);

// Opens the guide, or queues it behind other popups. Every guide comes once: false if this one has.
bool Guide(const GuidParameters& parameters, bool isEnqueue);

// Gives at once; saves and reports nothing.
void GiveReward(const Rewards& rewards);
Rewards GetRewards(const IAP::ProductEntity& product);
GameActivityCategory ParseActivityCategory(const std::string& rewardType);
void ReportRewardEvent(const std::string& module, const Rewards& rewards, const std::string& title,
                       const std::string& remark);

// Counts a label up or down. Below 0, `from` means the number it shows.
Routine DisplayToolNumAnim(Handle<YQText> text, int from, int to, float delay, float duration,
                           std::string prefix = "", std::function<void()> action = nullptr);
void SetRewardNumber(YQText& text, int number);

// In the middle of its parent, as large as drawn, or as fits into `maxSize`.
void SetImageWithOriginSize(Image& image, const Sprite* sprite);
void SetImageWithOriginSize(Image& image, const Sprite* sprite, Vec2 maxSize);
void StartRotate(Node& node);

}  // namespace Game::ExtensionMethod
