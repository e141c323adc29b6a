// Turns text into letters to be drawn, for what is written on things. Labels with markup and fitting are engine/ui's.
#pragma once

#include <string_view>

#include "engine/render/batch.h"

namespace engine {

class Font;

struct Writing {
    const Font* font = nullptr;
    float tall = 0.1f;  // of a capital letter
    Colour colour;
    Colour border{0, 0, 0, 0};
};

// Appends the text, centred on the middle of `place`. All text of one batch has the same border width.
void Write(FlatBatch& batch, std::string_view text, const Writing& how, const Mat4& place);

}  // namespace engine
