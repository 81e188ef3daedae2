#include "engine/particle/particles.h"

namespace engine {
struct Particles::State {};
Ref<Particles> Particles::load(std::string_view) { return create<Particles>(); }
Particles::~Particles() = default;
void Particles::restart() {}
void Particles::stop() {}
void Particles::setFollow(Follow) {}
void Particles::setTotal(int) {}
void Particles::setRemoveWhenDone(bool) {}
void Particles::set(std::string_view, float, float) {}
int Particles::living() const { return 0; }
bool Particles::tick(float) { return false; }
void Particles::draw(Canvas&) {}
Ref<Node> Particles::blank() const { return create<Particles>(); }
void Particles::copyFrom(const Node& other) { Node::copyFrom(other); }
void restartParticles(Node&) {}
void stopParticles(Node&) {}
}  // namespace engine
