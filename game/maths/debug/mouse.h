// The mouse on the screen and in the world of the main camera. What needs that camera throws without one.
#pragma once

#include "engine/core/component.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"

namespace game {

class CommonOnScreenControl : public engine::Component {};

namespace Mouse {

using engine::Vec2;
using engine::Vec3;

enum class Button { Left, Right, Middle };

inline bool IsAvailable() {
    return engine::Input::HasMouse();
}
inline Vec2 Position() {  // pixels from the lower left
    return engine::Input::MousePosition();
}
Vec3 WorldPosition();  // at depth 0, which for a camera with perspective is the camera's own place
inline Vec2 PositionDelta() {
    return {engine::Input::Axis("Mouse X"), engine::Input::Axis("Mouse Y")};
}
inline float ScrollwheelDelta() {
    return engine::Input::Axis("Mouse ScrollWheel");
}
inline bool HasScrolledUp() {
    return ScrollwheelDelta() > 0;
}
inline bool HasScrolledDown() {
    return ScrollwheelDelta() < 0;
}
inline bool GetButton(Button button) {
    return engine::Input::IsMouseHeld(static_cast<int>(button));
}
inline bool GetButtonDown(Button button) {
    return engine::Input::WasMousePressed(static_cast<int>(button));
}
inline bool GetButtonUp(Button button) {
    return engine::Input::WasMouseReleased(static_cast<int>(button));
}

// What lies under the pointer.
bool PlaneRaycast(const engine::Plane& plane, Vec3& point);
bool Raycast(engine::RayHit& hit, float maxDistance, engine::LayerMask layerMask,
             engine::Triggers queryTriggerInteraction = engine::Triggers::Ignore);
inline bool Raycast(engine::RayHit& hit, engine::LayerMask layerMask) {
    return Raycast(hit, engine::Infinity, layerMask);
}
inline bool Raycast(engine::LayerMask layerMask) {
    engine::RayHit hit;
    return Raycast(hit, layerMask);
}

}  // namespace Mouse
}  // namespace game
