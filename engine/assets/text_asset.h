// A .txt file that the program reads as it is.
#pragma once

#include <optional>

#include "engine/core/asset.h"

namespace engine {

class TextAsset final : public Asset {
    DESIGNED(TextAsset)
public:
    TextAsset() = default;
    explicit TextAsset(std::string file) : _file(std::move(file)) {}

    const std::string& Text() const;  // read when it is first asked for

private:
    std::string _file;
    mutable std::optional<std::string> _text;
};

}  // namespace engine
