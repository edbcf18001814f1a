#pragma once

#include <functional>

#include "engine/widgets/text.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/core/behaviour/singleton_component.h"
#include "framework/core/behaviour/ui_animation.h"

namespace Pellam {

// Flies things that were won, such as coins, to the counter that shows how many there are.
class AnimControl final : public SingletonComponent<AnimControl> {
public:
    using BeforePlay = std::function<void(Node&)>;

    std::string AudioId;  // heard as each item sets off

    // One item from each place, one after the other; the counter goes from `startNum` to `endNum` with them.
    void Animate(int startNum, int endNum, const std::vector<Node*>& fromRects, const std::string& audioId,
                 Vec2 offset = {}, const BeforePlay& beforePlay = nullptr);
    void Animate(const Node& fromRect, float startDelay, int currentNum, Vec2 offset = {},
                 const BeforePlay& beforePlay = nullptr);
    // Counts up to higher numbers.
    void SetNumberText(int currentNumer, bool playAnimation);

    Node& AnimateTo() const { return *animateTo; }
    float Duaration() const { return animationDuration; }

protected:
    void OnStart() override { itemPool.emplace(itemPrefab, 1, &*animationContainer); }

private:
    static Routine SetOff(AnimControl* control, std::string audioId, float delay, int number);
    static Routine WaitThenSetNumberText(AnimControl* control, int number, float waitTime);

    OptionalHandle<Text> numberText;
    Handle<Node> animateTo, animationContainer;
    Prefab itemPrefab;
    float animationDuration = 1;
    float delay = 0.2f;  // between two items
    bool renewNumberAfterAnim = true;
    std::optional<ObjPool> itemPool;
    TEMPLATE_FIELDS(AnimControl, BaseBehaviour, numberText, animateTo, animationContainer, itemPrefab,
                    animationDuration, delay, renewNumberAfterAnim)
};

}  // namespace Pellam
