#include "game/combat/presents/item_support_gift.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/presents/item_support_unstoppable.h"
#include "game/progression/upgrade_manager.h"

namespace game {

void ItemSupportGift::OnFrame() {
    if (_delay > 0) _delay -= Time::Delta();
}

void ItemSupportGift::Collect(CharacterMovement&) {
    // The player is asked one thing at a time: its window would lie over his cards.
    if (UpgradeManager::IsChoosing() || std::exchange(_collected, true)) return;
    const Vec3 place = Owner().Position();
    EffectSoundBankExtenstions::Play(_sound, place);
    if (EffectsController* const effects = EffectsController::Find())
        effects->MakeYellowSparks(place, Zero, /*spreadSpeed*/ 15, /*count*/ 15,
                                  /*sizeFactor*/ 1);
    if (owner) owner->OnGiftCollected();
    Destroy(&Owner());
}

}  // namespace game
