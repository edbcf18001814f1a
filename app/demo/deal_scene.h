#pragma once

#include <optional>

#include "app/demo/demo_card.h"
#include "app/demo/peaks.h"
#include "framework/core/obj_pool.h"
#include "framework/core/save_manager.h"

namespace Demo {

// Deals, collects and deals again. The cards on the table, the time left for them and the number of taps
// outlive the program.
class DealScene final : public Pellam::UIBaseBehaviour, public Pellam::ISaveable {
public:
    std::string SaveId() const override { return "Demo"; }
    std::optional<Pellam::ValueMap> GetSaveData() override;

protected:
    void Init() override;
    void OnStart() override;

private:
    void Load();
    void ShowTaps();
    void ShowTimeLeft();
    void PutOnPile();
    void CountClearable();
    void Send(int card);
    void Answer(int card);
    Pellam::Routine Play();
    Pellam::Routine Deal();
    Pellam::Routine Collect();
    Pellam::Routine Wave();

    Engine::Prefab card;
    Engine::Handle<Engine::Node> table, clearable;
    Engine::Handle<Engine::Text> tapCount, timeLeft, clearableCount;

    std::optional<Pellam::ObjPool> pool;
    std::array<Engine::Handle<DemoCard>, CardCount> cards;
    Deck deck{};
    int seed = 1, taps = 0;
    Pellam::DateTime nextDeal;
    TEMPLATE_FIELDS(DealScene, UIBaseBehaviour, card, table, clearable, tapCount, timeLeft, clearableCount)
};

}  // namespace Demo
