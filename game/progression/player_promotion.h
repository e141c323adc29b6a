// How often the player was promoted, and what he chose when he signed on. Saved, unlike the rest of a run.
#pragma once

#include "engine/core/per_program.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class PlayerPromotion : public SingletonBehaviour<PlayerPromotion> {
    DESIGNED(PlayerPromotion)
public:
    static constexpr int CallOrder = -60;  // the tower asks for the difficulty

    // ---- of this run
    int promotionLevel = 0;
    int promotionDoorLevel = 0;  // doors revealed

    // ---- of the player
    inline static PerProgram<int> bossesDefeated;
    inline static PerProgram<int> overallPromotionLevel;
    inline static PerProgram<std::string> friendsName;
    inline static PerProgram<int> difficultyLevel;  // 0 to 2

    void LoadPlayerPromotion();
    void SavePlayerPromotion();
    void ResetPromotion();  // a run ends, or another begins
    // The tower opens. Who went home in the middle of a run has still beaten the bosses below him; that of his own
    // level waits for him again, and must not count twice.
    void BeginRun();
    void LeaveBossesBehind();  // on the way up
    bool IsActive() const { return Owner().IsActive(); }

    void OnCreate() override;
    void OnStart() override;
};

}  // namespace game
