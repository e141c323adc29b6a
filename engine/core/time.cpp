/*
 * Runs three clocks: unscaled time, scaled game time, and step time, which follows game time in
 * fixed steps. A frame calls BeginFrame, then BeginStep until it answers false, then EndSteps; in
 * between, Now and Delta answer for the step.
 */
#include "engine/core/time.h"

#include <algorithm>
#include <chrono>

namespace engine {

namespace {
using Clock = std::chrono::steady_clock;

struct State {
    double now = 0, unscaledNow = 0, stepNow = 0, sceneLoaded = 0;
    float delta = 0, unscaledDelta = 0;
    float scale = 1, step = 0.01f;
    int steps = 0;
    bool inStep = false;
    uint64_t frame = 0;
    Clock::time_point frameBegan = Clock::now();
};
State state;
}  // namespace

double Time::Now() {
    return state.inStep ? state.stepNow : state.now;
}
float Time::Delta() {
    return state.inStep ? state.step : state.delta;
}
double Time::UnscaledNow() {
    return state.unscaledNow;
}
// Finds how far the step lies behind the frame's end and stretches that back to unscaled time.
// With delta 0.02, unscaledDelta 0.04 and a step 0.01 behind, it is 0.02 before unscaledNow.
double Time::UnscaledStepNow() {
    if (!state.inStep || state.delta <= 0) return state.unscaledNow;
    return state.unscaledNow - (state.now - state.stepNow) / state.delta * state.unscaledDelta;
}
float Time::UnscaledDelta() {
    return state.unscaledDelta;
}
double Time::RealNow() {
    return state.unscaledNow + std::chrono::duration<double>(Clock::now() - state.frameBegan).count();
}
uint64_t Time::Frame() {
    return state.frame;
}
double Time::SinceSceneLoad() {
    return Now() - state.sceneLoaded;
}
float Time::Scale() {
    return state.scale;
}
void Time::SetScale(float scale) {
    state.scale = scale > 0 ? scale : 0;
}
float Time::Step() {
    return state.step;
}
void Time::SetStep(float seconds) {
    state.step = seconds > MinimumStep ? seconds : MinimumStep;
}

void Time::Reset() {
    state = State();
}

void Time::BeginFrame(float realSeconds) {
    ++state.frame;
    state.frameBegan = Clock::now();
    // Takes the full time, while the deltas are capped: after a 1 s hitch at scale 1, this moves
    // by 1 and game time by 0.333.
    state.unscaledNow += realSeconds;
    state.unscaledDelta = std::min(realSeconds, MaximumDelta);
    state.delta = state.unscaledDelta * state.scale;
    state.now += state.delta;
    state.steps = 0;
}

bool Time::BeginStep() {
    // The scale is read anew each time: a hit in one step may stop the next.
    if (state.scale == 0 || state.stepNow + state.step > state.now + 1e-9 || state.steps == MaximumSteps) return false;
    ++state.steps;
    state.stepNow += state.step;
    state.inStep = true;
    return true;
}

void Time::EndSteps() {
    state.inStep = false;
    // Drops the backlog, leaving at most one step due, so slow frames cannot pile up steps.
    if (state.steps == MaximumSteps) state.stepNow = std::max(state.stepNow, state.now - state.step);
}

void Time::SceneLoaded() {
    state.sceneLoaded = state.now;
}

void Time::LeaveOut(double seconds) {
    state.frameBegan += std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
}

}  // namespace engine
