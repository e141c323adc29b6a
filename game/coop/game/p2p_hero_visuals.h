// How the two heroes of a co-op run look: the partner as he chose to, and the second player in violet for blue.
#pragma once

#include <unordered_map>

#include "engine/render/material.h"
#include "game/names.h"

namespace game {

class CharacterColors;

struct P2PHeroVisuals {
    static int EquippedSkin();                              // of the player's own hero, by its place among the heroes
    static void Apply(SceneObject& hero, int playerIndex);  // his colours, and his name above him
    static void CopyLook(SceneObject& source, SceneObject& target);
    static void ApplySkin(SceneObject& target, int skinId);  // stays as he is when there is no such skin

    // ---- blue becomes another hue, and no stronger than it may be

    static void Tint(SceneObject& hero, CharacterColors* colours, float hue, float maxSaturation);
    // Copies that all heroes share; the same one when there is nothing blue in it.
    static Ref<Material> Shift(const Ref<Material>& source, float hue, float maxSaturation);
    static Ref<Picture> RecolorTexture(const Ref<Picture>& source, float hue, float maxSaturation);  // or none
    static bool IsBlue(Colour colour);
    static bool HasBlueColor(const Material& material);

    // Which part of the one hero is which of the other: by the way to it, else by its parent's name and its own.
    using Matches = std::unordered_map<const SceneObject*, SceneObject*>;
    static Matches MatchTransforms(const SceneObject& sourceRoot, const SceneObject& targetRoot);
};

}  // namespace game
