/*
 * Keeps a name and a health bar above a co-op hero. Create copies the template and Init ties the
 * copy to a unit; from then on OnAfterFrame places it in each frame and destroys it once the unit
 * is dying or gone. A label too close to the local player's hero glides upwards.
 */
#include "game/coop/ui/p2p_player_label.h"

#include <cmath>

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "game/character/unit.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

P2PPlayerLabel* P2PPlayerLabel::Create(Unit* unit, int playerIndex) {
    const Template* const made = unit ? Assets::Find<Template>("P2P Player Label") : nullptr;
    if (!made) return nullptr;
    SceneObject& copy = made->Copy();
    copy.SetName("P2P Label " + P2PMode::PlayerName(playerIndex));
    P2PPlayerLabel* const label = copy.GetComponent<P2PPlayerLabel>();
    if (label) label->Init(*unit, playerIndex);
    return label;
}

void P2PPlayerLabel::Init(Unit& unit, int playerIndex) {
    _unit = unit;
    _health = unit.Health();
    const Colour colour = P2PMode::PlayerColor(playerIndex);
    _text->SetText(P2PMode::PlayerName(playerIndex));
    _text->SetColour(colour);
    _fill->SetColour(colour);
}

// Side by side, as they leave an elevator, nobody could read either name.
bool P2PPlayerLabel::IsInTheWay(Vec3 hero) const {
    const P2PGame* const game = P2PGame::Find();
    const P2PNetUnit* const own = game ? game->LocalHero() : nullptr;
    // The local hero's own label stays put, so of two neighbours only the friend's gives way.
    if (!own || own->Unit() == _unit.Get()) return false;
    const Vec3 way = own->Unit()->Position() - hero;
    return std::fabs(way.x) < 1.25f && std::fabs(way.y) < 0.6f;
}

void P2PPlayerLabel::OnAfterFrame() {
    if (!_unit || _unit->IsDying()) return Destroy(&Owner());
    const Vec3 hero = _unit->Position();
    constexpr float own = 0.6f;  // height of a label
    // Goes a share of the remaining way: at 60 frames a second 12/60, a fifth. The clamp keeps a
    // long frame from overshooting, and unscaled time keeps it moving while the game is slowed.
    _lift = Lerp(_lift, IsInTheWay(hero) ? own : 0, Clamp01(12 * Time::UnscaledDelta()));
    Owner().SetPlace({hero.x, hero.y + HeightAboveTorso + _lift, Depth}, Quat(1, 0, 0, 0));
    const bool isShown = !PauseMenuContoller::IsOpen() && hero.z <= P2PGame::BehindWallZ;
    const float health = _health ? _health->NormalizedHealth() : 1;
    _text->Owner().SetActive(isShown);
    _bars->SetActive(isShown);
    _fill->Owner().SetActive(health > 0.001f);
    _fill->GetRect().SetAnchorMax({health, 1});
}

}  // namespace game
