#include "engine/animation/animation.h"

namespace engine {
struct Figure::State {};
struct Movie::State {};
Ref<Figure> Figure::load(std::string_view, float) { return create<Figure>(); }
Figure::~Figure() = default;
void Figure::play(std::string_view, bool) {}
void Figure::onDone(Fn<const std::string&>) {}
bool Figure::tick(float) { return false; }
void Figure::draw(Canvas&) {}
Ref<Node> Figure::blank() const { return create<Figure>(); }
void Figure::copyFrom(const Node& other) { Node::copyFrom(other); }
Ref<Movie> Movie::load(std::string_view, bool) { return create<Movie>(); }
Movie::~Movie() = default;
void Movie::play() {}
void Movie::setPaused(bool) {}
void Movie::onReady(Fn<>) {}
void Movie::onEnd(Fn<>) {}
bool Movie::tick(float) { return false; }
void Movie::draw(Canvas&) {}
}  // namespace engine
