// Words across the picture: who comes next, what was won. They stand over the fight, never before it.
#pragma once

#include "engine/ui/fade_group.h"
#include "engine/ui/label.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class Announcement : public SingletonBehaviour<Announcement> {
    DESIGNED(Announcement, _title, _line, _all)
public:
    // The newest takes the place of the one before.
    void Show(const std::string& title, const std::string& line, float seconds, Colour colour = {1, 1, 1, 1});

    void OnCreate() override;

private:
    Ref<Label> _title, _line;
    Ref<FadeGroup> _all;
};

}  // namespace game
