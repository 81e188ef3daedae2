#include "engine/animation/solid.h"

#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/dev/log.h"
#include "engine/object/value.h"
#include "engine/render/canvas.h"
#include "engine/store/record.h"
#include "engine/store/table.h"

namespace engine {
namespace {
struct Bone {
    std::string name;
    int on = -1;  // an earlier bone
    Vec3 at, turn;
    Vec3 sways, swings;  // how far it moves and turns, there and back,
    float times = 1;     // so often in the animation,
    float later = 0;     // by that part of one movement behind the others
};
/// A corner of a triangle, as it lies on its bone.
struct Corner {
    Vec3 at, normal;
    uint16_t bone = 0;
    Vec3 dark, light;  // colours, 0 to 1
};
struct Rules {
    int frames = 0;
    std::vector<Bone> bones;
    std::vector<Corner> corners;
    std::vector<std::array<uint16_t, 3>> facets;
};

glm::mat4 turned(Vec3 degrees) {
    glm::mat4 turn = glm::rotate(glm::mat4(1), glm::radians(degrees.y), Vec3(0, 1, 0));
    turn = glm::rotate(turn, glm::radians(degrees.x), Vec3(1, 0, 0));
    return glm::rotate(turn, glm::radians(degrees.z), Vec3(0, 0, 1));
}

// --- Reading

Vec3 vector(const Value& list) {
    Vec3 vector(0);
    for (int i = 0; i < 3 && size_t(i) < list.items().size(); ++i) vector[i] = float(list.items()[size_t(i)].number().value_or(0));
    return vector;
}
Vec3 colour(const Value& record, const char* key) {
    const uint32_t rgb = uint32_t(std::strtoul(record.value(key, "808080").c_str(), nullptr, 16));
    return Vec3(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255) / 255.f;
}

/// Adds bodies to the rules. Each is shaped around its own origin first.
class Sculptor {
public:
    explicit Sculptor(Rules& rules) : rules_(rules) {}

    void add(const Value& body) {
        const auto bone = std::ranges::find(rules_.bones, body.value("bone", ""), &Bone::name);
        if (bone == rules_.bones.end()) return log(LogLevel::Error, "solid", "no bone " + body.value("bone", ""));
        model_ = {.bone = uint16_t(bone - rules_.bones.begin()), .dark = colour(body, "dark"), .light = colour(body, "light")};
        place_ = glm::translate(glm::mat4(1), vector(body["at"])) * turned(vector(body["turn"]));
        if (!body["ball"].isNothing()) ball(vector(body["ball"]));
        const int feathers = body.value("feathers", 0);
        for (int i = 0; i < feathers; ++i) feather(body, float(i) / float(std::max(1, feathers - 1)), float(i));
    }

private:
    uint16_t corner(Vec3 at, Vec3 normal) {
        Corner made = model_;
        made.at = place_ * Vec4(at, 1), made.normal = glm::normalize(Vec3(place_ * Vec4(normal, 0)));
        rules_.corners.push_back(made);
        return uint16_t(rules_.corners.size() - 1);
    }

    void ball(Vec3 radii) {
        constexpr int rings = 9, sides = 14;
        const auto first = uint16_t(rules_.corners.size());
        for (int ring = 0; ring <= rings; ++ring)
            for (int side = 0; side < sides; ++side) {
                const float up = glm::pi<float>() * float(ring) / rings, around = glm::two_pi<float>() * float(side) / sides;
                const Vec3 on(std::sin(up) * std::cos(around), std::cos(up), std::sin(up) * std::sin(around));
                corner(on * radii, on / radii);
            }
        for (int ring = 0; ring < rings; ++ring)
            for (int side = 0; side < sides; ++side) {
                const auto at = [&](int r, int s) { return uint16_t(first + r * sides + s % sides); };
                rules_.facets.push_back({at(ring, side), at(ring + 1, side), at(ring + 1, side + 1)});
                rules_.facets.push_back({at(ring, side), at(ring + 1, side + 1), at(ring, side + 1)});
            }
    }

