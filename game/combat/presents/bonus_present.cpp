/*
 * Carries a present from its appearance to its use or its end. OnCreate and OnStart find its
 * parts, its floor and a place within the walls; after that OnFrame runs down its lifetime and the
 * delay before it can be collected, and may pull it towards the hero. Collect turns a collector
 * away while the present is used up or must wait, and otherwise goes through Use to Give. Give
 * applies one kind of content and reports whether there was any, and on that answer Use marks the
 * present as used and destroys it.
 */
#include "game/combat/presents/bonus_present.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/combat/special/special_abilities.h"
#include "game/combat/time_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/waves/enemy_spawner.h"
#include "game/ui/story/victory_screen.h"

namespace game {

static const char* TrueOrFalse(bool value) {
    return value ? "True" : "False";
}

void BonusPresent::OnCreate() {
    // Inactive children are searched too, since the label stays hidden until CountDown shows it.
    _text = GetComponentInChildren<TextInWorld>(/*includeInactive*/ true);
    if (_text) _text->Owner().SetActive(false);
    _renderer = GetComponentInChildren<SpriteRenderer>(/*includeInactive*/ true);
    if (_renderer) _renderer->picture = _starPresentSprite;
    _rigidbody = GetComponent<RigidBody>();
    const DataManager* const profile = DataManager::Find();
    // Decided once, here: a later change of the profile's magnetic setting does not reach a
    // present that already exists. Only single ammo and coins are ever pulled.
    _isAttractedToPlayer = (_receiveOneAmmo || _reviveCoin) && profile && profile->magnetic;
}

void BonusPresent::OnStart() {
    const LevelGenerator* const tower = LevelGenerator::Find();
    const bool isInTower = tower;
    Log::Debug(std::string("BonusPresent Start: FloorHolder null? ") + TrueOrFalse(!_floorHolder) +
               ", LevelGenerator.HasInstance?  " + TrueOrFalse(isInTower));
    // A floor handed over through SetFloor wins; only without one is it looked up by height.
    if (!_floorHolder && isInTower) _floorHolder = tower->GetFloor(Owner().Position().y);
    // Whoever lies at a wall throws it up inside that wall, which would spit it out of the building.
    constexpr float HalfRoom = 7.2f;
    const Vec3 place = Owner().Position();
    if (isInTower && std::fabs(place.x) > HalfRoom)
        Owner().SetPosition({Clamp(place.x, -HalfRoom, HalfRoom), place.y, place.z});
}

void BonusPresent::SetFloor(FloorHolder* floor) {
    _floorHolder = floor;
}

// ---- collecting

// The player is asked one thing at a time. A second promotion is lost behind the cards of the first.
bool BonusPresent::Waits() const {
    // A promotion waits only while the pause menu is closed, a purge or swap in either case. The
    // other kinds ask nothing, so health, for one, can be taken while cards are open.
    const bool asks = _receivePromotion ? !PauseMenuContoller::IsOpen() : _receiveMovePurge || _receiveMoveSwap;
    return asks && UpgradeManager::IsChoosing();
}

// A refusal changes nothing: the present stays, its time runs on, and a later call may succeed.
void BonusPresent::Collect(CharacterMovement& collector) {
    if (check || Waits()) return;  // each of its colliders may ask
    Use(collector);
    EffectSoundBankExtenstions::Play(_sound, Owner().Position());
}

// Tests neither check nor Waits, so whoever calls it directly must know that the present may be
// used now.
void BonusPresent::Use(CharacterMovement& character) {
    check = Give(character);
    if (check) Destroy(&Owner());
}

// With the world nearly at a standstill, the player removes a move or changes the places of two.
static void ChooseMoves(UpgradeScreenStates state, int player) {
    // Give still returns true in this case, so the present is used up without a question.
    if (VictoryScreen::IsRunWon()) return;
    // Or the fight would go on behind the question for as long as their slow motion lasts.
    if (SpecialAbilities* const abilities = SpecialAbilities::Find()) abilities->CancelAbilities();
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(0.02f);
    const UnitManager* const units = UnitManager::Find();
    // True also in a P2P game, whatever the number of heroes.
    const bool isOnePlayer = P2PMode::Active || (units && units->AllHeroes().size() < 2);  // the partner is elsewhere
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->OpenSubScreen(state, isOnePlayer, player);
}

static void LoadOneMore(const CharacterMovement& character) {
    if (!character.MoveList()) return;
    // Moves that are full are passed over: one at 2 of 3 is loaded, one at 3 of 3 is not.
    for (const Ref<MoveObject>& move : character.MoveList()->moves)
        if (move->currentAmmo < move->maxAmmo) move->ReloadOneAmmo();
}

static void Heal(Health& health, float healing) {
    // Zero or less asks for the whole of maxHealth, however little is missing.
    healing > 0 ? health.ReceiveHealing(healing) : health.ReceiveHealing1(health.maxHealth);
}

// The order of the branches is the priority when several flags are set. Since _receivePromotion is
// true by default, a present of another kind has to switch it off. The result tells that a kind
// was set, not that it had an effect: with its manager absent the present is still used up.
bool BonusPresent::Give(CharacterMovement& character) {
    if (_receivePromotion) {
        if (Experience* const experience = Experience::Find()) experience->ReceivePromotion(/*reduceXP*/ false);
    } else if (_receiveMovePurge) {
        ChooseMoves(UpgradeScreenStates::Purge, character.PlayerNumber());
    } else if (_receiveMoveSwap) {
        ChooseMoves(UpgradeScreenStates::Swap, character.PlayerNumber());
    } else if (_receiveHealth) {
        if (character.Health()) Heal(*character.Health(), _healing);
    } else if (_receiveAmmo) {
        if (MoveManager* const moves = MoveManager::Find()) moves->ReloadAmmo(character.PlayerNumber());
    } else if (_receiveOneAmmo) {
        LoadOneMore(character);
    } else if (_receiveEnemies) {
        Log::Debug(std::string("Spawn bonus wav e ") + TrueOrFalse(static_cast<bool>(_floorHolder)));
        EnemySpawner* const enemies = EnemySpawner::Find();
        if (_floorHolder && enemies) enemies->SpawnBonusWave(*_floorHolder, _numEnemies);
    } else if (_receiveBonusXP) {
        if (Experience* const experience = Experience::Find()) experience->AddExperience(_bonusXP);
    } else if (_reviveCoin) {
        if (PassiveManager* const passives = PassiveManager::Find()) passives->AddCoin(numCoin);
    } else {
        // Nothing is set, so Use neither marks the present nor destroys it.
        return false;
    }
    return true;
}

// ---- while it lies there

void BonusPresent::OnFrame() {
    CountDown();
    if (_isAttractedToPlayer) FlyToHero();
    // CollectRange answers -1 until this has run out.
    if (delay > 0) delay -= Time::Delta();
}

void BonusPresent::CountDown() {
    constexpr float Counted = 5;
    _timeRemaining -= Time::Delta();
    if (_timeRemaining <= 0) {
        Destroy(&Owner());
    } else if (_timeRemaining < Counted) {
        if (_renderer) _renderer->picture = _blankPresentSprite;
        if (!_text) return;
        _text->Owner().SetActive(true);
        // The cast cuts the fraction off: 4.9 shows as 4, and the last second as 0.
        _text->SetText(std::to_string(static_cast<int>(_timeRemaining)));
    }
}

void BonusPresent::FlyToHero() {
    const Unit* const hero = UnitManager::FindHero();
    if (!hero || !_rigidbody) return;
    const Vec3 place = Owner().Position(), way = hero->Position() - place;
    const float distance = Length(way);
    // Pulls only on the hero's own storey and less than 4 to either side. A distance of zero must
    // stop here, because the lines below divide by it.
    if (FloorToInt(place.y / FloorHolder::StoreyHeight) != hero->Floor() || std::fabs(way.x) >= 4 || distance <= 0)
        return;
    // The extra lift grows with how steeply the hero is above: 6.5 when he is level or lower, 14.5
    // when he is straight overhead.
    const float lift = 6.5f + 8 * std::max(way.y / distance, 0.0f);
    // VelocityChange adds speed regardless of mass, so the frame time is multiplied in to keep the
    // pull the same at any frame rate: 24 a second towards the hero, plus three times the lift
    // upwards.
    _rigidbody->AddForceAt((way / distance * 8.0f + Up * lift) * (3 * Time::Delta()), place + Up * 0.1f,
                           ForceMode::VelocityChange);
}

}  // namespace game
