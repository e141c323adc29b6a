/*
 * Reads a file's bytes once and keeps them.
 */
#include "engine/assets/text_asset.h"

#include <fstream>
#include <iterator>

namespace engine {

const std::string& TextAsset::Text() const {
    // A file that doesn't open gives an empty text, which is kept too, so it isn't tried again.
    if (!_text) {
        std::ifstream file(_file, std::ios::binary);
        _text.emplace(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
    }
    return *_text;
}

}  // namespace engine
