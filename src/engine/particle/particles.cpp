#include "engine/particle/particles.h"

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/dev/log.h"
#include "engine/particle/emitter.h"
#include "engine/particle/shapes.h"
#include "engine/render/canvas.h"

namespace engine {
namespace {
/// In the space that the particle follows.
struct Particle {
    Vec2 from, at, speed;
    float age = 0, life = 1, radial = 0, tangential = 0;
    float size = 0, sizeChange = 0, spin = 0, spinChange = 0;  // changes: over the whole life
    Vec4 colour, colourChange;
};
}  // namespace

struct Particles::State {
    Emitter emitter;
    Follow follow = Follow::Relative;
    std::vector<Particle> living;
    bool emitting = true, removeWhenDone = false;
    float elapsed = 0, due = 1;  // the first comes at once
    uint32_t dice = 1;

    float pick(Emitter::Property property) {
        dice ^= dice << 13, dice ^= dice >> 17, dice ^= dice << 5;
        const Emitter::Spread& value = emitter.values[property];
        return value.value + value.spread * (float(dice >> 8) / float(1 << 23) - 1);
    }
    Vec4 colour(Emitter::Property red) {
        Vec4 colour;
        for (int i = 0; i < 4; ++i) colour[i] = std::clamp(pick(Emitter::Property(red + i)), 0.f, 1.f);
        return colour;
    }
    /// From the node's own space to the one that the particles follow.
    glm::mat4 space(const Node& node) const {
        if (follow == Follow::Grouped) return glm::mat4(1);
        if (follow == Follow::Free || !node.parent()) return node.worldMatrix();
        return glm::inverse(node.parent()->worldMatrix()) * node.worldMatrix();
    }

    void emit(const glm::mat4& space) {
        const float direction = glm::radians(pick(Emitter::Angle)), speed = pick(Emitter::Speed);
        Particle one;
        one.from = space * Vec4(0, 0, 0, 1);
        one.at = space * Vec4(pick(Emitter::X), pick(Emitter::Y), 0, 1);
        one.speed = space * Vec4(std::cos(direction) * speed, std::sin(direction) * speed, 0, 0);
        one.life = std::max(0.01f, pick(Emitter::Life));
        one.radial = pick(Emitter::Radial), one.tangential = pick(Emitter::Tangential);
        one.size = std::max(0.f, pick(Emitter::StartSize));
        one.sizeChange = std::max(0.f, pick(Emitter::EndSize)) - one.size;
        one.spin = pick(Emitter::StartSpin);
        one.spinChange = pick(Emitter::EndSpin) - one.spin;
        one.colour = colour(Emitter::StartRed);
        one.colourChange = colour(Emitter::EndRed) - one.colour;
        living.push_back(one);
    }

