#include "game/combat/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/audio/impact_sound_bank.h"
#include "game/combat/body_part_sound.h"
#include "game/combat/camera_shake.h"
#include "game/combat/character_colors.h"
#include "game/combat/collision_damager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects_controller.h"
#include "game/combat/footstep_sounds.h"
#include "game/combat/health.h"
#include "game/combat/impact_floor_sounds.h"
#include "game/combat/impact_sounds.h"
#include "game/combat/time_manager.h"

namespace game {

void ListCombatTypes(Types& types) {
    types.Add<BodyPartSound>();
    types.Add<CameraShake>();
    types.Add<CharacterColors>();
    types.Add<CollisionDamager>();
    types.Add<ComboCounter>();
    types.Add<ComboManager>();
    types.Add<DamageData>();
    types.Add<EffectsController>();
    types.Add<FootstepSounds>();
    types.Add<Health>();
    types.Add<ImpactFloorSounds>();
    types.Add<ImpactSounds>();
    types.Add<TimeManager>();
}

}  // namespace game
