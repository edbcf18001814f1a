#pragma once

namespace Engine {

// Scaled game time. Real time is Clock's; the game's calendar is the application context's.
class GameTime {
public:
    static double Now() { return now; }
    static float Frame() { return frame; }          // seconds since the last frame, scaled
    static float RealFrame() { return realFrame; }  // the same, unscaled
    static float Scale() { return scale; }
    static void SetScale(float value) { scale = value; }
    static void Advance(double realSeconds) {
        realFrame = static_cast<float>(realSeconds);
        frame = realFrame * scale;
        now += frame;
    }

private:
    static inline double now = 0;
    static inline float frame = 0, realFrame = 0, scale = 1;
};

}  // namespace Engine
