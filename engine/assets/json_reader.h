// From JSON text to the tree that data is read from. For this folder only.
#pragma once

#include <memory_resource>
#include <string>

#include "engine/core/data.h"
#include "engine/core/errors.h"

namespace engine {

class JsonFault : public FormatError {
public:
    JsonFault(int line, const std::string& what) : FormatError(what), line(line) {}
    int line;
};

enum class JsonComments { Allowed, Forbidden };

// What is inside the value lives in that memory. Throws a JsonFault.
DataNode ParseJson(const std::string& text, JsonComments comments, std::pmr::memory_resource& memory);

}  // namespace engine
