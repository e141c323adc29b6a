/*
 * Dresses the player's hero as hero 1 for a trial when he walks into the trigger, at once if
 * `free`, otherwise after a rewarded video. OnTriggerEnter clears isReward while a video is
 * pending; success hides the object, and failure sets the flag again after a pause.
 */
#include "game/meta/heroes/reward_hero_anpha.h"

#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "game/character/unit_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/meta/heroes/switch_hero_control.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"

namespace game {

void RewardHeroAnpha::OnStart() {
    // Of two players on two devices the other one would see nothing of the change.
    Owner().SetActive(DataManager::Find() && DataManager::Instance()->CurrentHero() == 0 && !P2PMode::Active);
}

// Climbs from the collider through its parents, because the tag may sit on the body's root and not
// on the limb that touched. No collider gives false.
static bool IsPlayers(const Collider* limb) {
    for (const SceneObject* object = limb ? &limb->Owner() : nullptr; object; object = object->Parent())
        if (object->Tag() == "Player") return true;
    return false;
}

void RewardHeroAnpha::OnTriggerEnter(const Contact& contact) {
    if (!IsPlayers(contact.other)) return;
    if (free) {
        TakeOn();
        return Destroy(&Owner());
    }
    if (!isReward || !MaxManager::Find()) return;
    // Cleared before the call, so that a second limb entering the trigger does not ask for another
    // video.
    isReward = false;
    MaxManager::Instance()->ShowRewardedVideo(
        [self = Ref(this)] {
            if (!self) return;
            self->TakeOn();
            self->Owner().SetActive(false);
        },
        [self = Ref(this)] {
            if (self) self->CallAfter(2.5f, [self] { self->SetReward(); });
        },
        "TestHero");
}

void RewardHeroAnpha::TakeOn() {
    const Unit* const hero = UnitManager::FindHero();
    if (SwitchHeroControl* const look = hero ? hero->GetComponentInChildren<SwitchHeroControl>() : nullptr)
        look->SetHero(1, /*isTrial*/ true, /*isMain*/ false);
}

}  // namespace game
