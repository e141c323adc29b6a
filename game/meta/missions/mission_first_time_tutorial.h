// What missions are good for, told when a player opens their list for the first time.
#pragma once

#include "game/save/saved_keys.h"
#include "game/ui/speech/first_time_tutorial.h"

namespace game {

class MissionFirstTimeTutorial : public FirstTimeTutorial {
    DESIGNED(MissionFirstTimeTutorial)
public:
    static constexpr const char* SeenKey = SavedKeys::missionTutorialSeen;
    static constexpr const char* Steps[] = {"These are your Achievements. Every milestone you hit pays out here.",
                                            "Check back often and tap \"CLAIM\" to collect your rewards."};

    static void ResetSeenFlag() { Forget(SeenKey); }

private:
    const char* Key() const override { return SeenKey; }
    std::span<const char* const> Lines() const override { return Steps; }
};

}  // namespace game
