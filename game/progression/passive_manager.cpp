#include "game/progression/passive_manager.h"

#include <limits>

#include "engine/core/random.h"
#include "engine/core/tween.h"
#include "engine/physics/rigid_body.h"
#include "game/audio/effect_sound_bank.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/health.h"
#include "game/combat/presents/bonus_present.h"
#include "game/foundation/event_dispatcher.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/run_events.h"
#include "game/tower/player_manager.h"

namespace game {

const PermanentPassives& PassiveManager::Owned() {
    static const PermanentPassives none;
    const DataManager* const profile = DataManager::Find();
    return profile ? *profile : none;
}

const PassiveManager::Cards& PassiveManager::CardsOf(int playerNumber) const {
    static const Cards none;
    const auto found = activePassiveDictionary.find(playerNumber);
    return found == activePassiveDictionary.end() ? none : found->second;
}

static void Heal(const Unit* hero, float amount) {
    if (amount > 0 && hero && hero->Health()) hero->Health()->ReceiveHealing(amount);
}

static std::vector<Unit*> Players() {
    std::vector<Unit*> players;
    if (const PlayerManager* const manager = PlayerManager::Find())
        for (const Ref<Unit>& unit : manager->players)
            if (unit && unit->PlayerInput()) players.push_back(unit.Get());
    return players;
}

// ---- the players' cards

void PassiveManager::OnStart() {
    GameState* const run = GameProgressManager::CurrentGameState();
    bool bringAny = false;
    for (const Unit* const player : Players()) {
        const int number = player->PlayerInput()->_playerNumber;
        Cards& cards = activePassiveDictionary[number];
        if (const GameStatePlayerData* const data = run ? run->Player(number) : nullptr)
            cards.insert(cards.end(), data->passivesList.begin(), data->passivesList.end());
        bringAny = bringAny || !cards.empty();
        GiveExtraHealth(*player);
    }
    // One keeps his wounds from level to level, also with the cards of his career. Two share what one has, or their
    // first card would halve it.
    const bool isOnHisWay = DataManager::Find() && DataManager::Instance()->CurrentLevel() > 0;
    if (bringAny && isOnHisWay && !PauseMenuContoller::SeveralPlay())
        _lastCalculatedMaxHealth[0] = std::numeric_limits<int>::max();
    for (const Unit* const player : Players())
        ApplyStartingPassives(player->PlayerInput()->_playerNumber,
                              /*health*/ PauseMenuContoller::SeveralPlay() || bringAny);
    // Who went home has left his habits there, and the health above his own that they had brought.
    for (const Unit* const player : Players()) player->Health()->SetMaxHealth(player->Health()->maxHealth);
    for (size_t i = 0; i < cardDescription.size(); ++i) SetCardDesciption(false, static_cast<int>(i));
    EventDispatcherExtension::RegisterListener(this, EventID::UpdateCoin, [this](const std::any&) {
        if (DataManager::Find()) SetTextCoin(DataManager::Instance()->CoinRun());
    });
    myScore = DataManager::Find() ? DataManager::Instance()->CoinRun() : 0;
    if (textCoin) textCoin->SetText(std::to_string(myScore) + "$");
}

void PassiveManager::OnFrame() {
    const PlayerManager* const manager = PlayerManager::Find();
    if (!manager) return;
    for (const Ref<Unit>& player : manager->players)
        if (player && player->PlayerInput() && player->Movement())
            IncreaseHealthCombo(player->Movement()->CurrentlyPerformingMoveOrMoveIndex(),
                                player->PlayerInput()->_playerNumber);
}

// Also for who comes back in another body: his cards are still his.
void PassiveManager::ApplyStartingPassives(int playerNumber, bool health) {
    const Cards& cards = CardsOf(playerNumber);
    const bool hasBigHead = Owned().bigHead || std::any_of(cards.begin(), cards.end(),
                                                           [](const Ref<PassiveCards>& card) { return card->bigHead; });
    for (const Unit* const player : Players()) {
        if (player->PlayerInput()->_playerNumber != playerNumber) continue;
        GiveExtraHealth(*player);
        if (hasBigHead) player->Movement()->MakeHeadBig();
    }
    if (health) CalculateHeroMaxHealth();
    SetComboMultiplier(playerNumber);
    CalculateMaxAmmo(playerNumber);
}

void PassiveManager::GiveExtraHealth(const Unit& player) const {
    int& extra = player.Health()->extraHealth;
    extra = 0;
    for (const Ref<PassiveCards>& card : CardsOf(player.PlayerInput()->_playerNumber)) extra += card->increaseMaxHealth;
}

void PassiveManager::CalculateHeroMaxHealth() {
    GameState* const run = GameProgressManager::CurrentGameState();
    for (const Unit* const player : Players()) {
        const int number = player->PlayerInput()->_playerNumber;
        const GameStatePlayerData* const data = run ? run->Player(number) : nullptr;
        if (!data || !data->architype) continue;
        const MoveListObject* const moves = player->Movement()->MoveList().Get();
        const int bonus = CalculateIncreasedMaxHealth(moves ? moves->MovesCount() : 0, number);
        // Two heroes share what one would have, also while one of them is dead.
        const int max = (data->architype->StartingHealth() + bonus + player->Health()->extraHealth) /
                        PauseMenuContoller::NumberOfPlayers();
        if (!PlayerManager::Instance()->IsGameModeScreen()) player->Health()->SetMaxHealth(static_cast<float>(max));
        const int before = std::exchange(_lastCalculatedMaxHealth[number], max);
        if (max > before) Heal(player, static_cast<float>(max - before));
    }
}

void PassiveManager::CalculateMaxAmmo(int) {
    const int before = std::exchange(_extraMaxAmmo, Owned().increaseAmmoSupplyCount);
    MoveManager* const moves = MoveManager::Find();
    if (_extraMaxAmmo != before && moves) moves->RecalculateMaxAmmo();
}

void PassiveManager::SetComboMultiplier(int playerNumber) {
    float multiplier = 0.1f;
    for (const Ref<PassiveCards>& card : CardsOf(playerNumber)) multiplier += card->comboEfficiency;
    if (const ComboManager* const combos = ComboManager::Find())
        for (const Ref<ComboCounter>& counter : combos->comboCounters)
            if (counter) counter->comboMultiplier = multiplier;
}

void PassiveManager::IncreaseHealthCombo(int comboCount, int playerNumber) {
    if (comboCount < 6 || comboCount == std::exchange(currentCombo[playerNumber], comboCount)) return;
    const Cards& cards = CardsOf(playerNumber);
    if (std::any_of(cards.begin(), cards.end(),
                    [](const Ref<PassiveCards>& card) { return card->increaseHealthCombo; }))
        Heal(UnitManager::FindHero(playerNumber), 0.1f);
}

void PassiveManager::PerformReroll(int playerNumber) {
    if (Owned().reRollsHeal) Heal(UnitManager::FindHero(playerNumber), 6);
}

// ---- questions

bool PassiveManager::HasBasicTraining() const {
    for (const auto& [player, cards] : activePassiveDictionary)
        for (const Ref<PassiveCards>& card : cards)
            if (card->basicTraining) return true;
    return false;
}

bool PassiveManager::AlreadyHasPassive(const PassiveCards& wanted) const {
    for (const auto& [player, cards] : activePassiveDictionary)
        for (const Ref<PassiveCards>& card : cards)
            if (card == &wanted) return true;
    return false;
}

bool PassiveManager::CanMissOneMove(int playerNumber) const {
    for (const Ref<PassiveCards>& card : CardsOf(playerNumber))
        if (card->canMissAttackWithoutBreakingCombo) return true;
    return false;
}

int PassiveManager::ExtraDamage(DamageSourceType source, int) const {
    switch (source) {
        case DamageSourceType::Arm:
            return Owned().increasePunchDamage;
        case DamageSourceType::Leg:
            return Owned().increaseKickDamage;
        case DamageSourceType::Head:
            return Owned().increaseHeadDamage;
        default:
            return 0;
    }
}

bool PassiveManager::HasCaffeineHigh(const CharacterMovement&, int playerNumber) const {
    const ComboManager* const combos = ComboManager::Find();
    const ComboCounter* const counter = combos ? combos->Counter(playerNumber) : nullptr;
    return Owned().caffeineHigh && counter && counter->GetDamageMultiplier() > 1;
}

bool PassiveManager::CanIgnoreDamage(int playerNumber) {
    const Unit* const hero = UnitManager::FindHero(playerNumber);
    if (!hero || hero->Floor() <= _highestIgnoreDamageFloor) return false;
    _highestIgnoreDamageFloor = hero->Floor();
    return Owned().ignoreFirstDamageOnFloor;
}

// ---- kills

void PassiveManager::VampirePassive(int playerNumber) {
    float stolen = 0;
    for (const Ref<PassiveCards>& card : CardsOf(playerNumber)) stolen += card->stealHealth;
    Heal(UnitManager::FindHero(playerNumber), stolen);
}

void PassiveManager::GroinVampirePassive(int playerNumber) {
    Heal(UnitManager::FindHero(playerNumber), Owned().stealHealthGroin);
}

SceneObject& PassiveManager::ThrowUp(const Template& thing, Vec3 position, float upwards, float sideways) const {
    SceneObject& thrown = thing.Copy(Placement{.position = position});
    if (RigidBody* const body = thrown.GetComponent<RigidBody>()) {
        const Vec3 way = Random::OnUnitSphere();
        body->SetVelocity(upwards * Up + sideways * Vec3(way.x, 0.6f * way.y, 0));
        body->SetAngularVelocity(10.0f * Random::OnUnitSphere());
    }
    thrown.SetRotation(thrown.Rotation() * Euler(0, 0, Random::Range(0.0f, 360.0f)));
    return thrown;
}

void PassiveManager::ConsiderSpawningLuckyBullet(Vec3 position, int, FactionType factionType) {
    if (factionType != FactionType::Enemy || !_luckyBulletPrefab) return;
    if (Owned().luckyBullet > Random::Unit()) ThrowUp(*_luckyBulletPrefab, position, 3, 1);
}

void PassiveManager::ConsiderSpawningCoin(Vec3 position, bool drop, float chance, int coins, int) {
    if (!drop || !_luckyCoinPrefab || chance <= Random::Unit()) return;
    if (auto* const coin = ThrowUp(*_luckyCoinPrefab, position, 6, 3).GetComponent<BonusPresent>())
        coin->numCoin = coins;
}

void PassiveManager::AddCoin(int coins) {
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    profile->SetCoinRun(DataManager::Sum(profile->CoinRun(), coins));
    profile->SetCoin(DataManager::Sum(profile->Coin(), coins));
    RunEvents::CoinsEarned.Raise(coins);
}

void PassiveManager::SetTextCoin(int coins) {
    if (!textCoin) return;
    Tween::Stop(*this);
    Tween::Number(*this, myScore, coins, 0.5f,
                  [this](double value) {
                      myScore = static_cast<int>(value);
                      if (textCoin) textCoin->SetText(std::to_string(myScore) + "$");
                  })
        .Ease(EasingType::CubicInOut)
        .Unscaled();
}

}  // namespace game
