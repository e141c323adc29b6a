#include "game/ui/types.h"

#include "game/ui/attack_indicator.h"
#include "game/ui/damage_number.h"
#include "game/ui/enemy_health_bar.h"
#include "game/ui/game_over_ui.h"
#include "game/ui/health_bar.h"
#include "game/ui/joystick.h"
#include "game/ui/set_chi_so_max.h"

namespace game {

void ListUiTypes(Types& types) {
    types.Add<AttackIndicator>();
    types.Add<DamageNumber>();
    types.Add<EnemyHealthBar>();
    types.Add<GameOverUI>();
    types.Add<HealthBar>();
    types.Add<HealthBarAssignment>();
    types.Add<Joystick>();
    types.Add<SetChiSoMax>();
}

}  // namespace game
