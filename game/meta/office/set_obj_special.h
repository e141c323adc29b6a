// Of two objects with children for the same occasions, the children with one number are there.
#pragma once

#include "game/names.h"

namespace game {

class SetObjSpecial : public Component {
    DESIGNED(SetObjSpecial, index, objA, objB)
public:
    static constexpr int CallOrder = 10;  // after the menu, which says the number

    int index = 0;

    void OnEnable() override {
        for (const Ref<SceneObject>& object : {objA, objB})
            for (size_t i = 0; object && i < object->ChildCount(); ++i)
                object->Child(i).SetActive(static_cast<int>(i) == index);
    }

private:
    Ref<SceneObject> objA, objB;
};

}  // namespace game
