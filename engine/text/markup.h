// What stands between < and > in a text. For this folder only.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/core/maths.h"

namespace engine {

class Markup {
public:
    struct Look {
        float size = 1;  // times the text's; below 0: this size itself
        std::optional<Colour> colour;
        bool isBold = false, isItalic = false;
    };
    const Look& Current() const { return _looks.empty() ? _plain : _looks.back().look; }

    // Follows the tag that begins at this byte and moves on behind it. False when there is none.
    bool Follow(std::string_view text, size_t& at);

private:
    struct Open {
        std::string_view name;
        Look look;
    };
    bool Begin(std::string_view name, std::string_view value);
    bool End(std::string_view name);

    Look _plain;
    std::vector<Open> _looks;
};

}  // namespace engine