    /// One of a row: each stands a step further, and is longer or shorter and turned more than the one before. Its ridge stands up.
    void feather(const Value& body, float share, float place) {
        const Vec3 longest = vector(body["length"]), fan = vector(body["fan"]), root = vector(body["step"]) * place;
        const float length = glm::mix(longest.x, longest.y, share), half = longest.z / 2;
        const float angle = glm::radians(glm::mix(fan.x, fan.y, share));
        const Vec3 along(std::cos(angle), std::sin(angle), 0), aside(-along.y, along.x, 0), lifted(0, 0, half * 0.35f);
        constexpr Vec2 outline[] = {{0, 0.35f}, {0.45f, 0.9f}, {0.8f, 1}, {1, 0}};  // along it, and to each side
        for (const float side : {-1.f, 1.f}) {
            const Vec3 normal = Vec3(0, 0, 1) + aside * side * 0.5f, back = Vec3(0, 0, place * 0.12f);
            const auto at = [&](Vec2 point, bool ridge) {
                return corner(root - back + along * length * point.x + (ridge ? lifted * (1 - point.x) : aside * half * point.y * side),
                              normal);
            };
            for (size_t i = 0; i + 1 < std::size(outline); ++i) {
                const uint16_t a = at(outline[i], true), b = at(outline[i + 1], true), c = at(outline[i + 1], false),
                               d = at(outline[i], false);
                rules_.facets.push_back({a, b, c});
                rules_.facets.push_back({a, c, d});
            }
        }
    }

    Rules& rules_;
    Corner model_;
    glm::mat4 place_{1};
};

std::shared_ptr<const Rules> findRules(const std::string& name) {
    static std::map<std::string, std::shared_ptr<const Rules>> known;
    static int generation = tableGeneration();
    if (std::exchange(generation, tableGeneration()) != tableGeneration()) known.clear();
    const auto [place, fresh] = known.try_emplace(name);
    const auto file = fresh ? readRecord("art/solids/" + name + ".json") : std::nullopt;
    if (!file) return place->second;
    auto rules = std::make_shared<Rules>();
    rules->frames = file->value("frames", 0);
    for (const Value& bone : (*file)["bones"].items()) {
        const auto on = std::ranges::find(rules->bones, bone.value("on", ""), &Bone::name);
        rules->bones.push_back({.name = bone.value("name", ""),
                                .on = on == rules->bones.end() ? -1 : int(on - rules->bones.begin()),
                                .at = vector(bone["at"]),
                                .turn = vector(bone["turn"]),
                                .sways = vector(bone["sways"]),
                                .swings = vector(bone["swings"]),
                                .times = float(bone.value("times", 1.0)),
                                .later = float(bone.value("later", 0.0))});
    }
    Sculptor sculptor(*rules);
    for (const Value& body : (*file)["bodies"].items()) sculptor.add(body);
    return place->second = std::move(rules);
}
}  // namespace

// --- The figure

struct Solid::State {
    struct Follower {
        size_t bone;
        Vec3 axis;
        WeakRef<Node> node;
    };
    std::shared_ptr<const Rules> rules = std::make_shared<Rules>();
    Vec3 turn{0};
    float frame = 0;
    int from = 0, to = 0;
    float speed = 0;
    std::vector<Follower> followers;

