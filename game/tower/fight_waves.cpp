/*
 * Runs the waves as one endless routine. Run copies enemies in through Send, at the entrance that
 * NextEntrance picks, and holds back while too many of them stand. _enemies is the shared count:
 * Send adds to it, and ForgetFallen must run in each waiting loop or the wait would never end.
 */
#include "game/tower/fight_waves.h"

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/tower/unit_manager.h"

namespace game {

Routine FightWaves::Run() {
    if (waves.empty() || entrances.empty()) co_return;
    for (;; ++_wave) {
        const FightWave& wave = waves[std::min(_wave, waves.size() - 1)];
        // With three waves, _wave 4 takes the last one with 4 - 3 + 1 = 2 more enemies, drawn
        // again from the start of its list.
        const size_t repeats = _wave < waves.size() ? 0 : _wave - waves.size() + 1;
        for (size_t i = 0; i < wave.enemies.size() + repeats; ++i) {
            // together must be at least 1, or this would wait forever.
            while (static_cast<int>(_enemies.size()) >= wave.together) {
                co_await NextFrame();
                ForgetFallen();
            }
            Send(*wave.enemies[i % wave.enemies.size()], NextEntrance());
            co_await Seconds(delay);
        }
        while (!_enemies.empty()) {
            co_await NextFrame();
            ForgetFallen();
        }
        co_await Seconds(pause);
    }
}

// In turn, but nobody comes out of the hero.
const SceneObject& FightWaves::NextEntrance() {
    const Unit* const hero = UnitManager::Instance()->GetHero();
    // Tries each entrance once at most; if the hero is near all of them, the one whose turn it was
    // is used.
    for (size_t i = 0; hero && i < entrances.size() && std::fabs(entrances[_entrance]->Position().x - hero->X()) < 3;
         ++i)
        _entrance = (_entrance + 1) % entrances.size();
    const SceneObject& next = *entrances[_entrance];
    _entrance = (_entrance + 1) % entrances.size();
    return next;
}

void FightWaves::ForgetFallen() {
    std::erase_if(_enemies, [](const Ref<Unit>& enemy) { return !enemy || !enemy->IsAlive(); });
}

void FightWaves::Send(const Template& kind, const SceneObject& entrance) {
    SceneObject& enemy = kind.Copy(Placement{.position = entrance.Position()});
    if (Unit* const unit = enemy.GetComponent<Unit>()) _enemies.emplace_back(unit);
    EffectSoundBankExtenstions::Play(arrivalSound, entrance.Position());
    if (arrival) DestroyAfter(&arrival->Copy(Placement{.position = entrance.Position()}), 2);
}

}  // namespace game
