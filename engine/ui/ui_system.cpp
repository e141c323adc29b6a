#include "engine/ui/ui_system.h"

#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/text_in_world.h"
#include "engine/ui/ui.h"

namespace engine {

UiSystem::UiSystem() {
    EventSystem::Reset();
}

void UiSystem::ReadDevices() {
    EventSystem::BeginFrame();
}

void UiSystem::Layout() {
    static std::vector<ui::Canvas*> canvases;
    canvases = ui::Canvas::Open();  // what is drawn may open more
    for (ui::Canvas* const canvas : canvases) canvas->Fit();
    for (Label* const label : Label::Fitting()) label->Fit();
    engine::Layout::ArrangeAll();
    for (ui::Canvas* const canvas : canvases) canvas->Paint();
    for (TextInWorld* const text : TextInWorld::Shown()) text->Paint();
}

std::unique_ptr<System> MakeUi() {
    return std::make_unique<UiSystem>();
}

}  // namespace engine
