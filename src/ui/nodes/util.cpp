#include "ui/nodes/util.h"

#include <glm/gtc/constants.hpp>
#include <glm/trigonometric.hpp>

#include "base/text/format.h"
#include "base/text/textRules.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/render/render.h"
#include "engine/time/clock.h"
#include "ui/nodes/geometry.h"

using engine::Node;
using engine::Rect;
using engine::Value;
using engine::Vec2;

namespace util {
static void addBoxes(const Node& node, const Node& in, std::optional<Rect>& all) {
    const Rect box = node.box();
    if (box.w && box.h) {
        const Vec2 low = &node == &in ? Vec2(box.x, box.y) : in.parent()->toLocal(node.parent()->toWorld({box.x, box.y}));
        const Vec2 high = low + Vec2(box.w, box.h);
        const Rect had = all.value_or(Rect{low.x, low.y, box.w, box.h});
        const Vec2 from = glm::min(low, {had.x, had.y}), to = glm::max(high, {had.x + had.w, had.y + had.h});
        all = Rect{from.x, from.y, to.x - from.x, to.y - from.y};
    }
    for (const auto& child : node.children()) addBoxes(*child, in, all);
}
Rect calMaxBox(const Node& node) {
    std::optional<Rect> all;
    if (node.parent()) addBoxes(node, node, all);
    return all.value_or(Rect{});
}

Node* findRealNode(Node& node) {
    if (node.size().w != 0 && node.size().h != 0) return &node;
    return node.children().empty() ? nullptr : findRealNode(*node.children().front());
}

std::optional<VirtualNode> getVirtualNode(Node& node) {
    const Node* real = findRealNode(node);
    if (!real || !real->parent() || !node.parent()) return {};
    const Rect box = real->box();
    const Vec2 corner = VeskDCoverToPoint(*real->parent(), {box.x, box.y}, *node.parent());
    return VirtualNode{node.position(), (node.position() - corner) / Vec2(box.w, box.h), {box.w, box.h}};
}

void layoutHorizontal(NodeList nodes, float space) {
    if (nodes.empty() || !nodes[0]->parent()) return;
    float width = -space;
    for (const Node* node : nodes) width += node->size().w + space;
    float x = (nodes[0]->parent()->size().w - width) / 2;
    for (Node* node : nodes) {
        node->setAnchor({0, 0});
        node->setPosition({x, node->position().y});
        x += node->size().w + space;
    }
}

Vec2 convertOriginToAnchorEx(Vec2 originPos, Vec2 anchor, engine::Size size) { return originPos + anchor * Vec2(size.w, size.h); }

::cloneCache& cloneCache() {
    static auto& shared = *new ::cloneCache;  // its nodes end with the process
    return shared;
}

engine::Ref<engine::Particles> createParticle(const ParticleParams& params) {
    auto particles = engine::Particles::load(params.plist);
    particles->setPosition(params.pos);
    particles->setScale(params.scale);
    particles->setRotation(params.rotate);
    particles->setFollow(params.posType);
    return particles;
}

engine::Ref<engine::Text> createRichText(const std::vector<TextElement>& elements, std::optional<float> width) {
    engine::Markup whole;
    for (const TextElement& each : elements) whole += engine::Markup::span(each.text, {.colour = each.fontColor, .size = each.fontSize});
    auto label = engine::create<engine::Text>();
    if (width) label->setFit(engine::Fit::Wrap, {*width, 0});
    label->setMarkup(whole);
    return label;
}

// --- Touches

bool hitAlphaTest(Node& node, Vec2 world) { return node.contains(world) && engine::alphaAt(node, world) > 0; }

static void listen(Node& node, TouchListener listener, bool swallow, std::function<bool(Vec2)> hit) {
    engine::onTouch(node, [&node, listener = std::move(listener), hit = std::move(hit)](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began && !hit(touch.point)) return false;
        listener(node, phase, touch.point);
        return true;
    });
    engine::setTouch(node, swallow ? engine::Touch::Swallow : engine::Touch::Pass);
}
void addTouch(Node& node, TouchListener listener, bool swallow, Node* clip, HitFunction hitFunc) {
    listen(node, std::move(listener), swallow, [&node, hitFunc, clip = engine::WeakRef<Node>(clip)](Vec2 point) {
        Node* const within = clip.get();
        return hitFunc(node, point) && (!within || hitFunc(*within, point));
    });
}
void addTouchByPriority(Node& node, TouchListener listener, bool swallow, int priority) {
    listen(node, std::move(listener), swallow, [](Vec2) { return true; });
    engine::setTouchPriority(node, priority);
}
void delTouch(Node& node) {
    engine::onTouch(node, nullptr);
    engine::setTouchPriority(node, 0);
    engine::setTouch(node, engine::Touch::Off);
}

