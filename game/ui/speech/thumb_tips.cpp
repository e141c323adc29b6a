#include "game/ui/speech/thumb_tips.h"

namespace game {

void ThumbTips::OnStart() {
    if (_tips.empty()) return;
    const std::string& tip = _tips[static_cast<size_t>(std::max(0, *_tipIndex)) % _tips.size()];
    if (text) text->SetText(tip);
    if (TMProText) TMProText->SetText(tip);
}

}  // namespace game
