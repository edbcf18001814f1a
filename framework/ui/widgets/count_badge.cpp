/*
 * Shows a number on a badge, hides it at zero or below, and springs it up when the number has
 * risen.
 */
#include "framework/ui/widgets/count_badge.h"

#include "engine/motion/tween.h"

namespace Pellam {

COMPONENT(CountBadge)

void CountBadge::Show(int number) {
    // Falls are remembered too: after 3, 1, 2 the badge springs at the 3 and the 2.
    const bool isMore = number > std::exchange(shown, number);
    GetNode().SetActive(number > 0);
    count->SetText(std::to_string(number));
    if (!isMore) return;
    Tweens::Kill(GetNode());
    GetNode().SetLocalScale(0);
    Tweens::Scale(GetNode(), 1, 0.4f).SetEase(Ease::OutBack, 2.5f);
}

}  // namespace Pellam
