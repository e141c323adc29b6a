// The hero in the practice room with as many enemies as are wanted: whoever falls is replaced from the sides.
#pragma once

#include "engine/assets/assets.h"
#include "game/moves/practice_room.h"
#include "tests/game/app/played.h"

namespace tests {

class Brawl : public Played {
public:
    explicit Brawl(int seed = 5) : Played("Practice", {.headless = true}, seed) { Frame(); }

    void Refill(int count) {
        const char* const kinds[] = {"BasicEnemy", "FatEnemy", "AxeEnemy", "NinjaEnemy", "BigGuyEnemy", "RangedEnemy"};
        if (game::PracticeRoom* const room = engine::Scenes::Find<game::PracticeRoom>()) {
            Destroy(&room->Owner());  // with his partner, who only stands there
            for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
                if (unit != &Hero()) Destroy(&unit->Owner());
        }
        for (int i = Enemies(); i < count; ++i) {
            const float x = _sent % 2 ? 6.0f : -6.0f;
            engine::Assets::Get<engine::Template>(kinds[_sent++ % std::size(kinds)])
                .Copy(engine::Placement{.position = {x, 0, 0}});
        }
    }
    static int Enemies() {
        int count = 0;
        for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            count += unit && unit->IsAlive() && unit->Faction() != game::FactionType::Hero;
        return count;
    }

private:
    size_t _sent = 0;
};

}  // namespace tests
