// A list of functions that any thread may join and leave. They are called on the thread that raises it.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace game {

template <class... A>
class RuntimeEvent {
public:
    using Callback = std::function<void(A...)>;

    RuntimeEvent() = default;
    RuntimeEvent& operator=(RuntimeEvent&& other) noexcept {  // a new program begins with nobody
        const std::lock_guard lock(_mutex);
        _callbacks = std::move(other._callbacks);
        return *this;
    }

    int Add(Callback callback) {  // what it answers is for Remove
        const std::lock_guard lock(_mutex);
        auto changed = std::make_shared<Callbacks>(*_callbacks);
        changed->push_back({++_last, std::move(callback)});
        _callbacks = std::move(changed);
        return _last;
    }
    void Remove(int added) {
        const std::lock_guard lock(_mutex);
        auto changed = std::make_shared<Callbacks>(*_callbacks);
        std::erase_if(*changed, [added](const Entry& entry) { return entry.id == added; });
        _callbacks = std::move(changed);
    }
    void Raise(A... a) const {
        const std::shared_ptr<const Callbacks> callbacks = Now();
        for (const Entry& entry : *callbacks) entry.callback(a...);
    }

private:
    struct Entry {
        int id;
        Callback callback;
    };
    using Callbacks = std::vector<Entry>;

    std::shared_ptr<const Callbacks> Now() const {
        const std::lock_guard lock(_mutex);
        return _callbacks;
    }

    mutable std::mutex _mutex;
    std::shared_ptr<const Callbacks> _callbacks = std::make_shared<Callbacks>();
    int _last = 0;
};

}  // namespace game
