/*
 * Builds tabs that move or recolour nodes, print text or wait for an animation, and end when that
 * is done. Simple ones keep their state in the closures of their steps; the classes derived from
 * context keep it in members and are made anew by tabOf for each run. An update, or an event hook
 * on the whole tab, keeps a context running after its step has returned, until stop() ends it.
 * Stopping just "s1" or "k1" lets the next numbered step follow. A timeline goes from text to
 * keyframes, and from each keyframe to a list of changes that every update applies.
 */
#include "ui/tabMachine/tabAction.h"

#include <glm/trigonometric.hpp>
#include <sstream>

#include "base/text/util_utf8.h"
#include "engine/action/spline.h"
#include "engine/animation/animation.h"
#include "engine/layout/layout.h"
#include "engine/text/text.h"
#include "ui/tabMachine/tabs.h"

using engine::Ease;
using engine::Node;
using engine::Ref;

namespace {
/// The curves by the names that timelines give them.
Ease easeOf(std::string_view name) {
    static constexpr std::string_view kinds[] = {"quad", "cubic", "quint", "sine", "expo", "circle"},
                                      ways[] = {"EaseIn", "EaseOut", "EaseInOut"};
    // Relies on Ease listing the kinds in this order from QuadIn on, three ways each:
    // "cubicEaseOut" is kind 1, way 1, so QuadIn + 4. The rest of the name must match exactly; a
    // missing or unknown curve gives Linear.
    for (size_t kind = 0; kind < std::size(kinds); ++kind)
        for (size_t way = 0; way < std::size(ways); ++way)
            if (name.starts_with(kinds[kind]) && name.substr(kinds[kind].size()) == ways[way])
                return Ease(size_t(Ease::QuadIn) + kind * 3 + way);
    return Ease::Linear;
}

constexpr float timelinePi = 3.1415f;  // of the "d" in texts that exist
struct Property {
    std::string_view key;
    float (*get)(const Node&);
    void (*set)(Node&, float);
};
// Changes are applied in this order, so a later entry wins where two touch the same thing:
// "s=2,sx=3" ends with 3 across and 2 upwards, and "d" beats "r".
constexpr Property properties[] = {
    {"x", [](const Node& node) { return node.position().x; },
     [](Node& node, float x) {
         // Takes the other coordinate as it is now, so that x and y can change in the same
         // keyframe without undoing each other.
         node.setPosition({x, node.position().y});
     }},
    {"y", [](const Node& node) { return node.position().y; },
     [](Node& node, float y) {
         node.setPosition({node.position().x, y});
     }},
    {"s", [](const Node& node) { return node.scale().x; }, [](Node& node, float scale) { node.setScale(scale); }},
    {"r", [](const Node& node) { return node.rotation(); }, [](Node& node, float degrees) { node.setRotation(degrees); }},
    {"a", [](const Node& node) { return node.opacity(); }, [](Node& node, float opacity) { node.setOpacity(opacity); }},
    {"d", [](const Node& node) { return node.rotation() * timelinePi / 180; },
     [](Node& node, float radians) { node.setRotation(radians * 180 / timelinePi); }},
    {"sx", [](const Node& node) { return node.scale().x; },
     [](Node& node, float x) {
         node.setScale({x, node.scale().y});
     }},
    {"sy", [](const Node& node) { return node.scale().y; },
     [](Node& node, float y) {
         node.setScale({node.scale().x, y});
     }},
};

struct Keyframe {
    std::map<std::string, float, std::less<>> values;
    std::string curve, event;
    float span = 0;
    // Unlike the map's own operator it adds nothing, and it keeps a value of 0 apart from one that
    // was not written.
    std::optional<float> operator[](std::string_view key) const {
        const auto found = values.find(key);
        return found == values.end() ? std::nullopt : std::optional(found->second);
    }
};

// Empty parts are dropped, so a separator at the end or a doubled one makes no keyframe or field.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, separator);)
        if (!part.empty()) parts.push_back(part);
    return parts;
}

/// Nothing for what only begins like a number.
std::optional<float> numberIn(const std::string& text) {
    std::istringstream in(text);
    float number = 0;
    // Blanks after the number are skipped before the check for the end: "5 " counts, "5px" does
    // not.
    return in >> number && (in >> std::ws).eof() ? std::optional(number) : std::nullopt;
}

