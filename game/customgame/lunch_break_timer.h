// How long it is quiet until the next people come, in a game that a player made.
#pragma once

#include "engine/ui/label.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class LunchBreakTimer : public SingletonBehaviour<LunchBreakTimer> {
    DESIGNED(LunchBreakTimer, _container, _timerText)
public:
    void ShowTime(float time);  // seconds; none left: it hides

    void OnCreate() override;

private:
    Ref<SceneObject> _container;
    Ref<Label> _timerText;
};

}  // namespace game
