/*
 * Holds one table of passive values and builds from it a plain struct with a field for each row.
 * The table is a macro that takes another macro, ROW, and calls it with four arguments: type,
 * operation, name and rule. Whoever expands it picks the arguments that he needs, so that field,
 * operation and rule of a value stay together in a single row. The struct below uses just the type
 * and the name; the rules are dropped there and need no declaration of Any, Sum, Count,
 * SumAboveZero or PassiveCards in this header.
 */
#pragma once

// What a player has chosen in the permanent tree, summed up at the start of a run so that the fight need not ask the
// tree. One row for each value: its type, the operation that works it out, its name, and how the chosen cards make it.
// Any, Sum and Count are explained in data_manager_passives.cpp.
// clang-format off
#define PERMANENT_PASSIVES(ROW)                                                                                      \
    ROW(bool,  Magnetic,                 magnetic,                 Any(&PassiveCards::canMissAttackWithoutBreakingCombo)) \
    ROW(float, PassiveLuckyBullet,       luckyBullet,              Any(&PassiveCards::luckyBullet) ? 0.25f : 0)      \
    ROW(bool,  RunLikeNinja,             runLikeNinja,             Any(&PassiveCards::ninjaRun))                     \
    ROW(int,   IncreaseKickDamage,       increaseKickDamage,       Sum(&PassiveCards::increaseKickDamage))           \
    ROW(int,   IncreaseHeadDamage,       increaseHeadDamage,       Sum(&PassiveCards::increaseHeadDamage))           \
    ROW(int,   IncreasePunchDamage,      increasePunchDamage,      Sum(&PassiveCards::increasePunchDamage))          \
    ROW(bool,  CaffeineHigh,             caffeineHigh,             Any(&PassiveCards::caffeineHigh))                 \
    ROW(int,   CreditTaker,              creditTaker,              Count(&PassiveCards::creditTaker))                \
    ROW(int,   IncreaseMaxHealth,        increaseMaxHealth,        Sum(&PassiveCards::increaseMaxHealth))            \
    ROW(bool,  BigHead,                  bigHead,                  Any(&PassiveCards::bigHead))                      \
    ROW(int,   ReduceDamage,             reduceDamage,             Sum(&PassiveCards::reduceDamage))                 \
    ROW(bool,  IgnoreAllDamageWhenIdle,  ignoreAllDamageWhenIdle,  Any(&PassiveCards::ignoreAllDamageWhenIdle))      \
    ROW(bool,  IgnoreFirstDamageOnFloor, ignoreFirstDamageOnFloor, Any(&PassiveCards::ignoreFirstDamageOnFloor))     \
    ROW(bool,  ToxicOdours,              toxicOdours,              Any(&PassiveCards::toxicOdours))                  \
    ROW(bool,  DrunkenMaster,            drunkenMaster,            Any(&PassiveCards::drunkenMaster))                \
    ROW(bool,  BodyOdour,                bodyOdour,                Any(&PassiveCards::bodyOdour))                    \
    ROW(float, StealHealthGroin,         stealHealthGroin,         Sum(&PassiveCards::stealHealthGroin))             \
    ROW(float, GroinPainTime,            groinPainTime,            Sum(&PassiveCards::groinPainTime))                \
    ROW(bool,  MoreEnemies,              moreEnemies,              Any(&PassiveCards::moreEnemies))                  \
    ROW(bool,  CorpsesCanFart,           corpsesCanFart,           Any(&PassiveCards::corpsesCanFart))               \
    ROW(bool,  ScreamingCorpses,         screamingCorpses,         Any(&PassiveCards::screamingCorpses))             \
    ROW(bool,  LoudMouth,                loudMouth,                Any(&PassiveCards::loudMouth))                    \
    ROW(int,   IncreaseAmmoSupply,       increaseAmmoSupply,       Sum(&PassiveCards::increaseAmmoSupply))           \
    ROW(int,   IncreaseAmmoSupplyCount,  increaseAmmoSupplyCount,  Count(&PassiveCards::increaseAmmoSupply))         \
    ROW(bool,  Scrounger,                scrounger,                Any(&PassiveCards::scrounger))                    \
    ROW(bool,  RockHard,                 rockHard,                 Any(&PassiveCards::rockHard))                     \
    ROW(bool,  EnemiesStickToWalls,      enemiesStickToWalls,      Any(&PassiveCards::enemiesStickToWalls))          \
    ROW(bool,  ClumsyEnemies,            clumsyEnemies,            Any(&PassiveCards::clumsyEnemies))                \
    ROW(bool,  ReRollsHeal,              reRollsHeal,              Any(&PassiveCards::reRollsHeal))                  \
    ROW(int,   IncreaseMaxHealthPerMove, increaseMaxHealthPerMove, Count(&PassiveCards::increaseMaxHealthPerMove))   \
    ROW(bool,  Pacifist,                 pacifist,                 Any(&PassiveCards::pacifist))                     \
    ROW(int,   DamageOnePunch,           damageOnePunch,           Sum(&PassiveCards::damageOnePunch)) /* percent */ \
    ROW(float, Patience,                 patience,                 SumAboveZero(&PassiveCards::patience))
// clang-format on

namespace game {

// A new value needs a new row and nothing else here. Each row but the last ends in a backslash,
// and a note inside the table has to be of the closed kind, as at damageOnePunch: the lines are
// joined before comments are removed, so a note with two slashes would swallow all rows after it.
// Two rows may draw on one card field: increaseAmmoSupply is both summed and counted, into two
// separate values.
struct PermanentPassives {
// The empty braces start each value at false or zero, so a fresh struct stands for a player
// without passives. The row of luckyBullet, for example, becomes a float that starts at 0; its
// 0.25 comes only where the rule is expanded.
#define FIELD(Type, Operation, name, rule) Type name = {};
    // The fields stand in the order of the rows, so moving a row also moves its field, which
    // matters to code that fills the struct by position. FIELD is undefined right after, which
    // leaves the name free for another expansion.
    PERMANENT_PASSIVES(FIELD)
#undef FIELD
};

}  // namespace game
