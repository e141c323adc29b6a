/*
 * Moves from one piece of music to another by blending two audio sources, with a third for stings.
 * A change starts the new piece silently on the target source; OnFrame shifts the volume across,
 * and EndTransition hands the piece back to the current source. Put does the starting: it picks
 * the normal or menu clip, fits the position to it and heeds the player's setting. A fade-out or a
 * victory blocks changes of floor music, and a scene change clears both.
 */
#include "game/audio/music_manager.h"

#include "engine/core/errors.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "game/audio/disable_sound.h"
#include "game/save/data_manager.h"

namespace game {

static constexpr float AlmostStill = 0.3f;      // time scale
static constexpr float SlowBeforeMenu = 0.15f;  // real seconds: a hard hit stops time for less
static constexpr float StingVolume = 0.4f;      // of a new floor

// The player's setting. The settings screen itself only stops and plays the first source.
static bool IsWanted() {
    // Without a data manager there is no setting to ask, and music counts as wanted.
    return !DataManager::Instance() || DataManager::Instance()->Music() != 0;
}

void MusicManager::OnCreate() {
    SingletonBehaviour::OnCreate();
    if (Instance() != this) {  // another one plays already
        // The newcomer offers its clips to the first manager as if they were a floor's: no sting,
        // and the default 0.8 seconds of transition. It then returns without sources of its own,
        // which is why OnFrame checks for one.
        const FloorMusic mine{_musicClip, _musicMenuClip};
        if (_takesOver) Instance()->CheckForMusicTransition(&mine);
        return;
    }
    Owner().SurviveSceneSwitch();
    Scenes::ActiveChanged().Add(this, [this](Scene*, Scene*) { OnSceneChanged(); });

    DisableSound::ApplyStoredVolume(_musicMixerGroup);

    _audioSourceCurrent = GetComponent<AudioSource>();
    if (!_audioSourceCurrent) throw InvalidOperationError("The music player's object has no audio source");
    _volume = _audioSourceCurrent->volume;
    const auto addSource = [this](float volume, bool loop) {
        AudioSource& source = Owner().AddComponent<AudioSource>();
        source.isPositioned = _audioSourceCurrent->isPositioned;
        source.minDistance = _audioSourceCurrent->minDistance;
        source.maxDistance = _audioSourceCurrent->maxDistance;
        source.group = _musicMixerGroup;
        source.volume = volume;
        source.loop = loop;
        return Ref(source);
    };
    _audioSourceTarget = addSource(_volume, /*loop*/ true);
    _audioSourceSting = addSource(StingVolume, /*loop*/ false);

    _current = {_startWithElevatorMusic ? _musicElevator : _musicClip, _musicMenuClip};
    Put(*_audioSourceCurrent, _current, 0);
}

void MusicManager::OnSceneChanged() {
    _audioSourceTarget->Stop();
    _audioSourceSting->Stop();
    // A transition under way is dropped here: _current goes on and _target is forgotten.
    transitioning = _isFading = _hasWon = false;
    if (!_audioSourceCurrent->IsPlaying() && IsWanted()) {  // after a victory
        _loudness = 1;
        _audioSourceCurrent->Play();
    }
    _audioSourceCurrent->volume = _volume * _loudness;  // what has faded out comes back as gently
}

// ---- what others ask for

void MusicManager::FadeOut(float seconds) {
    _isFading = true;
    _fadeSeconds = seconds;
}

void MusicManager::FadeIn() {
    _isFading = false;
}

void MusicManager::FadeInVictory(const Ref<AudioClip>& audio, const Ref<AudioClip>& audioMenu) {
    _isFading = false;
    _hasWon = true;
    // While _hasWon is set, OnFrame skips MoveFadesOn, so this state and the full volume below
    // last until the scene changes.
    transitioning = true;
    transitionTime = 0;
    _audioSourceCurrent->Stop();
    _target = {audio, audioMenu};
    _audioSourceTarget->loop = false;
    _audioSourceTarget->volume = _volume;
    Put(*_audioSourceTarget, _target, 0);
}

void MusicManager::PlaySting(const Ref<AudioClip>& clip, float volume) {
    if (!clip || !IsWanted()) return;
    _audioSourceSting->clip = clip;
    _audioSourceSting->volume = volume;
    _audioSourceSting->Play();
}

void MusicManager::CheckForMusicTransition(const FloorMusic* floor) {
    const bool isRunOver = _isFading || _hasWon;
    if (!floor || !floor->musicClip || isRunOver) return;
    // During a transition the request is compared with the target, so that asking for the same
    // floor again doesn't restart it.
    if (floor->musicClip == (transitioning ? _target : _current).clip) return;
    // A third piece asked for midway first makes the second one current at once, and the new blend
    // starts from there.
    if (transitioning) EndTransition();

    PlaySting(floor->musicStingClip, StingVolume);
    transitioning = true;
    transitionTime = 0;
    transitionDuration = floor->musicTransitionduration;
    _target = {floor->musicClip, floor->musicMenuClip};
    _audioSourceTarget->loop = true;
    _audioSourceTarget->volume = 0;
    Put(*_audioSourceTarget, _target, _audioSourceCurrent->PlayPosition());  // on at the same point of its own loop
    if (transitionDuration <= 0) EndTransition();
}

// ---- each frame, on real time

void MusicManager::OnFrame() {
    if (!_audioSourceCurrent) return;
    // Real time is counted, as scaled time hardly moves here. One frame at normal speed sets the
    // count back to 0.
    _slowTime = Time::Scale() < AlmostStill ? _slowTime + Time::UnscaledDelta() : 0;
    if (!IsWanted()) {
        _audioSourceTarget->Stop();
        _audioSourceSting->Stop();
    }
    if (_hasWon)
        _audioSourceCurrent->Stop();  // the settings screen may have started it again
    else
        MoveFadesOn();

    const auto chooseVersion = [this](AudioSource& source, const Music& music) {
        // A source that isn't playing is left alone, because Put would start it.
        if (source.IsPlaying() && source.clip != Version(music)) Put(source, music, source.PlayPosition());
    };
    chooseVersion(*_audioSourceCurrent, _current);
    chooseVersion(*_audioSourceTarget, _target);
}

void MusicManager::MoveFadesOn() {
    // With _fadeSeconds at 4, a frame of 0.1 seconds takes 0.025 off the loudness. The way back up
    // takes FadeSeconds, however long the fade-out was.
    _loudness = Clamp01(_loudness + Time::UnscaledDelta() / (_isFading ? -_fadeSeconds : FadeSeconds));
    transitionTime += Time::UnscaledDelta();
    // This comes before the division below: a transition still running has a duration above 0 and
    // a share below 1.
    if (transitioning && (transitionTime >= transitionDuration || !IsWanted())) EndTransition();
    const float share = transitioning ? transitionTime / transitionDuration : 0;
    // At 0.2 seconds of 0.8 the share is 0.25: the old music has three quarters of the volume, the
    // new one a quarter.
    _audioSourceCurrent->volume = _volume * _loudness * (1 - share);
    _audioSourceTarget->volume = _volume * _loudness * share;
}

// The new music moves to the first source, which is the one that others know.
void MusicManager::EndTransition() {
    transitioning = false;
    _current = _target;
    _audioSourceCurrent->volume = _volume * _loudness;
    // The position is read before the target stops, so the music goes on from where it was.
    Put(*_audioSourceCurrent, _current, _audioSourceTarget->PlayPosition());
    _audioSourceTarget->Stop();
}

const Ref<AudioClip>& MusicManager::Version(const Music& music) const {
    return _slowTime > SlowBeforeMenu && music.menuClip ? music.menuClip : music.clip;
}

void MusicManager::Put(AudioSource& source, const Music& music, float position) const {
    source.Stop();
    source.clip = Version(music);
    const float length = source.clip ? source.clip->Length() : 0;
    source.SetPlayPosition(length > 0 ? std::fmod(position, length) : 0);
    // With music switched off, the clip and position are still set and only the start is left out.
    if (IsWanted()) source.Play();
}

}  // namespace game