// --- Changes that their owner drives

void Action::startWithDuration(Node& node, float duration) {
    node_ = &node;
    duration_ = duration;
}
void Action::updateByTime(float seconds) {
    elapsed_ = std::min(elapsed_ + seconds, duration_);
    if (const engine::Ref<Node> node = node_.get()) update(*node, isFinish() ? 1 : elapsed_ / duration_);
    if (isFinish()) finished_();
}

/// start + (end - start) * share, given to `set`.
template <class T, class F>
static Action between(T start, T end, F set) {
    return Action([=](Node& node, float share) mutable { set(node, start + (end - start) * share); });
}
Action MoveTo(Vec2 start, Vec2 end) {
    return between(start, end, [](Node& node, Vec2 at) { node.setPosition(at); });
}
Action RotateTo(float start, float end) {
    return between(start, end, [](Node& node, float degrees) { node.setRotation(degrees); });
}
Action Rotate3DTo(engine::Vec3 start, engine::Vec3 end) {
    return between(start, end, [](Node& node, engine::Vec3 degrees) { node.setRotation3D(degrees); });
}
Action FadeTo(float start, float end) {
    return between(start, end, [](Node& node, float opacity) { node.setOpacity(opacity); });
}
Action FadeTimeTo(float start, float middle, float end, float time) {
    return Action([=](Node& node, float share) {
        const bool first = share <= time && time > 0;
        const float part = first ? share / time : time < 1 ? (share - time) / (1 - time) : 1;
        node.setOpacity(first ? start + (middle - start) * part : middle + (end - middle) * part);
    });
}
Action DeepTo(float start, float end) {
    return between(start, end, [](Node& node, float z) { node.setZ(z); });
}
Action ValueTo(engine::Fn<float> setter, float start, float end) {
    return between(start, end, [setter](Node&, float value) { setter(value); });
}
Action ColorTo(engine::Colour start, engine::Colour end) {
    const auto parts = [](engine::Colour colour) { return engine::Vec3(colour.r, colour.g, colour.b); };
    return between(parts(start), parts(end), [](Node& node, engine::Vec3 c) {
        node.setColour({uint8_t(c.r), uint8_t(c.g), uint8_t(c.b)});
    });
}
Action EllipseTo(float start, float end, Vec2 centre, float a, float b) {
    return between(start, end, [=](Node& node, float degrees) { node.setPosition(getEllipsePos(degrees, centre, a, b)); });
}

/// The scale that a node had before it was ever scaled this way.
struct OriginScale : engine::Behaviour {
    explicit OriginScale(Node& node) : Behaviour(node), scale(node.scale()) {}
    Vec2 scale;
};
Action ScaleTo(float start, float end) {
    return between(start, end, [](Node& node, float scale) { node.setScale(scale * node.attach<OriginScale>().scale); });
}

// --- Bearings, colours

Vec2 getEllipsePos(float degrees, Vec2 centre, float a, float b) {
    return centre + Vec2(a * std::cos(glm::radians(degrees)), b * std::sin(glm::radians(degrees)));
}
float getRadian(Vec2 a, Vec2 b) {
    const float angle = std::atan2(b.x - a.x, b.y - a.y);
    return angle < 0 ? angle + glm::two_pi<float>() : angle;
}

float getAngle(Vec2 a, Vec2 b) { return glm::degrees(getRadian(a, b)); }

Vec2 rotatePoint(Vec2 point, Vec2 about, float degrees) {
    const float turn = -glm::radians(degrees), c = std::cos(turn), s = std::sin(turn);
    const Vec2 way = point - about;
    return about + Vec2(way.x * c - way.y * s, way.x * s + way.y * c);
}

int mod(int place, int count) { return ((place - 1) % count + count) % count + 1; }

glm::mat3 hueMatrix(float radian) {
    const float third = (1 - std::cos(radian)) / 3, a = std::cos(radian) + third, lean = std::sin(radian) / std::sqrt(3.f);
    const float u = third + lean, w = third - lean;
    return {{a, w, u}, {u, a, w}, {w, u, a}};  // column by column
}

std::vector<double> splitNum(std::string_view text, std::string_view delimiter) {
    std::vector<double> numbers;
    for (const std::string_view piece : VeskDStringSplit(text, delimiter)) {
        const std::string digits(piece);
        char* end = nullptr;
        const double number = std::strtod(digits.c_str(), &end);
        if (end != digits.c_str() && !*end) numbers.push_back(number);
    }
    return numbers;
}

void calRuntime(const std::function<void()>& func, std::string_view title) {
    const double begun = engine::steadySeconds();
    func();
    engine::log(engine::LogLevel::Info, "fw.util",
                std::string(title) + " -------use time " + std::to_string(engine::steadySeconds() - begun));
}

// --- Records as text

