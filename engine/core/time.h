// The clocks. Inside a physics step, Now and Delta are the step's.
#pragma once

#include <cstdint>

namespace engine {

class Time {
public:
    static double Now();              // game time: scaled, from program start, never restarts
    static float Delta();             // scaled seconds of this frame or step
    static double UnscaledNow();      // stands still within a frame
    static double UnscaledStepNow();  // the same, but inside a physics step the moment of that step
    static float UnscaledDelta();     // capped at MaximumDelta
    static double RealNow();          // runs on within a frame, but not in the background
    static uint64_t Frame();          // 1 in the first frame
    static double SinceSceneLoad();   // scaled

    static float Scale();
    static void SetScale(float scale);  // 0 stops physics and game time; never below 0
    static float Step();
    static void SetStep(float seconds);  // of one physics step; never shorter than MinimumStep

    static constexpr float MaximumDelta = 0.333f;
    static constexpr float MinimumStep = 0.001f;
    static constexpr int MaximumSteps = 8;  // a frame; the rest of the time is dropped

private:
    friend class World;
    friend class Scenes;
    friend class Screen;
    static void Reset();
    static void BeginFrame(float realSeconds);
    static bool BeginStep();  // false when no further step is due in this frame
    static void EndSteps();
    static void SceneLoaded();
    static void LeaveOut(double seconds);  // that have passed in this frame: the game was in the background
};

}  // namespace engine
