// On a hero: shows his sign while he is below the picture.
#pragma once

#include "engine/ui/rect_transform.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class OffScreenIndicators : public Component {
    DESIGNED(OffScreenIndicators)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<CharacterMovement> _character;
    Ref<RectTransform> _playerIndicator;
};

}  // namespace game
