// Plays the music, through all scenes. The object needs an audio source: the first one on it is what the settings
// screen pauses and plays, so the current music always comes back to that.
//
// While time stands almost still, in menus, the music's menu version goes on in its place.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/audio/floor_music.h"
#include "game/foundation/singleton_behaviour.h"

namespace game {

class MusicManager : public SingletonBehaviour<MusicManager> {
    DESIGNED(MusicManager, _musicClip, _musicMenuClip, _musicElevator, _startWithElevatorMusic, _takesOver,
             _musicMixerGroup)
public:
    // For a player who came to a floor; may be asked every frame.
    void CheckForMusicTransition(const FloorMusic* floor);
    void FadeOut(float seconds = FadeSeconds);  // the run is over, or the scene: no floor's music begins after this
    void FadeIn();                              // it goes on after all: somebody brought the hero back
    void FadeInVictory(const Ref<AudioClip>& audio, const Ref<AudioClip>& audioMenu);  // once, in place of all else
    void PlaySting(const Ref<AudioClip>& clip, float volume);                          // once, beside what plays

    void OnCreate() override;
    void OnFrame() override;

private:
    static constexpr float FadeSeconds = 2;  // the victory's camera takes 3 until its music

    struct Music {
        Ref<AudioClip> clip, menuClip;
    };
    void OnSceneChanged();
    const Ref<AudioClip>& Version(const Music& music) const;  // the one for now
    void Put(AudioSource& source, const Music& music, float position) const;
    void MoveFadesOn();
    void EndTransition();

    Ref<AudioClip> _musicClip, _musicMenuClip, _musicElevator;
    bool _startWithElevatorMusic = false;
    bool _takesOver = false;  // its music also begins where another scene's still plays
    Ref<AudioGroup> _musicMixerGroup;

    float _volume = 0.1f;  // of the music, taken from the first source
    Ref<AudioSource> _audioSourceCurrent, _audioSourceTarget, _audioSourceSting;
    Music _current, _target;
    bool transitioning = false;  // to the target, or the victory music plays on it
    float transitionTime = 0, transitionDuration = 1;
    bool _isFading = false;
    float _fadeSeconds = FadeSeconds;
    float _loudness = 1;  // falls to 0 with a fade
    bool _hasWon = false;
    float _slowTime = 0;  // real seconds for which time has almost stood still
};

}  // namespace game
