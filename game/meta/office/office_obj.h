// What can stand in one place of the office: an object for each item of a group.
#pragma once

#include <vector>

#include "engine/core/designed.h"
#include "game/names.h"

namespace game {

struct OfficeObj {
    DESIGNED(OfficeObj, listObject)
    std::vector<Ref<SceneObject>> listObject;

    SceneObject* At(int item) const {  // none: there is no such item
        return item >= 0 && static_cast<size_t>(item) < listObject.size() ? listObject[static_cast<size_t>(item)].Get()
                                                                          : nullptr;
    }
    void Show(bool b) const {  // all or none
        for (const Ref<SceneObject>& object : listObject) {
            if (!object) continue;
            object->SetLocalScale(b ? One : Zero);
            object->SetActive(b);
        }
    }
    void Show(int i) const {  // only this one; none when there is no such item
        Show(false);
        if (SceneObject* const object = At(i)) {
            object->SetLocalScale(One);
            object->SetActive(true);
        }
    }
};

}  // namespace game
