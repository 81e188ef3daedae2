#include "engine/action/action.h"

#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

#include "engine/action/spline.h"
#include "engine/action/step.h"
#include "engine/scene/node.h"
#include "engine/texture/texture.h"

namespace engine {
namespace {
using Step = Action::Step;
using Change = std::function<void(Node&, float progress)>;
using Begin = std::function<Change(const Node&)>;

constexpr double tolerance = 1e-6;  // so that 30 steps are half a second

/// Motion over a length of time.
struct Timed final : Step {
    Timed(float seconds, Begin begin) : begin(std::move(begin)), seconds(std::max(0.f, seconds)) {}
    double advance(const Motion& motion, double dt) override {
        if (!change) change = begin(motion.node);
        passed += dt;
        const bool ends = passed >= seconds - tolerance;
        change(motion.node, ends ? 1 : curve(float(passed / seconds)));  // exactly there, though not every curve arrives
        return ends ? std::max(0.0, passed - seconds) : goesOn;
    }
    void bend(const Bend& wanted) override { curve = wanted; }
    Begin begin;
    Change change;
    double seconds, passed = 0;
    Bend curve;
};

/// Done at once.
struct Instant final : Step {
    explicit Instant(std::function<void(Node&)> act) : act(std::move(act)) {}
    double advance(const Motion& motion, double dt) override {
        act(motion.node);
        return dt;
    }
    std::function<void(Node&)> act;
};

/// The body again and again. One that takes no time runs once a step when it is endless.
struct Repeated final : Step {
    Repeated(Action body, std::optional<int> times) : body(std::move(body)), left(times) {}
    double advance(const Motion& motion, double dt) override {
        while (!left || *left > 0) {
            if (!current) {
                current = body.start();
                if (curve) current->bend(*curve);
            }
            const double rest = current->advance(motion, dt);
            if (rest < 0) return goesOn;
            current = nullptr;
            if (left) --*left;
            if (motion.halted() || (!left && rest >= dt)) return goesOn;
            dt = rest;
        }
        return dt;
    }
    void bend(const Bend& wanted) override { curve = wanted; }
    Action body;
    std::optional<int> left;
    std::shared_ptr<Step> current;
    std::optional<Bend> curve;
};

struct Sequence final : Step {
    explicit Sequence(const std::vector<Action>& steps) {
        for (const Action& step : steps) parts.push_back(step.start());
    }
    double advance(const Motion& motion, double dt) override {
        while (at < parts.size()) {
            const double rest = parts[at]->advance(motion, dt);
            if (rest < 0) return goesOn;
            ++at;
            dt = rest;
            if (motion.halted()) return goesOn;
        }
        return dt;
    }
    void bend(const Bend& wanted) override {
        for (const auto& part : parts) part->bend(wanted);
    }
    std::vector<std::shared_ptr<Step>> parts;
    size_t at = 0;
};

struct Together final : Step {
    explicit Together(const std::vector<Action>& tracks) {
        for (const Action& track : tracks) parts.push_back(track.start());
    }
    double advance(const Motion& motion, double dt) override {
        double least = dt;
        for (auto& part : parts) {
            if (!part) continue;
            if (motion.halted()) return goesOn;
            const double rest = part->advance(motion, dt);
            if (rest >= 0) part = nullptr;
            least = std::min(least, rest);
        }
        return least;
    }
    void bend(const Bend& wanted) override {
        for (const auto& part : parts) part->bend(wanted);
    }
    std::vector<std::shared_ptr<Step>> parts;
};

template <class S, class... A>
Action make(A... args) {
    return Action([=] { return std::make_shared<S>(args...); });
}

Action timed(float seconds, Begin begin) { return make<Timed>(seconds, std::move(begin)); }
Action instant(std::function<void(Node&)> act) { return make<Instant>(std::move(act)); }

/// From the value found to `to`.
template <class V>
Action toward(float seconds, V to, V (*get)(const Node&), void (*set)(Node&, V)) {
    return timed(seconds, [=](const Node& node) -> Change {
        return [=, from = get(node)](Node& node, float progress) { set(node, progress == 1 ? to : from + (to - from) * progress); };
    });
}

/// Adds to the value, whatever else changes it meanwhile. `way` gives what is to be added by then.
template <class V, class Way>
Action adding(float seconds, V (*get)(const Node&), void (*set)(Node&, V), Way way) {
    return timed(seconds, [=](const Node&) -> Change {
        return [=, added = V(0)](Node& node, float progress) mutable {
            const V now = way(progress);
            set(node, get(node) + (now - added));
            added = now;
        };
    });
}

Vec2 positionOf(const Node& node) { return node.position(); }
void setPosition(Node& node, Vec2 position) { node.setPosition(position); }
Vec2 scaleOf(const Node& node) { return node.scale(); }
void setScale(Node& node, Vec2 scale) { node.setScale(scale); }
float rotationOf(const Node& node) { return node.rotation(); }
void setRotation(Node& node, float degrees) { node.setRotation(degrees); }
float opacityOf(const Node& node) { return node.opacity(); }
void setOpacity(Node& node, float opacity) { node.setOpacity(opacity); }
Vec3 colourOf(const Node& node) { return {node.colour().r, node.colour().g, node.colour().b}; }
void setColour(Node& node, Vec3 colour) {
    const auto channel = [](float value) { return uint8_t(std::lround(std::clamp(value, 0.f, 255.f))); };
    node.setColour({channel(colour.r), channel(colour.g), channel(colour.b)});
}

/// Moves along a curve that is given relative to the start.
template <class Way>
Action travel(float seconds, Way way) {
    return timed(seconds, [=](const Node& node) -> Change {
        return [=, from = node.position()](Node& node, float progress) { node.setPosition(way(from, progress)); };
    });
}

Vec2 jump(Vec2 by, float height, int jumps, float progress) {
    const float hop = progress * float(jumps) - std::floor(progress * float(jumps));
    return by * progress + Vec2(0, height * 4 * hop * (1 - hop));
}
Vec2 bezier(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t) {
    const float s = 1 - t;
    return a * (s * s * s) + b * (3 * t * s * s) + c * (3 * t * t * s) + d * (t * t * t);
}
/// `pattern` with its %d or %02d replaced.
std::string numbered(std::string_view pattern, int number) {
    const size_t mark = pattern.find('%'), end = pattern.find('d', mark);
    if (mark == pattern.npos || end == pattern.npos) return std::string(pattern);
    std::string digits = std::to_string(number);
    const size_t width = size_t(std::atoi(std::string(pattern.substr(mark + 1, end - mark - 1)).c_str()));
    if (digits.size() < width) digits.insert(0, std::min(width, size_t{9}) - digits.size(), '0');
    return std::string(pattern.substr(0, mark)) + digits + std::string(pattern.substr(end + 1));
}
}  // namespace

Action::Action(Make make) : make_(std::move(make)) {}

static Action bent(const Action& action, Bend curve) {
    return Action([=] {
        auto step = action.start();
        step->bend(curve);
        return step;
    });
}
Action Action::ease(Ease ease) const { return bent(*this, {.ease = ease}); }
Action Action::rate(float exponent) const { return bent(*this, {.rate = exponent}); }

Action moveTo(float seconds, Vec2 to) { return toward<Vec2>(seconds, to, positionOf, setPosition); }
Action moveBy(float seconds, Vec2 by) {
    return adding<Vec2>(seconds, positionOf, setPosition, [=](float progress) { return by * progress; });
}
Action jumpTo(float seconds, Vec2 to, float height, int jumps) {
    return travel(seconds, [=](Vec2 from, float progress) { return from + jump(to - from, height, jumps, progress); });
}
Action jumpBy(float seconds, Vec2 by, float height, int jumps) {
    return adding<Vec2>(seconds, positionOf, setPosition, [=](float progress) { return jump(by, height, jumps, progress); });
}
Action bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 to) {
    return travel(seconds, [=](Vec2 from, float progress) { return bezier(from, control1, control2, to, progress); });
}
Action moveThrough(float seconds, std::vector<Vec2> points) {
    return timed(seconds, [points = std::move(points)](const Node& node) -> Change {
        std::vector<Vec2> way{node.position()};
        way.insert(way.end(), points.begin(), points.end());
        if (way.size() == 1) way.push_back(way[0]);
        return [way = std::move(way)](Node& node, float progress) { node.setPosition(onSpline(way, progress)); };
    });
}
Action moveRound(float seconds, Vec2 centre, Vec2 radii, float fromDegrees, float toDegrees) {
    return travel(seconds, [=](Vec2, float progress) {
        const float angle = glm::radians(fromDegrees + (toDegrees - fromDegrees) * progress);
        return centre + radii * Vec2(std::cos(angle), std::sin(angle));
    });
}
Action scaleTo(float seconds, Vec2 to) { return toward<Vec2>(seconds, to, scaleOf, setScale); }
Action scaleTo(float seconds, float to) { return scaleTo(seconds, Vec2(to)); }
Action scaleXTo(float seconds, float to) {
    return toward<float>(
        seconds, to, [](const Node& node) { return node.scale().x; },
        [](Node& node, float x) {
            node.setScale({x, node.scale().y});
        });
}
Action scaleYTo(float seconds, float to) {
    return toward<float>(
        seconds, to, [](const Node& node) { return node.scale().y; },
        [](Node& node, float y) {
            node.setScale({node.scale().x, y});
        });
}
Action scaleBy(float seconds, Vec2 factor) {
    return timed(seconds, [=](const Node& node) -> Change {
        return [by = node.scale() * (factor - Vec2(1)), done = 0.f](Node& node, float progress) mutable {
            node.setScale(node.scale() + by * (progress - std::exchange(done, progress)));
        };
    });
}
Action rotateTo(float seconds, float degrees) { return toward<float>(seconds, degrees, rotationOf, setRotation); }
Action rotateBy(float seconds, float degrees) {
    return adding<float>(seconds, rotationOf, setRotation, [=](float progress) { return degrees * progress; });
}
Action fadeTo(float seconds, float opacity) { return toward<float>(seconds, opacity, opacityOf, setOpacity); }
Action fadeOver(float seconds, float first, float second, float turn) {
    return sequence({fadeTo(seconds * turn, first), fadeTo(seconds * (1 - turn), second)});
}
Action tintTo(float seconds, Colour to) { return toward<Vec3>(seconds, Vec3(to.r, to.g, to.b), colourOf, setColour); }
Action tintBy(float seconds, Vec3 by) {  // in whole steps, so that nothing is lost to rounding on the way
    return adding<Vec3>(seconds, colourOf, setColour, [=](float progress) { return glm::round(by * progress); });
}
Action place(Vec2 at) {
    return instant([=](Node& node) { node.setPosition(at); });
}
Action show() {
    return instant([](Node& node) { node.setVisible(true); });
}
Action hide() {
    return instant([](Node& node) { node.setVisible(false); });
}
Action removeSelf() {
    return instant([](Node& node) { node.remove(); });
}
Action delay(float seconds) {
    return timed(seconds, [](const Node&) -> Change { return [](Node&, float) {}; });
}
Action call(Fn<> fn) {
    return instant([=](Node&) { fn(); });
}
Action tween(float seconds, float from, float to, Fn<float> set) {
    return timed(seconds, [=](const Node&) -> Change {
        return [=](Node&, float progress) { set(progress == 1 ? to : from + (to - from) * progress); };
    });
}
Action animate(std::string_view pattern, int first, int last, float secondsPerFrame) {
    std::vector<Action> steps;
    for (int i = first; i <= last; ++i) {
        const std::string frame = numbered(pattern, i);
        if (!hasFrame(frame)) continue;
        steps.push_back(instant([=](Node& node) {
            if (auto* sprite = dynamic_cast<Sprite*>(&node)) sprite->setFrame(frame);
        }));
        steps.push_back(delay(secondsPerFrame));
    }
    if (steps.empty()) return delay(float(std::max(0, last - first + 1)) * secondsPerFrame);  // what follows still waits for its turn
    return sequence(std::move(steps));
}
Action sequence(std::vector<Action> steps) { return make<Sequence>(std::move(steps)); }
Action together(std::vector<Action> tracks) { return make<Together>(std::move(tracks)); }
Action forever(Action body) { return make<Repeated>(std::move(body), std::nullopt); }
Action repeat(int times, Action body) { return make<Repeated>(std::move(body), std::optional(times)); }
}  // namespace engine
