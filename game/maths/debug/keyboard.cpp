/*
 * Each modifier is spread into the physical keys that stand for it, and one of the three key
 * questions (held, pressed, released) is put to them until one says yes. Combinations are built
 * from those answers, and those with two modifiers from those with one.
 */
#include "game/maths/debug/keyboard.h"

#include <algorithm>

#include "engine/core/errors.h"

namespace game::Keyboard {

static std::span<const Key> KeysOf(ModifierKey modifier) {
    // These arrays are static because the function returns views of them, which must outlive the
    // call.
    static constexpr Key shift[] = {Key::LeftShift, Key::RightShift};
    static constexpr Key alt[] = {Key::LeftAlt, Key::RightAlt};
    // The order matters: the first two are cut out for Control and the last two for Command.
    static constexpr Key controlOrCommand[] = {Key::LeftControl, Key::RightControl, Key::LeftCommand,
                                               Key::RightCommand};
    static constexpr Key windows[] = {Key::LeftWindows, Key::RightWindows};
    switch (modifier) {
        case ModifierKey::Shift:
            return shift;
        case ModifierKey::Control:
            return std::span(controlOrCommand).first(2);
        case ModifierKey::Alt:
            return alt;
        case ModifierKey::Command:
            return std::span(controlOrCommand).last(2);
        case ModifierKey::ControlOrCommand:
            return controlOrCommand;
        case ModifierKey::Windows:
            return windows;
    }
    // Reached only by a number cast to ModifierKey that is none of its values.
    throw engine::ArgumentOutOfRangeError("modifier",
                                          "There is no modifier " + std::to_string(static_cast<int>(modifier)));
}

using Question = bool (*)(Key);
static bool AnyOf(ModifierKey modifier, Question question) {
    return std::ranges::any_of(KeysOf(modifier), question);
}
static bool AnyOfAll(Question question) {
    return std::ranges::any_of(engine::EnumNames<ModifierKey>(),
                               [question](const auto& known) { return AnyOf(known.value, question); });
}

bool GetModifier(ModifierKey modifier) {
    return AnyOf(modifier, GetKey);
}
bool GetModifierDown(ModifierKey modifier) {
    return AnyOf(modifier, GetKeyDown);
}
bool GetModifierUp(ModifierKey modifier) {
    return AnyOf(modifier, GetKeyUp);
}
bool GetAnyModifier() {
    return AnyOfAll(GetKey);
}
bool GetAnyModifierDown() {
    return AnyOfAll(GetKeyDown);
}
bool GetAnyModifierUp() {
    return AnyOfAll(GetKeyUp);
}

bool GetCombination(ModifierKey modifier, Key key) {
    return GetModifier(modifier) && GetKey(key);
}
// Only the press of the key itself counts, with the modifier already held. Holding S and then
// pressing Control does not start Control+S.
bool GetCombinationDown(ModifierKey modifier, Key key) {
    return GetModifier(modifier) && GetKeyDown(key);
}
// Control+S ends in two ways: S is let go while Control is held, or Control while S is held.
bool GetCombinationUp(ModifierKey modifier, Key key) {
    return (GetModifier(modifier) && GetKeyUp(key)) || (GetModifierUp(modifier) && GetKey(key));
}
bool GetCombination(ModifierKey modifier, ModifierKey secondModifier, Key key) {
    return GetModifier(modifier) && GetCombination(secondModifier, key);
}
bool GetCombinationDown(ModifierKey modifier, ModifierKey secondModifier, Key key) {
    return GetModifier(modifier) && GetCombinationDown(secondModifier, key);
}
// The same two ways, with the inner pair in place of the key. In Control+Shift+S, letting go of
// Shift ends the inner pair while Control is held, and so the whole.
bool GetCombinationUp(ModifierKey modifier, ModifierKey secondModifier, Key key) {
    return (GetModifier(modifier) && GetCombinationUp(secondModifier, key)) ||
           (GetModifierUp(modifier) && GetCombination(secondModifier, key));
}

}  // namespace game::Keyboard
