// On each hero: notices when he is lost below the view or beside the tower, and has him brought back.
#pragma once

#include "game/names.h"

namespace game {

class CharacterMovement;
class Health;

class TeleportPlayerToHighestElevator : public Component {
    DESIGNED(TeleportPlayerToHighestElevator)
public:
    static void ReleaseFromGrabs(const CharacterMovement& character);  // of those who hold on to him

    void OnStart() override;
    void OnFrame() override;

private:
    bool IsLost() const;

    float _checkCounter = 0;
    float _secondsOutside = 0;
    Ref<CharacterMovement> _character;
    Ref<Health> _health;
};

}  // namespace game
