#include "game/meta/types.h"

#include "game/meta/office_architype.h"

namespace game {

void ListMetaTypes(Types& types) {
    types.Add<OfficeArchitype>();
}

}  // namespace game
