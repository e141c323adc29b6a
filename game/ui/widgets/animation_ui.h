// Moves a panel, a button or a caption without code of its own: what it does is chosen in data.
#pragma once

#include <optional>

#include "engine/core/easing.h"
#include "engine/core/routine.h"
#include "engine/core/tween.h"
#include "game/names.h"
#include "game/ui/widgets/touch_lock.h"

namespace game {

enum class TypeAnimUI {
    None,
    Type1,  // slides in; until it is there, nothing on the screen can be pressed
    Type2,
    ScaleLoop,   // swells and shrinks for ever
    DelayShow,   // pops up after a while, later each time
    SwitchText,  // shows one text after the other
    Rotate,
};
ENUM_NAMES(TypeAnimUI, None, Type1, Type2, ScaleLoop, DelayShow, SwitchText, Rotate)

class AnimationUI : public Component {
    DESIGNED(AnimationUI, type, posFirst, posEnd, timeMove, easeMove, text, timeDlay, index)
public:
    TypeAnimUI type = TypeAnimUI::None;
    Vec2 posFirst{0, 0}, posEnd{0, 0};  // places, scales or, for Rotate, degrees a frame
    float timeMove = 0;
    EasingType easeMove = EasingType::QuadraticOut;
    std::vector<std::string> text;
    std::vector<float> timeDlay{1, 3, 5, 10, 15};  // of the first showing in this program, the second, and so on
    int index = 0;                                 // of the text

    void OnEnable() override;
    void OnFrame() override;
    void OnAfterFrame() override;
    void OnDisable() override { _lock.reset(); }

private:
    void SlideIn();
    void Pulse();
    void ShowLater();
    Routine SwitchTexts();

    Tween _slide;
    std::optional<TouchLock> _lock;  // while it slides
    RoutineHandle _texts;
};

}  // namespace game
