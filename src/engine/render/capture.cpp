#include "engine/loop/loop.h"
#include "engine/render/canvas.h"
#include "engine/render/render.h"
#include "engine/render/target.h"

namespace engine {
Capture::Capture() : Capture(std::make_shared<Layer>()) {}
Capture::Capture(std::shared_ptr<Layer> pixels) : layer_(std::move(pixels)) { setSize(screenSize()); }
Capture::~Capture() = default;

/// Hides nodes for as long as it lives.
class Capture::Without {
public:
    Without(const std::vector<Node*>& nodes, Capture& capture) {
        for (Node* node : nodes) hide(node);
        hide(&capture);
    }
    ~Without() {
        for (Node* node : hidden_) node->setVisible(true);
    }

private:
    void hide(Node* node) {
        if (node && node->visible()) node->setVisible(false), hidden_.push_back(node);
    }
    std::vector<Node*> hidden_;
};

void Capture::draw(Node& root, const std::vector<Node*>& without) {
    const float scale = pixelsPerPoint();
    const int w = std::max(1, int(std::lround(size().w * scale))), h = std::max(1, int(std::lround(size().h * scale)));
    layer_->resize(w, h);
    const Without hidden(without, *this);
    const Rect part = root.inScene() ? Rect{0, 0, screenSize().w, screenSize().h} : root.box();
    drawTree(root, {layer_->framebuffer(), {0, 0, w, h}, part}, Vec4(0));
    layer_->texture()->changed();
}

void Capture::takeLastFrame() {
    setSize(screenSize());
    copyFrame(*layer_);
    layer_->texture()->changed();
}

void Capture::follow(Node& root, std::function<std::vector<Node*>()> without) { followed_ = &root, leavesOut_ = std::move(without); }

void Capture::visit(Canvas& canvas) {
    Node* root = followed_.get();
    if (!root) return Sprite::visit(canvas);
    if (!visible()) return;
    const Without hidden(leavesOut_ ? leavesOut_() : std::vector<Node*>(), *this);
    canvas.capture(*layer_, *root);
}

Ref<Texture> Capture::texture() {
    if (followed_.get()) layer_->resize(frameTarget().area.x + frameTarget().area.w, frameTarget().area.y + frameTarget().area.h);
    return layer_->texture();
}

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
