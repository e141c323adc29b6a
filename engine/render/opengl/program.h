// A pair of shaders from assets/shaders, built with a few switches set.
#pragma once

#include <initializer_list>
#include <string>

#include "engine/core/maths.h"

namespace engine {

class ShaderProgram {
public:
    // Textures are found at fixed places, so that nobody binds one over another's.
    enum Unit { PictureUnit, ShadowUnit, StillShadowUnit };

    // `switches` become #defines. Throws an Error with the compiler's words.
    ShaderProgram(const std::string& vertexShader, const std::string& fragmentShader, const std::string& switches = "");
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;

    void Use() const;
    int Find(const char* uniform) const;  // once, when it is built

private:
    unsigned _name = 0;
};

}  // namespace engine
