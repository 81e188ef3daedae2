#include "engine/mesh/litMesh.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/dev/stage.h"

using namespace engine;

namespace {
/// What the driver says against it; empty: nothing.
std::string faults(const std::string& vertex, const std::string& fragment) {
    const uint32_t program = glCreateProgram();
    char why[1000] = "";
    for (const auto& [kind, source] : {std::pair(GL_VERTEX_SHADER, vertex), std::pair(GL_FRAGMENT_SHADER, fragment)}) {
        const uint32_t shader = glCreateShader(uint32_t(kind));
        const char* text = source.c_str();
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        int done = 0;
        glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
        if (!done) return glGetShaderInfoLog(shader, sizeof why, nullptr, why), why;
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    int done = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &done);
    if (!done) glGetProgramInfoLog(program, sizeof why, nullptr, why);
    glDeleteProgram(program);
    return why;
}
}  // namespace

TEST(LitMesh, EveryProgramLinksWithAndWithoutASkin) {
    Stage stage;
    const std::map<std::string, LitProgram> programs = {{"light map", lightMap3d()},
                                                        {"relief", lightMapNormal3d()},
                                                        {"a sun", lightNormalMesh()},
                                                        {"no light", lightNormalMesh({.directional = 0})},
                                                        {"all lights", lightNormalMesh({1, 2, 1})},
                                                        {"all lights on a relief", lightNormalMesh({1, 2, 1, true})}};
    for (const auto& [name, program] : programs) {
        EXPECT_EQ(faults(program.vertBytes, program.fragment), "") << name;
        EXPECT_EQ(faults(program.noSkinedVertBytes, program.fragment), "") << name;
    }
}

TEST(LitMesh, VertexArraysAreBoundByTheirIds) {
    Stage stage;
    int bound = 0, before = 0;
    glGetIntegerv(GL_VERTEX_ARRAY_BINDING, &before);
    const VertexArray made = createVAO();
    bindVAO(made);
    glGetIntegerv(GL_VERTEX_ARRAY_BINDING, &bound);
    EXPECT_EQ(uint32_t(bound), made.buffer_id);
    bindVAO({uint32_t(before)});
    deleteVAO(made);
    EXPECT_FALSE(glIsVertexArray(made.buffer_id));
}
