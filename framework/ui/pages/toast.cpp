/*
 * Shows one message at a time: Show sets the text, fits the panel, fades it in and starts a
 * countdown, which OnFrame runs down before fading it out. A new message replaces the text and
 * restarts the countdown.
 */
#include "framework/ui/pages/toast.h"

#include "engine/scene/game_time.h"
#include "framework/core/reports/log.h"

namespace Pellam {

COMPONENT(Toast)

void Toast::Init() {
    contianer->GetOrAdd<CanvasGroup>().alpha = 0;
    SingletonComponent::Init();
}

void Toast::OnFrame() {
    // Zero or less means idle, so the fade out starts once per countdown.
    if (time <= 0) return;
    time -= GameTime::Frame();
    if (time <= 0) Hide(true);
}

void Toast::Show(const std::string& msg) {
    Log::Info("Toast", "Toast Message:" + msg);
    if (msg.empty()) return;
    time = DisplaySeconds;
    displayText->SetText(msg);
    FitPanel();
    FadeTo(1);
}

void Toast::Hide(bool showAnim) {
    if (showAnim) return FadeTo(0);
    // A fade still running would raise alpha again.
    fade.Kill();
    time = 0;
    contianer->GetOrAdd<CanvasGroup>().alpha = 0;
}

// As wide as its line; a longer one than the screen takes gets smaller or wraps.
void Toast::FitPanel() {
    const Vec2 panel = contianer->Size();
    // The margins are what the panel has beyond its text: with a panel of 400, a text node of 360
    // and a line of 200, the new width is 200 + 40 + 2 = 242.
    const float margins = panel.x - displayText->GetNode().Size().x;
    const float wanted = displayText->PreferredSize().x + margins + 2;
    contianer->SetSize({std::min(wanted, GetNode().Size().x), panel.y});
}

void Toast::FadeTo(float alpha) {
    fade.Kill();
    fade = Tweens::Fade(*contianer, alpha, 0.3f).SetEase(Ease::Linear);
}

}  // namespace Pellam
