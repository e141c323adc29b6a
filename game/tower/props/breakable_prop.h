// A thing that breaks when something knocks against it hard enough, or hits it: a box, a bin, a vase. Thrown hard, it
// hurts whom it meets. Now and then there was a present in it.
#pragma once

#include "engine/physics/rigid_body.h"
#include "engine/render/material.h"
#include "game/names.h"
#include "game/tower/props/i_damageable_prop.h"

namespace game {

class CharacterMovement;
class DamageData;
class EffectSoundBank;

class BreakableProp : public Component, public IDamageableProp {
    DESIGNED(BreakableProp, _breakForce, _breakSound, _canBreakOnGround, _breakIntoWoodChips, _breakIntoWhiteChips,
             _breakIntoGlassChips, _breakIntoPieces, _piecesHolder, _pieceShatterRadius, _pieceShatterVelocityM,
             _canCauseDamage, _damageData, _canCauseDamageThreshold, _presentPrefab, _character, materialBoxDark)
public:
    int P2PId = -1;  // the same on both devices of a co-op run

    void SetUp(CharacterMovement& character);  // who threw it
    void TakeDamage(Damage& damage) override;
    void BreakRemote(Vec3 collisionVelocity);  // on the other device
    void BreakApart(Vec3 collisionVelocity, Vec3 point);

    void OnCreate() override;
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnContactBegin(const Contact& contact) override;

private:
    static constexpr float MaximumSpeed = 30;

    void Hurt(const Contact& contact) const;
    void MakeChips(Vec3 velocity, float force);
    void ScatterPieces(Vec3 velocity, Vec3 point);
    void LuckyBullet(float num);

    float _breakForce = 8;  // speed times mass of what knocks against it
    Ref<EffectSoundBank> _breakSound;
    bool _canBreakOnGround = false;  // anything that it touches breaks it
    bool _breakIntoWoodChips = false, _breakIntoWhiteChips = false, _breakIntoGlassChips = false;
    bool _breakIntoPieces = true;
    Ref<SceneObject> _piecesHolder;
    float _pieceShatterRadius = 0.4f, _pieceShatterVelocityM = 0.5f;
    bool _canCauseDamage = false;
    Ref<DamageData> _damageData;
    float _canCauseDamageThreshold = 11;  // it must have been faster
    Ref<Template> _presentPrefab;
    Ref<CharacterMovement> _character;  // the thrower, where one is known
    Ref<Material> materialBoxDark;      // for those that stand behind the fight

    Ref<RigidBody> _rigidbody;
    Vec3 _lastVelocity = Zero;  // before the knock
    bool _broken = false;
};

}  // namespace game
