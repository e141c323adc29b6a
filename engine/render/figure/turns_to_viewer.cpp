#include "engine/render/figure/turns_to_viewer.h"

namespace engine {

void TurnsToViewer::OnAfterFrame() {
    SceneObject& object = Owner();
    const SceneObject* const body = object.Parent();
    if (!body) return;
    const Vec3 up = body->UpAxis(), ahead = body->ForwardAxis(), viewer = -Forward;
    // Who faces the viewer already, or lies with the crown of his head towards him, stays as he is.
    const Vec3 wanted = ahead * (1 - share) + viewer * share;
    const Vec3 turned = wanted - up * Dot(wanted, up);
    const bool stays = ahead.z < -0.75f || LengthSquared(turned) < 0.001f;
    object.SetRotation(stays ? body->Rotation() : LookRotation(turned, up));
}

}  // namespace engine
