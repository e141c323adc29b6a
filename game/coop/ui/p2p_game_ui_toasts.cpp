// Short notices at the top: the newest stands above the others, and one about the same thing takes the old one's place.
#include <algorithm>

#include "engine/core/time.h"
#include "engine/text/utf8.h"
#include "engine/ui/canvas.h"
#include "game/coop/ui/p2p_game_ui.h"

namespace game {

// Keeps a fixed pool of notice lines and a list of those on screen, newest first. Toast picks a
// line through TakeToast, words and measures it and puts it at the front; AnimateToasts then
// fades, moves and retires the lines each frame. All times are unscaled, so notices go on when the
// end of a run stops time.
static constexpr float ToastTop = 425, ToastWidth = 1500, ToastGap = 6, ToastPadX = 36, ToastPadY = 8;
static constexpr float ToastFadeIn = 0.12f, ToastFadeOut = 0.35f;

std::string P2PGameUI::Gold(const std::string& text) {
    return "<color=#FFD940>" + text + "</color>";
}

float P2PGameUI::ToastSeconds(const std::string& message) {
    int letters = 0;
    bool isInTag = false;
    for (size_t at = 0; at < message.size();) {
        const char32_t letter = engine::NextLetter(message, at);
        if (letter == '<' || letter == '>')
            isInTag = letter == '<';
        else if (!isInTag)
            ++letters;
    }
    // Tags such as those of Gold are not counted. Up to 15 letters stay for 2.2 seconds, 20 for
    // 2.4, and from 55 on it is 3.8.
    return Clamp(1.6f + 0.04f * static_cast<float>(letters), 2.2f, 3.8f);
}

void P2PGameUI::Toast(const std::string& message, const std::string& channel) {
    if (_instance && !message.empty()) _instance->ShowToast(message, channel);
}

void P2PGameUI::PrepareToasts() {
    // _toastShown points into this pool, so it must not grow once notices are shown.
    for (const Ref<SceneObject>& line : _toasts)
        _toastPool.push_back({.Root = line->GetComponent<RectTransform>(),
                              .Group = line->GetComponent<FadeGroup>(),
                              .Text = line->GetComponentInChildren<Label>(/*includeInactive*/ true)});
    _toastShown.reserve(_toastPool.size());
}

// One that says the same, or speaks of the same thing, or a free one, or the oldest.
P2PGameUI::ToastLine* P2PGameUI::TakeToast(const std::string& message, const std::string& channel) {
    auto found = std::find_if(_toastShown.begin(), _toastShown.end(), [&](const ToastLine* line) {
        return line->Message == message || (!channel.empty() && line->Channel == channel);
    });
    if (found == _toastShown.end() && _toastShown.size() < _toastPool.size()) {
        // A line is active exactly while it is in _toastShown, so with fewer shown than pooled
        // there is one to find. The lines must therefore start out inactive.
        ToastLine& line = *std::find_if(_toastPool.begin(), _toastPool.end(),
                                        [](const ToastLine& each) { return !each.Root->Owner().IsActive(); });
        // A fresh line begins at the top; one that is reused keeps its height and glides up from
        // there.
        line.Y = ToastTop;
        return &line;
    }
    // New ones go in at the front, so the last is the oldest.
    if (found == _toastShown.end()) --found;
    ToastLine* const line = *found;
    _toastShown.erase(found);
    return line;
}

void P2PGameUI::ShowToast(const std::string& message, const std::string& channel) {
    ToastLine& line = *TakeToast(message, channel);
    line.Root->Owner().SetActive(true);
    line.Text->SetText(message);
    line.Channel = channel;
    line.Message = message;
    line.Born = Time::UnscaledNow();
    line.Until = line.Born + ToastSeconds(message);
    // Measured after SetText. Words 300 wide give a line of 374, and longer ones end at 1500.
    const Vec2 words = line.Text->PreferredSize();
    line.Height = words.y + 2 * ToastPadY;
    line.Root->SetSize({std::min(words.x + 2, ToastWidth - 2 * ToastPadX) + 2 * ToastPadX, line.Height});
    line.Group->alpha = 0;
    _toastShown.insert(_toastShown.begin(), &line);
}

void P2PGameUI::AnimateToasts() {
    const double now = Time::UnscaledNow();
    // The share of the remaining way for this frame, about 26% at 60 frames a second. The
    // exponential makes the glide equally fast at other frame rates.
    const float way = 1 - std::exp(-18 * Time::UnscaledDelta());
    // Behind the game-over notice they are hidden as well, but their time runs on.
    const bool isCovered = IsCovered(), isHidden = isCovered || (_gameDie && _gameDie->Visible());
    for (ToastLine* const line : _toastShown) {
        if (!isCovered) break;  // else its heading is where they stand: they wait until it is gone
        // Moving both ends along with the clock keeps age and remaining time as they were.
        line->Born += Time::UnscaledDelta();
        line->Until += Time::UnscaledDelta();
    }
    std::erase_if(_toastShown, [now](const ToastLine* line) {
        if (now < line->Until) return false;
        line->Root->Owner().SetActive(false);
        return true;
    });
    constexpr float status = 90;  // stands in their place
    float slot = _status->Text().empty() ? ToastTop : ToastTop - status, most = 1;
    for (ToastLine* const line : _toastShown) {
        const float left = static_cast<float>(line->Until - now), shown = static_cast<float>(now - line->Born);
        // Half visible 0.06 seconds after its birth and again 0.175 seconds before its end. Those
        // below the newest reach 0.85 at most.
        line->Group->alpha = isHidden ? 0 : most * Clamp01(left / ToastFadeOut) * Clamp01(shown / ToastFadeIn);
        line->Y += way * (slot - line->Y);
        line->Root->SetAnchoredPosition({0, line->Y});
        slot -= line->Height + ToastGap;
        most = 0.85f;
    }
}

}  // namespace game
