// On a window over the game: it swells open, hands keys and controllers its main button, and gives them back when it
// goes. What lies below is covered by the window's own shade.
#pragma once

#include "engine/core/tween.h"
#include "engine/ui/control.h"
#include "game/names.h"

namespace game {

class Popup : public Component {
    DESIGNED(Popup, main, sheet, stopsTime)
    OPERATIONS(Popup, SetActive)
public:
    void SetActive(bool isOpen);  // for buttons: who closes it this way sees it shrink
    void SetMain(Ref<Control> button);
    static Control* FirstButton(const SceneObject& window);  // that keys should begin at; or none

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void HandOver();
    Control* MainButton() const;  // or none that is on the screen
    bool HasLostKeys() const;

    Ref<Control> main;       // none: the first there is
    Ref<SceneObject> sheet;  // what swells and shrinks; none: the window stands there at once
    bool stopsTime = false;  // while it is open, in a run

    inline static Ref<Popup> _newest;
    Ref<SceneObject> _before;  // was selected
    Ref<Control> _first;       // where keys began
    bool _hasHandedOver = false, _isFrozen = false;
};

}  // namespace game
