// The button that says what happens to a newly won move: it goes to the end of the list, or the player places it.
#pragma once

#include "engine/core/per_program.h"
#include "engine/render/picture.h"
#include "engine/ui/image.h"
#include "game/names.h"

namespace game {

class MoveSettings : public Component {
    DESIGNED(MoveSettings, _checkedIcon, _uncheckedIcon, _buttonImage)
    OPERATIONS(MoveSettings, CanPlaceMoves)
public:
    inline static PerProgram<bool> _canPlaceMoves;

    void CanPlaceMoves();  // a press
    void SetMoveSettings();

    void OnMade(const Component* original) override;
    void OnStart() override { SetMoveSettings(); }

private:
    Ref<Picture> _checkedIcon, _uncheckedIcon;
    Ref<ui::Image> _buttonImage;
};

}  // namespace game
