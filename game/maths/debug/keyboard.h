// Keys, modifiers that stand for the left and the right one, and combinations of them.
#pragma once

#include "engine/input/input.h"

namespace game {

enum class ModifierKey { Shift, Control, Alt, Command, ControlOrCommand, Windows };
ENUM_NAMES(ModifierKey, Shift, Control, Alt, Command, ControlOrCommand, Windows)

namespace Keyboard {

using engine::Key;

inline bool AnyKey() {
    return engine::Input::AnyHeld();
}
inline bool AnyKeyDown() {
    return engine::Input::AnyPressed();
}
inline bool GetKey(Key key) {
    return engine::Input::IsHeld(key);
}
inline bool GetKeyDown(Key key) {
    return engine::Input::WasPressed(key);
}
inline bool GetKeyUp(Key key) {
    return engine::Input::WasReleased(key);
}

bool GetModifier(ModifierKey modifier);
bool GetModifierDown(ModifierKey modifier);
bool GetModifierUp(ModifierKey modifier);
bool GetAnyModifier();
bool GetAnyModifierDown();
bool GetAnyModifierUp();

// It is over in the frame in which the first of its keys is let go.
bool GetCombination(ModifierKey modifier, Key key);
bool GetCombinationDown(ModifierKey modifier, Key key);
bool GetCombinationUp(ModifierKey modifier, Key key);
bool GetCombination(ModifierKey modifier, ModifierKey secondModifier, Key key);
bool GetCombinationDown(ModifierKey modifier, ModifierKey secondModifier, Key key);
bool GetCombinationUp(ModifierKey modifier, ModifierKey secondModifier, Key key);

}  // namespace Keyboard
}  // namespace game
