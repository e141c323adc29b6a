#include "game/meta/types.h"

#include "game/meta/office_architype.h"
#include "game/meta/unlock_manager.h"

namespace game {

void ListMetaTypes(Types& types) {
    types.Add<OfficeArchitype>();
    types.Add<UnlockManager>();
}

}  // namespace game
