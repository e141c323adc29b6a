#include "game/ui/menu/menu_camera_fit.h"

#include "engine/render/environment.h"
#include "engine/window/screen.h"
#include "game/meta/heroes/skin_hero_manager.h"

namespace game {

void MenuCameraFit::OnStart() {
    _camera = GetComponent<Camera>();
    _place = Owner().LocalPosition();
    _shift = _camera ? _camera->shift.y : 0;
    _storeyHeight = Storeys::Current().height;
}

void MenuCameraFit::OnDisable() {
    if (_storeyHeight > 0) Storeys::Current().height = _storeyHeight;
    Storeys::Current().lit = Storeys::Nowhere;
}

// How far the middle of what no notch hides lies above that of the screen, in halves of its height.
static float MiddleOfSafeArea() {
    const Rect safe = Screen::SafeArea();
    const float height = static_cast<float>(std::max(Screen::Size().y, 1));
    return (safe.y + safe.YMax()) / height - 1;
}

void MenuCameraFit::Show(float height) {
    _camera->fieldOfView = 2 * std::atan(height / 2 / std::fabs(_place.z)) * RadToDeg;
}

void MenuCameraFit::OnFrame() {
    if (!_camera) return;
    const bool showsHeroes = SkinHeroManager::Find() && SkinHeroManager::Instance()->IsOpen();
    const float aspect = _camera->Aspect(), middle = MiddleOfSafeArea();
    if (aspect == _aspect && middle == _middle && showsHeroes == _showsHeroes)
        return;  // on the way up it is moved by others
    _aspect = aspect;
    _middle = middle;
    _showsHeroes = showsHeroes;
    Storeys::Current().height = showsHeroes ? 0 : _storeyHeight;  // none sleeps on the stage
    const bool isUpright = aspect < 1;
    Storeys::Current().lit = isUpright && !showsHeroes ? 0 : Storeys::Nowhere;  // the lobby, which is not in the middle
    Vec3 place = _place;
    float shift = _shift;
    if (showsHeroes) {
        _camera->fieldOfView = isUpright ? uprightStageFieldOfView : 13.5f;
        if (isUpright && stage) place = Vec3(stage->Position().x, uprightStageHeight, _place.z);
    } else if (isUpright) {
        const float height = std::max(uprightHeight, uprightWidth / aspect);
        Show(height);
        place.x = uprightMiddle.x;
        // The eye stays where it is: from further up the ceiling would cover what hangs on the wall.
        shift = (uprightMiddle.y * height - _place.y) / std::fabs(_place.z);
    } else {
        Show(width / std::min(aspect, 16 / 9.0f));
    }
    Owner().SetLocalPosition(place);
    _camera->shift.y = shift - middle * std::tan(_camera->fieldOfView * DegToRad / 2);  // it moves with the buttons
}

}  // namespace game
