// Particles that come from all along a text, however long it is.
#pragma once

#include "engine/render/particle_emitter.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class ParticlesFromText : public Component {
    DESIGNED(ParticlesFromText, _text, _textScale)
public:
    void OnStart() override { _particles = GetComponent<ParticleEmitter>(); }
    void OnFrame() override {
        if (_particles && _text) _particles->shape.x = _text->WrittenSize().x * _textScale / 2;
    }

private:
    Ref<Label> _text;
    float _textScale = 1;  // units of the particles to one of the text
    Ref<ParticleEmitter> _particles;
};

}  // namespace game
