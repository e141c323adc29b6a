// The one place that makes hit feedback and other throw-away effects: numbers, blood, sparks, chips, rings, clouds,
// pushes.
//
// Spreads are random points on the unit sphere flattened into the fighting plane, so they are shorter than 1 and
// everything flies where it can be seen.
//
// What hits call for again and again is copied before the first of them: no blow waits for a template.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/routine.h"
#include "engine/render/particle_emitter.h"
#include "game/character/faction_type.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class AttackIndicator;
class CharacterMovement;
class DamageNumber;
class EffectSoundBank;
class Unit;
struct Damage;

class EffectsController : public SingletonBehaviour<EffectsController> {
    DESIGNED(EffectsController, _damageNumber, _damageEnemyBlood, _damageHeroBlood, _damageNeutralBlood, _heroSparks,
             _enemySparks, _neutralSparks, _yellowSparks, _whiteSparks, _woodChips, _whiteChips, _glassChips,
             _barfParticles, _fireSparks, _stinkLines, _sleepZs, _dustBits, _hitImpactParticle, _mindAttackRing,
             _fartCloud, _emptyBottle, _dustCloudDot, _sleepLine, _shockWaveLine, _pooProjectile, _earthquakeDust,
             _attackIndicator, _whiteRing, _smallWhiteRing, _earthquakeSound, _shieldSound, _healSound,
             _showDamageNumbers)
public:
    void MakeDamageNumber(int number, Vec3 position, Colour colour);  // below 0: a heal
    void MakeOnePunchText(Vec3 position);

    void MakeBlood(Vec3 hitPoint, Vec3 velocity, int count, FactionType faction);
    // Leave the followed object in bursts and slow down with each.
    void MakeSparks(SceneObject& followed, Vec3 worldOffset, Vec3 velocity, int count, float sizeFactor,
                    FactionType faction);
    void MakeSparks(Vec3, Vec3) {}
    void MakeYellowSparks(Vec3 centre, Vec3 velocity, float spreadSpeed, int count, float sizeFactor);
    void MakeWhiteparks(Vec3 centre, float radius, Vec3 velocity, float spreadSpeed, int count, float sizeFactor);
    void MakeHitImpactPuff(Vec3 position, float size = 1);
    // The same, as large as the blow was hard, on the skin of whoever was struck.
    void MakeHitImpact(const Damage& damage, bool isLast);
    void MakeHitImpact(Vec3 skin, float amount, bool isLast);
    void MakeWoodChips(Vec3 centre, Vec3 velocity, float force);
    void MakeWhiteChips(int count, Vec3 centre, Vec3 velocity, float force);
    void MakeGlassChips(int count, Vec3 centre, Vec3 velocity, float force);
    void MakeBarfParticles(int count, Vec3 centre, Vec3 velocity, float force);
    void MakeFireSparkParticles(int count, Vec3 centre, Vec3 velocity, float force);
    void MakeStinkLines(Vec3 position, Vec3 direction, float count, float radius);
    void CreateSleepZ(Vec3 position);

    void MakeMindAttackRing(Vec3 position, int floor);
    void MakeFartCloud(Vec3 position, Vec3 velocity);
    void MakeDustCloud(Vec3 position, Vec3 velocity, const Ref<Template>& body);
    void MakeDustCloud(Vec3 position, Vec3 direction, float speed, float sideSpeed);
    void CreateEmptyBottle(Vec3 position, Vec3 velocity);
    void MakeSleepLine(Vec3 position, Vec3 velocity);
    void MakeShockWaveLine(Vec3 position, Vec3 velocity, float lifeFactor = 1);
    void CreateWhiteRing(Vec3 position);
    void CreateSmallWhiteRing(Vec3 position);
    AttackIndicator* GetAttackIndicator(CharacterMovement& character);

    void SpawnExplosion(const Ref<Template>& explosion, Vec3 position, CharacterMovement& character);
    void MakePooProjectile(CharacterMovement& character, Vec3 position, Vec3 velocity);

    void EarthQuakeEffects(const Unit& causingUnit);
    void StampEffects(const Unit& causingUnit, Vec3 position, float xRange);
    void ShieldDeflectEffects(Vec3 point);
    void LevitateEffects(const Unit&) {}

    // Pushes loose things away (or pulls them, below 0) and throws over whoever is not of the pulling side.
    static void ApplyExplosionForce(Vec3 position, float range, float force, Unit* pullingUnit,
                                    FactionType pullingFaction, int floor);

    void OnStart() override;

private:
    using Emitter = Ref<ParticleEmitter>;
    // Goes off wherever it is asked to. One copy is enough: particles that have left it stay where they are.
    struct Burst {
        Ref<SceneObject> object;
        std::vector<Emitter> emitters;
        void GoOff(Vec3 position, float size = 1) const;
    };
    Burst Ready(const Ref<Template>& effect, Quat rotation = Quat(1, 0, 0, 0));
    DamageNumber* FreeNumber(Vec3 position);
    Vec3 FreePlaceFor(Vec3 number) const;

    Routine Spark(Ref<SceneObject> followed, Vec3 offset, Vec3 velocity, int count, float sizeFactor, Emitter system);
    void MakeEarthquakeEffects(Vec3 position, float xRange);
    // A small loose body of its own, which vanishes by itself.
    SceneObject* Throw(const Ref<Template>& body, Vec3 position, Quat rotation, Vec3 velocity, float spin = 0);
    SceneObject* Place(const Ref<Template>& effect, Vec3 position, Quat rotation = Quat(1, 0, 0, 0));

    Ref<Template> _damageNumber;
    Emitter _damageEnemyBlood, _damageHeroBlood, _damageNeutralBlood, _heroSparks, _enemySparks, _neutralSparks,
        _yellowSparks, _whiteSparks, _woodChips, _whiteChips, _glassChips, _barfParticles, _fireSparks, _stinkLines,
        _sleepZs, _dustBits;
    Ref<Template> _hitImpactParticle, _mindAttackRing, _fartCloud, _emptyBottle, _dustCloudDot, _sleepLine,
        _shockWaveLine, _pooProjectile, _earthquakeDust, _attackIndicator, _whiteRing, _smallWhiteRing;
    Ref<EffectSoundBank> _earthquakeSound, _shieldSound, _healSound;
    bool _showDamageNumbers = true;

    Burst _hitImpact, _ring, _smallRing;
    std::vector<Ref<DamageNumber>> _numbers;  // those that have vanished are free
};

}  // namespace game
