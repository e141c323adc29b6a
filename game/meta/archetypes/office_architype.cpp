/*
 * Keeps what is remembered about a kind of worker: whether he is unlocked, his best trophy and the
 * health bonus. Unlocks and trophies are saved under keys made from his name, while a flag in
 * memory repeats the unlock.
 */
#include "game/meta/archetypes/office_architype.h"

#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/save/data_manager.h"

namespace game {

void OfficeArchitype::OnLoad() {
    // The flag starts out false on each load, so the saved key decides.
    ScriptableEnum::OnLoad();
    unlocked = false;
}

int OfficeArchitype::StartingHealth() const {
    const DataManager* const profile = DataManager::Find();
    return startingHealth + (profile ? profile->increaseMaxHealth : 0);
}

bool OfficeArchitype::IsUnlocked() const {
    return unlockedAtStart || unlocked || GamePrefs::GetInt(UnlockKey()) > 0;
}

void OfficeArchitype::Unlock() {
    if (!GamePrefs::IsSandboxed()) unlocked = true;  // it would outlast a game of which nothing is to stay
    GamePrefs::SetInt(UnlockKey(), 1);
}

// A worker who is open from the start is left untouched, trophy included.
void OfficeArchitype::Lock() {
    if (unlockedAtStart) return;
    unlocked = false;
    GamePrefs::DeleteKey(UnlockKey());
    GamePrefs::DeleteKey(TrophyKey());
}

int OfficeArchitype::GetTrophy() const {
    return GamePrefs::GetInt(TrophyKey(), -1);
}

void OfficeArchitype::AwardTrophy(int difficulty) {
    // None is -1, so difficulty 0 is recorded too; a lower win never replaces a higher one.
    if (GetTrophy() < difficulty) GamePrefs::SetInt(TrophyKey(), difficulty);
}

void OfficeArchitype::SaveHealth() const {
    const Unit* const hero = UnitManager::FindHero();
    // With a maximum of 14 and a starting health of 10, a bonus of 4 is stored.
    if (hero && DataManager::Find())
        DataManager::Instance()->SetHealthMaxBonus(static_cast<int>(hero->Health()->maxHealth) - startingHealth);
}

}  // namespace game
