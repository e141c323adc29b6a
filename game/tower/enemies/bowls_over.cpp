/*
 * Watches one fighter in each frame and, while he flies, strikes the living members of his faction
 * who are in his way. IsFlying comes first, as it also vouches for the unit and the movement that
 * the other methods use unchecked. The list _met lasts for one flight, so nobody is struck twice
 * by the same throw.
 */
#include "game/tower/enemies/bowls_over.h"

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects_controller.h"
#include "game/combat/health.h"
#include "game/moves/falling_movement_state.h"

namespace game {

bool BowlsOver::IsFlying() const {
    const CharacterMovement* const fighter = _unit ? _unit->Movement() : nullptr;
    if (!fighter || std::fabs(fighter->Torso()->Velocity().x) < least) return false;
    return !_unit->IsAlive() || Type::Cast<FallingMovementState>(fighter->CurrentMovementState().Get());
}

void BowlsOver::OnFrame() {
    if (!IsFlying()) return _met.clear();
    if (!UnitManager::HasInstance()) return;
    const Vec3 here = _unit->Position();
    const float way = _unit->Movement()->Torso()->Velocity().x;
    for (size_t i = 0; i < UnitManager::Instance()->allUnits.size(); ++i) {  // a death shortens the list
        const Ref<Unit> other = UnitManager::Instance()->allUnits[i];
        if (!other || other == _unit || other->Faction() != _unit->Faction() || !other->IsAlive() || !other->Health())
            continue;
        const Vec3 there = other->Position();
        // Depth is measured from 0, the plane of the fight, and not from the flying one. The
        // product is negative for somebody behind him, who is passed over.
        if (std::fabs(there.x - here.x) > 0.5f || std::fabs(there.y - here.y) > 0.8f || std::fabs(there.z) > 0.5f ||
            (there.x - here.x) * way < 0 || std::find(_met.begin(), _met.end(), other) != _met.end())
            continue;
        _met.push_back(other);
        KnockOver(*other);
    }
}

void BowlsOver::KnockOver(Unit& colleague) {
    const Vec3 v = _unit->Movement()->Torso()->Velocity();
    // The hit is credited to the hero who last struck the flying one.
    Damage hit(_unit->Health() ? _unit->Health()->LastHeroAttacker : nullptr, damage,
               colleague.IsBoss() ? DamageType::Melee : DamageType::Force);
    hit.damagePoint = (_unit->Position() + colleague.Position()) * 0.5f + Up * 0.3f;  // lower, it would be his groin
    hit.damageVelocity = {0.5f * v.x, 1.5f, 0};
    hit.damagedRigidbody = colleague.Movement() ? colleague.Movement()->Torso() : nullptr;
    EffectSoundBankExtenstions::Play(_sound, hit.damagePoint);
    if (EffectsController::HasInstance()) EffectsController::Instance()->MakeHitImpactPuff(hit.damagePoint);
    colleague.Health()->TakeDamage(hit);
    // Each hit costs him 0.4 of his sideways speed: 10 becomes 6, then 3.6, which is below the
    // default least of 4 and ends the flight.
    _unit->Movement()->AddVelocityToAllBodies({-0.4f * v.x, 0, 0});
}

}  // namespace game
