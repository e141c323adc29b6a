// Stands over the place of the weekly board until a hammer has built it. It looks and hangs like the other buttons that
// build the office.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class WeeklyBoardPoster;

class WeeklyBoardBuildButton : public Component {
    DESIGNED(WeeklyBoardBuildButton, _line, _text)
    OPERATIONS(WeeklyBoardBuildButton, OnClick)
public:
    static void TryCreate(WeeklyBoardPoster& poster);  // in the first chapter; later ones have no room for it

    void OnClick();

    void OnAfterFrame() override;

private:
    static constexpr int Cost = 1;  // hammers

    static bool ComputerBuilt();  // from then on it is offered
    void SetShown(bool isShown);
    void FollowPoster();

    Ref<ui::Image> _line;  // fills when it is built
    Ref<Label> _text;

    Ref<WeeklyBoardPoster> _poster;
    bool _building = false;
};

}  // namespace game
