// What the hero's passives do to the fight. Most come from the permanent tree, whose values the profile keeps at hand;
// a few from cards that a player took in this run.
//
//   passive_manager.cpp        the cards of each player, what they change, and what kills throw up
//   passive_manager_offer.cpp  which cards a promotion offers
#pragma once

#include <map>

#include "engine/core/asset.h"
#include "engine/ui/label.h"
#include "game/character/faction_type.h"
#include "game/combat/damage.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/save/passive_cards.h"
#include "game/save/permanent_passives.h"

namespace game {

class CharacterMovement;
class EffectSoundBank;
class Health;
class Unit;

class PassiveManager : public SingletonBehaviour<PassiveManager> {
    DESIGNED(PassiveManager, passiveList, dummyPassive, emptyPassiveCard, cardDescription, _luckyBulletPrefab,
             _luckyCoinPrefab, _moveUpSound, textCoin)
    OPERATIONS(PassiveManager, Choose3PassCardUpgrades)
public:
    using Cards = std::vector<Ref<PassiveCards>>;

    Cards passiveList;                             // that may be offered; one that cannot repeat leaves it when taken
    std::map<int, Cards> activePassiveDictionary;  // of each player, in the order in which he took them
    std::vector<Ref<SceneObject>> activePassiveList;  // cards on the screen

    // ---- the players' cards
    void AddPassiveDictionary(int playerInt) { activePassiveDictionary[playerInt]; }
    void ApplyStartingPassives(int playerNumber, bool health);
    void CalculateHeroMaxHealth();
    void CalculateMaxAmmo(int playerNumber);
    void SetComboMultiplier(int playerNumber);
    void IncreaseHealthCombo(int comboCount, int playerNumber);
    void PerformReroll(int playerNumber);
    int ExtraMaxAmmo() const { return _extraMaxAmmo; }

    // ---- what a promotion offers
    void Choose3PassCardUpgrades();
    Cards Candidates() const;  // as often as they weigh
    void TakeCard(PassiveCards& card, int playerNumber);
    void RemovePassiveCards();
    void SetCardDesciption(bool isOn, int playerInt);
    void WriteCardDescription(const std::string& text, int playerInt);

    // ---- kills
    void VampirePassive(int playerNumber);
    void GroinVampirePassive(int playerNumber);
    void ConsiderSpawningLuckyBullet(Vec3 position, int playerNumber, FactionType factionType);
    void ConsiderSpawningCoin(Vec3 position, bool drop, float chance, int coins, int playerNumber);
    void AddCoin(int coins);
    void SetTextCoin(int coins);

    // ---- questions about cards of this run
    bool HasBasicTraining() const;
    bool AlreadyHasPassive(const PassiveCards& card) const;
    bool CanMissOneMove(int playerNumber) const;

    // ---- and about the permanent tree
    bool HasBigHead(int) const { return Owned().bigHead; }
    bool AreOdoursToxic(int) const { return Owned().toxicOdours; }
    bool DoesHeroSmellBad(int) const { return Owned().bodyOdour; }
    bool HasLoudMouth(int) const { return Owned().loudMouth; }
    bool HasMoreEnemies(int) const { return Owned().moreEnemies; }
    bool IgnoreDamageWhenIdle(int) const { return Owned().ignoreAllDamageWhenIdle; }
    bool HasNinjaRun(int) const { return Owned().runLikeNinja; }
    bool IsPacifist(int) const { return Owned().pacifist; }
    bool CanCorpsesFart(int) const { return Owned().corpsesCanFart; }
    bool HasGroinVampirePassive(int) const { return Owned().stealHealthGroin > 0; }
    float ExtraGroinPain(int) const { return Owned().groinPainTime; }
    int ExtraAmmo(int) const { return Owned().increaseAmmoSupply; }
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
    int CalculateIncreasedMaxHealth(int movesListCount, int) const {
        return movesListCount * Owned().increaseMaxHealthPerMove;
    }
    bool CanIgnoreDamage(int playerNumber);  // the first hit on each new floor; asking uses it up

    void OnStart() override;
    void OnFrame() override;

private:
    static const PermanentPassives& Owned();  // none without a profile
    const Cards& CardsOf(int playerNumber) const;
    void GiveExtraHealth(const Unit& player) const;
    bool IsFree(const PassiveCards& card) const { return card.canRepeat || !AlreadyHasPassive(card); }
    SceneObject& ThrowUp(const Template& thing, Vec3 position, float upwards, float sideways) const;

    Ref<PassiveCards> dummyPassive;  // offered when nothing else fits
    Ref<Template> emptyPassiveCard;
    std::map<int, int> currentCombo, _lastCalculatedMaxHealth;  // of each player
    std::vector<Ref<Label>> cardDescription;                    // of each player, in a panel of its own
    Ref<Template> _luckyBulletPrefab, _luckyCoinPrefab;
    Ref<EffectSoundBank> _moveUpSound;
    bool _hasShownClumsyEnemies = false;
    int _highestIgnoreDamageFloor = -1;
    int _extraMaxAmmo = 0;
    Ref<Label> textCoin;
    int myScore = 0;  // as the label shows it
};

}  // namespace game
