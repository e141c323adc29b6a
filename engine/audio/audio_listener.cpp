/*
 * Lists enabled listeners in the order of enabling, so when the last one goes, the one before it
 * hears again.
 */
#include "engine/audio/audio_listener.h"

#include <algorithm>

namespace engine {

static std::vector<AudioListener*> listeners;  // enabled ones, the last one hears

AudioListener* AudioListener::Current() {
    return listeners.empty() ? nullptr : listeners.back();
}

Vec3 AudioListener::Position() const {
    const Vec3 position = Owner().Position();
    // A camera at (3, 4, -10) with plane 0 hears from (3, 4, 0).
    return {position.x, position.y, plane};
}

void AudioListener::OnEnable() {
    listeners.push_back(this);
}

void AudioListener::OnDisable() {
    std::erase(listeners, this);
}

}  // namespace engine
