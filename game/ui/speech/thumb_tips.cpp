/*
 * Writes the next tip at each enabling, from tip 0, and starts over after the last.
 */
#include "game/ui/speech/thumb_tips.h"

namespace game {

void ThumbTips::OnEnable() {
    if (_tips.empty()) return;
    const std::string& tip = _tips[static_cast<size_t>(++*_tipIndex) % _tips.size()];
    if (text) text->SetText(tip);
    if (TMProText) TMProText->SetText(tip);
}

}  // namespace game
