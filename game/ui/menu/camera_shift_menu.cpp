/*
 * Once the tracked object is past a first line, the camera glides to a place fixed at that moment;
 * a line further on starts the wipe and fades the sound.
 */
#include "game/ui/menu/camera_shift_menu.h"

#include "engine/core/time.h"
#include "game/ui/story/scene_fade_out_wipe.h"

namespace game {

void CameraShiftMenu::OnFrame() {
    if (!_trackingTransform) return;
    const float x = _trackingTransform->Position().x;
    if (!_hasTriggered) {
        if (x <= _triggerX) return;
        _hasTriggered = true;
        _targetPosition = Owner().Position() + Right * _shiftX;
    }
    constexpr float speed = 8, fading = 0.3f;  // a second
    const Vec3 place = Owner().Position(), way = _targetPosition - place;
    const float step = speed * Time::Delta(), distance = Length(way);
    // A step longer than what is left lands on the target, which also avoids dividing by zero.
    Owner().SetPosition(distance <= step ? _targetPosition : place + way * (step / distance));
    SceneFadeOutWipe* const wipe = SceneFadeOutWipe::Find();
    if (x > _fadeOutX && !std::exchange(_hasFaded, true) && wipe) wipe->FadeOut(_trackingTransform);
    if (_hasFaded && _audio) _audio->volume = std::max(0.0f, _audio->volume - fading * Time::Delta());
}

}  // namespace game
