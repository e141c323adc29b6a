// Takes people by the neck from afar, or with the hand, and holds them up in the air. Either they are strangled there,
// or the attack button throws them wherever the player points. What has begun goes on after the move: they hang until
// their time is up, and fly one after the other.
#pragma once

#include "engine/core/routine.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/moves/slow_movement_movement_state.h"

namespace game {

class Unit;

class ForceChokeMovementState : public SlowMovementMovementState {
    DESIGNED(ForceChokeMovementState, duration, chokeCount, humanProjectiles, launchForce, range, heightOffGround,
             useHand, chokingMovementState, projectileMovementState, grabSound, strangleLoop, shiftZPos,
             dealDamageTwice)
public:
    float duration = 2;
    int chokeCount = 1;             // how many he may take
    bool humanProjectiles = false;  // to be thrown
    float launchForce = 5;
    float range = 10000;  // from the right arm, along x
    float heightOffGround = 1.5f;
    bool useHand = false;  // takes one with the hand and holds on to him
    Ref<CharacterMovementState> chokingMovementState, projectileMovementState;
    Ref<EffectSoundBank> grabSound, strangleLoop;
    float shiftZPos = 0;          // he stands so much deeper while it plays
    bool dealDamageTwice = true;  // also when they have hung for a moment

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;

private:
    struct Held {
        Ref<Unit> unit;
        float x = 0;     // where he hangs
        float time = 0;  // how long
    };
    // All that holding them needs. What outlives the move has a copy: the attacker and the scene may be gone by then.
    struct Grip {
        Ref<CharacterMovement> attacker;
        std::vector<Held> held;  // in the order in which they were taken
        float height = 0;        // off the ground
        Ref<DamageData> preset;
        SoundHandle<> loop;
    };

    void StartChoking(CharacterMovement& character, Unit& unit);
    void ChokeNext(CharacterMovement& character);
    void Control(CharacterMovement& character, CharacterInput& input, float time);
    void Launch(CharacterMovement& character, const CharacterInput& input);
    void PullHandToNeck(const CharacterMovement& character);
    static void LevitateGrabbedCharacters(Grip& grip, bool dealsDamage, float forceM);
    static void Levitate(CharacterMovement& victim, const Held& held, float height, float forceM);
    static void DealChokingDamage(const Grip& grip, Unit& unit);
    static void Drop(const Grip& grip, bool isHurt);
    static Routine ContinueStranglingRoutine(Grip grip, float time);
    static Routine LaunchGrabbedCharacters(Grip grip, Ref<CharacterMovementState> flight, Vec3 direction, float force);

    Grip _grip;
    std::vector<Ref<Unit>> _potentialCharacters;  // the nearest first
    float _grabCounter = 0;                       // since the last one was taken
    bool _hasLaunchedGrabbedCharacters = false;
};

}  // namespace game
