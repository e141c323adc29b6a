// A newly won move, while its player looks for its place in the bar: with the keys that steer his hero, or he drags the
// card there and taps it.
#pragma once

#include "engine/ui/event_system.h"
#include "engine/ui/hand.h"
#include "engine/ui/image.h"
#include "game/moves/character_movement_state.h"
#include "game/names.h"

namespace game {

class PlayerInput;

class MoveUIPlacement : public Component, public IDragHandler, public IClickHandler {
    DESIGNED(MoveUIPlacement, _icon, _playerColors, _clickSound)
public:
    static bool IsAnyOpen();
    static void PlaceFor(int player);  // all of them where they are: he has fallen
    static void BeginFor(int player);  // at the end of a bar that has just changed

    void SetUpUI(int index, const Ref<CharacterMovementState>& move, int playerNum, bool isOnePlayer);
    void DecreaseIndex();
    void IncreaseIndex();
    void PlaceMove();
    void OnDrag(const PointerEvent& finger) override;
    void OnClick(const PointerEvent& finger) override;

    void OnFrame() override;

private:
    static MoveUIPlacement* FirstOf(int player);
    bool IsNext() const;

    Ref<CharacterMovementState> _moveSet;
    int _playerIndex = 0, _indexNumber = 0;
    bool _isOnePlayer = true;
    Ref<PlayerInput> _input;
    Hand _hand;
    Ref<ui::Image> _icon;
    std::vector<Colour> _playerColors;
    Ref<EffectSoundBank> _clickSound;
};

}  // namespace game
