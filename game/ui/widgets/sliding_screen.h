// A screen that slides up into the picture and, once something was chosen, on upwards to make room for the next one.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/rect_transform.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class SlidingScreen : public Component {
    DESIGNED(SlidingScreen, _appearSound)
    OPERATIONS(SlidingScreen, Exit)
public:
    void Exit();  // a card was chosen

    void OnStart() override;  // classes that override one of these call it too
    void OnFrame() override;

protected:
    void Begin(Ref<RectTransform> holder, Ref<SceneObject> next);  // at creation: what slides, and what comes after it
    virtual void HasBeenChosen() {}
    virtual void HasLeft() {}

    bool _hasExited = false, _moving = false;

private:
    Routine Leave();

    Ref<EffectSoundBank> _appearSound;
    Ref<RectTransform> _holder;
    Ref<SceneObject> _next;
};

}  // namespace game
