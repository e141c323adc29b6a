#include "game/ui/menu/camera_shift_menu.h"

#include "engine/core/time.h"
#include "game/maths/math_utils.h"
#include "game/ui/story/scene_fade_out_wipe.h"

namespace game {

void CameraShiftMenu::OnFrame() {
    if (!_trackingTransform) return;
    const float x = _trackingTransform->Position().x;
    if (!_hasTriggered) {
        if (x <= _triggerX) return;
        _hasTriggered = true;
        _targetX = Owner().Position().x + _shiftX;
    }
    constexpr float speed = 8, silencing = 0.3f;  // a second
    Vec3 place = Owner().Position();
    place.x = MathUtils::MoveTowards(place.x, _targetX, speed);
    Owner().SetPosition(place);
    if (!_hasFaded && x > _fadeOutX) {
        _hasFaded = true;
        if (SceneFadeOutWipe::HasInstance()) SceneFadeOutWipe::Instance()->FadeOut(_trackingTransform);
    }
    if (_hasFaded && _audio) _audio->volume = std::max(0.0f, _audio->volume - silencing * Time::Delta());
}

}  // namespace game
