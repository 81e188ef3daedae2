#include "engine/render/canvas.h"
#include "engine/render/render.h"

namespace engine {
void ClipNode::setShape(Ref<Node> shape, bool inverted) {
    if (Node* before = this->shape(); before && before->parent() == this && shape != before) before->remove();
    shape_ = shape.get(), inverted_ = inverted, place_ = -1;
    if (!shape || shape->parent()) return;
    shape->setInherit(false);
    shape->setVisible(false);
    add(shape);
}

Node* ClipNode::shape() const {
    if (place_ >= 0 && size_t(place_) < children().size()) shape_ = children()[size_t(place_)].get();
    return shape_.get();
}

bool ClipNode::admits(Vec2 world) const {
    const Node* clip = shape();
    return !clip || clip->contains(world) != inverted_;
}

void ClipNode::visit(Canvas& canvas) {
    const Ref<Node> clip = shape();
    if (!visible()) return;
    if (!clip) return Node::visit(canvas);
    const bool shown = clip->visible();
    clip->setVisible(true);
    canvas.pushClip(*clip, inverted_);
    clip->setVisible(shown);
    Node::visit(canvas);
    canvas.popClip();
}

Ref<Node> ClipNode::blank() const { return create<ClipNode>(); }
void ClipNode::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const ClipNode&>(other);
    inverted_ = from.inverted_;
    const auto at =
        std::find_if(from.children().begin(), from.children().end(), [&](const Ref<Node>& child) { return child == from.shape(); });
    if (at != from.children().end()) place_ = int(at - from.children().begin());
    else shape_ = from.shape();
}
}  // namespace engine
