#pragma once

#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// The player's stars. A touch makes a card of them that can be shared.
class ScoreButton final : public YQButton {
public:
    void SetActive(bool show, bool showAnim) override;
    void RenewScoreToUI();

protected:
    void Init() override;

private:
    Handle<YQText> scoreText;
    TEMPLATE_FIELDS(ScoreButton, YQButton, scoreText)
};

}  // namespace Game
