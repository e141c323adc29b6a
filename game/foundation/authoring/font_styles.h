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
inline constexpr GuiStyle leftAligned, bold = {.style = engine::TextStyle::Bold};
inline constexpr GuiStyle centered = {.align = engine::TextAlign::Centre, .place = engine::TextPlace::Middle};
inline constexpr GuiStyle boldCentered = {
    .style = engine::TextStyle::Bold, .align = engine::TextAlign::Centre, .place = engine::TextPlace::Middle};

inline const GuiStyle& LeftAligned() {
    return leftAligned;
}
inline const GuiStyle& Bold() {
    return bold;
}
inline const GuiStyle& Centered() {
    return centered;
}
inline const GuiStyle& BoldCentered() {
    return boldCentered;
}
inline GuiStyle WithFontSize(GuiStyle stlye, int fontSize) {
    stlye.fontSize = fontSize;
    return stlye;
}
}  // namespace FontStyles

}  // namespace game
