/*
 * Counts a delay down frame by frame and, when it runs out, puts the next colour on the light and
 * the bulb.
 */
#include "game/tower/scenery/light_color_switcher.h"

#include "engine/core/time.h"

namespace game {

void LightColorSwitcher::OnStart() {
    _light = GetComponent<Light>();
    _colorIndex += _colourOffset;
}

void LightColorSwitcher::OnFrame() {
    _switchDelayLeft -= Time::Delta();
    if (_switchDelayLeft >= 0 || _colours.empty()) return;
    _switchDelayLeft = _switchDelay;
    // Past the end it starts over at 0 rather than wrapping by remainder: with 3 colours, an index
    // of 4 goes to 0, not 2.
    if (++_colorIndex >= static_cast<int>(_colours.size()) || _colorIndex < 0) _colorIndex = 0;
    const Colour colour = _colours[static_cast<size_t>(_colorIndex)];
    if (_light) _light->colour = colour;
    if (!_bulb) return;
    _bulb->OwnMaterial().SetColour("_EmissionColor", colour * 1.5f);
    _bulb->OwnMaterial().SetColour("_Color", colour);
}

}  // namespace game
