/*
 * Stops the physics, movement and AI of enemies out of view and starts them again. OnFrame calls
 * Check about once a second for enemies that have the needed components, and Check picks Freeze,
 * Thaw or neither from the camera, the heroes near him in a game of two devices and the enemy's
 * own errand. This component itself stays enabled, since it must notice when to thaw.
 */
#include "game/character/off_screen/freeze_character_off_screen.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/unit.h"
#include "game/coop/p2p_mode.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/enemies/wait_until_player_arrives.h"

namespace game {

void FreezeCharacterOffScreen::OnStart() {
    _unit = GetComponent<Unit>();
    _character = GetComponent<CharacterMovement>();
    _physics = GetComponent<CharacterPhysics>();
    _ai = GetComponent<EnemyAI>();
    _wait = GetComponent<WaitUntilPlayerArrives>();
    counter = Random::Unit();  // not all of them in the same frame
}

void FreezeCharacterOffScreen::OnFrame() {
    counter += Time::Delta();
    if (counter <= 1.1f) return;
    counter -= 1;
    if (_unit && _unit->Faction() == FactionType::Enemy && _character && _physics && CameraManager::HasInstance())
        Check();
}

void FreezeCharacterOffScreen::Check() {
    const CameraManager& camera = *CameraManager::Instance();
    const Vec3 centre = _character->Torso()->WorldCentreOfMass();
    // The other device may look at him.
    const auto isWatched = [centre](float further) {
        return P2PMode::Active && P2PMode::NearAnyAliveHero(centre, P2PMode::ActiveRangeY + further);
    };
    if (_physics->IsFrozen()) {
        // Thawing needs a margin of 1.3 and freezing one of 2.3, so an enemy who hovers at the
        // border of the view doesn't flip at each check; isWatched keeps a similar gap with 0 and
        // 1.
        if (isWatched(0) || camera.IsOnScreen(centre, 12, 1.3f)) Thaw();
    } else if (!isWatched(1) && !camera.IsOnScreen(centre, 12, 2.3f) && !IsOnHisWayUp()) {
        Freeze();
    } else if (_unit->IsAlive() && _physics->HasStuckKinematicBodies()) {
        Log::Warning("Recovering character stuck kinematic after a teleport: " + Name());
        Thaw();
    }
}

// The elevator waits for whoever was left behind: stilled down there he would keep it shut.
bool FreezeCharacterOffScreen::IsOnHisWayUp() const {
    if (!_ai || !_ai->IsEnabled() || !_ai->TargetUnit() || !_unit->IsAlive() || _unit->IsBusyWorking()) return false;
    return _ai->TargetUnit()->Floor() > _unit->Floor();
}

void FreezeCharacterOffScreen::Freeze() {
    _physics->FreezeBodies();
    if (_ai) _ai->SetEnabled(false);
    _character->SetEnabled(false);
}

void FreezeCharacterOffScreen::Thaw() {
    _physics->UnfreezeJoints();
    // An enemy who still waits for the player gets his body back but not his AI, which would
    // otherwise set off early.
    if (_ai && (!_wait || _wait->WaitIsOver())) _ai->SetEnabled(true);
    _character->SetEnabled(true);
}

}  // namespace game
