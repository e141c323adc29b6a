// What the hero's passives do to the fight. Most come from the permanent tree, whose values the profile keeps at hand;
// the player number is there for those that a card gives to one player.
#pragma once

#include "game/character/faction_type.h"
#include "game/combat/damage.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/save/permanent_passives.h"

namespace game {

class CharacterMovement;

class PassiveManager : public SingletonBehaviour<PassiveManager> {
    DESIGNED(PassiveManager)
public:
    bool HasBigHead(int) const { return Owned().bigHead; }
    bool AreOdoursToxic(int) const { return Owned().toxicOdours; }
    bool DoesHeroSmellBad(int) const { return Owned().bodyOdour; }
    bool HasLoudMouth(int) const { return Owned().loudMouth; }
    bool IgnoreDamageWhenIdle(int) const { return Owned().ignoreAllDamageWhenIdle; }
    bool HasNinjaRun(int) const { return Owned().runLikeNinja; }
    bool IsPacifist(int) const { return Owned().pacifist; }
    bool CanCorpsesFart(int) const { return Owned().corpsesCanFart; }
    bool HasGroinVampirePassive(int) const { return Owned().stealHealthGroin > 0; }
    float ExtraGroinPain(int) const { return Owned().groinPainTime; }
    bool EnemiesAreClumsy() const { return Owned().clumsyEnemies; }
    bool ScreamingCorpses() const { return Owned().screamingCorpses; }
    bool EnemiesStickToWalls() const { return Owned().enemiesStickToWalls; }
    bool IsAScrounger() const { return Owned().scrounger; }
    bool IsRockHard(int) const { return Owned().rockHard; }
    bool HasDrunkenMaster(int) const { return Owned().drunkenMaster; }

    int ExtraDamage(DamageSourceType source, int playerNumber) const;
    int HowMuchCreditIsTaken(int) const { return Owned().creditTaker; }
    bool HasCaffeineHigh(const CharacterMovement& character, int playerNumber) const;
    int ReduceDamage(int) const { return Owned().reduceDamage; }
    float ReduceDameWhenSit() const { return Owned().patience; }
    bool CanIgnoreDamage(int playerNumber);           // the first hit on each new floor; asking uses it up
    bool CanMissOneMove(int) const { return false; }  // only a card in the run gives it

    void VampirePassive(int) {}  // likewise
    void GroinVampirePassive(int playerNumber);
    void ConsiderSpawningCoin(Vec3 position, bool drop, float chance, int coins, int playerNumber);
    void ConsiderSpawningLuckyBullet(Vec3, int, FactionType) {}
    void AddCoin(int coins);

private:
    static const PermanentPassives& Owned();  // none without a profile

    int _highestIgnoreDamageFloor = -1;
};

}  // namespace game
