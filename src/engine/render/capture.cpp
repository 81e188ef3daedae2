#include "engine/loop/loop.h"
#include "engine/render/canvas.h"
#include "engine/render/render.h"
#include "engine/render/target.h"

namespace engine {
Capture::Capture() : layer_(std::make_shared<Layer>()) { setSize(screenSize()); }
Capture::~Capture() = default;

void Capture::draw(Node& root, const std::vector<Node*>& without) {
    const float scale = pixelsPerPoint();
    const int w = std::max(1, int(std::lround(size().w * scale))), h = std::max(1, int(std::lround(size().h * scale)));
    layer_->resize(w, h);
    std::vector<Node*> hidden;
    const auto hide = [&](Node* node) {
        if (node && node->visible()) node->setVisible(false), hidden.push_back(node);
    };
    for (Node* node : without) hide(node);
    hide(this);
    const Rect part = root.inScene() ? Rect{0, 0, screenSize().w, screenSize().h} : root.box();
    drawTree(root, {layer_->framebuffer(), {0, 0, w, h}, part}, Vec4(0));
    layer_->texture()->changed();
    for (Node* node : hidden) node->setVisible(true);
}

Ref<Texture> Capture::texture() { return layer_->texture(); }

void Capture::draw(Canvas& canvas) {
    if (layer_->texture()) canvas.draw(*this, Picture{.texture = layer_->texture(), .size = size()}, {0, 0, size().w, size().h});
}
Ref<Node> Capture::blank() const { return create<Capture>(); }
void Capture::copyFrom(const Node& other) {
    Sprite::copyFrom(other);
    layer_ = static_cast<const Capture&>(other).layer_;
}

float alphaAt(Node& node, Vec2 world) {
    static Layer& onePixel = *new Layer;
    onePixel.resize(1, 1);
    const float side = 1 / pixelsPerPoint();
    drawTree(node, {onePixel.framebuffer(), {0, 0, 1, 1}, {world.x - side / 2, world.y - side / 2, side, side}}, Vec4(0));
    return float(readPixels(onePixel.framebuffer(), {0, 0, 1, 1})[3]) / 255;
}
}  // namespace engine
