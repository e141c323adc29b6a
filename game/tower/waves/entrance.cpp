/*
 * Sends fighters out through a door that opens and shuts by the clock. SendOut gives the warning,
 * fixes the times and copies the fighter; WalkOut then puts him into the step-out state and passes
 * on how long he has to wait. OnFrame moves the leaves by comparing the time with _opensAt and
 * _staysOpenUntil, and each SendOut pushes the latter on.
 */
#include "game/tower/waves/entrance.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/tower/waves/walk_out_movement_state.h"

namespace game {

void Entrance::OnStart() {
    for (const DoorLeaf& leaf : leaves) {
        // OnFrame works out each pose from the shut one, so no error adds up over many openings.
        _shut.push_back(leaf.object->LocalPosition());
        _shutTurns.push_back(leaf.object->LocalRotation());
    }
    if (light) light->SetActive(false);
}

Unit* Entrance::SendOut(const Template& kind) {
    const double now = Time::Now();
    // Somebody sent during the warning finds _opensAt still ahead and sets off no second one.
    if (_openness == 0 && now >= _opensAt) {
        EffectSoundBankExtenstions::Play(_warningSound, Owner().Position());
        if (light) light->SetActive(true);
        _opensAt = now + warning;
    }
    // Several who come together leave it one after another.
    _nextLeaves = std::max(_nextLeaves + gap, std::max(now, _opensAt) + 0.7f * stroke);
    // Called twice at 10 on a shut door with the defaults: it opens at 10.5, the first leaves at
    // 10.745, the second at 11.195, and it stays open until 12.095.
    _staysOpenUntil = _nextLeaves + 0.9;

    const Vec3 place = Owner().Position() + Vec3(++_sent % 2 ? -spread : spread, 0, depth);
    SceneObject& fighter = kind.Copy(Placement{.position = place});
    Unit* const unit = fighter.GetComponent<Unit>();
    // Without a Unit the copy stays where it was put, and the door opens all the same.
    if (unit) StartRoutine(WalkOut(unit, static_cast<float>(_nextLeaves - now)));
    return unit;
}

Routine Entrance::WalkOut(Ref<Unit> unit, float wait) {
    co_await NextFrame();  // he has started by then, and would freeze his depth once more
    if (!unit || !unit->IsAlive() || !unit->Movement()) co_return;
    CharacterMovement& fighter = *unit->Movement();
    fighter.PlayMovementState(_stepOutState, /*forceInterrupt*/ true);
    // The cast gives null when he is in another kind of state, and then no wait is set.
    if (auto* const way = Type::Cast<WalkOutMovementState>(fighter.CurrentMovementState().Get())) way->WaitFor(wait);
}

void Entrance::OnFrame() {
    const double now = Time::Now();
    const bool opens = now >= _opensAt && now < _staysOpenUntil;
    const float step = Time::Delta() / stroke;
    const float wanted = Clamp01(_openness + (opens ? step : -step));
    if (wanted == _openness) return;
    // The sounds belong to leaving an end position, so a door that turns round halfway plays
    // neither.
    if (_openness == 0) EffectSoundBankExtenstions::Play(_openDoorSound, Owner().Position());
    if (_openness == 1) EffectSoundBankExtenstions::Play(_closeDoorSound, Owner().Position());
    _openness = wanted;
    for (size_t i = 0; i < leaves.size(); ++i) {
        SceneObject& leaf = *leaves[i].object;
        leaf.SetLocal(_shut[i] + leaves[i].slides * _openness,
                      _shutTurns[i] * Euler(0, leaves[i].turns * _openness, 0));
    }
    if (light && _openness == 0) light->SetActive(false);
}

}  // namespace game
