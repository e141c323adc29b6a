/*
 * Wraps the screen modes as options that can be checked, applied, sorted and printed. The queries
 * for supported, largest and all resolutions read the same list, fetched once, so their answers
 * agree with each other. CompareTo defines the order: by area first, then width, then refresh
 * rate.
 */
#include "game/foundation/authoring/resolution_option.h"

#include "engine/core/scenes.h"
#include "engine/ui/canvas.h"
#include "game/foundation/containers/sorted_list.h"

namespace game {

// Asked for once: a list that grew while the game runs would move the player's choice.
static const std::vector<engine::ScreenMode>& SupportedModes() {
    static const std::vector<engine::ScreenMode> _resoltions = engine::Screen::Modes();
    return _resoltions;
}

bool ResolutionOption::IsSupported() const {
    // An option with a missing size or rate is turned down before the modes are even asked for.
    if (_width < 1 || _height < 1 || _refreshRate < 1) return false;
    const auto& modes = SupportedModes();
    return std::any_of(modes.begin(), modes.end(), [this](const engine::ScreenMode& mode) { return Equals(mode); });
}

void ResolutionOption::Apply(engine::FullScreen fullscreenMode) const {
    engine::Screen::Switch({Dimensions(), _refreshRate}, fullscreenMode);
    // The canvases are fitted after the switch, since they have to match the new size.
    for (engine::ui::Canvas* const canvas : engine::Scenes::FindAll<engine::ui::Canvas>()) canvas->Fit();
}

ResolutionOption ResolutionOption::GetLargestSupportedResolution() {
    ResolutionOption largest;
    for (const engine::ScreenMode& mode : SupportedModes()) largest = std::max(largest, ResolutionOption(mode));
    // With no modes at all, the untouched default fails this check and the current resolution is
    // used instead.
    return largest.IsSupported() ? largest : GetCurrentResolution();
}

std::vector<ResolutionOption> ResolutionOption::GetSupportedResolutions() {
    SortedList<ResolutionOption> sorted;
    for (const engine::ScreenMode& mode : SupportedModes()) sorted.Add(ResolutionOption(mode));
    return sorted.ToArray();
}

int ResolutionOption::CompareTo(const ResolutionOption& other) const {
    // Multiplied in 64 bits, as a large width times height may overflow an int. By area, 1920 x
    // 1080 (2073600) ranks above 1600 x 1200 (1920000), although it is less high.
    const auto area = [](const ResolutionOption& option) { return int64_t{option._width} * option._height; };
    if (const int byArea = game::CompareTo(area(*this), area(other))) return byArea;
    if (const int byWidth = game::CompareTo(_width, other._width)) return byWidth;
    // Height needs no comparison of its own: with equal areas and equal positive widths it is
    // equal too.
    return game::CompareTo(_refreshRate, other._refreshRate);
}

int ResolutionOption::GetHashCode() const {
    // Unsigned, because the products may overflow: here they wrap, while in int that would be
    // undefined.
    const auto mixed = (static_cast<uint32_t>(_width) * 397 ^ static_cast<uint32_t>(_height)) * 397;
    return static_cast<int>(mixed ^ static_cast<uint32_t>(_refreshRate));
}

std::string ResolutionOption::ToString() const {
    return std::to_string(_width) + " x " + std::to_string(_height) + " (" + std::to_string(_refreshRate) + "Hz)";
}

}  // namespace game
