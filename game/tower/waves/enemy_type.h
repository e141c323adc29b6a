// The kinds of enemy, as player-made games name and show them; and how their waves are written.
#pragma once

#include "engine/render/picture.h"
#include "game/foundation/scriptable_enum.h"
#include "game/foundation/scriptable_enum_mask.h"
#include "game/save/custom_game_data.h"
#include "game/tower/floors/floor_info.h"

namespace game {

// Declared only, which is enough for the Ref below; whoever uses the bank itself must include its
// header.
class EffectSoundBank;

// The kinds are objects with data of their own, not numbers: a getter or AllEnemyTypes fetches
// them, and a wave refers to its kind by Ref.
class EnemyType : public ScriptableEnum {
    DESIGNED(EnemyType, enemyName, portraitIcon, fullBodyIcon, prefab, isBoss, allowedSpawnLocationTypes,
             forceFloorTypes, waveDelayPerEnemy, buttonClickSound)
public:
    std::string enemyName;
    Ref<Picture> portraitIcon, fullBodyIcon;
    Ref<Template> prefab;
    // Separate from Health::isBoss, which is the one EnemyStatOverride asks when it picks a
    // multiplier. Setting this alone changes nothing there.
    bool isBoss = false;
    std::vector<SpawnLocationType> allowedSpawnLocationTypes;
    std::vector<Ref<FloorInfo>> forceFloorTypes;
    float waveDelayPerEnemy = 1;
    Ref<EffectSoundBank> buttonClickSound;

    // The name is a string in a template argument, so a misspelt one still compiles. Nothing here
    // ties it to enemyName, which can be changed apart from it.
    static EnemyType& AxeEnemy() { return Cached<EnemyType, "AxeEnemy">(); }
    static EnemyType& BasicEnemy() { return Cached<EnemyType, "BasicEnemy">(); }
    static EnemyType& BigGuyEnemy() { return Cached<EnemyType, "BigGuyEnemy">(); }
    static EnemyType& EgoEnemy() { return Cached<EnemyType, "EgoEnemy">(); }
    static EnemyType& FatEnemy() { return Cached<EnemyType, "FatEnemy">(); }
    static EnemyType& MachineGunEnemy() { return Cached<EnemyType, "MachineGunEnemy">(); }
    static EnemyType& NinjaEnemy() { return Cached<EnemyType, "NinjaEnemy">(); }
    static EnemyType& RangedEnemy() { return Cached<EnemyType, "RangedEnemy">(); }
    // From here on the names speak of bosses, but no getter sets isBoss: it is false unless the
    // kind's own data says otherwise.
    static EnemyType& FatBoss() { return Cached<EnemyType, "FatBoss">(); }
    static EnemyType& HugeBoss() { return Cached<EnemyType, "HugeBoss">(); }
    static EnemyType& HugeSecurityGuardBoss() { return Cached<EnemyType, "HugeSecurityGuardBoss">(); }
    static EnemyType& JanitorBoss() { return Cached<EnemyType, "JanitorBoss">(); }
    static EnemyType& ManagerBoss() { return Cached<EnemyType, "ManagerBoss">(); }
    static EnemyType& NinjaBoss() { return Cached<EnemyType, "NinjaBoss">(); }
    static EnemyType& SecurityGuardBoss() { return Cached<EnemyType, "SecurityGuardBoss">(); }
    static EnemyType& SmallSwoleBoss() { return Cached<EnemyType, "SmallSwoleBoss">(); }
    // Code that goes through the kinds to send somebody in must treat this one apart.
    static EnemyType& Wait() { return Cached<EnemyType, "Wait">(); }  // nobody: a pause, counted in seconds
    // Hands out the list by const reference, so copy it before sorting or filtering.
    static const std::vector<Ref<EnemyType>>& AllEnemyTypes() { return CachedValues<EnemyType>(); }
};

using EnemyTypeMask = ScriptableEnumMask<EnemyType>;

struct SpawnLocationTypeSpritePair {
    DESIGNED(SpawnLocationTypeSpritePair, spawnLocationType, sprite)
    SpawnLocationType spawnLocationType = SpawnLocationType::Random;
    Ref<Picture> sprite;
};

// A wave of a player-made floor.
struct EnemyWave {
    // There is no DESIGNED line here, unlike in EnemyWaveData, so code has to fill in the fields.
    float delay = 0;  // seconds until it is due
    Ref<EnemyType> enemyType;
    // A fresh wave brings nobody until this is set.
    int enemyCount = 0;
    SpawnLocationType spawnLocationType = SpawnLocationType::Random;
};

// Those who come to help a boss.
struct EnemyWaveData {
    DESIGNED(EnemyWaveData, name, count, whileNormalizedHealthAbove, whileNormalizedHealthBelow, delay, enemyPrefabs)
    std::string name = "Wave1";
    int count = 4;
    // Shares of full health. With the defaults a boss with 75 of 100 is within the bounds and one
    // with 40 is not.
    float whileNormalizedHealthAbove = 0.5f, whileNormalizedHealthBelow = 1;  // of the boss; both belong to it
    float delay = 0;                                                          // seconds after the last of them
    Templates enemyPrefabs;                                                   // in turn
};

}  // namespace game
