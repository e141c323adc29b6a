// The course of a fight on one floor: sends enemies through its entrances a wave at a time, gives the hero a breath
// between two, celebrates the end of a boss, and then goes on harder than before until the hero falls.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/routine.h"
#include "game/audio/floor_music.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/tower/waves/entrance.h"

namespace game {

class EffectSoundBank;

struct FightWave {
    DESIGNED(FightWave, title, line, won, wonLine, enemies, together, turnGap, strength, music)
    std::string title, line;   // as it is announced
    std::string won, wonLine;  // what is worth celebrating when it is over; empty: nothing
    std::vector<Ref<Template>> enemies;
    int together = 3;      // so many fight at a time; the next comes when one has fallen
    float turnGap = 0.5f;  // seconds between the blows of two of them: the hero's time to answer
    float strength = 0;    // added to the damage of each blow; whole, or the bar would show 0 of a hero who stands
    FloorMusic music;      // none: the floor's own
};

class FightWaves : public SingletonBehaviour<FightWaves> {
    DESIGNED(FightWaves, waves, overtime, entrances, pause, rest, _music, _newWaveSound, _bossSound, _doneSound,
             _wonSound, _healSound, _confetti)
public:
    int Wave() const { return static_cast<int>(_wave) + 1; }
    int EnemiesLeft() const { return static_cast<int>(_enemies.size() + _toCome); }
    int Fallen() const { return _fallen; }
    static int BestWave() { return _bestWave; }  // since the program was started

    void OnStart() override { StartRoutine(Run()); }

private:
    Routine Run();
    Routine Fight(FightWave wave);
    Routine TakeABreath(FightWave wave);
    void HealHero(float share) const;
    FightWave WaveNow() const;
    void Send(const Template& kind, const FightWave& wave);
    Entrance& NextEntrance();
    void CountFallen();
    static void Play(const FloorMusic& music);
    static bool HasBoss(const FightWave& wave);
    static bool IsHeroAlive();

    std::vector<FightWave> waves;
    std::vector<FightWave> overtime;       // in turn after the last of them, each round with one enemy more
    std::vector<Ref<Entrance>> entrances;  // in turn; a boss takes the first
    float pause = 1;                       // seconds between two waves
    float rest = 0.35f;                    // share of his health that the hero gets back in one
    FloorMusic _music;
    Ref<EffectSoundBank> _newWaveSound, _bossSound, _doneSound, _wonSound, _healSound;
    Ref<Template> _confetti;

    std::vector<Ref<Unit>> _enemies;
    size_t _toCome = 0;
    int _fallen = 0;
    size_t _wave = 0;
    size_t _entrance = 0;
    int _sentThere = 0;
    inline static PerProgram<int> _bestWave;
};

}  // namespace game
