// Runs routines for code that has no component of its own, or that must outlive it: on a hidden object that no scene
// switch ends. Beside it, small routines that wait for something and then do something:
//
//   CoroutineUtils::StartCoroutine(CoroutineUtils::AfterRealSeconds(2, [] { ShowResult(); }));
#pragma once

#include <functional>

#include "engine/animation/animator.h"
#include "engine/core/component.h"
#include "engine/core/routine.h"

namespace game::CoroutineUtils {

class CorooutineHolder : public engine::Component {};

engine::RoutineHandle StartCoroutine(engine::Routine routine);
void StopCoroutine(engine::RoutineHandle routine);

// Each does nothing until it is started, there or on any component. What is fulfilled at once ends within the start.
engine::Routine WaitUntilTrue(std::function<bool()> condition);
engine::Routine WaitWhileTrue(std::function<bool()> condition);
engine::Routine WhenTrue(std::function<bool()> condition, std::function<void()> action);
engine::Routine OnNextFrame(std::function<void()> action);
engine::Routine AfterSeconds(float seconds, std::function<void()> action);  // game time; never within the start
engine::Routine WaitForRealSeconds(float seconds);
engine::Routine AfterRealSeconds(float seconds, std::function<void()> action);
// Until the animator's clip has ended, also when it was asked for just now.
engine::Routine WaitForAnimation(engine::Ref<engine::Animator> animation);
engine::Routine AfterAnimation(engine::Ref<engine::Animator> animation, std::function<void()> action);

}  // namespace game::CoroutineUtils
