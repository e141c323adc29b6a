/*
 * Answers for a material's values, directly or by the property names that effects use. Find turns
 * a name into a kind of property, on which the getters and setters act; an unknown name ends as
 * None and changes nothing.
 */
#include "engine/render/material.h"

namespace engine {

// The glow works on light, not on the plain colour: a channel of 0.5 with a glow of 2 adds 0.5 *
// 0.5 * 2 = 0.5.
Colour Material::Emission() const {
    if (!_emissionOn) return {0, 0, 0, 0};
    const Vec3 own = AsLight(SurfaceColour()) * glow;
    return {emission.r + own.r, emission.g + own.g, emission.b + own.b, emission.a};
}

void Material::SetEmission(Colour light) {
    emission = light;
    // Otherwise Emission() would still add a share of the surface colour to the light set here.
    glow = 0;
}

enum class Property { None, Colour, Emission, Picture, Channels };

static Property Find(std::string_view name) {
    static constexpr std::pair<std::string_view, Property> names[] = {
        {"_Color", Property::Colour},           {"_BaseColor", Property::Colour},  {"_Albedo", Property::Colour},
        {"_EmissionColor", Property::Emission}, {"_Emission", Property::Emission}, {"_MainTex", Property::Picture},
        {"_ChannelFactor", Property::Channels}};
    for (const auto& [known, property] : names)
        if (known == name) return property;
    return Property::None;
}

bool Material::HasProperty(std::string_view name) const {
    const Property property = Find(name);
    return property == Property::Channels ? !channels.empty() : property != Property::None;
}

Colour Material::GetColour(std::string_view name) const {
    const Property property = Find(name);
    if (property == Property::Colour) return colour;
    if (property == Property::Emission) return Emission();
    return {0, 0, 0, 0};
}

void Material::SetColour(std::string_view name, Colour value) {
    const Property property = Find(name);
    if (property == Property::Colour) colour = value;
    if (property == Property::Emission) SetEmission(value);
}

void Material::SetVector(std::string_view name, Vec4 value) {
    if (Find(name) == Property::Channels) _channelFactor = value;
}

std::unique_ptr<Material> Material::Copy() const {
    auto copy = std::make_unique<Material>();
    copy->SetName(GetName());
    copy->Take(*this);
    return copy;
}

// The name is not taken over; Copy sets it itself. A new field has to be added here too, or copies
// lose it.
void Material::Take(const Material& other) {
    colour = other.colour;
    glow = other.glow;
    emission = other.emission;
    picture = other.picture;
    plain = other.plain;
    channels = other.channels;
    _emissionOn = other._emissionOn;
    _channelFactor = other._channelFactor;
}

Colour Material::SurfaceColour() const {
    if (channels.empty()) return colour;
    Colour mixed{0, 0, 0, 0};
    // A fourth channel and those after it are ignored, as is the factor's last number.
    for (size_t i = 0; i < channels.size() && i < 3; ++i)
        mixed = mixed + channels[i] * _channelFactor[static_cast<int>(i)];
    return mixed;
}

}  // namespace engine
