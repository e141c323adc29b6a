/*
 * Reads tags for colour, size, bold and italic and keeps the open ones on a stack. Follow cuts a
 * tag out of the text and gives it to Begin or End. Each entry holds the complete look at its
 * place, so the current look is simply the last one. What is not a known tag changes nothing and
 * returns false, so that the caller can show it as text. The names point into the text, which must
 * outlive this object.
 */
#include "engine/text/markup.h"

#include <charconv>
#include <utility>

namespace engine {

static std::optional<Colour> ReadColour(std::string_view value) {
    constexpr Colour green{0.07f, 0.6f, 0.36f};  // a pure one cannot be read on paper
    constexpr std::pair<std::string_view, Colour> names[] = {
        {"black", {0, 0, 0}},      {"white", {1, 1, 1}},     {"grey", {0.5f, 0.5f, 0.5f}},
        {"red", {1, 0, 0}},        {"green", green},         {"blue", {0, 0, 1}},
        {"yellow", {1, 0.92f, 0}}, {"orange", {1, 0.5f, 0}}, {"purple", {0.63f, 0.13f, 0.94f}},
    };
    for (const auto& [name, colour] : names)
        if (name == value) return colour;
    Colour colour;
    if (value.starts_with('#') && ParseColour(std::string(value), colour)) return colour;
    return {};
}

// "30", "70%"
static std::optional<float> ReadSize(std::string_view value) {
    float number = 0;
    const char* const end = value.data() + value.size();
    const auto [rest, error] = std::from_chars(value.data(), end, number);
    // Written this way round, the test refuses what is not a number as well as 0 and below.
    if (error != std::errc() || !(number > 0) || number > 10000) return {};
    // The sign tells the two kinds apart: "30" gives -30, a size of its own, and "70%" gives 0.7,
    // a factor.
    if (rest == end) return -number;
    if (rest + 1 == end && *rest == '%') return number / 100;
    return {};
}

bool Markup::Begin(std::string_view name, std::string_view value) {
    // A copy, so that a tag changes one thing and inherits the rest.
    Look look = Current();
    if (name == "color") {
        look.colour = ReadColour(value);
        if (!look.colour) return false;
    } else if (name == "size") {
        const std::optional<float> size = ReadSize(value);
        if (!size) return false;
        look.size = *size;
    } else if (name == "b" && value.empty()) {
        look.isBold = true;
    } else if (name == "i" && value.empty()) {
        look.isItalic = true;
    } else {
        return false;
    }
    _looks.push_back({name, look});
    return true;
}

// Of tags that overlap, only what this one said ends.
bool Markup::End(std::string_view name) {
    // Searches from the innermost tag, so the tags after the one found have other names and did
    // not set this property themselves.
    for (size_t i = _looks.size(); i-- > 0;)
        if (_looks[i].name == name) {
            const Look before = i > 0 ? _looks[i - 1].look : _plain;
            // In <b><color=red></b> the colour tag stays open and keeps its red, but takes isBold
            // back from what stood before <b>.
            for (size_t later = i + 1; later < _looks.size(); ++later) {
                Look& look = _looks[later].look;
                if (name == "color")
                    look.colour = before.colour;
                else if (name == "size")
                    look.size = before.size;
                else if (name == "b")
                    look.isBold = before.isBold;
                else
                    look.isItalic = before.isItalic;
            }
            _looks.erase(_looks.begin() + static_cast<std::ptrdiff_t>(i));
            return true;
        }
    // A closing tag of a known name is swallowed even when nothing is open.
    return name == "color" || name == "size" || name == "b" || name == "i";
}

bool Markup::Follow(std::string_view text, size_t& at) {
    constexpr size_t longest = 32;
    // The 32 bytes include both brackets, so a lone < does not search the whole text. `at` must be
    // inside the text, and it moves only when the tag is followed.
    const size_t end = text.substr(0, std::min(text.size(), at + longest)).find('>', at);
    if (text[at] != '<' || end == std::string_view::npos) return false;
    const std::string_view tag = text.substr(at + 1, end - at - 1);
    const size_t equals = tag.find('=');
    const std::string_view value = equals == std::string_view::npos ? std::string_view() : tag.substr(equals + 1);
    if (!(tag.starts_with('/') ? End(tag.substr(1)) : Begin(tag.substr(0, equals), value))) return false;
    at = end + 1;
    return true;
}

}  // namespace engine
