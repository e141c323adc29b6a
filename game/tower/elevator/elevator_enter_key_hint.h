// With a keyboard or a controller: what takes the players in, written above the open elevator.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class ElevatorEnterKeyHint : public Component {
    DESIGNED(ElevatorEnterKeyHint, worldHeightOffset, fontSize, pulseAmount, pulseSpeed)
public:
    static Ref<ElevatorEnterKeyHint> Instance();                                // made by the first use
    static void ShowFor(SceneObject* target, const std::string& message = "");  // empty: what it said last
    static bool IsAnswered();                                                   // in this frame
    static void HideFor(const SceneObject* target);                             // none: whatever it follows

    bool IsShowing() const { return _label && _label->Owner().IsActive(); }
    const std::string& Text() const { return _label->Text(); }

    void OnCreate() override;
    void OnAfterFrame() override;
    void OnDestroy() override;

private:
    void Build();
    void ShowInternal(SceneObject& target, const std::string& message);
    void HideInternal(const SceneObject* target);
    void NameButton();
    void Place();
    void Animate();

    float worldHeightOffset = 3.2f;
    float fontSize = 54;
    float pulseAmount = 0.1f, pulseSpeed = 2.2f;

    inline static Ref<ElevatorEnterKeyHint> _instance;
    Ref<SceneObject> _target;
    Ref<ui::Canvas> _canvas;
    Ref<RectTransform> _rect;
    Ref<Label> _label;
    std::string _message = "Press the \"Enter\" Key";
    float _time = 0;  // real seconds since it came
};

}  // namespace game
