// The preferences of an authoring tool, which the running game does not have: reading one is a mistake, which is
// logged, and gives the default. Only keys and colour texts are real.
#pragma once

#include <string>
#include <vector>

#include "engine/core/asset.h"

namespace game::EditorPrefsUtils {

using engine::Colour;
using AssetList = std::vector<engine::Ref<engine::Asset>>;
using StringList = std::vector<std::string>;

bool GetBool(const std::string& name, bool defaultValue);
std::string GetString(const std::string& name, const std::string& defaultValue);
int GetInt(const std::string& name, int defaultValue);
float GetFloat(const std::string& name, float defaultValue);
Colour GetColour(const std::string& name, Colour defaultColour = {});  // white
AssetList GetAssetList(const std::string& name, const AssetList& defaultValue);
StringList GetStringList(const std::string& name, const StringList& defaultValue);
void SetAssetList(const std::string& name, const AssetList& list);
void SetStringList(const std::string& name, const StringList& list);
void LogMisuse(const std::string& name);
template <class T>
T GetEnum(const std::string& name, T /*defaultValue*/) {  // always the value 0
    LogMisuse(name);
    return T{};
}

std::string GetKey(const std::string& name);             // with the project's name before it
Colour StringToColour(const std::string& colourString);  // hexadecimal, without "#"; white when it is none
std::string ColourToString(Colour colour);

}  // namespace game::EditorPrefsUtils
