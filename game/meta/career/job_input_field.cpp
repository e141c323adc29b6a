#include "game/meta/career/job_input_field.h"

#include "engine/core/log.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/hands.h"
#include "game/foundation/device_platform.h"
#include "game/meta/career/friends_name_text.h"
#include "game/progression/player_promotion.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"

namespace game {

void JobInputField::OnStart() {
    _nameInput->SetLongest(LongestName);
}

// Whoever sits at the keys writes at once: his letters would lead to the button below, and Return past the question.
Routine JobInputField::ListenToKeys() {
    co_await RealSeconds(0.5f);  // a second press of the button before is no answer
    const SceneObject* const selected = EventSystem::Selected();
    if ((selected && selected != &_nameInput->Owner()) || DevicePlatform::IsTouchDevice() || Hands::AreOnController(0))
        co_return;
    _nameInput->Select();
    _nameInput->Edit();
}

void JobInputField::KeepInPromotions(const std::string& name) {
    PlayerPromotion::friendsName = name;
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) promotion->SavePlayerPromotion();
}

void JobInputField::Typing() {
    const std::string& name = _nameInput->Text();
    Log::Info(" Typing _nameInput.text " + name);
    if (name.empty()) return;
    FriendsNameText::friendNameText.assign(name);
    KeepInPromotions(name);
    EffectSoundBankExtenstions::Play(_typingSound);
}

void JobInputField::SaveFriendsName() {
    // Return ends it: keys go on to the button below.
    Control* const next = _nameInput->Neighbour(Direction::Down);
    if (next && EventSystem::Selected() == &_nameInput->Owner()) next->Select();

    const std::string& name = _nameInput->Text();
    Log::Info("_nameInput.text " + name);
    if (name.empty()) return;
    GamePrefs::SetString(SavedKeys::friendName, name);
    KeepInPromotions(name);
}

}  // namespace game
