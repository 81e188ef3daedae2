#pragma once
#include "engine/mesh/mesh.h"
#include "engine/render/canvas.h"
#include "engine/render/effectPart.h"

namespace engine {
/// A program with the values that one node gives it.
struct Effect : EffectPart {
    std::map<std::string, Uniform, std::less<>> values;
    WeakRef<Node> node;  // whose size is told to the program
    void use(uint32_t compiled);
    void tellValues(std::vector<ProgramValue>& told) const override;
};
/// Compiled once for each text; 0 when it failed, which is logged once.
uint32_t findProgram(const ShaderCode& code);
/// Values kept in a file of res/shaders/.
std::map<std::string, Uniform> readValues(std::string_view name);
}  // namespace engine
