// What the game adds to the engine's controls.
#pragma once

#include "engine/ui/button.h"
#include "game/names.h"

namespace game::UIExtensions {

// Where keys and controllers go from it. Whether they may is the button's own setting.
inline void SetExplicitNavigation(Button& button, Ref<Control> selectOnUp, Ref<Control> selectOnDown,
                                  Ref<Control> selectOnLeft, Ref<Control> selectOnRight) {
    button.SetNeighbours(std::move(selectOnUp), std::move(selectOnDown), std::move(selectOnLeft),
                         std::move(selectOnRight));
}

}  // namespace game::UIExtensions
