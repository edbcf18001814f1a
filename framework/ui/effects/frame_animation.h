#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/widgets/image.h"
#include "framework/core/behaviour/base_behaviour.h"

namespace Pellam {

// Shows pictures one after the other, like a film.
class FrameAnimation final : public BaseBehaviour {
public:
    void SetFrames(const std::vector<const Sprite*>& sprites) {
        frames.insert(frames.end(), sprites.begin(), sprites.end());
    }
    // Without end when `loopTimes` is 0. `dealWhenPlay` hears the number of each frame, from 1.
    void Play(int loopTimes, std::function<void()> onCompleted = nullptr,
              std::function<void(int)> dealWhenPlay = nullptr);
    void Stop() { running.Stop(); }

private:
    static Routine PlayFrames(FrameAnimation* animation, int loopTimes, std::function<void()> onCompleted,
                              std::function<void(int)> dealWhenPlay);

    OptionalHandle<Image> destionImage;
    bool readFromResource = true;
    std::string sourcePath;  // a folder of pictures, read when there are no frames
    std::vector<const Sprite*> frames;
    float interval = 0.03f;  // seconds
    RoutineHandle running;
    TEMPLATE_FIELDS(FrameAnimation, BaseBehaviour, destionImage, readFromResource, sourcePath, frames,
                    interval)
};

}  // namespace Pellam
