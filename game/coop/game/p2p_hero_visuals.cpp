/*
 * Gives a co-op hero its player's colours and carries one hero's look over to another. Tinting
 * walks the hero's materials and swaps blue ones for copies turned to the player's hue. Those
 * copies, their recoloured pictures and the way back to the designed material sit in shared
 * caches, so asking again for the same source brings back the same result. Copying a look first
 * pairs the parts of two object trees, then hands models, designed materials and visibility from
 * part to part.
 */
#include "game/coop/game/p2p_hero_visuals.h"

#include <deque>
#include <map>
#include <memory>

#include "engine/core/per_program.h"
#include "engine/render/mesh_renderer.h"
#include "game/character/unit.h"
#include "game/combat/effects/character_colors.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/ui/p2p_player_label.h"
#include "game/maths/colour_spaces.h"
#include "game/meta/heroes/switch_hero_control.h"
#include "game/save/data_manager.h"

namespace game {

// The index comes from the saved profile and is checked before use: with 3 heroes in the list, a
// saved 3 or -1 gives 0, and so does a hero whose status is not 1. A missing profile also gives 0.
int P2PHeroVisuals::EquippedSkin() {
    const DataManager* const profile = DataManager::Find();
    if (!profile) return 0;
    const int hero = profile->CurrentHero();
    const std::vector<HeroData>& heroes = profile->listHeroData;
    const bool isOwned =
        hero >= 0 && static_cast<size_t>(hero) < heroes.size() && heroes[static_cast<size_t>(hero)].Status() == 1;
    return isOwned ? hero : 0;
}

void P2PHeroVisuals::Apply(SceneObject& hero, int playerIndex) {
    const Colour colour = P2PMode::PlayerColor(playerIndex);
    CharacterColors* const colours = hero.GetComponent<CharacterColors>();
    if (colours) colours->damageNumberColor = colour;
    if (playerIndex != 0) {  // the first player keeps the look that he knows
        const HSVColour wanted(colour);
        // The saturation of the player's colour goes in as a ceiling, not as the new value, so
        // pale parts stay pale.
        Tint(hero, colours, wanted.H(), wanted.S());
    }
    P2PPlayerLabel::Create(hero.GetComponent<Unit>(), playerIndex);
}

// What a renderer has made for itself stays with it.
static bool IsOwnCopy(const Material* material) {
    // Told by the end of the name alone. Copies made by Shift end in "(P2P)" and so don't count as
    // a renderer's own.
    return material && material->GetName().ends_with("(Instance)");
}

// ---- blue becomes another hue

struct Recoloured {
    // Keyed by the designed material without the hue, so the first hue asked for a material is the
    // one later calls get back. The pictures below work the same way.
    std::unordered_map<const Material*, std::unique_ptr<Material>> ShiftedCache;  // none: it needs no copy
    std::unordered_map<const Material*, Ref<Material>> Originals;                 // of the copies
    std::unordered_map<const Picture*, std::unique_ptr<Picture>> RecoloredTextures;
};
static PerProgram<Recoloured> _made;

// Turns a shifted copy back into the material it was made from; whatever is not such a copy comes
// back unchanged.
static Ref<Material> DesignedBehind(const Ref<Material>& material) {
    const auto found = _made.Originals.find(material.Get());
    return found == _made.Originals.end() ? material : found->second;
}

// Hue runs from 0 to 1 here, so the range covers 180 to about 259 degrees, from cyan to the edge
// of violet.
static bool IsBlueHue(const HSVColour& colour) {
    return colour.H() >= 0.5f && colour.H() <= 0.72f;
}
bool P2PHeroVisuals::IsBlue(Colour colour) {
    const HSVColour measured(colour);
    // Near-greys have a hue too, but it can't be seen, so they are left out by saturation first.
    return measured.S() >= 0.05f && IsBlueHue(measured);
}

static Colour WithHue(HSVColour colour, float hue, float maxSaturation) {
    return HSVColour(hue, std::min(colour.S(), maxSaturation), colour.V(), colour.A()).ToRGB();
}

// Its glow is a share of its colour and follows by itself.
template <class Call>
static void EachColour(Material& material, Call&& call) {
    call(material.colour);
    call(material.emission);
    for (Colour& channel : material.channels) call(channel);
}

bool P2PHeroVisuals::HasBlueColor(const Material& material) {
    return IsBlue(material.colour) || IsBlue(material.emission) ||
           std::any_of(material.channels.begin(), material.channels.end(), IsBlue);
}

Ref<Material> P2PHeroVisuals::Shift(const Ref<Material>& source, float hue, float maxSaturation) {
    if (!source) return source;
    // Going back to the design first means that shifting a copy finds that same copy instead of
    // making a copy of a copy.
    const Ref<Material> base = DesignedBehind(source);
    // The empty entry goes in before the work. If nothing turns out to be blue it stays empty, and
    // the next call returns the base at once.
    const auto [known, isNew] = _made.ShiftedCache.try_emplace(base.Get());
    if (!isNew) return known->second ? Ref<Material>(known->second.get()) : base;
    const Ref<Picture> picture = RecolorTexture(base->picture, hue, maxSaturation);
    if (!picture && !HasBlueColor(*base)) return base;
    std::unique_ptr<Material> copy = base->Copy();
    copy->SetName(base->GetName() + " (P2P)");
    if (picture) copy->picture = picture;
    EachColour(*copy, [&](Colour& colour) {
        if (IsBlue(colour)) colour = WithHue(colour, hue, maxSaturation);
    });
    _made.Originals[copy.get()] = base;
    return *(known->second = std::move(copy));
}

Ref<Picture> P2PHeroVisuals::RecolorTexture(const Ref<Picture>& source, float hue, float maxSaturation) {
    if (!source) return nullptr;
    const auto known = _made.RecoloredTextures.find(source.Get());
    // A null found here is an answer as well: this picture was looked at and needs no change.
    if (known != _made.RecoloredTextures.end()) return known->second.get();
    engine::Image image = source->Pixels();
    size_t changed = 0;
    for (uint32_t& pixel : image.pixels) {
        // Red sits in the lowest byte, then green, then blue. Alpha in the top byte takes no part
        // in the test and is kept when the pixel is written back.
        const auto channel = [&](int shift) { return static_cast<float>(pixel >> shift & 0xFF) / 255; };
        const HSVColour colour(Colour{channel(0), channel(8), channel(16), 1});
        // Dark or greyish pixels are passed over; the saturation limit is stricter than the one
        // for material colours.
        if (colour.S() < 0.15f || colour.V() < 0.08f || !IsBlueHue(colour)) continue;
        const Colour shifted = WithHue(colour, hue, maxSaturation);
        const auto byte = [](float value) { return static_cast<uint32_t>(std::lround(Clamp01(value) * 255)); };
        pixel = (pixel & 0xFF000000) | byte(shifted.b) << 16 | byte(shifted.g) << 8 | byte(shifted.r);
        ++changed;
    }
    // The entry is made before the test below, so a refusal is remembered and the pixels aren't
    // read again.
    std::unique_ptr<Picture>& made = _made.RecoloredTextures[source.Get()];
    // Whole-number division: a 256 by 256 picture has 65536 pixels, so 655 changed ones are still
    // too few and 656 are enough. An empty image ends here too.
    if (changed <= image.pixels.size() / 100) return nullptr;  // a few dots are not worth a picture of their own
    made = std::make_unique<Picture>(std::move(image));
    made->SetName(source->GetName() + " (P2P)");
    made->hardPixels = source->hardPixels;
    return made.get();
}

// Also what he puts on again after a hit or a revival.
void P2PHeroVisuals::Tint(SceneObject& hero, CharacterColors* colours, float hue, float maxSaturation) {
    const auto shift = [=](const Ref<Material>& material) { return Shift(material, hue, maxSaturation); };
    if (colours) {
        colours->ChangeHeroMaterials(shift);
        if (const Unit* const unit = colours->GetComponent<Unit>()) colours->AssignColors(*unit);
    }
    // Inactive parts are included, so something shown later already wears the right colour.
    for (MeshRenderer* const renderer : hero.GetComponentsInChildren<MeshRenderer>(/*includeInactive*/ true))
        for (size_t i = 0; i < renderer->MaterialCount(); ++i) {
            Material* const worn = renderer->GetMaterial(i);
            if (IsOwnCopy(worn)) continue;
            // An empty slot, a material without blue and a copy already worn all come back as they
            // were, and the slot isn't written.
            if (const Ref<Material> shifted = shift(worn); shifted != worn) renderer->SetMaterial(shifted, i);
        }
}

// ---- one hero's look on another

struct Part {
    SceneObject* object;
    // The path runs from the root, the key holds just the parent and the part itself. The second
    // Arm under Body has the key "Body#0/Arm#1" at whatever depth Body hangs.
    std::string path, key;
};
// All below an object, parents before children. Of children with one name each has its number.
static void ListParts(const SceneObject& above, const std::string& path, const std::string& nameAbove,
                      std::vector<Part>& parts) {
    std::map<std::string, int> sameName;
    for (SceneObject* const child : above.Children()) {
        const std::string name = child->GetName() + "#" + std::to_string(sameName[child->GetName()]++);
        parts.push_back({child, path + "/" + name, nameAbove.empty() ? name : nameAbove + "/" + name});
        ListParts(*child, path + "/" + name, name, parts);
    }
}

// Pairs parts in two passes, exact path first, then key, and uses each target once. A source at
// "/Rig#0/Body#0/Arm#0" can thus still find a target at "/Body#0/Arm#0". The roots themselves are
// not listed, and a source without a partner is simply absent from the result.
P2PHeroVisuals::Matches P2PHeroVisuals::MatchTransforms(const SceneObject& sourceRoot, const SceneObject& targetRoot) {
    std::vector<Part> sources, targets;
    ListParts(sourceRoot, "", "", sources);
    ListParts(targetRoot, "", "", targets);
    std::unordered_map<std::string, SceneObject*> byPath;
    for (const Part& target : targets) byPath[target.path] = target.object;

    Matches matches;
    for (const Part& source : sources) {
        const auto found = byPath.find(source.path);
        if (found == byPath.end()) continue;
        matches[source.object] = found->second;
        // What stays in byPath after this loop is still free, and the second pass relies on that.
        byPath.erase(found);
    }
    std::unordered_map<std::string, std::deque<SceneObject*>> byKey;  // those that are left
    for (const Part& target : targets)
        if (byPath.contains(target.path)) byKey[target.key].push_back(target.object);
    for (const Part& source : sources) {
        if (matches.contains(source.object)) continue;
        std::deque<SceneObject*>& left = byKey[source.key];
        if (left.empty()) continue;
        // Where several targets share a key, the first one listed goes first, so the order of
        // children decides.
        matches[source.object] = left.front();
        left.pop_front();
    }
    return matches;
}

static void CopyRenderer(const MeshRenderer& source, MeshRenderer& target) {
    if (target.model != source.model) {
        target.model = source.model;
        target.ShapesChanged();
    }
    const size_t count = std::min(source.MaterialCount(), target.MaterialCount());
    bool isShared = true;
    // All or nothing: one material of the source's own among these slots and the target keeps all
    // of its materials, rather than a mix of both.
    for (size_t i = 0; i < count; ++i) isShared &= !IsOwnCopy(source.GetMaterial(i));
    // The target gets the design, not the source's tint. A tint meant for the target therefore has
    // to come after this, or it is overwritten.
    for (size_t i = 0; isShared && i < count; ++i) target.SetMaterial(DesignedBehind(source.GetMaterial(i)), i);
    target.SetEnabled(source.IsEnabled());
    target.Owner().SetActive(source.Owner().IsActive());
    target.Owner().SetTag(source.Owner().Tag());
}

void P2PHeroVisuals::CopyLook(SceneObject& source, SceneObject& target) {
    const Matches matches = MatchTransforms(source, target);
    const auto matchOf = [&](const SceneObject& part) {
        const auto found = matches.find(&part);
        return found == matches.end() ? nullptr : found->second;
    };
    for (const MeshRenderer* const renderer : source.GetComponentsInChildren<MeshRenderer>(/*includeInactive*/ true))
        if (const SceneObject* const match = matchOf(renderer->Owner()))
            if (MeshRenderer* const other = match->GetComponent<MeshRenderer>()) CopyRenderer(*renderer, *other);
    const SwitchHeroControl* const look = source.GetComponent<SwitchHeroControl>();
    if (!look) return;
    const auto copyActive = [&](const SceneObject* part) {
        // A part that is null or has no partner is passed over.
        if (SceneObject* const match = part ? matchOf(*part) : nullptr) match->SetActive(part->IsActive());
    };
    // These two are switched by themselves because the loop above reaches a part only when both
    // sides carry a renderer.
    copyActive(look->partHero.Tie.Get());
    if (look->partHero.cloak.meshRenderer) copyActive(&look->partHero.cloak.meshRenderer->Owner());
}

void P2PHeroVisuals::ApplySkin(SceneObject& target, int skinId) {
    if (SwitchHeroControl* const look = target.GetComponent<SwitchHeroControl>()) look->SetHeroReward(skinId);
}

}  // namespace game
