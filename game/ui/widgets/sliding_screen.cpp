/*
 * Slides a holder up from y -2000 to -1000 and, after Exit, on to 0. Begin places the holder and
 * hides what comes next; OnFrame moves it while _moving is set and asks for a shake on arrival.
 * Leave starts the second stretch, at whose end HasLeft is called.
 */
#include "game/ui/widgets/sliding_screen.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/maths/math_utils.h"
#include "game/ui/hud/ui_shake.h"

namespace game {

void SlidingScreen::Begin(Ref<RectTransform> holder, Ref<SceneObject> next) {
    _holder = std::move(holder);
    _next = std::move(next);
    if (_next) _next->SetActive(false);
    if (_holder) _holder->SetAnchoredPosition({_holder->AnchoredPosition().x, -2000});
    _moving = true;
}

void SlidingScreen::OnStart() {
    EffectSoundBankExtenstions::Play(_appearSound);
}

void SlidingScreen::OnFrame() {
    if (!_moving || !_holder) return;
    const float goal = _hasExited ? 0 : -1000, speed = _hasExited ? 3000 : 3400;
    const Vec2 place = _holder->AnchoredPosition();
    const float y = MathUtils::MoveTowards(place.y, goal, speed * Time::Delta());
    _holder->SetAnchoredPosition({place.x, y});
    if (y < goal) return;
    _moving = false;
    if (UIShake* const shake = UIShake::Find()) shake->ShakeY(_hasExited ? 0.7f : 0.4f, 1.8f);
    if (_hasExited) HasLeft();
}

void SlidingScreen::Exit() {
    StartRoutine(Leave());
}

Routine SlidingScreen::Leave() {
    co_await RealSeconds(0.1f);
    // Arrival has cleared _moving, so it is set again together with the new goal.
    _hasExited = _moving = true;
    HasBeenChosen();
    if (_next) _next->SetActive(true);
}

}  // namespace game
