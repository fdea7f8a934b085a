#pragma once

#include <string_view>

namespace Engine {

// A pair of shaders on the graphics card. Throws std::runtime_error with the compiler's words when they don't
// compile.
class GlProgram {
public:
    GlProgram(std::string_view vertexShader, std::string_view fragmentShader);
    GlProgram(const GlProgram&) = delete;
    GlProgram& operator=(const GlProgram&) = delete;
    ~GlProgram();

    void Use() const;
    int Uniform(const char* name) const;

private:
    unsigned number = 0;
};

}  // namespace Engine
