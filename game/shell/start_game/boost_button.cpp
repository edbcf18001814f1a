/*
 * Lets the player step through the boost rows and shows the winnings of the chosen one. The choice
 * is a serial number that is also the key of its row. SetActive works out how far it may rise, and
 * a step within that range updates the display and then tells the owner through AfterClick.
 */
#include "game/shell/start_game/boost_button.h"

#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"

namespace Game {

COMPONENT(BoostButton)

void BoostButton::Init() {
    increaseButton->AddListener([this] { Step(1); });
    decreaseButton->AddListener([this] { Step(-1); });
}

const BoostEntity& BoostButton::Multiple() const {
    return GameData::Instance().Boosts.at(_SerialNo);
}

// Checks no range and doesn't call AfterClick; a serial without a row makes the lookup in Multiple
// throw.
void BoostButton::Set(int multiple) {
    _SerialNo = multiple;
    UpdateUI();
}

void BoostButton::Step(int by) {
    const int next = _SerialNo + by;
    if (next < 1 || next > MaxMultiple) return;
    Set(next);
    if (AfterClick) AfterClick();
}

void BoostButton::SetActive(bool show) {
    const auto& rows = GameData::Instance().Boosts;
    // The count serves as the highest serial, so rows must be numbered from 1 and open in that
    // order. With 4 rows open and 3 containers the limit is 3.
    const auto open = std::ranges::count_if(
        rows, [](const auto& row) { return row.second.UnlockLevel <= UserInfo::Instance().Level(); });
    MaxMultiple = static_cast<int>(std::min<size_t>(open, containers.size()));
    GetNode().SetActive(show);
    UpdateUI();
}

void BoostButton::UpdateUI() {
    for (size_t i = 0; i < containers.size(); ++i)
        containers[i]->SetActive(static_cast<int>(i) + 1 == _SerialNo);
    decreaseButton->Enable(_SerialNo > 1);
    increaseButton->Enable(_SerialNo < MaxMultiple);
    titleText->SetText(LocalizedText(Fmt("txtMultiple_x{0}", _SerialNo), Multiple().CoinMultiple));
    gemNumberText->SetText(Fmt("×{0}", Multiple().GemMultiple));
    for (const auto& shiny : uiShinys)
        if (shiny->GetNode().Active()) shiny->Play();
}

void BoostButton::StopAllShiny() {
    for (const auto& shiny : uiShinys) {
        shiny->Stop();
        shiny->SetFactor(0);
    }
}

}  // namespace Game
