#pragma once

#include "engine/input/pointer.h"
#include "engine/widgets/image.h"
#include "framework/core/ui_base_behaviour.h"

namespace Demo {

// A card with two sides: whichever looks at the player shows, lit from above.
class DemoCard final : public Pellam::UIBaseBehaviour, public Engine::PointerListener {
public:
    void Show(int card);
    void ShowSide();

    std::function<void()> onTap;

protected:
    void OnFrame() override { ShowSide(); }
    void OnPointerDown(const Engine::PointerEvent&) override { onTap(); }

private:
    Engine::Handle<Engine::Image> front, back, rank, suit, centre;
    TEMPLATE_FIELDS(DemoCard, UIBaseBehaviour, front, back, rank, suit, centre)
};

}  // namespace Demo
