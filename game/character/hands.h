// Whether a player has a controller in his hands or sits at the keys. Whatever names a key asks here, so that everybody
// reads what he presses.
#pragma once

#include <string>

namespace game {

class Hands {
public:
    static bool AreOnController(int player);  // 0 for the first at this device, 1 for the second
    static bool AreAllOnControllers();

    // What everybody presses for the same thing, once each: "Q or Y".
    static std::string Press(const std::string& first, const std::string& second, const std::string& onController,
                             const std::string& between);

    static void HaveUsedKeysOf(int player);  // one of those that only he has while two play
};

}  // namespace game
