// Where a player writes his friend's name. It is kept with every letter: nobody has to finish.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/input_field.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class JobInputField : public Component {
    DESIGNED(JobInputField, _nameInput, _typingSound)
    OPERATIONS(JobInputField, Typing, SaveFriendsName)
public:
    static constexpr int LongestName = 8;

    void Typing();           // the text has changed
    void SaveFriendsName();  // he has finished

    void OnStart() override;
    void OnEnable() override { StartRoutine(ListenToKeys()); }

private:
    Routine ListenToKeys();
    static void KeepInPromotions(const std::string& name);

    Ref<InputField> _nameInput;
    Ref<EffectSoundBank> _typingSound;
};

}  // namespace game
