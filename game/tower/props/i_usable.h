#pragma once

namespace game {

class CharacterMovement;

// What a fighter can use: a water cooler, a machine.
class IUsable {
public:
    virtual ~IUsable() = default;
    virtual void Use(CharacterMovement& character) = 0;
    virtual bool CanUse() const = 0;
};

}  // namespace game
