// What a new sound bank starts with when a designer makes it. The running game never reads this.
#pragma once

#include "game/audio/ambience_sound_bank.h"
#include "game/audio/single_sound_bank.h"
#include "game/foundation/scriptable_object_singleton.h"

namespace game {

// Values for an effect bank, which EffectSoundBank passes on as a whole. The impact values inherit
// from it, so a field added here appears in both.
struct EffectSoundBankData {
    DESIGNED(EffectSoundBankData, VolumeRange, PitchRange, RolloffDistance, Cooldown, OutputMixer, ClipSelection)
    FloatRange VolumeRange{0.5f, 0.5f};
    // Equal ends leave nothing to chance: the pitch stays at 1.
    FloatRange PitchRange{1, 1};
    FloatRange RolloffDistance{1, 10};
    // EffectSoundBankExtenstions::Play refuses a bank until more than this time has passed. At 0
    // it refuses only when no time at all has passed since the last play.
    float Cooldown = 0;
    Ref<AudioGroup> OutputMixer;
    SingleSoundBank::ClipSelectionMode ClipSelection = SingleSoundBank::ClipSelectionMode::Random;
};

// Holds its own copy of the inherited values, so impact banks can start with another volume or
// mixer group than effect banks.
struct ImpactSoundBankData : EffectSoundBankData {
    DESIGNED(ImpactSoundBankData, VelocityRange)
    FloatRange VelocityRange{2, 5};
};

// Of the banks made of several sounds only the mixer group is copied; the rest is shown beside new entries.
struct AmbienceSoundBankData {
    DESIGNED(AmbienceSoundBankData, OutputMixer, EffectSpawnMode, EffectSpawnDistance, EffectCooldown,
             LoopRolloffDistance, LoopVariationVolumeRange, LoopVaritaionFrequency)
    Ref<AudioGroup> OutputMixer;
    // The effect and loop values here repeat those written in AmbienceSoundBank::EffectData and
    // LoopData. An entry made in code gets those, so a change in one place does not reach the
    // other.
    AmbienceSoundBank::SpatialMode EffectSpawnMode = AmbienceSoundBank::SpatialMode::XZHemisphere;
    FloatRange EffectSpawnDistance{5, 10};
    FloatRange EffectCooldown{1, 5};
    FloatRange LoopRolloffDistance{1, 10};
    FloatRange LoopVariationVolumeRange{0.5f, 0.5f};
    float LoopVaritaionFrequency = 0.1f;
};

struct BlendSoundBankData {
    DESIGNED(BlendSoundBankData, OutputMixer, LayerRolloffDistance, LayerBlendCurve, LayerLooping)
    Ref<AudioGroup> OutputMixer;
    FloatRange LayerRolloffDistance{1, 10};
    Curve LayerBlendCurve;
    // BlendSoundInstance::AddLayer asks for looping children whatever this says.
    bool LayerLooping = false;
};

struct SequenceSoundBankData {
    DESIGNED(SequenceSoundBankData, OutputMixer, SectionRolloffDistance, SectionLooping, SectionRepititions,
             SectionDelay)
    Ref<AudioGroup> OutputMixer;
    FloatRange SectionRolloffDistance{1, 10};
    bool SectionLooping = false;
    int SectionRepititions = 1;
    float SectionDelay = 0;
};

// One shared set for all kinds of bank. Instance can be none, so the ApplyDefaultValues methods
// test it first and then leave their bank as it is. The ambience and blend banks copy their mixer
// group, so a later change here does not reach them until the defaults are applied again.
class DefaultSoundBankValues : public ScriptableObjectSingleton<DefaultSoundBankValues> {
    DESIGNED(DefaultSoundBankValues, _effectBank, _impactBank, _ambienceBank, _blendBank, _sequenceBank)
public:
    const EffectSoundBankData& EffectBank() const { return _effectBank; }
    const ImpactSoundBankData& ImpactBank() const { return _impactBank; }
    const AmbienceSoundBankData& AmbienceBank() const { return _ambienceBank; }
    const BlendSoundBankData& BlendBank() const { return _blendBank; }
    const SequenceSoundBankData& SequenceBank() const { return _sequenceBank; }

private:
    EffectSoundBankData _effectBank;
    ImpactSoundBankData _impactBank;
    AmbienceSoundBankData _ambienceBank;
    BlendSoundBankData _blendBank;
    SequenceSoundBankData _sequenceBank;
};

}  // namespace game
