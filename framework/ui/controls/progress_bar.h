#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "framework/ui/controls/slider.h"

namespace Pellam {

// Shows a value from 0 to 1 on a slider or on a filled image, and beside it a percentage, a fraction or a
// text.
class ProgressBar final : public UIBaseBehaviour {
public:
    void SetActive(bool show) { GetNode().SetActive(show); }
    void SetValue(float progress, bool renewText);
    void SetValue(int numerator, int denominator);  // 7/5 stands there as it is, over a full bar
    void SetText(const std::string& text);

    // On a slider with its offset.
    float GetProgressValue() const { return slider ? slider->Value() : fillImage->FillAmount(); }
    std::optional<std::pair<int, int>> GetProgressText() const;

    // Moves the bar; a later PlayAnim ends an earlier one. In the end shows `renewText` unless it is empty.
    Routine PlayAnim(float duration, float progressToValue, float delay = 0, float progressFromValue = 0,
                     std::string renewText = "", std::function<void()> afterCompleted = nullptr) {
        return MoveBar(this, duration, progressToValue, delay, progressFromValue, std::move(renewText),
                       std::move(afterCompleted));
    }
    // Moves the bar and counts the fraction up.
    Routine TextAnim(float duration, int numeratorFrom, int numeratorTo, int denominator,
                     std::string renewText = "", float delay = 0,
                     std::function<void()> afterCompleted = nullptr) {
        return CountUp(this, duration, numeratorFrom, numeratorTo, denominator, std::move(renewText), delay,
                       std::move(afterCompleted));
    }

protected:
    void Init() override {
        if (value > 0) SetValue(value, false);
    }

private:
    static Routine MoveBar(Handle<ProgressBar> bar, float duration, float to, float delay, float from,
                           std::string renewText, std::function<void()> afterCompleted);
    static Routine CountUp(Handle<ProgressBar> bar, float duration, int from, int to, int denominator,
                           std::string renewText, float delay, std::function<void()> afterCompleted);
    void CheckInitial();
    void Write(float value);
    void ShowFraction(int numerator, int denominator);

    OptionalHandle<Text> progressText;
    OptionalHandle<Slider> slider;
    OptionalHandle<Node> sliderFillArea;
    OptionalHandle<Image> fillImage;
    float value = 0;  // at the beginning

    bool initialed = false;
    int lastRun = 0;
    int _Numerator = 0, _Denominator = 0;
    float _SliderMinProgressValue = 0;
    TEMPLATE_FIELDS(ProgressBar, UIBaseBehaviour, progressText, slider, sliderFillArea, fillImage, value)
};

}  // namespace Pellam
