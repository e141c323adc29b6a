// Checksums, and whole records as bytes or files.
//
// A record's bytes begin with the name of its type, and are read back only into that type: what a file says decides
// nothing but the values of fields.
#pragma once

#include <span>

#include "engine/assets/json.h"

namespace game::IOUtils {

using Bytes = std::vector<uint8_t>;

uint32_t GetCRCChecksum(std::span<const uint8_t> bytes);    // CRC-32 as in PNG and ZIP
Bytes GetCRCChecksumBytes(std::span<const uint8_t> bytes);  // the lowest first

namespace detail {
Bytes Pack(std::string_view typeName, const std::string& record);
std::string Unpack(std::string_view typeName, std::span<const uint8_t> data);  // throws for another type
void WriteFile(const std::string& filepath, const Bytes& bytes);
Bytes ReadFile(const std::string& filepath);
}  // namespace detail

template <class T>
Bytes ObjectToBytes(const T& obj) {
    return detail::Pack(engine::TypeOf<T>().FullName(), engine::ToJson(obj));
}
template <class T>
T BytesToObject(std::span<const uint8_t> data) {
    T obj;
    engine::FromJson(detail::Unpack(engine::TypeOf<T>().FullName(), data), obj);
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
