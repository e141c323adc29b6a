/*
 * Gives each object its number and the small record through which references learn of its end. The
 * record is made at the first request and deleted by whichever goes last: the object, or the last
 * reference that holds it.
 */
#include "engine/core/object.h"

#include "engine/core/errors.h"
#include "engine/core/type.h"

namespace engine {

static int64_t lastId = 0;

Object::Object() : _life(nullptr), _id(++lastId) {}

Object::~Object() {
    if (!_life) return;
    _life->object = nullptr;
    if (_life->holders == 0) delete _life;
}

LifeLine* LifeLineOf(const Object* object) {
    if (!object) return nullptr;
    Object* const held = const_cast<Object*>(object);
    if (!held->_life) held->_life = new LifeLine{held, 0};
    return held->_life;
}

void ThrowEmptyReference(const char* typeName) {
    const std::string signature = typeName;  // "... [with T = Name]"
    const size_t from = signature.find("T = ");
    // With "[with T = Card]" the name starts 4 characters after the T and stops before the
    // bracket: Card.
    const std::string name = from == std::string::npos
                                 ? signature
                                 : signature.substr(from + 4, signature.find_first_of(";]", from) - from - 4);
    throw NullReferenceError("An empty reference to " + name + " was used");
}

const Type& Object::GetType() const {
    if (!_type) throw InvalidOperationError("The type of " + Name() + " is not known");
    return *_type;
}

}  // namespace engine
