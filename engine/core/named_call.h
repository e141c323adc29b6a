// A call that designer data asks for: an operation's name, alone or with what it is handed. Clips and buttons have
// them.
//     "EnableLeftFist"      ["PushSpineForward", 4]      ["PlaySound", "Swish"]      ["LiftUp", {"time": 0.05}]
// An asset is given by its name, or as the record of one that only this call needs.
#pragma once

#include <string>
#include <vector>

#include "engine/core/data.h"
#include "engine/core/type.h"

namespace engine {

class Component;
class SceneObject;

class NamedCall {
public:
    NamedCall() = default;
    NamedCall(std::string operation, Argument argument = {})
        : _operation(std::move(operation)), _argument(std::move(argument)) {}

    const std::string& Operation() const { return _operation; }
    const Argument& GetArgument() const { return _argument; }

    bool On(Component& component) const;  // false when it has no such operation
    // On every component that has the operation, in their order. What one throws is logged, and the next is called.
    bool OnAll(SceneObject& object) const;

private:
    friend void ReadValue(const Data& data, NamedCall& value);

    std::string _operation;
    Argument _argument;
    struct Found {
        const Type* type;
        const engine::Operation* operation;  // none: it has none of that name
    };
    mutable std::vector<Found> _found;  // names are looked up once a type
};

void ReadValue(const Data& data, NamedCall& value);

}  // namespace engine
