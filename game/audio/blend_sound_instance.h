// Layers that play together. See BlendSoundBank.
#pragma once

#include "game/audio/blend_sound_bank.h"
#include "game/audio/multi_sound_instance.h"

namespace game {

// A mix of looping children. SetBlendParameter only stores the value; the volumes follow at the
// next UpdateChildren.
class BlendSoundInstance : public MultiSoundInstance {
public:
    float BlendParameter() const { return _blendParameter; }
    BlendSoundInstance& SetBlendParameter(float value);  // 0 to 1
    // In the order of LayerData. A handle can be empty, so test it before use.
    const std::vector<SoundHandle<SoundInstance>>& Layers() const { return _layerSounds; }
    const std::vector<BlendSoundBank::LayerData>& LayerData() const { return _layerData; }
    int NumLayers() const { return static_cast<int>(_layerSounds.size()); }
    void AddLayer(const BlendSoundBank::LayerData& layerData);

    std::string GetStatusString() const override;

protected:
    void Reset() override;
    void UpdateChildren(float deltaTime) override;

private:
    std::vector<SoundHandle<SoundInstance>> _layerSounds;
    std::vector<BlendSoundBank::LayerData> _layerData;  // of the same places
    // The position at which the curves of all layers are read; back to 0 with each Reset.
    float _blendParameter = 0;
};

}  // namespace game
