#pragma once

#include <deque>

#include "engine/motion/routine.h"
#include "engine/scene/graphic.h"
#include "engine/widgets/figure_data.h"

namespace Engine {

enum class FigureMode { Once, Loop, Backwards };

// A figure made of moving parts. Its origin is the node's pivot. When an animation has ended, its last
// picture stays.
class Figure final : public Graphic {
public:
    float speed = 1;
    float mix = 0.15f;  // seconds from one animation's pose into the next one's
    bool frozen = false;

    const std::vector<FigureAnimation>& Animations() const { return data->animations; }
    const FigureAnimation* Find(const std::string& name) const;  // none if it has no such animation

    void Play(const std::string& name, FigureMode mode = FigureMode::Once);
    // After what plays now, a loop's round being finished, and what waits already.
    void Queue(const std::string& name, FigureMode mode = FigureMode::Once, float delay = 0);
    // Back to rest.
    void Clear(float fade = 0);

    // The animation that plays now; of a loop, its round. Hiding the figure ends the wait as well.
    Wait End() const;

    void BindFields(FieldBinder& binder) override;

protected:
    void OnFrame() override;
    void Build(GraphicMeshes& meshes, const Rect& rect) override;

private:
    struct Playing {
        const FigureAnimation* animation = nullptr;  // none: at rest
        FigureMode mode = FigureMode::Once;
        float delay = 0;
        float duration = 0;
    };
    Playing Known(const std::string& name, FigureMode mode, float delay) const;
    void Start(const Playing& next, float fade);
    float RoundEnd() const;
    std::vector<FigurePose> Poses() const;

    std::shared_ptr<const FigureData> data;
    Playing playing;
    std::deque<Playing> queue;
    float time = 0, nextAt = 0;
    unsigned started = 0;
    std::vector<FigurePose> before;  // what the last animation left behind
    float fading = 0;                // seconds into the present one
    TEMPLATE_NAME(Figure)
};

}  // namespace Engine
