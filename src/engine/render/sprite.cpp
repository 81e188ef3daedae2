/*
 * Draws one named picture over the node's whole size, which is taken from the picture whenever the
 * name is set.
 */
#include "engine/dev/log.h"
#include "engine/render/canvas.h"

namespace engine {
Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }
Sprite::Sprite(std::string_view frame) : Sprite() { Sprite::setFrame(frame); }
void Sprite::setFrame(std::string_view name) {
    // An empty name is reported but still stored, and draw() then leaves the sprite out.
    if (name.empty()) log(LogLevel::Error, "sprite", "a severe client error occurred: a picture without a name");
    frame_ = name;
    setSize(frameSize(name));
}
void Sprite::draw(Canvas& canvas) {
    if (!frame_.empty()) canvas.draw(*this, frame_, {0, 0, size().w, size().h});
}
Ref<Node> Sprite::blank() const { return create<Sprite>(); }
void Sprite::copyFrom(const Node& other) {
    Node::copyFrom(other);
    frame_ = static_cast<const Sprite&>(other).frame_;
}
}  // namespace engine