    /// Where each bone stands now.
    std::vector<glm::mat4> pose() const {
        std::vector<glm::mat4> pose;
        for (const Bone& bone : rules->bones) {
            const float beat = std::sin(glm::two_pi<float>() * (bone.times * frame / float(std::max(1, rules->frames)) - bone.later));
            const glm::mat4 own = glm::translate(glm::mat4(1), bone.at + bone.sways * beat) * turned(bone.turn + bone.swings * beat);
            pose.push_back((bone.on < 0 ? turned(turn) : pose[size_t(bone.on)]) * own);
        }
        return pose;
    }
};

/// As it is seen from the front, what is nearer a little larger.
static Vec2 seen(Vec3 at) {
    constexpr float eye = 320;
    return Vec2(at) * (eye / std::max(1.f, eye - at.z));
}

Solid::Solid() : state_(std::make_unique<State>()) {}
Solid::~Solid() = default;

Ref<Solid> Solid::load(std::string_view name) {
    std::string stem(name.substr(name.rfind('/') + 1));
    stem = stem.substr(0, stem.find('.'));
    const auto rules = findRules(stem);
    if (!rules) return {};
    const auto solid = create<Solid>();
    solid->state_->rules = rules;
    return solid;
}

void Solid::setTurn(Vec3 degrees) {
    state_->turn = degrees;
    follow();
}
Vec3 Solid::turn() const { return state_->turn; }
int Solid::frames() const { return state_->rules->frames; }

void Solid::play(int from, int to, float speed) {
    state_->from = std::clamp(from, 0, frames()), state_->to = std::clamp(to, state_->from, frames());
    state_->speed = speed, state_->frame = float(state_->from);
    wake();
}

bool Solid::tick(float dt) {
    constexpr float framesEachSecond = 30;
    const float length = float(state_->to - state_->from);
    if (length <= 0 || state_->speed <= 0) return false;
    state_->frame = float(state_->from) + std::fmod(state_->frame - float(state_->from) + dt * framesEachSecond * state_->speed, length);
    follow();
    return true;
}

Node* Solid::attachNode(std::string_view bone, Vec3 turn) {
    const auto& bones = state_->rules->bones;
    const auto found = std::ranges::find(bones, bone, &Bone::name);
    if (found == bones.end()) return nullptr;
    Node& node = add(create<Node>());
    node.name = bone;
    state_->followers.push_back({size_t(found - bones.begin()), Vec3(turned(turn) * Vec4(0, 0, 1, 0)), &node});
    follow();
    return &node;
}

void Solid::follow() {
    if (state_->followers.empty()) return;
    constexpr float shortest = 0.05f;
    const std::vector<glm::mat4> pose = state_->pose();
    for (const auto& [bone, axis, node] : state_->followers) {
        if (!node.get()) continue;
        const Vec3 at(pose[bone][3]);
        const Vec2 points = seen(at + Vec3(pose[bone] * Vec4(axis, 0))) - seen(at);
        node.get()->setPosition(seen(at));
        node.get()->setRotation(-glm::degrees(std::atan2(points.y, points.x)));
        node.get()->setScale(Vec2(std::max(shortest, glm::length(points)), 1));
    }
}

/// The nearest facets come last. Both sides of each are lit alike.
void Solid::draw(Canvas& canvas) {
    const Rules& rules = *state_->rules;
    if (rules.facets.empty()) return;
    const Vec3 sun = glm::normalize(Vec3(-0.4f, 0.8f, 0.6f));
    const std::vector<glm::mat4> pose = state_->pose();
    static std::vector<Canvas::Vertex> vertices;
    static std::vector<float> depths;
    vertices.clear(), depths.clear();
    for (const Corner& corner : rules.corners) {
        const glm::mat4& bone = pose[corner.bone];
        const Vec3 at(bone * Vec4(corner.at, 1));
        Vec3 normal(bone * Vec4(corner.normal, 0));
        if (normal.z < 0) normal = -normal;
        const Vec3 tone = glm::mix(corner.dark, corner.light, std::clamp(0.35f + 0.65f * glm::dot(normal, sun), 0.f, 1.f)) * 255.f;
        vertices.push_back({.at = seen(at), .colour = {uint8_t(tone.r), uint8_t(tone.g), uint8_t(tone.b)}});
        depths.push_back(at.z);
    }
    static std::vector<std::pair<float, size_t>> order;
    order.clear();
    for (size_t i = 0; i < rules.facets.size(); ++i) {
        const auto& [a, b, c] = rules.facets[i];
        order.emplace_back(depths[a] + depths[b] + depths[c], i);
    }
    std::ranges::sort(order);
    static std::vector<uint16_t> indices;
    indices.clear();
    for (const auto& [depth, facet] : order) indices.insert(indices.end(), rules.facets[facet].begin(), rules.facets[facet].end());
    canvas.draw(*this, nullptr, vertices, indices);
}

Ref<Node> Solid::blank() const { return create<Solid>(); }
void Solid::copyFrom(const Node& other) {
    Node::copyFrom(other);
    *state_ = *static_cast<const Solid&>(other).state_;
    state_->followers.clear();
}
}  // namespace engine
