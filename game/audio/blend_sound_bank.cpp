/*
 * Builds a pooled blend instance from the layers of the bank. Fetch returns none when no layer has
 * a sound; otherwise it adds the layers, then the mixer group and the filters.
 */
#include "game/audio/blend_sound_bank.h"

#include "game/audio/blend_sound_instance.h"
#include "game/audio/default_sound_bank_values.h"
#include "game/audio/sound_pool.h"

namespace game {

bool BlendSoundBank::IsPlayable() const {
    return std::any_of(_layers.begin(), _layers.end(), [](const LayerData& layer) { return layer.Sound.HasValue(); });
}

BlendSoundInstance* BlendSoundBank::Fetch(ISoundPool& soundPool) {
    if (!IsPlayable()) return nullptr;
    BlendSoundInstance& sound = soundPool.FetchFromPool<BlendSoundInstance>();
    // Empty layers are skipped, so a layer's index in the instance can be lower than its index
    // here.
    for (const LayerData& layer : _layers)
        if (layer.Sound.HasValue()) sound.AddLayer(layer);
    if (_outputMixer) sound.SetMixerGroup(_outputMixer);
    AddFilters(sound);
    return &sound;
}

void BlendSoundBank::ApplyDefaultValues() {
    if (const auto values = DefaultSoundBankValues::Instance()) _outputMixer = values->BlendBank().OutputMixer;
}

}  // namespace game
