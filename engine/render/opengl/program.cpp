/*
 * Turns a pair of shader files into a linked OpenGL program. The constructor puts a head with
 * version and switches and the shared scene_light.glsl before each file, compiles and links both,
 * and then ties the light block and the textures to their fixed places. A file that can't be read,
 * or a shader that fails to compile or link, ends in an Error that names it.
 */
#include "engine/render/opengl/program.h"

#include <epoxy/gl.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/core/errors.h"
#include "engine/render/opengl/scene_light.h"

namespace engine {

// Beside the program where it is installed; in the source tree, above build/play, where it is built.
static std::filesystem::path ShaderFolder() {
    // Goes by the program's own path, so the folder from which it was started does not matter.
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const std::filesystem::path installed = program / "assets";
    return (is_directory(installed) ? installed : program / "../../assets") / "shaders";
}

static std::string ReadShader(const std::string& name) {
    static const std::filesystem::path folder = ShaderFolder();
    std::ifstream file(folder / name);
    std::stringstream text;
    // Copying a buffer counts as failed when it yields no characters, so an empty file ends here
    // like a missing one.
    if (!(text << file.rdbuf())) throw Error("No shader " + (folder / name).string());
    return text.str();
}

static std::string Head(const std::string& switches) {
    // The version has to stand before all other code. ES has no default precision for floats in
    // fragment shaders, nor for shadow samplers, so it is given here.
    std::string head = epoxy_is_desktop_gl() ? "#version 330\n"
                                             : "#version 300 es\nprecision highp float;\nprecision highp int;\n"
                                               "precision highp sampler2DShadow;\n";
    std::istringstream words(switches);
    // Each word becomes a define of its own: "TEXT LARGE" gives two lines.
    for (std::string word; words >> word;) head += "#define " + word + "\n";
    return head;
}

static void Compile(GLuint program, GLenum kind, const std::string& name, const std::string& text) {
    const GLuint shader = glCreateShader(kind);
    const char* const source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint works = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &works);
    if (!works) {
        char words[2000] = "";
        glGetShaderInfoLog(shader, sizeof words, nullptr, words);
        throw Error("Shader " + name + ": " + words);
    }
    glAttachShader(program, shader);
    glDeleteShader(shader);  // once the program goes
}

ShaderProgram::ShaderProgram(const std::string& vertexShader, const std::string& fragmentShader,
                             const std::string& switches)
    : _name(glCreateProgram()) {
    const std::string head = Head(switches) + ReadShader("scene_light.glsl");
    Compile(_name, GL_VERTEX_SHADER, vertexShader, head + ReadShader(vertexShader));
    Compile(_name, GL_FRAGMENT_SHADER, fragmentShader, head + ReadShader(fragmentShader));
    glLinkProgram(_name);
    GLint works = 0;
    glGetProgramiv(_name, GL_LINK_STATUS, &works);
    if (!works) {
        char words[2000] = "";
        glGetProgramInfoLog(_name, sizeof words, nullptr, words);
        throw Error("Shaders " + vertexShader + " and " + fragmentShader + ": " + words);
    }
    const GLuint block = glGetUniformBlockIndex(_name, "SceneLight");
    // A program that does not use the block has none, and is left as it is.
    if (block != GL_INVALID_INDEX) glUniformBlockBinding(_name, block, SceneLight::Place);
    // glUniform1i writes to the program in use, so this one has to be in use first. It stays so
    // afterwards.
    Use();
    for (const auto& [texture, unit] : {std::pair{"picture", PictureUnit}, std::pair{"shadowMap", ShadowUnit},
                                        std::pair{"stillShadowMap", StillShadowUnit}})
        if (const int place = Find(texture); place >= 0) glUniform1i(place, unit);
}

ShaderProgram::~ShaderProgram() {
    glDeleteProgram(_name);
}
void ShaderProgram::Use() const {
    glUseProgram(_name);
}
int ShaderProgram::Find(const char* uniform) const {
    return glGetUniformLocation(_name, uniform);
}

}  // namespace engine
