// Several components of one object that want to know when it moves share its one move watcher.
#pragma once

#include "engine/core/scene_object.h"

namespace engine {

class Follower : private MoveWatcher {
protected:
    ~Follower() = default;

    void Follow(SceneObject& object) {
        _next = static_cast<Follower*>(object.GetMoveWatcher());
        object.SetMoveWatcher(this);
    }
    void Unfollow(SceneObject& object) {
        Follower* const first = static_cast<Follower*>(object.GetMoveWatcher());
        if (first == this) {
            object.SetMoveWatcher(_next);
        } else {
            for (Follower* one = first; one; one = one->_next)
                if (one->_next == this) {
                    one->_next = _next;
                    break;
                }
        }
        _next = nullptr;
    }

    virtual void OwnerMoved() = 0;  // or its layer has changed

private:
    void ObjectMoved() final {
        OwnerMoved();
        if (_next) _next->ObjectMoved();
    }

    Follower* _next = nullptr;
};

}  // namespace engine
