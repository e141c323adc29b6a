/*
 * One routine runs the whole fight: it picks a wave, waits until that wave has been sent and
 * beaten, waits out the break and counts on. Within a wave _toCome holds how many are still to be
 * sent and _enemies who is out on the floor, and CountFallen turns the second into _fallen frame
 * by frame. Since the hero can fall during a wait, the routine asks for him again after a wave and
 * after the slow motion.
 */
#include "game/tower/waves/fight_waves.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/audio/music_manager.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/ui/hud/announcement.h"

namespace game {

static constexpr Colour Gold{1, 0.82f, 0.1f, 1}, Red{0.95f, 0.31f, 0.18f, 1}, White{1, 1, 1, 1},
    Mint{0.12f, 0.78f, 0.63f, 1};

static void Announce(const std::string& title, const std::string& line, float seconds, Colour colour) {
    if (Announcement::HasInstance()) Announcement::Instance()->Show(title, line, seconds, colour);
}

// Asks the template itself, before anybody is copied from it: the entrance has to be chosen first.
static bool IsBoss(const Template& kind) {
    const Unit* const unit = kind.Root().GetComponent<Unit>();
    return unit && unit->IsBoss();
}

Routine FightWaves::Run() {
    // What follows relies on both lists: WaveNow falls back on the last wave, and NextEntrance
    // divides by the number of entrances.
    if (waves.empty() || entrances.empty()) co_return;
    co_await Seconds(0.8f);
    for (;; ++_wave) {
        const FightWave wave = WaveNow();
        // The record counts a wave as it begins, not when it is won.
        _bestWave = std::max(*_bestWave, Wave());
        co_await Fight(wave);
        // A wave ends when its enemies are gone, and the hero may have fallen before that. Then
        // there is no break, and if he is brought back the next wave begins at once.
        if (IsHeroAlive()) co_await TakeABreath(wave);
        while (!IsHeroAlive()) co_await NextFrame();  // he may still be brought back
    }
}

FightWave FightWaves::WaveNow() const {
    // _wave counts on beyond the list. With five waves and two for overtime, a _wave of 8 is round
    // 3: 3 % 2 takes the second of the two, its title gets a 4, and three enemies are added.
    // Without overtime the last wave comes again and again.
    if (_wave < waves.size() || overtime.empty()) return waves[std::min(_wave, waves.size() - 1)];
    const size_t round = _wave - waves.size();
    FightWave wave = overtime[round % overtime.size()];
    wave.title += " " + std::to_string(round + 1);
    const size_t count = wave.enemies.size();
    // The extra ones repeat the list from its start: A, B in round 3 becomes A, B, A, B, A.
    for (size_t i = 0; i < round; ++i) wave.enemies.push_back(wave.enemies[i % count]);
    return wave;
}

Routine FightWaves::Fight(FightWave wave) {
    const bool hasBoss = HasBoss(wave);
    Play(wave.music.musicClip ? wave.music : _music);
    EffectSoundBankExtenstions::Play(hasBoss ? _bossSound : _newWaveSound);
    Announce(wave.title, wave.line, 2, hasBoss ? Red : White);
    _toCome = wave.enemies.size();
    for (const Ref<Template>& kind : wave.enemies) {
        // With five enemies and room for three, the first three go out without a wait, and the
        // fourth when CountFallen has made room.
        while (static_cast<int>(_enemies.size()) >= wave.together) {
            co_await NextFrame();
            CountFallen();
        }
        // Counted down before he is sent, so that EnemiesLeft doesn't count him twice. If nobody
        // comes out, he simply drops out of the count and the wave can still end.
        --_toCome;
        Send(*kind, wave);
    }
    while (!_enemies.empty()) {
        co_await NextFrame();
        CountFallen();
    }
}

Routine FightWaves::TakeABreath(FightWave wave) {
    const bool hasWon = !wave.won.empty();
    // The last one falls slowly: that is the picture to remember.
    if (TimeManager::HasInstance()) TimeManager::Instance()->SnapTimeScaleTo(0.3f);
    // Real seconds, because time is slowed here: at a scale of 0.3 a wait of 0.6 in game time
    // would last two.
    co_await RealSeconds(hasWon ? 1.2f : 0.6f);
    if (!IsHeroAlive()) co_return;  // his own end is slow, too
    if (TimeManager::HasInstance()) TimeManager::Instance()->LerpTimeScaleTo(1);

    EffectSoundBankExtenstions::Play(hasWon ? _wonSound : _doneSound);
    HealHero(hasWon ? 1 : rest);
    if (hasWon) {
        Play(_music);
        Announce(wave.won, wave.wonLine, 3.4f, Gold);
        for (const float x : {-4.5f, 0.0f, 4.5f})
            if (_confetti) DestroyAfter(&_confetti->Copy(Placement{.position = {x, 3, 0}}), 6);
        co_await Seconds(2.5f);
    }
    co_await Seconds(pause);
}

void FightWaves::HealHero(float share) const {
    // Needs a hero with Health. TakeABreath has just asked whether he lives, with no wait in
    // between.
    const Unit& hero = *UnitManager::Instance()->GetHero();
    Health& health = *hero.Health();
    // Never more than he lacks: of 100 with 80 left, a share of 0.35 would be 35, but he gets 20.
    const float healed = std::min(health.maxHealth * share, health.maxHealth - health.CurrentHealth());
    // Less than one would show as 0 once it is cut to a whole number, so there is neither sound
    // nor number.
    if (healed < 1) return;
    health.ReceiveHealing(healed);
    EffectSoundBankExtenstions::Play(_healSound, hero.Position());
    if (EffectsController::HasInstance())
        EffectsController::Instance()->MakeDamageNumber(-static_cast<int>(healed), hero.Position(), Mint);
}

// ---- who comes, and from where

void FightWaves::Send(const Template& kind, const FightWave& wave) {
    // A boss leaves the turns of the others as they are, since NextEntrance isn't asked for him.
    Entrance& way = IsBoss(kind) ? *entrances.front() : NextEntrance();
    Unit* const unit = way.SendOut(kind);
    if (!unit) return;
    _enemies.emplace_back(unit);
    if (unit->AI()) unit->AI()->turnGap = wave.turnGap;
    // The bonus comes on top of what he brings along, while the gap above replaces his own.
    if (unit->Health()) unit->Health()->damageBonus += wave.strength;
}

// Two come together, then it is the next one's turn. Nobody comes out right behind the hero while there is another way.
Entrance& FightWaves::NextEntrance() {
    const Unit* const hero = UnitManager::Instance()->GetHero();
    const bool isTaken = hero && std::fabs(entrances[_entrance]->X() - hero->X()) < 1.6f;
    // The count includes the one who is coming now. With two entrances and the hero far from both,
    // the order is A, A, B, B, A. With one, the remainder leads back to it.
    if (++_sentThere > 2 || isTaken) {
        _sentThere = 1;
        _entrance = (_entrance + 1) % entrances.size();
    }
    return *entrances[_entrance];
}

void FightWaves::CountFallen() {
    // Whoever is counted leaves the list in the same step, so nobody counts twice. An empty Ref
    // counts as fallen, too.
    _fallen +=
        static_cast<int>(std::erase_if(_enemies, [](const Ref<Unit>& enemy) { return !enemy || !enemy->IsAlive(); }));
}

bool FightWaves::HasBoss(const FightWave& wave) {
    return std::any_of(wave.enemies.begin(), wave.enemies.end(),
                       [](const Ref<Template>& kind) { return IsBoss(*kind); });
}

bool FightWaves::IsHeroAlive() {
    const Unit* const hero = UnitManager::FindHero();
    return hero && hero->IsAlive();
}

void FightWaves::Play(const FloorMusic& music) {
    if (MusicManager::HasInstance()) MusicManager::Instance()->CheckForMusicTransition(&music);
}

}  // namespace game
