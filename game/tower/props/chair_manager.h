// The one chair of a scene that others look for.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/tower/props/office_chair.h"

namespace game {

class ChairManager : public SingletonBehaviour<ChairManager> {
    DESIGNED(ChairManager, officeChair)
public:
    Ref<OfficeChair> officeChair;
};

}  // namespace game
