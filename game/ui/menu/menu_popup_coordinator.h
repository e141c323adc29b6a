// Shows at most one popup a visit to the menu, when nothing else goes on: a gift that is due, else a hero on offer, else
// what is for sale.
#pragma once

#include <array>
#include <optional>

#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class MenuPopupCoordinator : public Component {
    DESIGNED(MenuPopupCoordinator, blockers)
public:
    inline static PerProgram<bool> SuppressNextMenu;  // the next visit has none

    enum class Sale { Shop = 4 };  // these numbers are saved

    void OnStart() override;

private:
    static constexpr float TimeReadyTimeout = 6;  // seconds to wait for the day

    Routine ShowWhenCalm();
    bool IsCalm() const;
    static void ShowNext();

    static constexpr std::array Sales = {Sale::Shop};
    static bool IsAvailable(Sale sale);
    static std::optional<Sale> LongestUnseen();
    static void ShowSale(Sale sale);

    std::vector<Ref<SceneObject>> blockers;  // windows that nothing opens over
};

}  // namespace game
