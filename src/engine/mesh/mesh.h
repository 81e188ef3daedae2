#pragma once
#include "engine/scene/node.h"
#include "engine/texture/texture.h"

namespace engine {
struct Scroll {
    float u = 0, v = 0;  // texture widths a second
};
using Uniform = std::variant<float, int, Vec2, Vec3, Vec4, Scroll, std::vector<float>, Ref<Texture>, std::string>;  // string: a picture

/// GLSL ES 1.00: stems of files in res/shaders/, or the sources themselves. An empty vertex part is the plain one.
/// Both find the attributes at (vec3, in the world), uv, colour and the uniforms view (mat4), time (t/10, t, 2t, 4t) declared.
/// The vertex part may change gl_Position, place and tint, which are set; the fragment part writes gl_FragColor, premultiplied, and has
/// place and tint, picture, frame (where the picture lies in its texture: x, y, width, height), pixel (one of its pixels), size (the
/// node's, in points), tiled(sampler, NAME_ST, coordinate) and onScreen(), the place from 0 to 1 across what is drawn to,
/// which captured(place) finds in the texture of a Capture that follows the screen.
struct ShaderCode {
    std::string vertex, fragment, defines;
};

/// Triangles in a node's space.
struct Mesh {
    std::vector<Vec2> vertices, uv;
    std::vector<Vec4> colours;        // 0 to 1; none: white
    std::vector<uint16_t> triangles;  // none: one strip
    std::optional<Rect> bounds;       // outside of the screen it is not drawn; none: always drawn
};

/// Draws a mesh by a program of its own. With one that fails, which is logged, it is drawn plainly.
class MeshNode : public Node {
public:
    /// Mesh, program and values from res/shaders/.
    static Ref<MeshNode> load(std::string_view mesh, std::string_view program, std::string_view values = {});
    void setMesh(Mesh mesh);
    bool setProgram(const ShaderCode& code);  // false: it failed
    void setPicture(Ref<Texture> texture);
    /// Unknown ones are skipped. `time`, a Vec4, holds the node's own time still.
    void set(std::string_view uniform, Uniform value);

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    std::shared_ptr<const Mesh> mesh_;
    Ref<Texture> picture_;
};

/// Draws a sprite by a program of res/shaders/, such as gray, intensity, hue, stroke2, shadow, blur, dissolve, uvMove, marchMove; "" =
/// plain again. Values left out have sensible ones.
void setEffect(Node& sprite, std::string_view effect, std::map<std::string, Uniform> values = {});
/// Changes one value of the effect that the node has.
void setEffectValue(Node& node, std::string_view uniform, Uniform value);

/// A whole texture that repeats: NAME.png of res/shaders/, else a pattern of res/tables/patterns.csv or one made from the name.
Ref<Texture> findPattern(std::string_view name);
}  // namespace engine
