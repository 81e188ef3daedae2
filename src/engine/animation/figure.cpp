#include "engine/animation/animation.h"

namespace engine {
struct Figure::State {
    std::string name, animation;
    float scale = 1, at = 0;
    bool loop = true, playing = false;
    Fn<const std::string&> done;
};

Figure::Figure() : state_(std::make_unique<State>()) {}
Figure::~Figure() = default;

Ref<Figure> Figure::load(std::string_view name, float scale) {
    const Ref<Figure> figure = create<Figure>();
    figure->state_->name = name;
    figure->state_->scale = scale;
    figure->wake();
    return figure;
}

void Figure::play(std::string_view animation, bool loop) {
    state_->animation = animation;
    state_->loop = loop;
    state_->at = 0;
    state_->playing = true;
    wake();
}
void Figure::onDone(Fn<const std::string&> fn) { state_->done = std::move(fn); }

bool Figure::tick(float dt) {
    state_->at += dt;
    if (state_->playing && !state_->loop && state_->at + 1e-4f >= 1) {
        state_->playing = false;
        const std::string animation = state_->animation;
        state_->done(animation);
    }
    return true;  // it breathes
}

void Figure::draw(Canvas&) {}
Ref<Node> Figure::blank() const { return create<Figure>(); }
void Figure::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const State& from = *static_cast<const Figure&>(other).state_;
    state_->name = from.name, state_->scale = from.scale, state_->animation = from.animation;
    state_->loop = from.loop, state_->playing = from.playing && from.loop;
    wake();
}
}  // namespace engine
