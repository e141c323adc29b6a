#pragma once

#include "engine/core/errors.h"

namespace game {

class CharacterMovement;

// What a fighter collects by standing near it: at once, as a rule. What lets him wait keeps a list of those who do.
class ICollectible {
public:
    virtual ~ICollectible() = default;
    virtual void Collect(CharacterMovement& collector) = 0;  // may come more than once in a frame
    virtual bool ImmediatelyCollect() const { return true; }
    virtual bool ReadyForCollection() const { return true; }
    virtual void AddToListOfCollectingCharacters(CharacterMovement&) { ThrowHasNoList(); }
    virtual void RemoveFromListOfCollectingCharacters(CharacterMovement&) { ThrowHasNoList(); }
    virtual float CollectRange() const = 0;
    virtual bool Bonus() const { return false; }

private:
    [[noreturn]] static void ThrowHasNoList() { throw engine::NotImplementedError("It is collected at once"); }
};

}  // namespace game
