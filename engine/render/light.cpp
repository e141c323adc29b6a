/*
 * Keeps the list of enabled lights, which OnEnable and OnDisable maintain, and finds the sun in
 * it.
 */
#include "engine/render/light.h"

#include <algorithm>

namespace engine {

std::vector<Light*>& Light::Shining() {
    static std::vector<Light*> shining;
    return shining;
}

Light* Light::Sun() {
    // Of several suns, the one enabled first wins.
    for (Light* const light : Shining())
        if (light->kind == Kind::Sun) return light;
    return nullptr;
}

void Light::OnEnable() {
    Shining().push_back(this);
}
void Light::OnDisable() {
    std::erase(Shining(), this);
}

}  // namespace engine
