// What this folder offers to designer data.
#pragma once

namespace engine {
class Types;
}

namespace game {
void ListAudioTypes(engine::Types& types);
}
