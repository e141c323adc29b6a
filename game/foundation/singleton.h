// The base of a plain object that exists once, from its first use to the end of the program.
#pragma once

namespace game {

template <class T>
class Singleton {
public:
    static bool HasInstance() { return _instance != nullptr; }
    static T& Instance() {
        if (!_instance) _instance = new T;
        return *_instance;
    }

private:
    inline static T* _instance = nullptr;  // kept on purpose: others may use it while the program ends
};

}  // namespace game