// Throws for a field without "=" and for a keyframe without a readable "t". Other values that are
// no numbers are left out silently, and keys are not trimmed, so " x" is never found as "x".
std::vector<Keyframe> readTimeline(const std::string& text) {
    std::vector<Keyframe> frames;
    float before = 0;
    for (const std::string& written : split(text, '|')) {
        Keyframe& frame = frames.emplace_back();
        for (const std::string& field : split(written, ',')) {
            const size_t equals = field.find('=');
            if (equals == field.npos) throw std::runtime_error("No value in the timeline's \"" + field + "\"");
            const std::string key = field.substr(0, equals), value = field.substr(equals + 1);
            if (key == "curve") frame.curve = value;
            else if (key == "e") frame.event = value;
            else if (const auto number = numberIn(value)) frame.values[key] = *number;
        }
        const std::optional<float> at = frame["t"];
        if (!at) throw std::runtime_error("No time in the timeline's \"" + written + "\"");
        // Times are absolute, spans are the differences: "t=1|t=2.5" gives 1 and 1.5.
        frame.span = *at - std::exchange(before, *at);
    }
    return frames;
}

// Loops through its steps: s2 starts k1 for the next keyframe, k1 runs until advance() stops it,
// then k2 follows and starts s2 again. With no keyframe left, s2 stops the whole tab, at once for
// an empty text.
class timeLineContext : public context {
public:
    timeLineContext(Ref<Node> node, std::string text, std::map<std::string, TabFunction<void>> events)
        : context({.steps = {{"s1", {[this, text = std::move(text)] { frames_ = readTimeline(text); }}},
                             {"s2", {[this] { next_ == frames_.size() ? stop() : start("k1"); }}},
                             {"k1", {.run = [this] { begin(frames_[next_]); }, .update = [this](float seconds) { advance(seconds); }}},
                             {"k2", {[this] { start("s2"); }}}},
                   .nickName = "timeLine"}),
          node_(std::move(node)),
          events_(std::move(events)) {}

private:
    /// Each keyframe starts from where the node is then.
    void begin(const Keyframe& frame) {
        changes_.clear();
        for (const Property& property : properties) {
            const float from = property.get(*node_);
            // An absolute value beats a relative one for the same key. With x at 10, "x=20" and
            // "+x=10" both give a change of 10.
            if (const auto to = frame[property.key]) changes_.push_back({property.set, from, *to - from});
            else if (const auto by = frame["+" + std::string(property.key)]) changes_.push_back({property.set, from, *by});
        }
        fromColour_ = node_->colour();
    }

    void advance(float seconds) {
        time_ += seconds;
        const Keyframe& frame = frames_[next_];
        const float left = std::max(0.f, *frame["t"] - time_);
        // The first test makes the last update land on the target and avoids dividing by a span of
        // 0. With "t=1|t=2.5" and time at 1.6, 0.9 is left of 1.5, so the curve gets 0.4.
        const float rate = left == 0 || frame.span <= 0 ? 1 : eased(easeOf(frame.curve), (frame.span - left) / frame.span);
        for (const Change& change : changes_) change.set(*node_, change.from + change.by * rate);
        const auto red = frame["cr"], green = frame["cg"], blue = frame["cb"];
        if (red && green && blue) {
            const auto mixed = [=](uint8_t from, float to) {
                // Rounded and held within a byte, so that a target of 300 ends at 255 instead of
                // wrapping round.
                return uint8_t(std::clamp(std::lround(float(from) + (to - float(from)) * rate), 0L, 255L));
            };
            node_->setColour({mixed(fromColour_.r, *red), mixed(fromColour_.g, *green), mixed(fromColour_.b, *blue)});
        }
        if (left > 0) return;
        // Moves on before the event is called and k1 stopped, since s2 picks the next keyframe by
        // this index. `frame` stays valid, as the list does not change after s1.
        ++next_;
        if (const auto event = events_.find(frame.event); event != events_.end()) event->second(*this);
        stop("k1");
    }

    struct Change {
        void (*set)(Node&, float);
        float from, by;
    };
    Ref<Node> node_;
    std::map<std::string, TabFunction<void>> events_;
    std::vector<Keyframe> frames_;
    std::vector<Change> changes_;
    engine::Colour fromColour_;
    size_t next_ = 0;
    float time_ = 0;  // never begins anew: what overshoots one keyframe counts for the next
};

class waitForActContext : public context {
public:
    waitForActContext(Ref<Node> node, engine::Action action)
        : context({.steps = {{"s1",
                              {.run = [this, node, action] { run(*node, action); },
                               .update =
                                   [this, node] {
                                       // The token expires when the action is dropped without
                                       // reaching its last part, which would otherwise leave this
                                       // waiting for good.
                                       if (!node->inScene() || running_.expired()) stop();
                                   }}}},
                   .nickName = "waitForAct"}) {}

private:
    void run(Node& node, const engine::Action& action) {
        // Only the closure at the end of the sequence keeps this token once run() returns. That
        // closure holds the context weakly, because the node may keep the action longer than the
        // context lives.
        const auto held = std::make_shared<int>();
        running_ = held;
        node.run(engine::sequence({action, engine::call([held, self = engine::WeakRef<context>(this)] {
                                       if (const auto waiting = self.get()) waiting->stop();
                                   })}));
    }
    std::weak_ptr<int> running_;  // held by the running action, whoever ends it
};
}  // namespace

