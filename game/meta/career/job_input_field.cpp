#include "game/meta/career/job_input_field.h"

#include "engine/core/log.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/meta/career/friends_name_text.h"
#include "game/progression/player_promotion.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"

namespace game {

void JobInputField::OnStart() {
    _nameInput->SetLongest(LongestName);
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
