/*
 * Makes fonts known to the types and to the assets, by file ending.
 */
#include "engine/assets/assets.h"
#include "engine/text/font.h"
#include "engine/text/text.h"

namespace engine {

void ListTextTypes(Types& types) {
    types.Add<Font>();
    Assets::AddFileKind<Font>({".otf", ".ttf"});
}

}  // namespace engine
