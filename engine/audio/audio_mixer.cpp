/*
 * Keeps a table of the living audio groups, in which a mixer finds its own by parameter name and
 * the audio system reads them by place. A group takes the first empty place when it is made and
 * clears it when it is destroyed, so its place holds for life but may then go to another.
 */
#include "engine/audio/audio_mixer.h"

#include <algorithm>
#include <array>

#include "engine/audio/mixing/mixer.h"
#include "engine/core/log.h"

namespace engine {

static std::array<AudioGroup*, GroupCount> groups{};

AudioGroup::AudioGroup() {
    const auto place = std::find(groups.begin(), groups.end(), nullptr);
    if (place == groups.end()) {
        Log::Error("More audio groups than the mixer has room for");
        return;
    }
    *place = this;
    // A group that found no room keeps -1. Parameters don't reach it, and its sounds are ordered
    // as if they had no group.
    _place = static_cast<int>(place - groups.begin());
}

AudioGroup::~AudioGroup() {
    if (_place >= 0) groups[static_cast<size_t>(_place)] = nullptr;
}

const AudioGroup* AudioGroup::At(size_t place) {
    return groups[place];
}

void AudioGroup::OnLoad() {
    // Drops what was set by name, so the designer's values count again.
    _volume = _lowPass = _pitch = std::nullopt;
}

std::optional<float>* AudioGroup::Find(std::string_view parameter) {
    // A parameter that isn't exposed has an empty name, which an empty request would match.
    if (parameter.empty()) return nullptr;
    return parameter == volumeParameter    ? &_volume
           : parameter == lowPassParameter ? &_lowPass
           : parameter == pitchParameter   ? &_pitch
                                           : nullptr;
}

bool AudioMixer::SetParameter(std::string_view name, float value) {
    bool isKnown = false;
    for (AudioGroup* const group : groups)
        if (group && group->mixer == this)
            if (std::optional<float>* const parameter = group->Find(name)) {
                *parameter = value;
                // No stop at the first match: several groups may share a name, and all are set.
                // GetParameter answers from the first of them.
                isKnown = true;
            }
    return isKnown;
}

float AudioMixer::GetParameter(std::string_view name, float otherwise) const {
    for (AudioGroup* const group : groups)
        if (group && group->mixer == this && !name.empty()) {
            if (name == group->volumeParameter) return group->Volume();
            if (name == group->lowPassParameter) return group->LowPass();
            if (name == group->pitchParameter) return group->Pitch();
        }
    return otherwise;
}

}  // namespace engine
