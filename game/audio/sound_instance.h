// One sound that plays: a clip (EffectSoundInstance) or several sounds together (MultiSoundInstance). Instances are
// never made for a play. They wait in the pool, are handed out by a bank, run by themselves on real time, and go back
// when they have ended. Hold them by a SoundHandle.
#pragma once

#include <optional>

#include "engine/audio/audio_mixer.h"
#include "engine/core/event.h"
#include "game/audio/sound_handle.h"

namespace game {

class ISoundPool;
class SoundBankFilter;

class SoundInstance : public Component {
public:
    enum class State { Pooled, Fetched, Playing, Paused };
    enum class PositionMode { TwoDimensional, FixedPosition, FollowingTransform };

    float VolumeMultiplier() const { return _volumeMultiplier; }
    float PitchMultiplier() const { return _pitchMultiplier; }
    bool HasFinished() const { return _hasFinished; }
    bool IsFadingIn() const { return _fadeSpeed > 0; }
    bool IsFadingOut() const { return _fadeSpeed < 0; }
    bool IsPooled() const { return _state == State::Pooled; }
    bool IsPlaying() const { return _state == State::Playing; }
    bool IsPaused() const { return _state == State::Paused; }
    bool IsPersistant() const { return _isPersistant; }
    const Ref<AudioGroup>& MixerGroup() const { return _mixerGroup; }
    bool AutoDestroy() const { return _autoDestroy; }
    bool IsDelayed() const { return _delayTimer > 0; }
    float CurrentDelay() const { return _delayTimer; }

    // Nothing is heard before the end of the frame: until then a caller may still set up or stop the sound.
    void Play2D();
    void Play3D(Vec3 position);
    void Play3D(const Ref<SceneObject>& followTransform);  // ends with that object
    void Play(PositionMode mode, const Ref<SceneObject>& followTransform, Vec3 position);
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Rewind();
    virtual std::nullptr_t StopAndDestroy();  // back to the pool; answers nothing, for the holder's reference

    virtual SoundInstance& SetPersistant(bool persistant);  // survives scene changes
    virtual SoundInstance& SetMixerGroup(const Ref<AudioGroup>& mixerGroup);
    virtual SoundInstance& SetAutoDestroy(bool autoDestroy);  // goes back to the pool as soon as it has finished
    virtual SoundInstance& SetVolumeMultiplier(float multiplier);
    virtual SoundInstance& SetPitchMultiplier(float multiplier);
    virtual SoundInstance& SetDelay(float delayDuration);
    SoundInstance& SetParentMultipliers(float volumeMultiplier, float pitchMultiplier);

    // Fades move the volume multiplier on real time. A negative duration ends with the next update.
    virtual SoundInstance& LerpVolumeMultiplier(float target, float speed);  // one step; for every frame
    virtual SoundInstance& FadeOut(float fadeDuration, bool startFromOne = false);
    virtual SoundInstance& FadeIn(float fadeDuration, bool startFromZero = false);
    virtual SoundInstance& FadeOutAndDestroy(float fadeDuration, bool startFromOne = false);
    virtual SoundInstance& FadeInAndDestroy(float fadeDuration, bool startFromZero = false);
    virtual SoundInstance& StopFading();

    SoundInstance& OnFinish(Callback<> callback);  // called on a natural end, never on a stop
    void Finish();

    virtual void AddFilter(SoundBankFilter& filter);  // when it is enabled
    virtual void RemoveFilters();
    virtual std::string GetStatusString() const = 0;  // one line, for debugging

    // ---- for the pool and other instances

    virtual void UpdateSound(float deltaTime);
    virtual void OnFetchedFromPool(ISoundPool& soundPool);
    virtual void OnReturnedToPool();
    bool HasEndedUnheard(double now);  // asked instead of an update, now and then, while sounds are switched off
    uint32_t CurrentUse() const { return _use; }

protected:
    virtual void Reset();
    virtual float SecondsToPlay() const { return Infinity; }  // until it ends by itself

    float _pitchMultiplier = 1;
    float _volumeMultiplier = 1;
    float _parentPitchMultiplier = 1;
    float _parentVolumeMultiplier = 1;
    float _fadeSpeed = 0;  // change of the volume multiplier a second
    Ref<SceneObject> _followTransform;
    PositionMode _positionMode = PositionMode::TwoDimensional;
    bool _isPersistant = false;
    Ref<AudioGroup> _mixerGroup;
    ISoundPool* _soundPool = nullptr;  // none while idle; it owns this instance
    std::vector<Callback<>> _onFinish;
    State _state = State::Pooled;
    bool _autoDestroy = true;
    bool _destroyAtEndOfFade = false;
    std::vector<SoundBankFilter*> _filters;  // parts of banks, which live as long as the program
    float _delayTimer = 0;
    float _delayDuration = 0;
    bool _hasFinished = false;

private:
    std::optional<double> _unheardSince;
    uint32_t _use = 0;  // grows whenever the instance is handed out or comes back
};

}  // namespace game
