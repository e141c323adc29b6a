#include "engine/ui/ui_system.h"

#include "engine/text/letter_atlas.h"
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
    // When the letters begin anew half-way, what was painted before shows others in their places.
    int letters;
    int rounds = 0;
    do {
        letters = LetterAtlas::Generation();
        for (ui::Canvas* const canvas : canvases) canvas->Paint();
        for (TextInWorld* const text : TextInWorld::Shown()) text->Paint();
    } while (letters != LetterAtlas::Generation() && ++rounds < 2);
}

std::unique_ptr<System> MakeUi() {
    return std::make_unique<UiSystem>();
}

}  // namespace engine
