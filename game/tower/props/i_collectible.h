#pragma once

namespace game {

class CharacterMovement;

// What a fighter collects by standing near it.
class ICollectible {
public:
    virtual ~ICollectible() = default;
    virtual void Collect(CharacterMovement& collector) = 0;  // may come more than once in a frame
    virtual bool ImmediatelyCollect() const = 0;
    virtual bool ReadyForCollection() const = 0;
    virtual void AddToListOfCollectingCharacters(CharacterMovement& character) = 0;
    virtual void RemoveFromListOfCollectingCharacters(CharacterMovement& character) = 0;
    virtual float CollectRange() const = 0;
    virtual bool Bonus() const = 0;
};

}  // namespace game
