/*
 * Keeps one line of pulsing gold text over a target and tells whether the key for it was pressed.
 * ShowFor makes the shared instance if needed and hands it target and words; from then on
 * OnAfterFrame names the key, places the label and animates it in each frame until the target is
 * dropped. IsAnswered only reads the input, so the caller decides whether a press counts.
 */
#include "game/tower/elevator/elevator_enter_key_hint.h"

#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "game/character/hands.h"

namespace game {

static constexpr Colour Gold{1, 0.7843f, 0, 1};

Ref<ElevatorEnterKeyHint> ElevatorEnterKeyHint::Instance() {
    if (!_instance) _instance = Scenes::Find<ElevatorEnterKeyHint>();
    if (!_instance && !World::IsQuitting())
        _instance = SceneObject::Create("Elevator Enter Key Hint").AddComponent<ElevatorEnterKeyHint>();
    return _instance;
}

void ElevatorEnterKeyHint::ShowFor(SceneObject* target, const std::string& message) {
    if (!target) return;
    if (const Ref<ElevatorEnterKeyHint> instance = Instance()) instance->ShowInternal(*target, message);
}

bool ElevatorEnterKeyHint::IsAnswered() {
    return Input::WasPressed(Key::E) || Input::WasPressed(ControllerButton::Action1);
}

void ElevatorEnterKeyHint::HideFor(const SceneObject* target) {
    if (_instance) _instance->HideInternal(target);
}

void ElevatorEnterKeyHint::OnCreate() {
    if (_instance && _instance != this) return Destroy(&Owner());
    _instance = this;
    // Has to come before HideInternal, which uses the label. A null target there matches whatever
    // is followed, so the hint starts hidden.
    Build();
    HideInternal(nullptr);
}

void ElevatorEnterKeyHint::OnDestroy() {
    if (_instance == this) _instance = nullptr;
}

void ElevatorEnterKeyHint::Build() {
    _canvas = Owner().AddComponent<ui::Canvas>();
    _canvas->sortingOrder = 99;
    _canvas->scaling = ui::Canvas::Scaling::Match;
    _canvas->reference = {1080, 1920};
    _canvas->match = 0.5f;
    _canvas->Fit();

    SceneObject& words = SceneObject::Create("Press Enter Hint", &Owner());
    _rect = RectTransform::Of(words);
    // Both anchors lie in one corner, so Place can hand over screen coordinates once they are
    // divided by the canvas scale.
    _rect->SetAnchors({{0, 0}, {0, 0}});
    _rect->SetSizeDelta({900, 140});
    _label = words.AddComponent<Label>();
    _label->SetFontSize(fontSize);
    _label->SetStyle(TextStyle::Bold);
    _label->SetColour(Gold);
    _label->SetOutline(0.25f, {0, 0, 0, 1});
    _label->takesTouches = false;
}

void ElevatorEnterKeyHint::ShowInternal(SceneObject& target, const std::string& message) {
    _target = target;
    if (!message.empty()) _message = message;
    NameButton();
    // The trigger calls this in each frame while it is ready; only a fresh showing starts the
    // clock again, else the pulse would stand still.
    if (!IsShowing()) _time = 0;
    _label->Owner().SetActive(true);
    Place();
}

void ElevatorEnterKeyHint::NameButton() {
    // Works on a copy: _message keeps its "E", so each call can put in whatever Hands::Press names
    // now. Words without "E", such as "Waiting for player 2", pass unchanged.
    std::string words = _message;
    const std::string key = "\"E\"";
    const size_t at = words.find(key);
    if (at != std::string::npos) words.replace(at, key.size(), Hands::Press(key, key, "\"A\"", " or "));
    if (words != _label->Text()) _label->SetText(words);
}

void ElevatorEnterKeyHint::HideInternal(const SceneObject* target) {
    // A trigger that is not ready may hide only its own hint, not one that follows another
    // elevator.
    if (target && _target != target) return;
    _target = nullptr;
    _label->Owner().SetActive(false);
}

void ElevatorEnterKeyHint::OnAfterFrame() {
    if (_target) {
        NameButton();
        Place();
        Animate();
    } else if (IsShowing()) {
        _label->Owner().SetActive(false);
    }
}

void ElevatorEnterKeyHint::Place() {
    const Camera* const eye = Camera::Main();
    if (!eye) return;
    const Vec3 onScreen = eye->WorldToScreen(_target->Position() + Up * worldHeightOffset);
    // A negative z lies behind the camera, yet would still give a place on the picture.
    _label->Owner().SetActive(onScreen.z >= 0);
    const float scale = _canvas->ScaleFactor();
    // From pixels to canvas units: at a scale of 0.5, pixel 300 becomes 600. A scale of zero
    // counts as 1 to avoid the division.
    Vec2 place = Vec2(onScreen) / (scale > 0 ? scale : 1);
    // Elevators stand at the edge of the picture; the words stay inside it, and beside the count of hits in a row.
    // Of two players one may wait two storeys up, where the bars of the display are.
    constexpr float count = 170, bars = 230;
    // Half the label at its widest pulse, plus a margin: 600 wide gives 0.5 * 1.1 * 600 + 24 =
    // 354.
    const float half = 0.5f * (1 + pulseAmount) * _label->PreferredSize().x + 24;
    const Vec2 screen = RectTransform::Of(Owner()).Size();
    const float width = screen.x - count;
    // On a canvas 1080 wide, 910 remain, so that label's middle stays between 354 and 556. One 800
    // wide would need 928; the limits would cross, so it is centred at 455.
    place.x = width > 2 * half ? Clamp(place.x, half, width - half) : 0.5f * width;
    place.y = std::min(place.y, screen.y - bars);
    _rect->SetAnchoredPosition(place);
}

void ElevatorEnterKeyHint::Animate() {
    // Real time, so the hint keeps moving in slow motion.
    _time += Time::UnscaledDelta();
    _rect->Owner().SetLocalScale(Vec3(1 + pulseAmount * std::sin(_time * pulseSpeed * 2 * Pi)));
    const float there = std::fmod(_time * 1.6f, 2.0f);
    // Folds a run from 0 to 2 into a way up and back: after one second there is 1.6 and white is
    // 0.4. One round takes 1.25 seconds.
    const float white = there <= 1 ? there : 2 - there;
    _label->SetColour({1, Lerp(Gold.g, 1, white), Lerp(Gold.b, 1, white), 1});
}

}  // namespace game
