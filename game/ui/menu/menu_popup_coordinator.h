// Shows at most one popup a visit to the menu, when nothing else goes on: a gift that is due, else a hero on offer.
#pragma once

#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class MenuPopupCoordinator : public Component {
    DESIGNED(MenuPopupCoordinator, blockers)
public:
    inline static PerProgram<bool> SuppressNextMenu;  // the next visit has none

    void OnStart() override;

private:
    static constexpr float TimeReadyTimeout = 6;  // seconds to wait for the day

    Routine ShowWhenCalm();
    bool IsCalm() const;
    static void ShowNext();

    std::vector<Ref<SceneObject>> blockers;  // windows that nothing opens over
};

}  // namespace game