namespace g_t {
Tab waitForLastFrame(Ref<engine::Timeline> animation) {
    // s1 returns at once, so the event hook in `own` is what keeps the tab waiting. The callback
    // holds `self` by plain reference; `final` must replace it before the context is gone.
    return {.steps = {{"s1", {[=](context& self) { animation->onEnd([&self] { self.stop(); }); }}}},
            .own = {.event = empty_event, .final = [=] { animation->onEnd({}); }},
            .nickName = "waitForLastFrame"};
}

Tab waitForAct(Ref<Node> node, engine::Action action) { return tabOf<waitForActContext>(std::move(node), std::move(action)); }

Tab playSpineAnimation(Ref<engine::Figure> figure, std::string animation) {
    const auto play = [=](context& self) {
        // Set before play(), so that no ending is missed, and compared by name, so that another
        // animation's end does not stop this tab.
        figure->onDone([=, &self](const std::string& done) {
            if (done == animation) self.stop();
        });
        figure->play(animation, false);
    };
    return {.steps = {{"s1", {play}}}, .own = {.event = empty_event, .final = [=] { figure->onDone({}); }}};
}

Tab tween(engine::Fn<float> setter, float from, float to, float duration, Ease curve) {
    const auto update = [=, passed = 0.f](context& self, float seconds) mutable {
        passed += seconds;
        // Stops only s1, so that s2 sets exactly `to`. From 0 to 10 in 2 seconds, linear, half a
        // second gives 2.5; a duration of 0 or less goes to s2 at the first update without
        // dividing.
        if (passed > duration || duration <= 0) self.stop("s1");
        else setter(from + (to - from) * eased(curve, passed / duration));
    };
    return {.steps = {{"s1", {.run = [=] { setter(from); }, .update = update}}, {"s2", {[=] { setter(to); }}}}, .nickName = "tween"};
}

Tab printText(Ref<engine::Text> label, std::string text, float interval) {
    const int letters = int(SubStringGetTotalIndex(text));
    const auto show = [=](int count) { label->setText(SubStringUTF8(text, 1, count)); };
    const auto update = [=, passed = 0.f, shown = 0](context& self, float seconds) mutable {
        // One long frame may show several letters; the small tolerance makes up for rounding in
        // the sums. "abc" at 0.1 shows "a" at once, "ab" at 0.2, "abc" at 0.3 and ends at 0.4. The
        // check for isStopped() is what ends the loop when the interval is 0.
        for (passed += seconds; passed >= interval - 1e-4f && !self.isStopped(); passed -= interval) {
            if (++shown > letters) self.stop();
            else show(shown);
        }
    };
    return {.steps = {{"s1",
                       {.run =
                            [=] {
                                if (letters > 1) show(1);
                            },
                        .update = update}}}};
}

// The text is read only when the tab runs, so a mistake in it throws from s1 and not here.
Tab timeLine(Ref<Node> node, std::string text, std::map<std::string, TabFunction<void>> events) {
    return tabOf<timeLineContext>(std::move(node), std::move(text), std::move(events));
}

Tab catmullRom(Ref<Node> node, float duration, std::vector<engine::Vec2> points, bool autoRotation) {
    // Checked here, when the plan is made; the class itself divides by the duration and may read
    // the first point without a check.
    if (points.size() < 2) throw std::invalid_argument("point num must greater than 1");
    if (duration <= 0) throw std::invalid_argument("duration must greater than zero!");
    return tabOf<catmullRomContext>(std::move(node), duration, std::move(points), autoRotation);
}
}  // namespace g_t

// Has no steps: the update in `own` alone keeps it going. The start position is read from the
// members, which must therefore stay declared before position_.
catmullRomContext::catmullRomContext(Ref<Node> node, float duration, std::vector<engine::Vec2> points, bool autoRotation)
    : context({.own = {.update = [this](float seconds) { update(seconds); }}, .nickName = "catmullRom"}),
      node_(std::move(node)),
      duration_(duration),
      points_(std::move(points)),
      turns_(autoRotation),
      position_(node_ ? node_->position() : points_[0]) {}

void catmullRomContext::update(float seconds) {
    passed_ += seconds;
    const float progress = std::min(1.f, passed_ / duration_);
    position_ = engine::onSpline(points_, progress);
    if (node_) node_->setPosition(position_);
    // The end position is already set here, for the node and for getCurPos(). The last update does
    // not turn the node, so direction and rotation stay as the update before left them.
    if (progress == 1) return stop();
    if (!turns_) return;
    direction_ = engine::alongSpline(points_, progress);
    // Negated, as atan2 counts the angle the other way round: direction (0, 1) gives -90 degrees.
    if (node_) node_->setRotation(-glm::degrees(std::atan2(direction_.y, direction_.x)));
}
