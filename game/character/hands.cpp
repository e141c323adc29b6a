/*
 * Decides for each player whether hints should name controller buttons or keys, by comparing when
 * each was last used. HaveUsedKeysOf notes the time of a player's own keys, AreOnController weighs
 * it against his controller, and Press builds the text from the answers.
 */
#include "game/character/hands.h"

#include <array>

#include "engine/core/per_program.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/character/player_input.h"
#include "game/foundation/device_platform.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

namespace {
struct KeysOfTwo {
    std::array<double, 2> lastUse{NeverUsed, NeverUsed};  // also in the next run
};
PerProgram<KeysOfTwo> keysOfTwo;
}  // namespace

void Hands::HaveUsedKeysOf(int player) {
    keysOfTwo.lastUse.at(static_cast<size_t>(player)) = Time::UnscaledNow();
}

bool Hands::AreOnController(int player) {
    const std::shared_ptr<const Controller> own = PlayerInput::ControllerOf(player);
    const bool isTouch = DevicePlatform::IsTouchDevice(), areTwo = PauseMenuContoller::SeveralPlay();
    const bool hasNothingElse = isTouch && areTwo;  // also while it sleeps
    if (!own || !(own->IsConnected() || hasNothingElse)) return false;
    if (isTouch) return true;
    if (areTwo) {
        constexpr double untilPutDown = 5;  // before that it was his partner who hit one of his keys
        // With the controller last used at 100, a key at 104 leaves him on it, and one at 106
        // moves him to the keys until he uses the controller again.
        return keysOfTwo.lastUse.at(static_cast<size_t>(player)) <= own->LastUse() + untilPutDown;
    }
    const std::shared_ptr<const Controller> last = Input::LastController();  // screens obey all of them
    return Input::LastUseOfKeys() <= (last ? last->LastUse() : NeverUsed);
}

bool Hands::AreAllOnControllers() {
    return AreOnController(0) && (!PauseMenuContoller::SeveralPlay() || AreOnController(1));
}

std::string Hands::Press(const std::string& first, const std::string& second, const std::string& onController,
                         const std::string& between) {
    const std::string& one = AreOnController(0) ? onController : first;
    if (!PauseMenuContoller::SeveralPlay()) return one;
    const std::string& other = AreOnController(1) ? onController : second;
    // Equal names are said once: two players on controllers read just "Y", not "Y or Y".
    return one == other ? one : one + between + other;
}

}  // namespace game
