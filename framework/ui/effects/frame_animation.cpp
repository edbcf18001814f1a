/*
 * Shows sprites on an image from a coroutine, for a number of passes or without end. Play loads
 * the frames if needed and stops the previous routine before it starts another, so two never write
 * to the image together.
 */
#include "framework/ui/effects/frame_animation.h"

#include "framework/core/storage/resource_helper.h"

namespace Pellam {

COMPONENT(FrameAnimation)

void FrameAnimation::Play(int loopTimes, std::function<void()> onCompleted,
                          std::function<void(int)> dealWhenPlay) {
    if (!destionImage) return;
    // Frames that are already there, set or loaded earlier, keep the folder from being read.
    if (readFromResource && frames.empty() && !sourcePath.empty()) {
        frames = ResourceHelper::LoadAssets<Sprite>(sourcePath);
        Log::Info(TypeName, "加载资源[{0}],加载了[{1}]帧图片", sourcePath, frames.size());
    }
    Stop();
    if (!frames.empty())
        running =
            StartCoroutine(PlayFrames(this, loopTimes, std::move(onCompleted), std::move(dealWhenPlay)));
}

Routine FrameAnimation::PlayFrames(FrameAnimation* animation, int loopTimes,
                                   std::function<void()> onCompleted, std::function<void(int)> dealWhenPlay) {
    // A negative count also runs without end, and `onCompleted` is then never reached.
    for (int pass = 0; loopTimes <= 0 || pass < loopTimes; ++pass) {
        for (size_t i = 0; i < animation->frames.size(); ++i) {
            animation->destionImage->SetSprite(animation->frames[i]);
            if (dealWhenPlay) dealWhenPlay(static_cast<int>(i) + 1);
            // The last frame is held for an interval too, before `onCompleted` runs.
            co_await Seconds(animation->interval);
        }
    }
    if (onCompleted) onCompleted();
}

}  // namespace Pellam