    void move(Particle& one, Vec2 gravity, float scale, float dt) const {
        Vec2 pull = gravity;
        if (const Vec2 away = one.at - one.from; away != Vec2(0)) {
            const Vec2 outward = glm::normalize(away) * scale;
            pull += outward * one.radial + Vec2(-outward.y, outward.x) * one.tangential;
        }
        one.speed += pull * dt;
        one.at += one.speed * dt;
        one.age += dt;
    }
};

Particles::Particles() : state_(std::make_unique<State>()) { state_->dice = uint32_t(id()) * 2654435761u | 1; }
Particles::~Particles() = default;

Ref<Particles> Particles::load(std::string_view name) {
    name.remove_prefix(name.rfind('/') + 1);
    const Ref<Particles> made = create<Particles>();
    made->state_->emitter = findEmitter(std::string(name.substr(0, name.rfind('.'))));
    if (made->state_->emitter.additive) made->setBlend(Blend::Additive);
    made->wake();
    return made;
}

void Particles::restart() {
    state_->living.clear();
    state_->emitting = true;
    state_->elapsed = 0, state_->due = 1;
    wake();
}
void Particles::stop() { state_->emitting = false; }
void Particles::setFollow(Follow follow) {
    state_->follow = follow;
    state_->living.clear();  // they are in the other space
}
void Particles::setTotal(int total) { state_->emitter.total = std::max(0, total); }
int Particles::total() const { return state_->emitter.total; }
void Particles::setRemoveWhenDone(bool remove) {
    state_->removeWhenDone = remove;
    wake();  // it may be done already
}
void Particles::setPicture(std::string_view frame) { state_->emitter.picture = frame; }
int Particles::living() const { return int(state_->living.size()); }

void Particles::set(std::string_view property, float value, float spread) {
    if (const auto known = Emitter::property(property)) state_->emitter.values[*known] = {value, spread};
    else logOnce(LogLevel::Error, "particles", "no property " + std::string(property));
}

std::vector<Vec2> Particles::places() const {
    const glm::mat4 back = glm::inverse(state_->space(*this));
    std::vector<Vec2> places;
    for (const Particle& one : state_->living) places.push_back(back * Vec4(one.at, 0, 1));
    return places;
}

bool Particles::tick(float dt) {
    State& state = *state_;
    const auto& values = state.emitter.values;
    const glm::mat4 space = state.space(*this);
    if (state.emitting) {
        const float rate = values[Emitter::Rate].value > 0 ? values[Emitter::Rate].value
                                                           : float(state.emitter.total) / std::max(0.01f, values[Emitter::Life].value);
        // A place that stays empty because all live is not made up for later.
        state.due = std::min(state.due + rate * dt, float(std::max(0, state.emitter.total - living())) + 0.999f);
        for (; state.due >= 1 && living() < state.emitter.total; --state.due) state.emit(space);
        state.elapsed += dt;
        if (values[Emitter::Duration].value >= 0 && state.elapsed >= values[Emitter::Duration].value) state.emitting = false;
    }
    const Vec2 gravity = space * Vec4(values[Emitter::GravityX].value, values[Emitter::GravityY].value, 0, 0);
    const float scale = std::sqrt(std::abs(space[0][0] * space[1][1] - space[0][1] * space[1][0]));
    for (Particle& one : state.living) state.move(one, gravity, scale, dt);
    std::erase_if(state.living, [](const Particle& one) { return one.age >= one.life; });
    if (state.emitting || !state.living.empty()) return true;
    if (state.removeWhenDone) remove();
    return false;
}

void Particles::draw(Canvas& canvas) {
    if (state_->living.empty()) return;
    const Picture* shape = softShape(state_->emitter.picture);
    const Picture picture = shape ? *shape : findPicture(state_->emitter.picture);
    const glm::mat4 space = state_->space(*this);
    if (!picture.texture || glm::determinant(space) == 0) return;
    const glm::mat4 back = glm::inverse(space);
    static std::vector<Canvas::Vertex> vertices;
    static std::vector<uint16_t> indices;
    vertices.clear(), indices.clear();
    for (const Particle& one : state_->living) {
        const float t = one.age / one.life, half = (one.size + one.sizeChange * t) / 2, turn = -glm::radians(one.spin + one.spinChange * t);
        const Vec2 at = back * Vec4(one.at, 0, 1), right = Vec2(std::cos(turn), std::sin(turn)) * half, up(-right.y, right.x);
        const Vec4 colour = one.colour + one.colourChange * t;
        const Colour rgb{uint8_t(colour.r * 255), uint8_t(colour.g * 255), uint8_t(colour.b * 255)};
        const auto first = uint16_t(vertices.size());
        const Rect& uv = picture.uv;
        vertices.push_back({at - right - up, {uv.x, uv.y}, rgb, colour.a});
        vertices.push_back({at + right - up, {uv.x + uv.w, uv.y}, rgb, colour.a});
        vertices.push_back({at - right + up, {uv.x, uv.y + uv.h}, rgb, colour.a});
        vertices.push_back({at + right + up, {uv.x + uv.w, uv.y + uv.h}, rgb, colour.a});
        for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(first + corner));
        if (vertices.size() > 60000) break;  // what one call can hold
    }
    canvas.draw(*this, picture.texture.get(), vertices, indices);
}

Ref<Node> Particles::blank() const { return create<Particles>(); }
void Particles::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const State& from = *static_cast<const Particles&>(other).state_;
    state_->emitter = from.emitter, state_->follow = from.follow, state_->removeWhenDone = from.removeWhenDone,
    state_->emitting = from.emitting;
    wake();
}

void restartParticles(Node& root) {
    for (const Ref<Node>& child : root.children())
        if (auto* particles = dynamic_cast<Particles*>(child.get())) particles->restart();
}
void stopParticles(Node& root) {
    for (const Ref<Node>& child : root.children())
        if (auto* particles = dynamic_cast<Particles*>(child.get())) particles->stop();
}
}  // namespace engine
