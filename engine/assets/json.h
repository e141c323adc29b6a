// Plain records from and to JSON: for files that players make and services that answer. Designer data is no business of
// this file, see assets.h.
//
//   struct Wave { DESIGNED(Wave, count, enemy)  int count = 1;  std::string enemy; };
//   Wave wave;
//   FromJson(R"({"count": 3})", wave);
//   std::string text = ToJson(wave);
#pragma once

#include <string>

#include "engine/assets/json_writer.h"
#include "engine/core/designed.h"

namespace engine {

void ReadJson(const std::string& text, const Fields& fields, void* record);

// What is missing in the text or of another kind keeps its value, what the record lacks is passed over, numbers too
// large for their field become its largest. Throws a FormatError for text that is no JSON record.
template <class T>
void FromJson(const std::string& text, T& record) {
    ReadJson(text, FieldsOf<T>(), &record);
}

// A member a line, in the order of the record's fields. Enumerations are written as numbers, and read as such too.
template <class T>
std::string ToJson(const T& record) {
    JsonWriter writer;
    WriteValue(writer, record);
    return writer.Text();
}

}  // namespace engine
