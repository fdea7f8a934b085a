/*
 * Compiles a vertex and a fragment shader and links them into one program, which lives as long as
 * its object.
 */
#include "engine/draw/GlProgram.h"

#include <GLES3/gl3.h>

#include <stdexcept>
#include <string>

namespace Engine {
namespace {

unsigned Compile(GLenum kind, std::string_view source) {
    const unsigned shader = glCreateShader(kind);
    const char* text = source.data();
    // The length goes along, as a string_view need not end in a zero.
    const int length = static_cast<int>(source.size());
    glShaderSource(shader, 1, &text, &length);
    glCompileShader(shader);
    int compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    std::string words(2000, '\0');
    // Longer words are cut to fit, and c_str below drops the zeros that are left over.
    glGetShaderInfoLog(shader, static_cast<int>(words.size()), nullptr, words.data());
    glDeleteShader(shader);
    throw std::runtime_error("A shader does not compile: " + std::string(words.c_str()));
}

}  // namespace

GlProgram::GlProgram(std::string_view vertexShader, std::string_view fragmentShader)
    : number(glCreateProgram()) {
    for (const auto& [kind, source] :
         {std::pair{GL_VERTEX_SHADER, vertexShader}, std::pair{GL_FRAGMENT_SHADER, fragmentShader}}) {
        const unsigned shader = Compile(kind, source);
        glAttachShader(number, shader);
        // The card only marks a shader that is still attached, and frees it along with the
        // program.
        glDeleteShader(shader);
    }
    glLinkProgram(number);
    int linked = 0;
    glGetProgramiv(number, GL_LINK_STATUS, &linked);
    if (!linked) throw std::runtime_error("The shaders do not fit together");
}

GlProgram::~GlProgram() { glDeleteProgram(number); }

void GlProgram::Use() const { glUseProgram(number); }

// It is -1 for a name that the shaders don't use, and OpenGL ignores values set for that.
int GlProgram::Uniform(const char* name) const { return glGetUniformLocation(number, name); }

}  // namespace Engine
