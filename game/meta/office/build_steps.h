// Hammers turn into steps of a room, one each.
#pragma once

namespace game {

// The last step books all that a finished room brings, at once. What is then seen of it may be cut short at any time.
void TakeBuildSteps(int group, int steps);

}  // namespace game
