// The few ways in which tools write a line of text.
#pragma once

#include "engine/text/text_layout.h"

namespace game {

struct GuiStyle {
    int fontSize = 0;  // 0: that of the tool
    engine::TextStyle style = engine::TextStyle::Normal;
    engine::TextAlign align = engine::TextAlign::Left;
    engine::TextPlace place = engine::TextPlace::Top;
};

namespace FontStyles {
constexpr GuiStyle LeftAligned() {
    return {};
}
constexpr GuiStyle Bold() {
    return {.style = engine::TextStyle::Bold};
}
constexpr GuiStyle Centered() {
    return {.align = engine::TextAlign::Centre, .place = engine::TextPlace::Middle};
}
constexpr GuiStyle BoldCentered() {
    return {.style = engine::TextStyle::Bold, .align = engine::TextAlign::Centre, .place = engine::TextPlace::Middle};
}
constexpr GuiStyle WithFontSize(GuiStyle stlye, int fontSize) {
    stlye.fontSize = fontSize;
    return stlye;
}
}  // namespace FontStyles

}  // namespace game
