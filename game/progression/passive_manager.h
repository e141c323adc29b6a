// What the hero's passives do to the fight. Most come from the permanent tree, whose values the profile keeps at hand;
// the player number is there for those that a card gives to one player.
#pragma once

#include "game/combat/damage.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/tower/faction_type.h"

namespace game {

class CharacterMovement;

class PassiveManager : public SingletonBehaviour<PassiveManager> {
    DESIGNED(PassiveManager)
public:
    bool HasBigHead(int playerNumber) const;
    bool AreOdoursToxic(int playerNumber) const;
    bool DoesHeroSmellBad(int playerNumber) const;
    bool HasLoudMouth(int playerNumber) const;
    bool IgnoreDamageWhenIdle(int playerNumber) const;
    bool HasNinjaRun(int playerNumber) const;
    bool IsPacifist(int playerNumber) const;
    bool CanCorpsesFart(int playerNumber) const;
    bool HasGroinVampirePassive(int playerNumber) const;
    float ExtraGroinPain(int playerNumber) const;
    bool EnemiesAreClumsy() const;
    bool ScreamingCorpses() const;
    bool EnemiesStickToWalls() const;
    bool IsAScrounger() const;
    bool IsRockHard(int playerNumber) const;
    bool HasDrunkenMaster(int playerNumber) const;

    int ExtraDamage(DamageSourceType source, int playerNumber) const;
    int HowMuchCreditIsTaken(int playerNumber) const;
    bool HasCaffeineHigh(const CharacterMovement& character, int playerNumber) const;
    int ReduceDamage(int playerNumber) const;
    float ReduceDameWhenSit() const;
    bool CanIgnoreDamage(int playerNumber);           // the first hit on each new floor; asking uses it up
    bool CanMissOneMove(int) const { return false; }  // only a card in the run gives it

    void VampirePassive(int) {}  // likewise
    void GroinVampirePassive(int playerNumber);
    void ConsiderSpawningCoin(Vec3 position, bool drop, float chance, int coins, int playerNumber);
    void ConsiderSpawningLuckyBullet(Vec3, int, FactionType) {}
    void AddCoin(int coins);

private:
    int _highestIgnoreDamageFloor = -1;
};

}  // namespace game
