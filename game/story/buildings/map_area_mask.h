#pragma once

#include <optional>
#include <vector>

#include "engine/widgets/image.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "game/common.h"

namespace Game {

// The fog over a group of buildings that is still closed: the shade of its outline, soft at the edges. It is
// worked out once, in the background, and kept as a picture file.
class MapAreaMask final : public UIBaseBehaviour {
public:
    // How dark each pixel is, from 0 to 0.5; y grows upwards.
    struct MaskData {
        int Width = 0, Height = 0;
        std::vector<float> Alpha;

        MaskData(int width, int height) : Width(width), Height(height), Alpha(size_t(width) * height) {}
        float& At(int x, int y) { return Alpha[size_t(y) * Width + x]; }
        float At(int x, int y) const { return Alpha[size_t(y) * Width + x]; }
    };

    int Id = 0;  // of the group

    // Whether it can be seen. Asking sets it to work.
    bool LoadCompleted();
    void SetActive(bool active) { GetNode().SetActive(active); }

    // The outline's points count from the middle. It may bend as it likes up and down, but goes only once
    // from its left end to its right one, above and below. None for fewer than four points.
    static std::optional<MaskData> CreateMaskData(const std::vector<Vec2>& points, Vec2 size);

private:
    Routine Load();

    Handle<Image> img;
    std::vector<Vec2> outline;
    bool _IsLoading = false, failed = false;
    TEMPLATE_FIELDS(MapAreaMask, UIBaseBehaviour, img, outline)
};

}  // namespace Game
