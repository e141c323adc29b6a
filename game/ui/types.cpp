#include "game/ui/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/ui/announcement.h"
#include "game/ui/attack_indicator.h"
#include "game/ui/damage_number.h"
#include "game/ui/enemy_health_bar.h"
#include "game/ui/game_over_ui.h"
#include "game/ui/health_bar.h"
#include "game/ui/joystick.h"
#include "game/ui/key_hints.h"
#include "game/ui/set_chi_so_max.h"
#include "game/ui/shown_in_combo.h"
#include "game/ui/threats_beside.h"
#include "game/ui/upright_place.h"
#include "game/ui/wave_display.h"

namespace game {

void ListUiTypes(Types& types) {
    types.Add<Announcement>();
    types.Add<AttackIndicator>();
    types.Add<DamageNumber>();
    types.Add<EnemyHealthBar>();
    types.Add<GameOverUI>();
    types.Add<HealthBar>();
    types.Add<HealthBarAssignment>();
    types.Add<Joystick>();
    types.Add<KeyHints>();
    types.Add<SetChiSoMax>();
    types.Add<ShownInCombo>();
    types.Add<ThreatsBeside>();
    types.Add<UprightPlace>();
    types.Add<WaveDisplay>();
}

}  // namespace game
