/*
 * Plays layers side by side and weighs them by one shared parameter. AddLayer fills _layerSounds
 * and _layerData in step, and UpdateChildren pairs them by index to set the volume of each child
 * from its curve.
 */
#include "game/audio/blend_sound_instance.h"

#include <cstdio>

namespace game {

BlendSoundInstance& BlendSoundInstance::SetBlendParameter(float value) {
    _blendParameter = Clamp01(value);
    return *this;
}

void BlendSoundInstance::AddLayer(const BlendSoundBank::LayerData& layerData) {
    SoundInstance* const sound = AddChild(layerData.Sound, layerData.RolloffDistance, /*looping*/ true, CurrentDelay());
    // Leaves before either list grows, or the indices of sounds and curves would drift apart.
    if (!sound) return;
    _layerSounds.push_back(*sound);
    _layerData.push_back(layerData);
}

void BlendSoundInstance::UpdateChildren(float /*deltaTime*/) {
    // Stays true when there are no layers or all handles are empty, so such a sound finishes at
    // its next update.
    bool haveFinished = true;
    for (size_t i = 0; i < _layerSounds.size(); ++i) {
        SoundInstance* const sound = _layerSounds[i].Get();
        if (!sound) continue;
        if (!sound->IsPlaying()) {
            PlayAsPlaced(*sound);
            sound->SetPitchMultiplier(PitchMultiplier());
        }
        // A child volume of 0.8 and a curve value of 0.5 give 0.4.
        sound->SetParentMultipliers(ChildVolume() * _layerData[i].BlendCurve.Evaluate(_blendParameter), ChildPitch());
        haveFinished &= sound->HasFinished();
    }
    if (haveFinished) Finish();
}

void BlendSoundInstance::Reset() {
    MultiSoundInstance::Reset();
    _layerSounds.clear();
    _layerData.clear();
    _blendParameter = 0;
}

std::string BlendSoundInstance::GetStatusString() const {
    if (_layerData.empty()) return "No layers";
    std::string status;
    char share[16];
    for (const BlendSoundBank::LayerData& layer : _layerData) {
        std::snprintf(share, sizeof share, "%.0f", 100 * layer.BlendCurve.Evaluate(_blendParameter));
        status += layer.Sound.GetName() + " (" + share + "%)\n";
    }
    return status;
}

}  // namespace game
