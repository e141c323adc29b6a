// On writing beside a ladder: tells a new player how to climb, while he is on its floor. Where a narrow screen does not
// show the ladder, it points to it once the fight is over. Who has climbed up once knows.
#pragma once

#include "engine/core/per_program.h"
#include "engine/ui/text_in_world.h"
#include "game/names.h"

namespace game {

class Unit;

class ClimbSign : public Component {
    DESIGNED(ClimbSign)
public:
    void OnCreate() override;
    void OnAfterFrame() override;

private:
    bool IsOnFloorOf(const Unit& hero) const;
    bool HasClimbedHere(const Unit& hero) const;
    float WayIntoPicture() const;  // from its place; to the right positive

    Vec3 _place = Zero;  // beside the ladder
    std::string _says;   // before the word
    inline static PerProgram<bool> _isKnown;
};

}  // namespace game
