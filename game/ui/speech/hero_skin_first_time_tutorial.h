// What heroes are good for, told when a player opens their screen for the first time.
#pragma once

#include "game/save/saved_keys.h"
#include "game/ui/speech/first_time_tutorial.h"

namespace game {

class HeroSkinFirstTimeTutorial : public FirstTimeTutorial {
    DESIGNED(HeroSkinFirstTimeTutorial)
public:
    static constexpr const char* SeenKey = SavedKeys::heroSkinTutorialSeen;
    static constexpr const char* Steps[] = {
        "Equipping heroes will help you earn money.",
        "You will need to open the game daily to claim rewards based on the heroes you have equipped.",
        "You will receive heroes through gameplay and daily logins."};

    static void ResetSeenFlag() { Forget(SeenKey); }

private:
    const char* Key() const override { return SeenKey; }
    std::span<const char* const> Lines() const override { return Steps; }
};

}  // namespace game
