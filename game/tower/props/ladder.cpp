#include "game/tower/props/ladder.h"

namespace game {

int Ladder::GetRungIndex(Vec3 position, int yDirection) const {
    if (yDirection > 0) {
        for (int i = 0; i <= MaxRungs(); ++i)
            if (GetRung(i)->Position().y > position.y) return i;
        return std::max(MaxRungs(), 0);
    }
    for (int i = MaxRungs(); i > 0; --i)
        if (GetRung(i)->Position().y < position.y) return i;
    return 0;
}

SceneObject* Ladder::GetRung(int index) const {
    return rungs.empty() ? nullptr : rungs[static_cast<size_t>(Clamp(index, 0, MaxRungs()))].Get();
}

}  // namespace game
