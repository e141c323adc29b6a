#pragma once

namespace game {

struct Damage;

// A thing that blows can break.
class IDamageableProp {
public:
    virtual ~IDamageableProp() = default;
    virtual void TakeDamage(Damage& damage) = 0;
};

}  // namespace game
