/*
 * Casts a ray from the pointer into the scene once a frame and turns the answer into enter, over,
 * exit and press, which colour the letters and set how far they swing. A frame after entering, the
 * hover colour replaces the flash. A press runs as a routine of a tenth of a second; meanwhile a
 * flag that the handlers share holds the hover colour back.
 */
#include "game/ui/widgets/button_3d.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"

namespace game {

void AnimGlyphs::OnFrame() {
    for (SceneObject* const letter : Owner().Children()) {
        Vec3 place = letter->LocalPosition();
        // x shifts the phase, so letters side by side stand at different heights. At amplitude 0
        // each comes to y 0 in one frame and is skipped from then on.
        const float y = Amplitude * std::sin(place.x + static_cast<float>(Time::Now()) * Speed * Pi);
        if (y == place.y) continue;  // what rests is not drawn anew
        place.y = y;
        letter->SetLocalPosition(place);
    }
}

void Button3D::SetColour(Colour colour) {
    for (const Ref<MeshRenderer>& part : _buttonRenderers)
        if (part) part->OwnMaterial().colour = colour;
}

void Button3D::Wobble(float amplitude) {
    if (_animGlyphs) _animGlyphs->SetAmplitude(amplitude);
}

bool Button3D::IsPointedAt() const {
    const Camera* const camera = Camera::Main();
    if (!camera || (!Input::HasMouse() && Input::Pointers().empty())) return false;
    const Vec2 pixel = Input::Pointers().empty() ? Input::MousePosition() : Input::Pointers().front().position;
    const Ray ray = camera->ScreenToRay(pixel);
    const RayHit hit =
        Physics::Raycast(ray.origin, ray.direction, camera->farPlane, LayerMask::All(), Triggers::Include);
    if (!hit || !hit.collider->Owner().IsBelow(Owner())) return false;
    // Not below a window, though a scene has no idea of those.
    const std::vector<EventSystem::Hit> covers = EventSystem::HitsAt(pixel);
    return std::none_of(covers.begin(), covers.end(), [](const EventSystem::Hit& cover) {
        return cover.canvas->Outermost().mode != ui::Canvas::Mode::World && cover.graphic->Alpha() > 0.01f;
    });
}

void Button3D::OnFrame() {
    const bool wasOver = std::exchange(_isOver, IsPointedAt());
    if (!_isOver) {
        if (wasOver) OnMouseExit();
        return;
    }
    wasOver ? OnMouseOver() : OnMouseEnter();  // it flashes for a frame
    const std::vector<Pointer>& pointers = Input::Pointers();
    if (!pointers.empty() && pointers.front().wasPressed && EventSystem::IsMeant(pointers.front().id)) OnMouseDown();
}

void Button3D::OnMouseEnter() {
    // A press cut off midway doesn't reach the line that clears its flag, so it is cleared here;
    // otherwise the hover colour would stay away.
    StopRoutines();
    _isBeingClicked = false;
    SetColour(downColour);
    Wobble(0.05f);
}

void Button3D::OnMouseOver() {
    if (!_isBeingClicked) SetColour(enterColour);
}

void Button3D::OnMouseExit() {
    StopRoutines();
    _isBeingClicked = false;
    Wobble(0);
    SetColour(defaultColour);
}

void Button3D::OnMouseDown() {
    StopRoutines();
    StartRoutine(ShowPress());
}

Routine Button3D::ShowPress() {
    _isBeingClicked = true;
    SetColour(downColour);
    co_await Seconds(0.1f);
    // The flag falls in the same step, so the next OnMouseOver puts the hover colour in place of
    // this one.
    SetColour(defaultColour);
    _isBeingClicked = false;
}

}  // namespace game
