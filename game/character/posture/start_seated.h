// Seats a fighter on an office chair as soon as he is there: on the given one, or on one that stands behind him.
#pragma once

#include "game/names.h"

namespace game {

class CharacterMovementState;
class OfficeChair;

class StartSeated : public Component {
    DESIGNED(StartSeated, _chair, _seatedState)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    void Sit();

    Ref<OfficeChair> _chair;
    Ref<CharacterMovementState> _seatedState;

    bool _hasSeated = false;
};

}  // namespace game
