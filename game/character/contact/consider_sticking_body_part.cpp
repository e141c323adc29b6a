/*
 * Decides at each new contact whether a body part fastens to the wall it hit. OnContactBegin sorts
 * out what is no wall, Sticks rolls the chance, and StickBodyPartToWall does the fastening. Glue
 * raises the chance and bars ladders until BecomeLessSticky has worn it off.
 */
#include "game/character/contact/consider_sticking_body_part.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/contact/stick_body_part_to_wall.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/progression/passive_manager.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

void ConsiderStickingBodyPart::OnStart() {
    _unit = GetComponentInParents<Unit>();
    _rigidbody = GetComponent<RigidBody>();
    // Not read under glue, which sets this very permission to false.
    if (_unit && _unit->AI() && !_isCoveredInGlue) _originalLadderClimb = _unit->AI()->CanClimbLadders();
}

void ConsiderStickingBodyPart::GuaranteeSticking() {
    // Above 1, so the roll cannot fail at first. With a reduceSpeed of 1 it takes 0.8 seconds to
    // fall to 1, and 1.8 until the glue is gone.
    _chanceToStick = 1.8f;
    _isCoveredInGlue = true;
    if (_unit && _unit->AI()) _unit->AI()->SetAblilityToClimblLadders(false);
}

void ConsiderStickingBodyPart::BecomeLessSticky(float reduceSpeed) {
    if (!_isCoveredInGlue) return;
    _chanceToStick -= Time::Delta() * reduceSpeed;
    if (_chanceToStick > 0) return;
    _isCoveredInGlue = false;
    if (_unit && _unit->AI()) _unit->AI()->SetAblilityToClimblLadders(_originalLadderClimb);
}

bool ConsiderStickingBodyPart::Sticks(const Contact& contact) const {
    if (_isCoveredInGlue) {
        // A failed roll still gets the stun chance below, and under glue even a floor will do.
        if (Random::Unit() < _chanceToStick && _unit->IsAlive()) return true;
    } else if (contact.points[0].normal.y >= 0.4f) {
        return false;  // a floor
    }
    const PassiveManager* const passives = PassiveManager::Find();
    return _unit->Movement()->IsStunned() && passives && passives->EnemiesStickToWalls() && Random::Unit() < 0.33f;
}

void ConsiderStickingBodyPart::OnContactBegin(const Contact& contact) {
    if (!_unit || !_unit->Movement() || !_rigidbody || _unit->Faction() == FactionType::Hero) return;
    // Sticks reads points[0], so an empty contact must be turned away here.
    if (!contact.other || contact.otherBody || contact.points.empty()) return;
    const SceneObject& wall = contact.other->Owner();
    if (wall.Layer() != Layers::Ground || wall.Tag() == "Ignore" || !Sticks(contact)) return;
    if (StickBodyPartToWall::Setup(*_unit->Movement(), *_rigidbody, contact))
        EffectSoundBankExtenstions::Play(_stickSound, Owner().Position());
}

}  // namespace game
