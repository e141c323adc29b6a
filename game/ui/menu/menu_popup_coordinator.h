// Shows at most one popup a visit to the menu, when nothing else goes on: a gift that is due, else a hero on offer,
// else what the shop has.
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
    enum class Sale { Shop = 4 };                 // as players have them on their disks

    Routine ShowWhenCalm();
    bool IsCalm() const;
    static void ShowNext();
    static bool IsAvailable(Sale sale);
    static void Show(Sale sale);

    std::vector<Ref<SceneObject>> blockers;  // windows that nothing opens over
};

}  // namespace game
