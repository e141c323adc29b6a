// The experience of a run; when the bar is full, a promotion is due.
#pragma once

#include "game/foundation/singleton_behaviour.h"

namespace game {

class Experience : public SingletonBehaviour<Experience> {
    DESIGNED(Experience)
public:
    int numberOfDoubleXPDeaths = 0;  // knock-outs left that count twice

    void AddExperience(int points);
    int Points() const { return _points; }
    int Cap() const;
    int Missing() const { return Cap() - _points; }

private:
    int _points = 0;
};

}  // namespace game
