/*
 * Picks the next line by a running count that keeps growing, while the index is clamped to the
 * last phrase.
 */
#include "game/moves/clips/animation_message_speach_data.h"

namespace game {

std::string AnimationMessageSpeachData::GetNextPhrase() {
    if (phrases.empty()) return "";
    const int line = std::clamp(_taken, 0, static_cast<int>(phrases.size()) - 1);
    ++_taken;
    return phrases[static_cast<size_t>(line)];
}

}  // namespace game
