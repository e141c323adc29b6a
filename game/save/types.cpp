#include "game/save/types.h"

#include "game/save/data_manager.h"

namespace game {

void ListSaveTypes(Types& types) {
    types.Add<DataManager>();
}

}  // namespace game
