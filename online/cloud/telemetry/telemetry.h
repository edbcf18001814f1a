#pragma once

#include <deque>

#include "engine/motion/routine.h"
#include "framework/core/reports/event_entity.h"
#include "framework/core/result_entity.h"
#include "framework/core/single_instance.h"
#include "game/data/services/accounts.h"

namespace Game {

// Takes every event and every report of a fault, and delivers them as soon as the cloud can be reached: to
// its analytics, to the table of rows, and to the player's social network. Rows that didn't arrive are sent
// again behind newer ones; their numbers tell the order. What waits too long gives way to what is new. Main
// thread only.
class Telemetry final : public ITelemetry, public SingleInstanceBase<Telemetry> {
public:
    // From then on it hears whatever is logged.
    void Start();

    void UploadEvent(EventEntity entity);
    void UpLoadException(const std::string& title, const std::string& exception, ValueMap parameters);
    // The program ends: what can still be sent is sent without waiting for its turn.
    void Quit() override;

private:
    friend SingleInstanceBase;
    Telemetry() = default;

    struct Report {
        std::string title, exception;
        ValueMap parameters;
    };

    static int GetEventSerialNo();
    Routine Check();
    Routine UploadEventCore();
    Routine UploadExceptionCore();
    void UploadLogCore();
    std::vector<ValueMap> TakeBatch();
    Routine Post(std::string url, std::vector<ValueMap> batch);
    // Leaves in the batch what is to be sent again.
    bool HaveArrived(const ResultEntity& result, std::vector<ValueMap>& batch);
    void LogIn();
    Routine TryLogin();
    void AfterLogin(bool success);
    void GiveUpTable();

    std::deque<EventEntity> _EventQueue;
    std::deque<Report> _ExceptionQueue;
    std::deque<ValueMap> _LogQueue;  // rows of the table
    bool _IsBusy = false;
    int _ContinusErrorTimes = 0;  // logins that failed since the last success
    double nextLogin = 0;         // real seconds
};

}  // namespace Game
