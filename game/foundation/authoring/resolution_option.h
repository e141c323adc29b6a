// One mode of the screen: its size and how often it is drawn, in the order in which players choose.
#pragma once

#include <compare>
#include <string>
#include <vector>

#include "engine/core/designed.h"
#include "engine/window/screen.h"

namespace game {

class ResolutionOption {
    DESIGNED(ResolutionOption, _width, _height, _refreshRate)
public:
    ResolutionOption() = default;
    explicit ResolutionOption(const engine::ScreenMode& resolution)
        : _width(resolution.size.x), _height(resolution.size.y), _refreshRate(resolution.refreshRate) {}

    int Width() const { return _width; }
    int Height() const { return _height; }
    int RefreshRate() const { return _refreshRate; }  // a second
    engine::Vec2Int Dimensions() const { return {_width, _height}; }

    bool IsSupported() const;
    void Apply(engine::FullScreen fullscreenMode) const;

    static ResolutionOption GetLargestSupportedResolution();  // the current one when the screen knows none
    static ResolutionOption GetCurrentResolution() { return ResolutionOption(engine::Screen::CurrentMode()); }
    static std::vector<ResolutionOption> GetSupportedResolutions();  // the smallest first

    int CompareTo(const ResolutionOption& other) const;  // by area, then width, then refresh rate
    bool Equals(const ResolutionOption& other) const { return *this == other; }
    bool Equals(const engine::ScreenMode& resolution) const { return *this == ResolutionOption(resolution); }
    bool operator==(const ResolutionOption& other) const = default;
    std::strong_ordering operator<=>(const ResolutionOption& other) const { return CompareTo(other) <=> 0; }
    int GetHashCode() const;
    std::string ToString() const;  // "1920 x 1080 (60Hz)"

private:
    int _width = 0, _height = 0, _refreshRate = 0;
};

}  // namespace game
