#include "engine/mesh/litMesh.h"

#include <GLES3/gl3.h>

#include "engine/store/files.h"

namespace engine {
static LitProgram program(const std::string& name, const std::string& defines = {}) {
    const auto source = [](const std::string& file) { return readFile("shaders/lit/" + file).value_or(""); };
    const std::string vertex = source("meshInSpace.vs") + source(name + ".vs");
    return {defines + "#define SKINNED\n" + vertex, defines + vertex, defines + source(name + ".fs")};
}

LitProgram lightMap3d() { return program("lightMap3d"); }
LitProgram lightMapNormal3d() { return program("lightMapNormal3d"); }

LitProgram lightNormalMesh(const LightCounts& lights) {
    std::string defines = lights.normalMapped ? "#define NORMAL_MAPPING\n" : "";
    for (const auto& [name, count] :
         {std::pair("DIRECTIONAL", lights.directional), std::pair("POINT", lights.point), std::pair("SPOT", lights.spot)})
        defines += std::string("#define ") + name + "_LIGHTS " + std::to_string(count) + "\n";
    return program("lightNormalMesh", defines);
}

bool isVAOSupported() { return true; }  // since version 3

VertexArray createVAO() {
    VertexArray made;
    glGenVertexArrays(1, &made.buffer_id);
    return made;
}
void deleteVAO(VertexArray array) { glDeleteVertexArrays(1, &array.buffer_id); }
void bindVAO(VertexArray array) { glBindVertexArray(array.buffer_id); }
}  // namespace engine
