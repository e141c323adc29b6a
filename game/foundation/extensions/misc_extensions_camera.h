// What a camera sees where; text in the world, single particles, an animator's clips.
#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "engine/render/camera.h"
#include "engine/render/particle_emitter.h"
#include "engine/ui/text_in_world.h"
#include "game/foundation/containers/ordered_map.h"

namespace game::MiscExtensions {

inline engine::Ray NormalizedScreenPointToRay(const engine::Camera& camera, engine::Vec2 normalizedScreenPoint) {
    return camera.ScreenToRay(normalizedScreenPoint * engine::Vec2(camera.PixelSize()));
}
inline engine::Ray GetForwardRay(const engine::Camera& camera) {  // through the middle of the picture
    return NormalizedScreenPointToRay(camera, {0.5f, 0.5f});
}
engine::Ray GetMouseRay(const engine::Camera& camera);

// Of an orthographic camera: how much of the world it shows.
inline engine::Vec2 WorldspaceDimensions(const engine::Camera& camera) {
    return {2 * camera.size * camera.Aspect(), 2 * camera.size};
}
// Around two points of the world, in pixels from the UPPER left.
engine::Rect GetScreenspaceRect(const engine::Camera& camera, engine::Vec3 cornerA, engine::Vec3 cornerB);

// Room for what is written in the world, at the label's own scale: half as high again as its letters. WrittenSize tells
// exactly what the lines take up.
engine::Vec2 GetDimensions(const engine::TextInWorld& textMesh);

// ---- particles

void Emit(engine::ParticleEmitter& particleSystem, engine::Vec3 position, engine::Quat rotation);  // one
inline void EnableEmission(engine::ParticleEmitter& particleSystem) {
    particleSystem.emitting = true;
}
inline void DisableEmission(engine::ParticleEmitter& particleSystem) {
    particleSystem.emitting = false;
}

// ---- clips

inline engine::AnimationClip* GetClip(const engine::Animator& animator, std::string_view clipName) {  // none: unknown
    return animator.FindClip(clipName);
}
OrderedMap<std::string, engine::AnimationClip*> GetClipDictionary(const engine::Animator& animator);

}  // namespace game::MiscExtensions
