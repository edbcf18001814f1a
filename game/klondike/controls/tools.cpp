/*
 * Tells which reward each tool draws on, offers the paid ones for sale and repeats the undo while
 * its button is held. OnPointerDown marks a new press, LongPress starts the loop, and
 * OnPointerClick drops the tap that ends it. They share press and wasHeld, so a loop belongs to
 * one press only.
 */
#include "game/klondike/controls/tools.h"

#include "engine/scene/game_time.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/records/reward_type.h"
#include "game/klondike/controls/get_klondike_tool_popup.h"

namespace Game {

COMPONENT(KlondikePaidTool)
COMPONENT(MagicTool)
COMPONENT(ShuffleTool)
COMPONENT(HintTool)
COMPONENT(ReverseTool)

std::string MagicTool::ToolType() const {
    return RewardType::MagicTool;
}

std::string ShuffleTool::ToolType() const {
    return RewardType::ShuffleTool;
}

std::string HintTool::ToolType() const {
    return RewardType::HintTool;
}

std::string ReverseTool::ToolType() const {
    return RewardType::ReverseTool;
}

// Only buys: the next tap uses what was bought.
void KlondikePaidTool::UseWithCoin(int) {
    // The coins passed in go unused: the offer carries the price from GetCost.
    PopupManager::Instance().Insert(
        PageId::GetKlondikeToolPopup,
        [this](bool cancelled, const PageData&) {
            if (!cancelled) UpdateUI();
        },
        KlondikeToolOffer{ToolType(), GetCost()});
}

// ---- undo

void ReverseTool::OnPointerDown(const PointerEvent& event) {
    wasHeld = false;
    ++press;
    ToolButton::OnPointerDown(event);
}

void ReverseTool::LongPress() {
    StartCoroutine(RepeatWhileDown(), true);
}

// Letting go after a long press is no further tap.
void ReverseTool::OnPointerClick(const PointerEvent& event) {
    if (!wasHeld) ToolButton::OnPointerClick(event);
}

Routine ReverseTool::RepeatWhileDown() {
    constexpr float interval = 0.3f, rest = 0.1f, faster = 2;
    wasHeld = true;
    GameTime::SetScale(faster);
    // A release and a new press within one wait leave IsDown true, but press has gone from, say, 4
    // to 5, so the old loop still ends.
    for (const int held = press; IsDown() && held == press && IsActive();) {
        InvokeClick();
        co_await Seconds(interval);
    }
    // Every way out of the loop comes through here, also when the button goes inactive.
    GameTime::SetScale(1);
    co_await Seconds(rest);
    MessageHub::Instance().Broadcast(MessageId::KlondikeLongReverse);
}

}  // namespace Game
