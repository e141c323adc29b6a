// The moves that somebody begins with, as a row of small cards: each has a frame and, as its second picture, the
// move's.
#pragma once

#include "engine/core/asset.h"
#include "engine/ui/image.h"
#include "game/meta/archetypes/office_architype.h"

namespace game {

// The cards' own pictures, in order.
std::vector<Ref<ui::Image>> ShowStartingMoves(const OfficeArchitype& archetype, const Template& emptyMoveCard,
                                              SceneObject& parent);

}  // namespace game
