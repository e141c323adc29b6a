// The interface as a part of the program: its types for designer data, and its turns in the frame.
//
// A screen is a template: a Canvas, below it objects with a RectTransform each, and on them what is to be seen and
// pressed. assets/interface/buttons_and_bars.json has the pieces ready in the game's style:
//
//     { "type": "Template",
//       "components": { "Canvas": { "scaling": "Expand" } },
//       "children": [{ "name": "Safe Area", "components": { "SafeArea": {} }, "children": [
//           { "base": "Gold Button", "name": "Play",
//             "components": { "RectTransform": { "anchor": [0.5, 0], "position": [0, 130], "size": [640, 184] },
//                             "Button": { "clicked": [{ "on": "Menu", "call": "StartGame" }] } },
//             "children": [{ "name": "Content", "children": [
//                 { "name": "Caption", "components": { "Label": { "text": "TAP TO PLAY", "size": 110 } } }] }] }] }] }
//
// Buttons that are pressed in a fight say "navigation": "None", or the key that strikes would press them too.
#pragma once

#include <memory>

#include "engine/core/designed.h"
#include "engine/core/system.h"

namespace engine {

void ListUiTypes(Types& types);

// Comes after the input and before the drawing among the systems: touches and keys reach the controls at the start of a
// frame, its end sees to layouts and triangles.
std::unique_ptr<System> MakeUi();

}  // namespace engine
