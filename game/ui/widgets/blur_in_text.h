// Writing that comes out of the dark, soft at first.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class BlurInText : public Component {
    DESIGNED(BlurInText, _duration)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    void Show(float sharpness);

    float _duration = 0.8f;
    Ref<Label> _text;  // the first one on the object or below it
    Colour _textColor;
    float _counter = 0;
};

}  // namespace game
