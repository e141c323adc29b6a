// The number below a column of the career plan: lit once a card of that level was chosen.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class NumberPassive : public Component {
    DESIGNED(NumberPassive, numberOn, numberOff, textOn, textOff)
public:
    int index = 0;  // from 1 on, given by the screen

    Ref<SceneObject> numberOn, numberOff;
    Ref<Label> textOn, textOff;

    void SetUp();
    void OnStart() override;
};

}  // namespace game
