// All whom both devices know, as text: for developers who ask why the two see different things.
#include <cstdio>

#include "game/combat/effects/character_colors.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/foundation/extensions/text_of.h"
#include "game/meta/heroes/switch_hero_control.h"

namespace game {

// Writes the units that both devices know into a text and passes a few debugging calls on to the
// running game. DumpUnits goes through Units and appends to the caller's string; a hero also gets
// the lines of LookOf, which in turn asks PartMaterial for each piece of his skin. The dump itself
// only reads. Without an instance the forwarding calls do nothing or answer with a fixed text.
void P2PGame::DebugForcePeerReady() {
    if (_instance) _instance->BecomePeerReady();
}

std::string P2PGame::ReviveDebug() {
    return _instance ? _instance->_revival->Debug() : "no P2PGame";
}

void P2PGame::DebugReviveMessage(int kind, int price, bool ok) {
    if (_instance) _instance->_revival->DebugReviveMessage(kind, price, ok);
}

// Rounded(2.46, 1) gives "2.5". A float has at most 39 digits before the point, so 64 characters
// hold it with the three decimals asked for here.
static std::string Rounded(float value, int decimals) {
    char text[64];
    std::snprintf(text, sizeof text, "%.*f", decimals, value);
    return text;
}

// Three cases stay apart in the text: "null" has no renderer, "nomat" has a renderer without a
// material, and "(inactive)" marks a piece that is switched off itself or by a parent.
static std::string PartMaterial(const PartInfo& part) {
    if (!part.meshRenderer) return "null";
    const Material* const material = part.meshRenderer->GetMaterial();
    return (material ? material->Name() : "nomat") +
           (part.meshRenderer->Owner().IsActiveInHierarchy() ? "" : "(inactive)");
}

static std::string LookOf(const SceneObject& hero) {
    const CharacterColors* const colours = hero.GetComponent<CharacterColors>();
    const Material* const material = colours ? colours->HeroMaterial() : nullptr;
    std::string text = "      heroMaterial=" + (material ? material->Name() : "null") + " emis=";
    // The property is asked for first, so "emis=null" stands both for a missing material and for
    // one without this colour.
    if (material && material->HasProperty("_EmissionColor")) {
        const Colour light = material->GetColour("_EmissionColor");
        text += "(" + Rounded(light.r, 3) + ", " + Rounded(light.g, 3) + ", " + Rounded(light.b, 3) + ", " +
                Rounded(light.a, 3) + ")";
    } else {
        text += "null";
    }
    text += " layer=" + std::to_string(hero.Layer()) + "\n";
    if (const SwitchHeroControl* const look = hero.GetComponent<SwitchHeroControl>()) {
        const PartHero& parts = look->partHero;
        text += "      skin enabled=" + TextOf(look->IsEnabled()) + " parts: head=" + PartMaterial(parts.head) +
                " body1=" + PartMaterial(parts.body1) + " body2=" + PartMaterial(parts.body2) +
                " leftLeg=" + PartMaterial(parts.leftLeg) + "\n";
    }
    return text;
}

void P2PGame::DumpUnits(std::string& text) {
    text += "units=" + std::to_string(Units.size()) + "\n";
    for (const auto& [id, unit] : Units) {
        // An entry can outlive its unit, so the count above may be higher than the number of units
        // listed.
        if (!unit) continue;
        const Vec3 place = unit->ReferencePosition();
        // PlayerIndex counts from 0 and the text from 1: index 0 is printed as "hero1".
        text += "  #" + std::to_string(id) + " " +
                (unit->IsHero() ? "hero" + std::to_string(unit->PlayerIndex + 1) : "enemy") +
                (unit->IsPuppet ? " PUPPET" : " own") + " prefab=" + std::to_string(unit->PrefabId) + " pos=(" +
                Rounded(place.x, 1) + ", " + Rounded(place.y, 1) + ", " + Rounded(place.z, 1) + ") hp=";
        if (const Health* const health = unit->Health())
            text += Rounded(health->CurrentHealth(), 0) + "/" + Rounded(health->maxHealth, 0) +
                    (unit->IsAlive() ? "" : " DEAD");
        else
            text += "-";
        if (unit->IsPuppet) text += " hasPose=" + TextOf(unit->HasPose());
        text += "\n";
        if (unit->IsHero()) text += LookOf(unit->Owner());
    }
}

}  // namespace game
