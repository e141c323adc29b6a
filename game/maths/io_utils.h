// Checksums, and whole objects as bytes or files (see ObjectStream for what an object may hold).
//
// The bytes begin with the name of the object's type, and are read back only into that type: what a file says decides
// nothing but the values of fields.
#pragma once

#include <span>

#include "game/maths/object_stream.h"

namespace game::IOUtils {

using Bytes = std::vector<uint8_t>;

uint32_t GetCRCChecksum(std::span<const uint8_t> bytes);    // CRC-32 as in PNG and ZIP
Bytes GetCRCChecksumBytes(std::span<const uint8_t> bytes);  // the lowest first

namespace detail {
template <class T>
std::string_view NameOf(const T*) {
    return engine::TypeOf<T>().FullName();
}
template <class T>
std::string_view NameOf(const std::shared_ptr<T>*) {  // what it leads to has a name of its own
    return "";
}
Bytes Pack(std::string_view typeName, const Bytes& object);
std::span<const uint8_t> Unpack(std::string_view typeName, std::span<const uint8_t> data);  // throws for another type
void WriteFile(const std::string& filepath, const Bytes& bytes);
Bytes ReadFile(const std::string& filepath);
}  // namespace detail

template <class T>
Bytes ObjectToBytes(const T& obj) {
    return detail::Pack(detail::NameOf(&obj), ObjectStream::ToBytes(obj));
}
template <class T>
T BytesToObject(std::span<const uint8_t> data) {
    T obj{};
    ObjectStream::FromBytes(detail::Unpack(detail::NameOf(&obj), data), obj);
    return obj;
}

// Below the app's data folder (see engine::Files). Whole or not at all; these throw when it cannot be written or read.
template <class T>
void ObjectToFile(const T& obj, const std::string& filepath) {
    detail::WriteFile(filepath, ObjectToBytes(obj));
}
template <class T>
T FileToObject(const std::string& filepath) {
    return BytesToObject<T>(detail::ReadFile(filepath));
}

}  // namespace game::IOUtils