static std::string inQuotes(std::string_view text) {
    std::string out = "\"";
    for (const char c : text) {
        if (c == '"' || c == '\\' || c == '\n') out += '\\';
        if (c == '\r') out += "\\r";
        else if (c == '\0') out += "\\000";
        else out += c;
    }
    return out + '"';
}

std::string serialize(const Value& record) {
    if (const auto truth = record.truth()) return *truth ? "true" : "false";
    if (const auto whole = record.whole()) return std::to_string(*whole);
    if (const auto number = record.number()) return numberText(*number);
    if (const std::string* text = record.text()) return inQuotes(*text);
    std::string entries;
    const auto add = [&](const std::string& key, const Value& value) {
        if (!value.isNothing()) entries += (entries.empty() ? "[" : ",[") + key + "]=" + serialize(value);
    };
    for (size_t i = 0; i < record.items().size(); ++i) add(std::to_string(i + 1), record.items()[i]);
    for (const auto& [key, value] : record.fields()) add(inQuotes(key), value);
    return "{" + entries + "}";
}

namespace {
class Reader {
public:
    explicit Reader(std::string_view text) : text_(text) {}
    std::optional<Value> whole() {
        auto record = next() == '{' ? map() : std::nullopt;
        next();
        return text_.empty() ? record : std::nullopt;
    }

private:
    char next() {
        while (!text_.empty() && std::isspace(uint8_t(text_[0]))) text_.remove_prefix(1);
        return text_.empty() ? '\0' : text_[0];
    }
    bool take(std::string_view token) {
        next();
        if (!text_.starts_with(token)) return false;
        text_.remove_prefix(token.size());
        return true;
    }

    std::optional<Value> value() {
        if (next() == '{') return map();
        if (next() == '"') return string();
        if (take("true")) return true;
        if (take("false")) return false;
        return number();
    }

    std::optional<Value> number() {
        next();
        const size_t end = std::min(text_.find_first_not_of("-+.0123456789eE"), text_.size());
        const std::string digits(text_.substr(0, end));
        char* stop = nullptr;
        const double read = std::strtod(digits.c_str(), &stop);
        const char first = digits[digits.starts_with('-')];
        if (*stop || !std::isdigit(uint8_t(first))) return {};
        text_.remove_prefix(end);
        if (read == std::floor(read) && std::abs(read) < 9e15) return int64_t(read);
        return read;
    }

    std::optional<Value> string() {
        std::string out;
        for (text_.remove_prefix(1); !text_.empty(); text_.remove_prefix(1)) {
            const char c = text_[0];
            if (c == '"') {
                text_.remove_prefix(1);
                return out;
            }
            if (c != '\\') {
                out += c;
                continue;
            }
            text_.remove_prefix(1);
            if (text_.empty()) break;
            if (std::isdigit(uint8_t(text_[0]))) {
                size_t count = 1;
                while (count < 3 && count < text_.size() && std::isdigit(uint8_t(text_[count]))) ++count;
                const int byte = std::atoi(std::string(text_.substr(0, count)).c_str());
                if (byte > 255) return {};
                out += char(byte);
                text_.remove_prefix(count - 1);
                continue;
            }
            constexpr std::string_view names = "nrtabfv", meant = "\n\r\t\a\b\f\v";
            const size_t named = names.find(text_[0]);
            out += named == std::string_view::npos ? text_[0] : meant[named];
        }
        return {};
    }

    std::optional<Value> map() {
        if (++depth_ > 100) return {};  // nobody writes that
        take("{");
        std::map<int64_t, Value> numbered;
        Value named{std::initializer_list<std::pair<std::string_view, Value>>{}};
        for (bool first = true; !take("}"); first = false) {
            if (!first && !take(",")) return {};
            if (!take("[")) return {};
            const auto key = next() == '"' ? string() : number();
            if (!key || !take("]") || !take("=")) return {};
            auto held = value();
            if (!held) return {};
            if (const auto place = key->text() ? std::nullopt : key->whole()) numbered.insert_or_assign(*place, std::move(*held));
            else named.set(key->text() ? *key->text() : numberText(key->number().value_or(0)), std::move(*held));
        }
        --depth_;
        // The keys 1 to n alone make a list.
        if (!numbered.empty() && named.fields().empty() && numbered.begin()->first == 1 &&
            numbered.rbegin()->first == int64_t(numbered.size())) {
            std::vector<Value> items;
            for (auto& [place, item] : numbered) items.push_back(std::move(item));
            return Value::list(std::move(items));
        }
        for (auto& [place, item] : numbered) named.set(std::to_string(place), std::move(item));
        return named;
    }

    std::string_view text_;
    int depth_ = 0;
};
}  // namespace

std::optional<Value> unserialize(std::string_view text) { return Reader(text).whole(); }
}  // namespace util
