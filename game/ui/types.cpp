#include "game/ui/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/ui/hud/announcement.h"
#include "game/ui/hud/attack_indicator.h"
#include "game/ui/hud/damage_number.h"
#include "game/ui/hud/enemy_health_bar.h"
#include "game/ui/hud/health_bar.h"
#include "game/ui/hud/joystick.h"
#include "game/ui/hud/key_hints.h"
#include "game/ui/hud/shown_in_combo.h"
#include "game/ui/hud/threats_beside.h"
#include "game/ui/hud/upright_place.h"
#include "game/ui/hud/wave_display.h"
#include "game/ui/menu/set_chi_so_max.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/speech/delayed_talking.h"
#include "game/ui/speech/talking_head.h"

namespace game {

void ListUiTypes(Types& types) {
    types.Add<Announcement>();
    types.Add<AttackIndicator>();
    types.Add<DamageNumber>();
    types.Add<DelayedTalking>();
    types.Add<EnemyHealthBar>();
    types.Add<GameOverUI>();
    types.Add<HealthBar>();
    types.Add<HealthBarAssignment>();
    types.Add<Joystick>();
    types.Add<KeyHints>();
    types.Add<SetChiSoMax>();
    types.Add<ShownInCombo>();
    types.Add<TalkingHead>();
    types.Add<ThreatsBeside>();
    types.Add<UprightPlace>();
    types.Add<WaveDisplay>();
}

}  // namespace game
