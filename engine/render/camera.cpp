/*
 * Turns world points into pixels and back for a camera, and keeps the list of enabled cameras in
 * which the main one is looked up. Both directions build on the same projection, which takes its
 * aspect from the size of the target or else of the screen. Nothing is cached: the matrices are
 * worked out anew at each call, so a moved object or a resized screen counts at once.
 */
#include "engine/render/camera.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>

#include "engine/core/errors.h"
#include "engine/render/frustum.h"
#include "engine/render/opengl/drawing.h"
#include "engine/render/render_target.h"
#include "engine/window/screen.h"

namespace engine {

std::vector<Camera*>& Camera::Looking() {
    static std::vector<Camera*> looking;
    return looking;
}

Camera* Camera::Main() {
    // When several are marked, the one enabled earliest wins.
    for (Camera* const camera : Looking())
        if (camera->isMain) return camera;
    return nullptr;
}

void Camera::OnEnable() {
    Looking().push_back(this);
}
void Camera::OnDisable() {
    std::erase(Looking(), this);
}

Vec2Int Camera::PixelSize() const {
    return _target ? _target->Size() : Screen::Size();
}
float Camera::Aspect() const {
    const Vec2Int size = PixelSize();
    return static_cast<float>(size.x) / static_cast<float>(std::max(size.y, 1));
}

Mat4 Camera::View() const {
    const SceneObject& eye = Owner();
    const Quat turn = Inverse(eye.Rotation());
    // The inverse of place and turn alone: the object's scale does not reach the picture.
    return TRS(turn * -eye.Position(), turn, One);
}

Mat4 Camera::Projection() const {
    if (orthographic) {
        const Vec2 half(size * Aspect(), size);
        return glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, nearPlane, farPlane);
    }
    Mat4 projection = glm::perspectiveLH_NO(fieldOfView * DegToRad, Aspect(), nearPlane, farPlane);
    // Clip x becomes projection[0][0] * (x - shift.x * z), so what lies shift.x * z beside the
    // line ahead lands in the middle. ScreenToWorld has to undo these same terms.
    projection[2][0] = -shift.x * projection[0][0];
    projection[2][1] = -shift.y * projection[1][1];
    return projection;
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
    const Vec4 eye = View() * Vec4(world, 1);
    const Vec4 clip = Projection() * eye;
    const Vec2 size(PixelSize());
    const float w = std::abs(clip.w) > 1e-6f ? clip.w : 1e-6f;  // in the plane of the eye there is no picture
    return {(clip.x / w * 0.5f + 0.5f) * size.x, (clip.y / w * 0.5f + 0.5f) * size.y, eye.z};
}

Vec3 Camera::ScreenToWorld(Vec3 pixel) const {
    const Mat4 projection = Projection();
    // At least one pixel each way, else an empty screen would divide by zero. Pixel 1440 of 1920
    // becomes 0.5.
    const Vec2 size(glm::max(PixelSize(), Vec2Int(1, 1)));
    const Vec2 at = Vec2(pixel) / size * 2.0f - 1.0f;
    Vec3 eye(0, 0, pixel.z);
    if (orthographic)
        eye = Vec3(at.x / projection[0][0], at.y / projection[1][1], pixel.z);
    else
        eye = Vec3((at.x - projection[2][0]) / projection[0][0], (at.y - projection[2][1]) / projection[1][1], 1) *
              pixel.z;
    return Owner().Position() + Owner().Rotation() * eye;
}

Ray Camera::ScreenToRay(Vec2 pixel) const {
    const Vec3 from = ScreenToWorld(Vec3(pixel, nearPlane));
    // The same pixel one unit deeper gives the direction, which holds for both kinds of
    // projection.
    return Ray(from, ScreenToWorld(Vec3(pixel, nearPlane + 1)) - from);
}

bool Camera::Sees(const Bounds& bounds) const {
    return Frustum(ViewProjection()).Meets(bounds);
}

void Camera::SetTarget(std::shared_ptr<RenderTarget> target) {
    _target = std::move(target);
}
void Camera::Draw() {
    if (!Drawing::Present() || !_target) throw InvalidOperationError("A camera draws by itself only into a target");
    Drawing::Present()->DrawCamera(*this, _target->GetCanvas());
}

Event<Camera*>& Camera::BeforeCull() {
    static Event<Camera*> event;
    return event;
}
Event<Camera*>& Camera::BeforeDraw() {
    static Event<Camera*> event;
    return event;
}
Event<Camera*>& Camera::AfterDraw() {
    static Event<Camera*> event;
    return event;
}

}  // namespace engine
