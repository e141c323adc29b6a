/*
 * Puts the friend's name on its object in the first frame and hides that object once the hero was
 * near for long enough; a name typed in this session goes before the saved one.
 */
#include "game/meta/career/friends_name_text.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/unit.h"
#include "game/character/unit_manager.h"
#include "game/foundation/extensions/string_utils.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"

namespace game {

void FriendsNameText::OnAfterFrame() {
    if (std::exchange(_firstFrame, false)) ShowName();
    if (!IsHeroNear()) return;
    // Not reset while the hero is away: with a display time of 7, 3 seconds near, a walk and 4
    // more hide it.
    counter += Time::Delta();
    if (counter >= _displayTime) Owner().SetActive(false);
}

void FriendsNameText::ShowName() const {
    std::string name = friendNameText;
    Log::Info("first frame... Set friend text " + name);
    if (name.empty()) {
        name = GamePrefs::GetString(SavedKeys::friendName);
        Log::Info("Set friend text from player prefs " + name);
    }
    TextInWorld* const text = GetComponentInChildren<TextInWorld>(/*includeInactive*/ true);
    if (name.empty() || !text) return;  // it says what it always said
    text->SetMarkup(false);             // a player wrote it
    text->SetText(StringUtils::ToUpper(name));
}

bool FriendsNameText::IsHeroNear() const {  // on its storey, or below
    constexpr float storey = 4;
    const Unit* const hero = UnitManager::FindHero();
    // The difference is signed and looks at height alone: a hero 3 above or 10 below is near, one
    // 4 above is not.
    return hero && hero->Position().y - Owner().Position().y < storey;
}

}  // namespace game
