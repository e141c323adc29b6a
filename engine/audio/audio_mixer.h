// Where sounds come together: each goes through its group to the mixer. Both are designer data. What a group exposes
// under a name can be set by that name while the game runs.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/asset.h"

namespace engine {

class AudioMixer final : public Asset {
    DESIGNED(AudioMixer)
public:
    // False when no group of this mixer exposes the name. Changes glide, so they may come every frame.
    bool SetParameter(std::string_view name, float value);
    float GetParameter(std::string_view name, float otherwise = 0) const;
};

class AudioGroup final : public Asset {
    DESIGNED(AudioGroup, mixer, volume, lowPass, pitch, volumeParameter, lowPassParameter, pitchParameter)
public:
    static constexpr float Silence = -80;  // decibels
    static constexpr float AllPass = 50000;

    AudioGroup();
    ~AudioGroup() override;

    Ref<AudioMixer> mixer;
    // How the group starts. Parameters take the place of these until the program starts anew.
    float volume = 0;         // decibels: 0 changes nothing, Silence and less is silent
    float lowPass = AllPass;  // Hz; from 20000 on everything passes
    float pitch = 1;          // on top of each sound's own, which doesn't show it
    std::string volumeParameter, lowPassParameter, pitchParameter;  // their names in the mixer; empty: not exposed

    float Volume() const { return _volume.value_or(volume); }
    float LowPass() const { return _lowPass.value_or(lowPass); }
    float Pitch() const { return _pitch.value_or(pitch); }

    void OnLoad() override;

private:
    friend class AudioMixer;
    friend class AudioSystem;
    static const AudioGroup* At(size_t place);
    std::optional<float>* Find(std::string_view parameter);

    std::optional<float> _volume, _lowPass, _pitch;
    int _place = -1;  // among all groups; none when there are too many
};

}  // namespace engine
