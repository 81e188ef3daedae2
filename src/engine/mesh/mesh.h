#pragma once
#include "engine/scene/node.h"
#include "engine/texture/texture.h"

namespace engine {
struct Scroll {
    float u = 0, v = 0;  // texture widths a second
};
using Uniform = std::variant<float, int, Vec2, Vec3, Vec4, Scroll, std::vector<float>, Ref<Texture>, std::string>;  // string: a picture

/// Triangles from res/shaders/ drawn by a program from there. One that fails is logged and drawn plainly.
class MeshNode : public Node {
public:
    static Ref<MeshNode> load(std::string_view mesh, std::string_view program);
    void set(std::string_view uniform, Uniform value);

protected:
    void draw(Canvas& canvas) override;

private:
    std::string mesh_, program_;
    std::map<std::string, Uniform> uniforms_;
};

/// Draws a sprite through a ready effect: "grey", "blur", "outline", ...; "" = plain again.
void setEffect(Node& sprite, std::string_view effect, std::map<std::string, Uniform> values = {});
}  // namespace engine
