/*
 * Stands in for stored preferences: the getters log an error and hand back the caller's default,
 * and the setters log and drop the list, so nothing written can be read again. Independent of
 * that, GetKey builds key names, and two functions turn colours into text and back.
 */
#include "game/foundation/authoring/editor_prefs_utils.h"

#include <filesystem>

#include "engine/core/log.h"
#include "engine/storage/files.h"

namespace game::EditorPrefsUtils {

void LogMisuse(const std::string& name) {
    engine::Log::Error("Trying to use editor preference in build: " + name);
}
// The getters share this, so each read logs once and the default comes back unchanged.
template <class T>
static T Default(const std::string& name, const T& value) {
    LogMisuse(name);
    return value;
}

bool GetBool(const std::string& name, bool defaultValue) {
    return Default(name, defaultValue);
}
std::string GetString(const std::string& name, const std::string& defaultValue) {
    return Default(name, defaultValue);
}
int GetInt(const std::string& name, int defaultValue) {
    return Default(name, defaultValue);
}
float GetFloat(const std::string& name, float defaultValue) {
    return Default(name, defaultValue);
}
Colour GetColour(const std::string& name, Colour defaultColour) {
    return Default(name, defaultColour);
}
AssetList GetAssetList(const std::string& name, const AssetList& defaultValue) {
    return Default(name, defaultValue);
}
StringList GetStringList(const std::string& name, const StringList& defaultValue) {
    return Default(name, defaultValue);
}
void SetAssetList(const std::string& name, const AssetList&) {
    LogMisuse(name);
}
void SetStringList(const std::string& name, const StringList&) {
    LogMisuse(name);
}

std::string GetKey(const std::string& name) {
    // Worked out on the first call and then kept. The name is that of the folder above
    // Files::Folder(): with /work/Tower/Data, the key "grid" becomes "Tower grid".
    static const std::string _projectName =
        std::filesystem::path(engine::Files::Folder()).parent_path().filename().string();
    return _projectName + " " + name;
}

Colour StringToColour(const std::string& colourString) {
    std::string digits = colourString;
    if (digits.size() == 3 || digits.size() == 4) {  // one digit a channel stands for two
        digits.clear();
        // Doubles each digit, so f80 becomes ff8800. Texts of other lengths go to the parser as
        // they are, and what it refuses ends as the default colour.
        for (const char digit : colourString) digits += {digit, digit};
    }
    Colour colour;
    return engine::ParseColour("#" + digits, colour) ? colour : Colour();
}
std::string ColourToString(Colour colour) {
    return engine::ToHex(colour);
}

}  // namespace game::EditorPrefsUtils
