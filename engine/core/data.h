// One value in a file of designer data, which knows its place for messages. A wrong value is complained about, not
// thrown: loading goes on and all that is wrong is told in one go.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/maths.h"

namespace engine {

struct Field;
class Object;
class Type;

class Data {
public:
    virtual ~Data() = default;

    virtual bool IsNull() const = 0;
    virtual bool IsText() const = 0;
    virtual bool IsNumber() const = 0;
    virtual bool IsList() const = 0;
    virtual bool IsRecord() const = 0;

    // Each complains about a value of another kind and answers `otherwise`.
    virtual bool Bool(bool otherwise) const = 0;
    virtual double Number(double otherwise) const = 0;
    virtual int64_t Integer(int64_t otherwise, int64_t low, int64_t high) const = 0;
    virtual std::string Text(const std::string& otherwise) const = 0;
    virtual bool ExpectList(size_t size = static_cast<size_t>(-1)) const = 0;  // of this size, when one is given

    virtual size_t Size() const = 0;
    virtual const Data& Item(size_t index) const = 0;           // of a list; valid until the next call
    virtual const Data* Find(std::string_view name) const = 0;  // of a record; likewise
    virtual void ReadRecord(const std::vector<Field>& fields, void* whole) const = 0;  // complains about unknown names

    virtual void Complain(const std::string& what) const = 0;

    // References are set once everything is loaded, so that they may be circular. The place they are written to must
    // stay where it is until then.
    virtual void LinkAsset(const Type& type, std::function<void(Object*)> set) const = 0;
    virtual void LinkObject(std::function<bool(Object*)> set) const = 0;
    virtual void LinkComponent(std::string_view typeName, std::function<bool(Object*)> set) const = 0;
};

}  // namespace engine
