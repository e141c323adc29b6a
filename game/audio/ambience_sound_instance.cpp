/*
 * Keeps a place sounding: loops are children held from the moment they are added, while an effect
 * is only a timer that spawns a new child each time it runs out. UpdateChildren drives both,
 * moving the loops' volume along noise and counting the cooldowns down. Spawned sounds stay in
 * _effectSounds until their finish callback deregisters them or an update finds their handle
 * empty. Reset clears all three lists for the next user.
 */
#include "game/audio/ambience_sound_instance.h"

#include <cstdio>

#include "game/audio/sound_bank_filters.h"
#include "game/maths/random/noise.h"
#include "game/maths/random/random_utils.h"

namespace game {

using SpatialMode = AmbienceSoundBank::SpatialMode;

void AmbienceSoundInstance::AddLoop(const AmbienceSoundBank::LoopData& loopData) {
    SoundInstance* const sound = AddChild(loopData.Sound, loopData.RolloffDistance, /*looping*/ true, CurrentDelay());
    // The random start puts loops with equal settings at different points of the noise, so they do
    // not swell and fade together.
    if (sound) _loops.push_back({*sound, loopData, Random::Unit()});
}

void AmbienceSoundInstance::AddEffect(const AmbienceSoundBank::EffectData& effectData) {
    // The first cooldown is drawn as well, so an effect is not heard at once: with 1 to 5 it waits
    // that many seconds.
    _effects.push_back({effectData, effectData.Cooldown.ChooseRandom()});
}

void AmbienceSoundInstance::DeregisterEffect(SoundInstance& effect) {
    DeregisterChildSound(effect);
    std::erase_if(_effectSounds, [&](const Spawned& spawned) { return spawned.sound.Get() == &effect; });
}

void AmbienceSoundInstance::UpdateChildren(float deltaTime) {
    for (Loop& loop : _loops) {
        SoundInstance* const sound = loop.sound.Get();
        if (!sound) continue;
        if (!sound->IsPlaying()) PlayAsPlaced(*sound);
        loop.seed += loop.data.VaritaionFrequency * deltaTime;
        // At a frequency of 0.1 the seed takes 10 seconds to move by 1. Equal ends of the range,
        // as in the default, keep the volume steady.
        const float drift = loop.data.VolumeVariationRange.GetValue(Noise::GetNormalizedPerlin(loop.seed));
        sound->SetParentMultipliers(ChildVolume() * drift, ChildPitch());
    }
    std::erase_if(_effectSounds, [](const Spawned& spawned) { return !spawned.sound; });
    for (Effect& effect : _effects) {
        // One spawn at most for each update: what a long frame overshoots is dropped, since the
        // new draw replaces the rest. The draw also follows when Spawn found nothing to play.
        effect.cooldown -= deltaTime;
        if (effect.cooldown > 0) continue;
        Spawn(effect.data);
        effect.cooldown = effect.data.Cooldown.ChooseRandom();
    }
}

static Vec3 ChoosePlace(Vec3 centre, SpatialMode mode, const FloatRange& distance) {
    Vec3 offset = Zero;  // drawn before the distance
    switch (mode) {
        case SpatialMode::XZHemisphere:
            offset = Random::InsideUnitBall();
            // Folds the lower half of the ball upwards, so nothing sounds from below the centre.
            offset.y = std::abs(offset.y);
            break;
        case SpatialMode::XZCircle:
            offset = RandomUtils::InsideUnitCircleOnPlane(Up);
            break;
        case SpatialMode::XYCircle:
            offset = RandomUtils::InsideUnitCircleOnPlane(Forward);
            break;
        case SpatialMode::Sphere:
            offset = Random::InsideUnitBall();
            break;
    }
    // The offset is at most 1 long, so the drawn distance is an upper limit: 0.5 times 8 lands 4
    // away.
    return centre + offset * distance.ChooseRandom();
}

void AmbienceSoundInstance::Spawn(const AmbienceSoundBank::EffectData& data) {
    SoundInstance* const sound = data.Sound.Fetch(*_soundPool);
    if (!sound) return;
    sound->SetDelay(_delayDuration);
    sound->SetParentMultipliers(ChildVolume(), ChildPitch());
    for (SoundBankFilter* const filter : _filters) sound->AddFilter(*filter);
    if (MixerGroup()) sound->SetMixerGroup(MixerGroup());
    // The cast alone is not enough: a bank entry can also yield an EffectSoundInstance, and that
    // keeps its own rolloff.
    if (auto* const effect = dynamic_cast<EffectSoundInstance*>(sound); effect && data.Sound.IsClip())
        effect->SetRolloffDistance(data.SpawnDistance.Min(), data.SpawnDistance.Max());

    if (_positionMode == PositionMode::TwoDimensional) {
        sound->Play2D();
    } else {
        const bool isFollowing = _positionMode == PositionMode::FollowingTransform;
        const Vec3 centre = isFollowing ? _followTransform->Position() : Owner().Position();
        sound->Play3D(ChoosePlace(centre, data.SpawnMode, data.SpawnDistance));
    }
    _effectSounds.push_back({*sound, data.Sound.GetName()});
    RegisterChildSound(*sound);
    // Whoever had this instance before may have stopped it without its finish: the handle knows.
    sound->OnFinish(Callback<>(this, [this, effect = SoundHandle<SoundInstance>(*sound)] {
        if (effect) DeregisterEffect(*effect);
    }));
}

void AmbienceSoundInstance::Reset() {
    MultiSoundInstance::Reset();
    _loops.clear();
    _effects.clear();
    _effectSounds.clear();
}

std::string AmbienceSoundInstance::GetStatusString() const {
    if (_loops.empty() && _effects.empty()) return "No effects or loops";
    std::string status;
    char number[32];
    for (const Loop& loop : _loops) {
        std::snprintf(number, sizeof number, "%.2f", Noise::GetNormalizedPerlin(loop.seed));
        status += "Loop: " + loop.data.Sound.GetName() + " (" + number + "%)\n";
    }
    for (const Spawned& effect : _effectSounds) {
        std::snprintf(number, sizeof number, "%.2f", Distance(effect.sound->Owner().Position(), Owner().Position()));
        status += "Effect: " + effect.name + " (Distance: " + number + ")\n";
    }
    return status;
}

}  // namespace game
