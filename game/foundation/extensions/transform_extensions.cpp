/*
 * Works on whole objects: clears the children, or sets place, turn and scale together.
 */
#include "game/foundation/extensions/transform_extensions.h"

#include "game/foundation/extensions/misc_extensions.h"

namespace game::TransformExtensions {

void DestroyChildren(SceneObject& transform) {
    for (SceneObject* const child : MiscExtensions::GetChildren(transform)) MiscExtensions::SmartDestroy(child);
}

void SetTRS(SceneObject& transform, const Mat4& matrix) {
    // Columns 3, 2 and 1 give position, forward and up; the scale comes from column lengths, so it
    // is never negative.
    transform.SetPlace(Vec3(matrix[3]), engine::LookRotation(Vec3(matrix[2]), Vec3(matrix[1])));
    transform.SetLocalScale(Vec3(glm::length(matrix[0]), glm::length(matrix[1]), glm::length(matrix[2])));
}

void SetPositionAndRotation(SceneObject& transform, Vec3 position, Quat rotation, bool dontChangeChildren) {
    if (dontChangeChildren) {
        // Children first get the opposite move, since the parent then carries them along: parent
        // from 0 to 5, child at 7 is set to 2 and ends at 7.
        const Vec3 move = position - transform.Position();
        const Quat turn = rotation * engine::Inverse(transform.Rotation());
        for (SceneObject* const child : transform.Children())
            child->SetPlace(child->Position() - move, engine::Inverse(turn) * child->Rotation());
    }
    transform.SetPlace(position, rotation);
}

}  // namespace game::TransformExtensions
