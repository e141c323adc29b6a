#include "game/ui/widgets/appear_after_time.h"

#include "engine/core/time.h"
#include "engine/ui/event_system.h"

namespace game {

void AppearAfterTime::OnFrame() {
    time -= Time::Delta();
    if (time > 0) return;
    SetEnabled(false);
    if (!holder) return;
    holder->SetActive(true);
    if (_makeSelected) SelectHolder();
}

// For two players, too: nobody has a cursor of his own then, so the keys of both move this one selection.
void AppearAfterTime::SelectHolder() const {
    EventSystem::Select(nullptr);
    EventSystem::SetFirst(holder.Get());
    EventSystem::Select(holder.Get());
}

}  // namespace game
