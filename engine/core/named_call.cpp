/*
 * Reads a call from designer data and carries it out on components by operation name. ReadValue
 * runs first and uses the registered types to decide what kind of argument to read. On then looks
 * the name up in the type of the actual component, and OnAll does so for each component of an
 * object.
 */
#include "engine/core/named_call.h"

#include <limits>

#include "engine/core/component.h"
#include "engine/core/world.h"

namespace engine {

bool NamedCall::On(Component& component) const {
    const Type& type = component.GetType();
    const engine::Operation* operation = nullptr;
    bool isKnown = false;
    for (const Found& found : _found)
        if (found.type == &type) {
            operation = found.operation;
            isKnown = true;
        }
    // A failed lookup is stored too, as a null operation, so types without the operation are not
    // searched again.
    if (!isKnown) _found.push_back({&type, operation = type.FindOperation(_operation)});
    if (!operation) return false;
    // The cast to void* yields the address of the complete object, not of its Component part.
    operation->call(dynamic_cast<void*>(&component), _argument);
    return true;
}

bool NamedCall::OnAll(SceneObject& object) const {
    bool isCalled = false;
    // A component whose call throws counts as called, since it did have the operation.
    for (Component* const component : object.Components())
        if (!Guarded(component, [&] { isCalled |= On(*component); })) isCalled = true;
    return isCalled;
}

// Data that hands something over names an operation that takes something. Which class has it is not known here, so one
// name must take the same thing wherever data calls it.
static const Operation* FindTaker(const std::string& name) {
    const Operation* found = nullptr;
    for (const auto& [typeName, type] : Types::All())
        if (const Operation* const operation = type->FindOperation(name)) {
            // The first operation that takes something wins. One that takes nothing is only
            // remembered, so that ReadValue can still complain about a needless argument.
            if (operation->takes != Operation::Takes::Nothing) return operation;
            found = operation;
        }
    return found;
}

void ReadValue(const Data& data, NamedCall& value) {
    // Assigning a whole new call also drops the old argument and the lookups made for the old
    // name. The argument stays empty unless a case below sets it.
    value = NamedCall(data.IsList() && data.Size() > 0 ? data.Item(0).Text("") : data.Text(""));
    if (!data.IsList()) return;
    if (data.Size() != 2) {
        data.Complain("a call is a name, or a list of a name and what it is handed");
        return;
    }
    const Operation* const operation = FindTaker(value._operation);
    const Data argument = data.Item(1);
    if (!operation) return;  // told when it is called: who has it may not be part of this program
    switch (operation->takes) {
        case Operation::Takes::Nothing:
            argument.Complain(value._operation + " takes nothing");
            break;
        case Operation::Takes::Bool:
            value._argument = argument.Bool(false);
            break;
        case Operation::Takes::Int:
            // The limits of int are passed along because the result is narrowed to int, the type
            // stored in the argument.
            value._argument =
                static_cast<int>(argument.Integer(0, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
            break;
        case Operation::Takes::Float:
            value._argument = argument.Float(0);
            break;
        case Operation::Takes::Text:
            value._argument = argument.Text("");
            break;
        case Operation::Takes::Object:
            value._argument = Ref<Object>(argument.FindAsset(*operation->object));
            break;
    }
}

}  // namespace engine
