#pragma once

#include <string>

#include "framework/core/common.h"

namespace Pellam {

NAMED_ENUM(EventPriority, Lowest, Lower, Normal, Higher, Highest)

NAMED_ENUM(EventCategory, FirstOpen, OpenApp, QuitApp, Rate, StartPlay, EndPlay, OpenStore, Purchase,
           PurchaseSuccess, PurchaseFailed, IAPInitialFailed, SynchronizedData, UseTool, ShowAdBegin,
           ShowAdEnd, RewardByWatchAd, AdRevenue, ClickAd, Exception, Feedback, ShortageOfCoin, PageSwitching,
           Share, Reward, QuestCompleted, Achievements, Marketing, Guide, Install)

// One analytics event: what happened, to whom, when, and where in the game.
struct EventEntity {
    EventEntity();

    int EventSerialNo = 0;  // given by whoever sends the event on
    Pellam::EventPriority EventPriority = Pellam::EventPriority::Normal;
    Pellam::EventCategory EventCategory = Pellam::EventCategory::FirstOpen;
    std::string Module;
    std::string SubCategory;
    std::string ThirdCategory;
    std::string UserId;
    std::string DeviceId;
    DateTime Time;  // universal
    std::string Remark;

    const ValueMap& Parameters() const { return parameters; }
    void AddParameter(const std::string& parName, Value paraValue) {
        parameters[parName] = std::move(paraValue);
    }
    // The parameters and, over them, the event's own fields.
    ValueMap GetAllParameters() const;
    std::string ToString() const;

private:
    ValueMap parameters;
};

}  // namespace Pellam
