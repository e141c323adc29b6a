// A button made of solid letters that stands in the room. It only shows that it is pointed at and pressed; what a press
// does is wired beside it.
#pragma once

#include "engine/core/routine.h"
#include "engine/render/mesh_renderer.h"
#include "game/names.h"

namespace game {

// Moves its children, a letter each, up and down on a wave that runs through them.
class AnimGlyphs : public Component {
    DESIGNED(AnimGlyphs, Amplitude, Speed)
public:
    float Amplitude = 0.02f;
    float Speed = 1;  // half waves a second

    void SetAmplitude(float amp) { Amplitude = amp; }
    void OnFrame() override;
};

// Marks what such a button is made of.
class Button3DRenderer : public Component {
    DESIGNED(Button3DRenderer)
};

class Button3D : public Component {
    DESIGNED(Button3D, _buttonRenderers, _animGlyphs, downColour, enterColour, defaultColour)
public:
    void SetColour(Colour colour);

    // What the pointer does to the colliders on the object and below it.
    void OnMouseEnter();
    void OnMouseOver();  // every frame after the first
    void OnMouseExit();
    void OnMouseDown();

    void OnCreate() override { Wobble(0); }
    void OnFrame() override;

private:
    bool IsPointedAt() const;
    void Wobble(float amplitude);
    Routine ShowPress();

    std::vector<Ref<MeshRenderer>> _buttonRenderers;
    Ref<AnimGlyphs> _animGlyphs;
    Colour downColour{0, 1, 0, 1};  // on entering and while pressed
    Colour enterColour{0.5f, 0.5f, 0.5f, 1};
    Colour defaultColour;

    bool _isOver = false, _isBeingClicked = false;
};

}  // namespace game
