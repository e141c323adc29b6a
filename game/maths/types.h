// What game/maths offers to designer data.
#pragma once

namespace engine {
class Types;
}

namespace game {
void ListMathsTypes(engine::Types& types);
}
