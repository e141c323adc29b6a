// What this folder offers to designer data.
#pragma once

namespace engine {
class Types;
}

namespace game {
void ListFoundationTypes(engine::Types& types);
}
