// What somebody in the tower says, written above him for as long as his mouth moves.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class SpeechBubble : public Component {
    DESIGNED(SpeechBubble, time, followObject, _leftBubbleSide, _rightBubbleSide)
public:
    static constexpr int CallOrder = 40;  // after the limbs have moved

    float time = 2;                 // left until it goes
    Ref<SceneObject> followObject;  // the point on the speaker where it hangs
    Ref<Label> text;                // the first one below

    void Talk(const std::string& words);
    static float TimeFor(const std::string& words);  // seconds that it takes to say them

    void OnCreate() override;
    void OnFrame() override;
    void OnAfterFrame() override { Place(); }

private:
    void Place();
    void PlaceSides(float half, float gap);

    Ref<SceneObject> _leftBubbleSide, _rightBubbleSide;  // end caps of one that does not grow by itself
    bool _oneFrameLater = false;                         // the text's width is known for certain then
};

}  // namespace game
