#pragma once

namespace game {

// The permanent passives that the player owns, summed up at the start of a run so that the fight need not ask the tree.
struct PermanentPassives {
    bool magnetic = false, runLikeNinja = false, caffeineHigh = false, bigHead = false, ignoreAllDamageWhenIdle = false,
         ignoreFirstDamageOnFloor = false, toxicOdours = false, drunkenMaster = false, bodyOdour = false,
         moreEnemies = false, corpsesCanFart = false, screamingCorpses = false, loudMouth = false, scrounger = false,
         rockHard = false, enemiesStickToWalls = false, clumsyEnemies = false, reRollsHeal = false, pacifist = false;
    float luckyBullet = 0;
    int increaseKickDamage = 0, increaseHeadDamage = 0, increasePunchDamage = 0, creditTaker = 0, increaseMaxHealth = 0,
        reduceDamage = 0, increaseAmmoSupply = 0, increaseAmmoSupplyCount = 0, increaseMaxHealthPerMove = 0,
        damageOnePunch = 0;  // percent
    float stealHealthGroin = 0, groinPainTime = 0, patience = 0;
};

}  // namespace game
