/*
 * Helpers for node geometry, stepped callbacks, angles and colours, and a pair that turns records
 * into text and back. The text has the form of Lua tables: serialize writes it recursively, and
 * unserialize runs a Reader that eats the text from the front and gives up at the first mistake.
 * The helpers share no state.
 */
#include "app/common/util.h"

#include <glm/gtc/constants.hpp>
#include <glm/trigonometric.hpp>

#include "app/common/format.h"
#include "engine/action/action.h"

using engine::Node;
using engine::Rect;
using engine::Value;
using engine::Vec2;

namespace util {
bool isPointInNode(const Node& node, Vec2 world) {
    const Rect box = node.box();
    return Rect{0, 0, box.w, box.h}.contains(node.toLocal(world));
}

static void addBoxes(const Node& node, const Node& in, std::optional<Rect>& all) {
    const Rect box = node.box();
    if (box.w && box.h) {
        // Boxes are compared in the space of `in`'s parent. The top node's box is there already;
        // those below go through world coordinates.
        const Vec2 low = &node == &in ? Vec2(box.x, box.y) : in.parent()->toLocal(node.parent()->toWorld({box.x, box.y}));
        const Vec2 high = low + Vec2(box.w, box.h);
        // The first box starts from itself, so the union is not stretched to the origin.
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

void alignNode(Node& node, engine::Size area, Vec2 anchor, float offsetX, std::optional<float> offsetY) {
    // Gives a corner equal margins from one offset: anchor (1, 0) with offsetX -10 makes the
    // vertical offset 10, inwards both ways.
    const float corner = 4 * (anchor.x - 0.5f) * (anchor.y - 0.5f);  // 1 or -1 in a corner, 0 elsewhere
    node.setAnchor(anchor);
    node.setPosition(anchor * Vec2(area.w, area.h) + Vec2(offsetX, offsetY.value_or(corner * offsetX)));
}

void alignRelative(Node& node, const Node& relativeNode, Vec2 anchor, std::optional<Vec2> relativeAnchor, Vec2 offset) {
    const engine::Size area = relativeNode.size(), own = node.size();
    const Vec2 at = relativeNode.toWorld(relativeAnchor.value_or(anchor) * Vec2(area.w, area.h));
    // Keeps the node's own anchor and makes up for it: with anchor (0.5, 0.5), a 40 by 20 node
    // asked to align at (0, 0) shifts by (20, 10).
    node.setPosition((node.parent() ? node.parent()->toLocal(at) : at) + offset + (node.anchor() - anchor) * Vec2(own.w, own.h));
}

void scheduleInDuration(Node& node, engine::Fn<bool, int> fn, float seconds, float interval, bool atOnce, int tag) {
    // The small addition lets a quotient of 2.99999 count as 3. An interval of 0 or less means a
    // single call.
    const int total = interval > 0 ? std::max(1, int(seconds / interval + 0.0001f)) : 1;
    const engine::Action step = engine::call([fn, total, number = int(atOnce)]() mutable {
        ++number;
        fn(number == total, number);
    });
    if (atOnce) fn(total == 1, 1);
    // Calls made at once are taken off the total. A lone delayed call waits the whole duration,
    // not the interval.
    if (const int left = total - int(atOnce))
        node.run(engine::repeat(left, engine::sequence({engine::delay(total == 1 ? seconds : interval), step})), tag);
}

float getRadian(Vec2 a, Vec2 b) {
    // Measured from the positive y axis towards positive x: (1, 0) seen from the origin gives a
    // quarter turn, (-1, 0) three quarters.
    const float angle = std::atan2(b.x - a.x, b.y - a.y);
    return angle < 0 ? angle + glm::two_pi<float>() : angle;
}

Vec2 rotatePoint(Vec2 point, Vec2 about, float degrees) {
    // The minus makes positive degrees turn (1, 0) to (0, -1) at 90.
    const float turn = -glm::radians(degrees), c = std::cos(turn), s = std::sin(turn);
    const Vec2 way = point - about;
    return about + Vec2(way.x * c - way.y * s, way.x * s + way.y * c);
}

// Wraps places that count from 1: with 5 of them, 0 becomes 5 and 6 becomes 1. The count must not
// be 0.
int mod(int place, int count) { return ((place - 1) % count + count) % count + 1; }

glm::mat3 hueMatrix(float radian) {
    // a, u and w add up to 1, so greys keep their colour; an angle of 0 gives the identity.
    const float third = (1 - std::cos(radian)) / 3, a = std::cos(radian) + third, lean = std::sin(radian) / std::sqrt(3.f);
    const float u = third + lean, w = third - lean;
    return {{a, w, u}, {u, a, w}, {w, u, a}};  // column by column
}

// --- Records as text

static std::string quoted(std::string_view text) {
    std::string out = "\"";
    for (const char c : text) {
        if (c == '"' || c == '\\' || c == '\n') out += '\\';
        // Null is written with three digits, as the reader takes up to three: a digit that follows
        // in the text stays apart.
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
    if (const std::string* text = record.text()) return quoted(*text);
    std::string entries;
    const auto add = [&](const std::string& key, const Value& value) { entries += (entries.empty() ? "[" : ",[") + key + "]=" + serialize(value); };
    // List places count from 1 in the text: 7 and 8 become {[1]=7,[2]=8}.
    for (size_t i = 0; i < record.items().size(); ++i) add(std::to_string(i + 1), record.items()[i]);
    for (const auto& [key, value] : record.fields()) add(quoted(key), value);
    return "{" + entries + "}";
}

namespace {
class Reader {
public:
    explicit Reader(std::string_view text) : text_(text) {}
    std::optional<Value> whole() {
        auto record = next() == '{' ? map() : std::nullopt;
        // Anything but white space after the closing brace makes the whole text invalid.
        return next() ? std::nullopt : record;
    }

private:
    // Skips white space and shows the next character without taking it; '\0' stands for the end.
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
        // Refuses a leading plus, which strtod would accept, and leftovers as in 1-2.
        if (digits.empty() || *stop || digits[0] == '+') return {};
        text_.remove_prefix(end);
        // Below this bound a double holds whole numbers exactly, so 3.0 comes back as the whole
        // number 3.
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
                out += char(std::atoi(std::string(text_.substr(0, count)).c_str()));
                // Leaves one digit for the loop's own step to remove.
                text_.remove_prefix(count - 1);
                continue;
            }
            constexpr std::string_view names = "nrtabfv", meant = "\n\r\t\a\b\f\v";
            const size_t named = names.find(text_[0]);
            // Other escaped characters stand for themselves, which covers the quotes, backslashes
            // and line breaks that quoted writes.
            out += named == std::string_view::npos ? text_[0] : meant[named];
        }
        return {};
    }

    std::optional<Value> map() {
        // Bounds the recursion. A failure ends the whole reading, so depth_ needs no lowering on
        // those paths.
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
            // Whole-number keys are sorted here, so a list may come in any order, and a repeated
            // one keeps its last value. The text key "1" stays a name.
            if (const auto place = key->text() ? std::nullopt : key->whole()) numbered.insert_or_assign(*place, std::move(*held));
            else named.set(key->text() ? *key->text() : numberText(key->number().value_or(0)), std::move(*held));
        }
        --depth_;
        // The keys 1 to n alone make a list.
        if (!numbered.empty() && named.fields().empty() && numbered.begin()->first == 1 && numbered.rbegin()->first == int64_t(numbered.size())) {
            // The keys are distinct and sorted, so a first of 1 and a last equal to their count
            // leave no gap.
            std::vector<Value> items;
            for (auto& [place, item] : numbered) items.push_back(std::move(item));
            return Value::list(std::move(items));
        }
        // With gaps or names beside them, numbers become field names: {[2]=7} gives a field "2".
        // An empty {} stays a record without fields.
        for (auto& [place, item] : numbered) named.set(std::to_string(place), std::move(item));
        return named;
    }

    std::string_view text_;
    int depth_ = 0;
};
}  // namespace

// Takes only a table at the top, so a bare number or text from serialize is not read back.
std::optional<Value> unserialize(std::string_view text) { return Reader(text).whole(); }
}  // namespace util
