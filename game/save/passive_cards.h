// A passive: something that a hero, or everybody, is from now on. The same cards are offered during a run and sold in
// the permanent tree between runs. The tree has no use for what only counts in a run, and the other way round.
#pragma once

#include "engine/core/asset.h"
#include "engine/render/picture.h"

namespace game {

class PassiveCards : public engine::Asset {
    DESIGNED(PassiveCards, passiveIcon, iconOff, price, description, forcedDisplayName, increaseMaxHealth, stealHealth,
             stealHealthGroin, reduceDamage, groinPainTime, comboEfficiency, increaseHealthCombo,
             increaseMaxHealthPerMove, increasePunchDamage, increaseKickDamage, increaseHeadDamage, enemiesStickToWalls,
             lucky7DoubleDamage, corpsesCanFart, toxicOdours, luckyBullet, ninjaRun, bodyOdour,
             canMissAttackWithoutBreakingCombo, reRollsHeal, pacifist, clumsyEnemies, increaseAmmoSupply, drunkenMaster,
             caffeineHigh, scrounger, screamingCorpses, moreEnemies, loudMouth, rockHard, bigHead, creditTaker,
             ignoreFirstDamageOnFloor, ignoreAllDamageWhenIdle, basicTraining, dummyPassive, isPassiveDiversifier,
             isPassiveHumour, isPassiveBasic, minPromotionLevel, maxPromotionLevel, canRepeat, damageOnePunch, patience,
             onlyAvailableAfter)
public:
    engine::Ref<engine::Picture> passiveIcon, iconOff;  // the second while the tree doesn't sell it yet
    int price = 0;                                      // in the tree
    std::string description, forcedDisplayName;         // without the latter its asset's name is shown

    // ---- what it does
    int increaseMaxHealth = 0;
    float stealHealth = 0, stealHealthGroin = 0;  // with each knock-out, each hit to the groin
    int reduceDamage = 0;                         // of each hit
    float groinPainTime = 0;                      // seconds more
    float comboEfficiency = 0;
    bool increaseHealthCombo = false, increaseMaxHealthPerMove = false;
    int increasePunchDamage = 0, increaseKickDamage = 0, increaseHeadDamage = 0;
    bool enemiesStickToWalls = false;
    bool lucky7DoubleDamage = false;  // promised, but never kept
    bool corpsesCanFart = false, toxicOdours = false, luckyBullet = false, ninjaRun = false, bodyOdour = false;
    bool canMissAttackWithoutBreakingCombo = false;  // in the tree: coins and ammunition fly to the hero
    bool reRollsHeal = false, pacifist = false, clumsyEnemies = false;
    int increaseAmmoSupply = 0;
    bool drunkenMaster = false, caffeineHigh = false, scrounger = false, screamingCorpses = false, moreEnemies = false,
         loudMouth = false, rockHard = false, bigHead = false, creditTaker = false, ignoreFirstDamageOnFloor = false,
         ignoreAllDamageWhenIdle = false;
    int damageOnePunch = 0;  // percent of hits that end it at once
    float patience = 0;      // part of the damage that a seated hero doesn't feel

    // ---- when a run offers it
    bool basicTraining = false, dummyPassive = false, isPassiveDiversifier = false, isPassiveHumour = false,
         isPassiveBasic = false;
    int minPromotionLevel = 0, maxPromotionLevel = 9999;  // from the first on, below the second
    bool canRepeat = false;
    engine::Ref<PassiveCards> onlyAvailableAfter;
};

}  // namespace game
