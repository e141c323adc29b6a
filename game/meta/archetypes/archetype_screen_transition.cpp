/*
 * Picks the scene that follows the choice of a worker and moves the characters on the way out.
 * StartTransition records each waist's height and throws it upwards; OnFrame then steers the same
 * bodies by hand with one shared vertical speed until they are well below where they began.
 */
#include "game/meta/archetypes/archetype_screen_transition.h"

#include "engine/core/time.h"
#include "engine/storage/settings.h"
#include "game/save/saved_keys.h"

namespace game {

void ArchetypeScreenTransition::StartTransition() {
    const bool isFirstTime = Settings::GetInt(SavedKeys::throughNightmare) <= 0;
    // Chosen before the base class starts, so that the transition begins with its target already
    // set.
    nextScene = isFirstTime ? _nightmareScene : _gameplayScene;
    GameModeScreenTransition::StartTransition();
    _characterYSpeed = 5.2f;
    Leap(_characterWaist, _waistPosition, _waveObject, _characterYSpeed);
    Leap(_character2Waist, _waist2Position, _wave2Object, _characterYSpeed);
}

// Does nothing for a missing waist, as when there is no second character. The height is read
// before the body moves, because Rise measures the fall from it.
void ArchetypeScreenTransition::Leap(const Ref<RigidBody>& waist, float& startHeight, const Ref<SceneObject>& wave,
                                     float speed) {
    if (!waist) return;
    startHeight = waist->Owner().Position().y;
    if (wave) Destroy(wave.Get());
    waist->SetKinematic(false);
    waist->SetVelocity(Up * speed);
}

void ArchetypeScreenTransition::OnFrame() {
    GameModeScreenTransition::OnFrame();
    if (!IsTransitioning()) return;
    Rise(_characterWaist, _characterArms, _waistPosition);
    Rise(_character2Waist, _character2Arms, _waist2Position);
}

// Up, and down again behind the floor; the arms trail behind.
void ArchetypeScreenTransition::Rise(const Ref<RigidBody>& waist, const std::vector<Ref<RigidBody>>& arms,
                                     float startHeight) {
    // A waist that began at height 3 is let go once it has sunk to -1.
    if (!waist || waist->Owner().Position().y <= startHeight - 4) return;
    const float time = Time::Delta();
    for (const Ref<RigidBody>& arm : arms) {
        const SceneObject& body = arm->Owner();
        // The push opposes the motion: at speed 5.2 and a frame of 0.02 it is -4.16, downwards on
        // the way up, and it turns upwards once the speed is negative.
        arm->AddForceAt(Up * (-_characterYSpeed * time * 40), body.Position() + body.UpAxis() * 0.4f,
                        ForceMode::VelocityChange);
    }
    // A frame of 0.02 takes 0.4 off, so 5.2 becomes 4.8, and the sign turns at the top of the
    // leap.
    _characterYSpeed -= 20 * time;
    waist->SetVelocity(Up * _characterYSpeed);
}

}  // namespace game
