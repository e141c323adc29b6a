// Checks that throw, lists in the log, and shapes drawn into the world while developing.
//
// Of the shapes only the plain line in a given colour is drawn. The others are here so that code which asks for them
// builds; who needs to see one draws it of lines.
#pragma once

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/render/graphics.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/maths/geometry/frustum.h"
#include "game/maths/geometry/shapes.h"

namespace game::DebugUtils {

using engine::Colour;
using engine::Quat;
using engine::Vec2;
using engine::Vec3;

inline void DrawLine(Vec3 start, Vec3 end, Colour colour) {
    engine::Graphics::DrawLine(start, end, colour);
}
inline void DrawLine(Vec3 /*start*/, Vec3 /*end*/) {}
inline void DrawLine(const Line3&) {}
inline void DrawFrustum(const Frustum&, Colour = {}) {}
inline void DrawCapsule(const Capsule3&, Colour = {}) {}
inline void DrawCapsule(Vec3 /*start*/, Vec3 /*end*/, float /*radius*/, Colour = {}) {}
inline void DrawSphere(Vec3 /*center*/, float /*radius*/, Colour = {}) {}
inline void DrawSphere(const Sphere3&, Colour = {}) {}
inline void DrawBox(const Box3&, Colour = {}) {}
inline void DrawBox(Vec3 /*center*/, Vec3 /*dimensions*/, Quat /*rotation*/, Colour = {}) {}
inline void DrawRectangle(Vec3 /*center*/, Vec2 /*dimensions*/, Quat /*rotation*/, Colour = {}) {}
inline void DrawRectangle(Vec3 /*center*/, Vec2 /*dimensions*/, Colour = {}) {}
inline void DrawRectangle(const engine::Rect&, Colour = {}) {}
inline void DrawSquare(Vec3 /*center*/, float /*width*/, Quat /*rotation*/, Colour = {}) {}
inline void DrawSquare(Vec3 /*center*/, float /*width*/, Colour = {}) {}
inline void DrawArrow(Vec3 /*start*/, Vec3 /*end*/, Colour = {}) {}
inline void DrawArrow(Vec3 /*start*/, Vec3 /*end*/, Vec3 /*normal*/, Colour = {}) {}
inline void DrawArrow(Vec3 /*start*/, Vec3 /*end*/, float /*capLength*/, Colour = {}) {}
inline void DrawArrow(Vec3 /*start*/, Vec3 /*end*/, float /*capLength*/, Vec3 /*normal*/) {}
inline void DrawArrow(Vec3 /*start*/, Vec3 /*end*/, Vec3 /*normal*/, float /*capLength*/, Colour) {}
inline void DrawArrowRay(Vec3 /*start*/, Vec3 /*direction*/, float /*capLength*/, Colour) {}
inline void DrawCircle(Vec3 /*center*/, float /*radius*/, Vec3 /*normal*/, Colour = {}) {}
inline void DrawCircle(Vec3 /*center*/, float /*radius*/, Colour = {}) {}
inline void DrawCircularArc(Vec3 /*origin*/, Vec3 /*direction*/, float /*radius*/, float /*angle*/, Vec3 /*normal*/,
                            Colour = {}) {}
inline void DrawCircularArc(Vec3 /*origin*/, Vec3 /*direction*/, float /*radius*/, float /*angle*/, Colour = {}) {}
inline void DrawCircularSector(Vec3 /*origin*/, Vec3 /*direction*/, float /*radius*/, float /*angle*/, Vec3 /*normal*/,
                               Colour = {}) {}
inline void DrawCircularSector(Vec3 /*origin*/, Vec3 /*direction*/, float /*radius*/, float /*angle*/, Colour = {}) {}
inline void DrawAnnulusSector(Vec3 /*origin*/, Vec3 /*direction*/, float /*innerRadius*/, float /*outerRadius*/,
                              float /*angle*/, Vec3 /*normal*/, Colour = {}) {}
inline void DrawAnnulusSector(Vec3 /*origin*/, Vec3 /*direction*/, float /*innerRadius*/, float /*outerRadius*/,
                              float /*angle*/, Colour = {}) {}
inline void DrawDottedLine(Vec3 /*start*/, Vec3 /*end*/, float /*dashLength*/, float /*gapLength*/, Colour = {}) {}
inline void DrawDottedLine(Vec3 /*start*/, Vec3 /*end*/, Colour = {}) {}
inline void DrawSolidRectangle(Vec3 /*position*/, Vec2 /*dimensions*/, Vec3 /*normal*/, Colour) {}
inline void DrawSolidRectangle(Vec3 /*position*/, Vec2 /*dimensions*/, Colour) {}

// ---- checks. Each takes a message of its own in place of the usual one

namespace detail {
inline void Assert(bool condition, const std::string& errorMessage, const std::string& usualMessage) {
    if (!condition) throw engine::Error(errorMessage.empty() ? usualMessage : "Assert failed: " + errorMessage);
}
}  // namespace detail

template <class T>
void AssertIsEnumType(const std::string& errorMessage = "") {
    detail::Assert(std::is_enum_v<T>, errorMessage, "Assert failed, Type is not an enum!");
}
inline void AssertNormalized(float value, const std::string& errorMessage = "") {
    detail::Assert(value >= 0 && value <= 1, errorMessage, "Assert failed, value not normalized: " + TextOf(value));
}
template <class List>
void AssertValidIndex(int index, const List& list, const std::string& errorMessage = "") {
    detail::Assert(index >= 0 && static_cast<size_t>(index) < std::size(list), errorMessage,
                   "Assert failed, index is invalid: " + TextOf(index));
}
template <class Collection>
void AssertNotEmpty(const Collection& collection, const std::string& errorMessage = "") {
    detail::Assert(std::size(collection) > 0, errorMessage, "Assert failed, list is empty.");
}
template <class T>  // both ends included
void AssertInRange(T value, std::type_identity_t<T> lowerBound, std::type_identity_t<T> upperBound,
                   const std::string& errorMessage = "") {
    detail::Assert(value >= lowerBound && value <= upperBound, errorMessage,
                   "Assert failed, value not in range: " + TextOf(value));
}

template <class Collection>
void LogCollection(const Collection& collection, bool oneLine) {
    if (std::empty(collection))
        engine::Log::Info("Empty collection.");
    else if (oneLine)
        engine::Log::Info(CollectionExtensions::GetElementsAsString(collection, oneLine));
    else
        for (const auto& element : collection) engine::Log::Info(TextOf(element));
}

}  // namespace game::DebugUtils
