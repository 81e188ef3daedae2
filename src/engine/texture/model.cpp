#include "engine/texture/model.h"

#include <glm/common.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>
#include <glm/matrix.hpp>
#include <mutex>
#include <pugixml.hpp>
#include <sstream>

#include "engine/dev/log.h"
#include "engine/object/valueIn.h"

namespace engine {
bool Look::operator==(const Look& other) const {
    return tones.light == other.tones.light && tones.mid == other.tones.mid && tones.deep == other.tones.deep && grain == other.grain &&
           light == other.light;
}

namespace {
constexpr float turnToRadians = 0.0174533f, pi = 3.14159265f;
constexpr int deepest = 8;

std::vector<float> numbers(const char* text) {
    std::istringstream in(text);
    std::vector<float> all;
    for (float number; in >> number;) all.push_back(number);
    return all;
}

/// A number that differs between the frames of a model: "ws:90 s:45" by a word of the frame's name, "yd1:-30 yd5:30" also by its number,
/// with a smooth way between two of them.
class Pose {
public:
    Pose(const std::string& frame, int number) : frame_('_' + frame + '_'), number_(float(number)) {}
    float at(const char* text, float otherwise) const {
        std::istringstream keys(text);
        std::optional<Vec2> before;  // its number, its value
        for (std::string key; keys >> key;) {
            const size_t colon = std::min(key.find(':'), key.size()), digits = std::min(key.find_first_of("0123456789"), colon);
            if (digits && frame_.find('_' + key.substr(0, digits) + '_') == frame_.npos) continue;
            const Vec2 now{std::strtof(key.c_str() + digits, nullptr),
                           colon < key.size() ? std::strtof(key.c_str() + colon + 1, nullptr) : 0};
            if (digits == colon || now.x == number_) return now.y;
            if (now.x > number_)
                return before ? glm::mix(before->y, now.y, 0.5f - 0.5f * std::cos(pi * (number_ - before->x) / (now.x - before->x)))
                              : now.y;
            before = now;
        }
        return before ? before->y : otherwise;
    }

private:
    std::string frame_;
    float number_;
};

class Builder {
public:
    Builder(const ModelArt& art, const ModelLook& look) : art_(art), look_(look), pose_(look.frame, look.stage) {
        wearDress(look.dress);
        if (const auto look = dress_.find("look"); look != dress_.end()) look_.stage = std::atoi(look->second.c_str());
        mesh.lampsOnly = dress_.contains("show") && dress_["show"] == "lamps";
    }
    /// It may state a tone and a dress of its own, for whatever stands in it.
    void build(const Model& model, const glm::mat4& place, int depth = 0) {
        pugi::xml_document document;
        document.load_string(model.bodies.c_str());
        const pugi::xml_node root = document.document_element();
        if (const auto tone = root.attribute("tone")) look_.own = tones(tone.as_string());
        wearDress(root.attribute("dress").as_string());
        all(root, place, depth);
    }
    ModelMesh mesh;

private:
    // --- Reading

    void wearDress(const std::string& dress) {
        std::istringstream words(dress);
        for (std::string word; words >> word;)
            if (const size_t equals = word.find('='); equals != word.npos) dress_[word.substr(0, equals)] = word.substr(equals + 1);
    }
    void all(const pugi::xml_node& parent, const glm::mat4& place, int depth) {
        for (const pugi::xml_node& element : parent.children()) one(element, place, depth);
    }

    struct Element {
        const pugi::xml_node& xml;
        const Pose& pose;
        float number(const char* name, float otherwise) const {
            const pugi::xml_attribute written = xml.attribute(name);
            return std::strchr(written.as_string(), ':') ? pose.at(written.as_string(), otherwise) : written.as_float(otherwise);
        }
        std::string text(const char* name, const char* otherwise = "") const { return xml.attribute(name).as_string(otherwise); }
        Vec3 three(const char* name, Vec3 otherwise = Vec3(0)) const {
            const auto found = numbers(xml.attribute(name).as_string());
            for (size_t i = 0; i < std::min<size_t>(3, found.size()); ++i) otherwise[int(i)] = found[i];
            return otherwise;
        }
    };

    static glm::mat4 placeOf(const Element& element, const glm::mat4& parent) {
        glm::mat4 place = glm::translate(parent, element.three("at"));
        place = glm::rotate(place, element.number("turn", 0) * turnToRadians, Vec3(0, 0, 1));
        place = glm::rotate(place, element.number("lean", 0) * turnToRadians, Vec3(1, 0, 0));
        return glm::rotate(place, element.number("roll", 0) * turnToRadians, Vec3(0, 1, 0));
    }

    void one(const pugi::xml_node& xml, const glm::mat4& parent, int depth) {
        const Element element{xml, pose_};
        if (look_.stage < element.number("from", 0) || look_.stage > element.number("to", 1e9f)) return;
        const glm::mat4 place = glm::scale(placeOf(element, parent), Vec3(element.number("scale", 1)));
        const int times = int(element.number("repeat", 1));
        const Vec3 step = element.three("step");
        const float around = element.number("around", 0);  // so many in a ring, instead of in a row
        if (around > 0) {
            for (int i = 0; i < int(around); ++i) {
                const glm::mat4 turned = glm::rotate(place, 2 * pi * float(i) / around, Vec3(0, 0, 1));
                make(element, glm::translate(turned, Vec3(element.number("ring", 0), 0, 0)), depth);
            }
            return;
        }
        for (int i = 0; i < times; ++i) make(element, glm::translate(place, step * (float(i) - float(times - 1) / 2)), depth);
    }

    void make(const Element& element, const glm::mat4& place, int depth) {
        const std::string_view kind = element.xml.name();
        place_ = place;
        if (kind == "Group") return all(element.xml, place, depth);
        if (kind == "Use") return use(element, place, depth);
        if (kind == "Box") return box(element);
        if (kind == "Round") return round(element);
        if (kind == "Turned") return turned(element);
        if (kind == "Dome") return dome(element);
        if (kind == "Roof") return roof(element);
        if (kind == "Battlement") return battlement(element);
        if (kind == "Arch") return arch(element);
        if (kind == "Ball") return ball(element);
        if (kind == "Palm") return palm(element);
        if (kind == "Flag") return flag(element);
        if (kind == "Tent") return tent(element);
        if (kind == "Flat") return flat(element);
        if (kind == "Rock") return rock(element);
        if (kind == "Ring") return ring(element);
        if (kind == "Bent") return bent(element);
        if (kind == "Clay") return clay(element);
        warn("no such body: " + std::string(kind));
    }

    static void warn(const std::string& text) { log(LogLevel::Warning, "art", text); }

    void use(const Element& element, const glm::mat4& place, int depth) {
        const std::string name = element.text("model");
        const auto model = art_.models.find(valueIn(dress_, name, name));
        if (model == art_.models.end() || depth >= deepest) return warn("no such model: " + name);
        const Tones own = look_.own;
        const auto dress = dress_;
        if (const std::string tone = element.text("tone"); !tone.empty()) look_.own = tones(tone);
        wearDress(element.text("dress"));
        build(model->second, place, depth + 1);
        look_.own = own, dress_ = dress;
    }

    Tones tones(const std::string& name) {
        if (name.empty() || name == "own") return look_.own;
        const auto found = art_.palette.find(valueIn(dress_, name, name));
        if (found == art_.palette.end()) warn("no such tone: " + name);
        return found == art_.palette.end() ? look_.own : found->second;
    }

    /// The look of what is built next.
    void wear(const Element& element, const char* tone, Look::Grain grain) {
        using Grains = std::map<std::string, Look::Grain, std::less<>>;
        static const Grains& grains =
            *new Grains{{"plain", Look::Plain}, {"courses", Look::Courses}, {"planks", Look::Planks}, {"tiles", Look::Tiles},
                        {"ribs", Look::Ribs},   {"leaves", Look::Leaves},   {"water", Look::Water}};
        wear({.tones = tones(element.text("tone", tone)),
              .grain = valueIn(grains, element.text("grain"), grain),
              .light = element.number("light", 0)});
    }
    void wear(const Look& look) {
        const auto known = std::ranges::find(mesh.looks, look);
        worn_ = uint16_t(known - mesh.looks.begin());
        if (known == mesh.looks.end()) mesh.looks.push_back(look);
    }

    // --- Surfaces

    void triangle(Vec3 a, Vec3 b, Vec3 c, Vec3 na, Vec3 nb, Vec3 nc) {
        const auto at = [this](Vec3 point) { return Vec3(place_ * Vec4(point, 1)); };
        const auto to = [this](Vec3 normal) { return glm::normalize(Vec3(place_ * Vec4(normal, 0)) + Vec3(0, 0, 1e-9f)); };
        mesh.facets.push_back({{at(a), at(b), at(c)}, {to(na), to(nb), to(nc)}, worn_});
    }
    void quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
        Vec3 normal = glm::cross(b - a, c - a);
        if (glm::length(normal) < 1e-6f) normal = glm::cross(c - a, d - a);
        if (glm::length(normal) < 1e-6f) return;
        normal = glm::normalize(normal);
        triangle(a, b, c, normal, normal, normal);
        triangle(a, c, d, normal, normal, normal);
    }
    /// Flat areas with any outline that bulges everywhere.
    void fan(const std::vector<Vec3>& outline) {
        for (size_t i = 2; i < outline.size(); ++i) quad(outline[0], outline[i - 1], outline[i], outline[i]);
    }

    /// Lower and upper outlines of a body that stands upright.
    void walls(const std::vector<Vec3>& low, const std::vector<Vec3>& high) {
        for (size_t i = 0; i < low.size(); ++i) {
            const size_t next = (i + 1) % low.size();
            quad(low[i], low[next], high[next], high[i]);
        }
        fan(high);
    }
    static std::vector<Vec3> rectangle(float w, float d, float z) {
        return {{-w / 2, -d / 2, z}, {w / 2, -d / 2, z}, {w / 2, d / 2, z}, {-w / 2, d / 2, z}};
    }

    void block(Vec3 middle, Vec3 size) {
        auto low = rectangle(size.x, size.y, 0), high = rectangle(size.x, size.y, size.z);
        for (auto* outline : {&low, &high})
            for (Vec3& corner : *outline) corner += middle;
        walls(low, high);
    }

    /// Turned around its axis: radii and heights from below. `sides` 0: smooth.
    void lathe(const std::vector<Vec2>& profile, int sides = 0, float phase = 0) {
        const bool smooth = sides == 0;
        float widest = 0;
        for (const Vec2& ring : profile) widest = std::max(widest, ring.x);
        if (smooth) sides = std::clamp(int(widest * 1.6f) + 10, 12, 44);
        const auto point = [&](const Vec2& ring, int i) {
            const float angle = 2 * pi * (float(i) + phase) / float(sides);
            return Vec3(std::cos(angle) * ring.x, std::sin(angle) * ring.x, ring.y);
        };
        std::vector<Vec2> slopes(profile.size());  // outward normal in the profile's plane
        for (size_t k = 0; k < profile.size(); ++k) {
            const Vec2 way = profile[std::min(k + 1, profile.size() - 1)] - profile[k ? k - 1 : 0];
            slopes[k] = glm::length(way) > 1e-5f ? glm::normalize(Vec2(way.y, -way.x)) : Vec2(1, 0);
        }
        for (size_t k = 0; k + 1 < profile.size(); ++k)
            for (int i = 0; i < sides; ++i) {
                const Vec3 a = point(profile[k], i), b = point(profile[k], i + 1), c = point(profile[k + 1], i + 1),
                           d = point(profile[k + 1], i);
                if (!smooth) {
                    quad(a, b, c, d);
                    continue;
                }
                const Vec2 way = profile[k + 1] - profile[k];
                const Vec2 own = glm::normalize(Vec2(way.y, -way.x) + Vec2(1e-6f, 0));
                const auto normal = [&](Vec2 slope, int j) {  // sharp edges stay sharp
                    if (glm::dot(slope, own) < 0.8f) slope = own;
                    const float angle = 2 * pi * (float(j) + phase) / float(sides);
                    return Vec3(std::cos(angle) * slope.x, std::sin(angle) * slope.x, slope.y);
                };
                triangle(a, b, c, normal(slopes[k], i), normal(slopes[k], i + 1), normal(slopes[k + 1], i + 1));
                triangle(a, c, d, normal(slopes[k], i), normal(slopes[k + 1], i + 1), normal(slopes[k + 1], i));
            }
    }

    // --- Bodies

    void box(const Element& element) {
        const Vec3 size = element.three("size", {20, 20, 20});
        const Vec3 top = element.three("top", size);
        wear(element, "wall", size.z > 9 ? Look::Courses : Look::Plain);
        walls(rectangle(size.x, size.y, 0), rectangle(std::max(top.x, 0.01f), std::max(top.y, 0.01f), size.z));
    }

    void round(const Element& element) {
        const float r = element.number("r", 10), h = element.number("h", 20), top = element.number("top", r);
        wear(element, "wall", h > 9 ? Look::Courses : Look::Plain);
        lathe({{r, 0}, {top, h}, {0, h}}, int(element.number("sides", 0)), element.number("phase", 0.5f));
    }

    void turned(const Element& element) {
        const auto d = numbers(element.text("d").c_str());
        std::vector<Vec2> profile;
        for (size_t i = 0; i + 1 < d.size(); i += 2) profile.emplace_back(d[i], d[i + 1]);
        wear(element, "own", Look::Plain);
        lathe(profile, int(element.number("sides", 0)));
    }

    void dome(const Element& element) {
        // Radius and height of the profile, as shares. Models are still painted while the process ends, so these stay.
        using Profiles = std::map<std::string, std::vector<Vec2>, std::less<>>;
        static const Profiles& shapes =
            *new Profiles{{"onion",
                           {{0.9f, 0},
                            {1, 0.1f},
                            {1.04f, 0.2f},
                            {1.02f, 0.32f},
                            {0.94f, 0.44f},
                            {0.8f, 0.56f},
                            {0.6f, 0.68f},
                            {0.38f, 0.79f},
                            {0.19f, 0.88f},
                            {0.07f, 0.95f},
                            {0, 1}}},
                          {"round",
                           {{1, 0},
                            {0.995f, 0.1f},
                            {0.97f, 0.26f},
                            {0.9f, 0.44f},
                            {0.79f, 0.62f},
                            {0.64f, 0.77f},
                            {0.45f, 0.89f},
                            {0.22f, 0.97f},
                            {0, 1}}},
                          {"flat", {{1, 0}, {0.98f, 0.2f}, {0.9f, 0.48f}, {0.74f, 0.72f}, {0.5f, 0.9f}, {0.25f, 0.98f}, {0, 1}}},
                          {"spire", {{1, 0}, {0.86f, 0.1f}, {0.6f, 0.34f}, {0.36f, 0.58f}, {0.15f, 0.82f}, {0, 1}}}};
        std::string wanted = element.text("shape", "onion");
        if (const auto worn = dress_.find("dome"); worn != dress_.end() && wanted == "onion") wanted = worn->second;
        const auto found = shapes.find(wanted);
        const auto& shape = found == shapes.end() ? shapes.find("round")->second : found->second;
        const float r = element.number("r", 20), h = element.number("h", r * (wanted == "flat" ? 0.7f : wanted == "round" ? 1.05f : 1.45f));
        std::vector<Vec2> profile;
        for (const Vec2& ring : shape) profile.emplace_back(ring.x * r, ring.y * h);
        wear(element, "own", Look::Ribs);
        lathe(profile);
        wear({.tones = tones("goldMetal")});
        lathe({{r * 1.06f, -r * 0.07f}, {r * 1.08f, 0}, {r * 0.94f, r * 0.05f}});
        const float tip = element.number("tip", r * 0.42f + 2);
        if (tip <= 0) return;
        const float thick = std::max(0.9f, tip * 0.13f);
        lathe({{thick * 0.6f, h - tip * 0.12f},
               {thick * 0.6f, h + tip * 0.3f},
               {thick * 1.7f, h + tip * 0.42f},
               {thick * 1.7f, h + tip * 0.5f},
               {thick * 0.5f, h + tip * 0.64f},
               {0, h + tip}});
    }

    /// Two slopes over a rectangle; `hip` says how far the ridge's ends are drawn in.
    void roof(const Element& element) {
        const Vec3 size = element.three("size", {40, 30, 14});
        const float hip = element.number("hip", 0), x = size.x / 2, y = size.y / 2, h = size.z;
        wear(element, "own", Look::Tiles);
        const Vec3 left{-x + hip, 0, h}, right{x - hip, 0, h};
        quad({x, y, 0}, {-x, y, 0}, left, right);
        quad({-x, -y, 0}, {x, -y, 0}, right, left);
        quad({x, -y, 0}, {x, y, 0}, right, right);
        quad({-x, y, 0}, {-x, -y, 0}, left, left);
    }

    void battlement(const Element& element) {
        const float h = element.number("h", 5), thick = element.number("thick", 3), pitch = element.number("pitch", 9);
        wear(element, "wall", Look::Plain);
        if (const float r = element.number("r", 0); r > 0) {
            const int count = std::max(6, int(2 * pi * r / pitch));
            const glm::mat4 whole = place_;
            for (int i = 0; i < count; ++i) {
                place_ = glm::rotate(whole, 2 * pi * float(i) / float(count), Vec3(0, 0, 1));
                block({r - thick / 2, 0, 0}, {thick, pitch * 0.58f, h});
            }
            place_ = whole;
            return;
        }
        const Vec3 size = element.three("size", {40, 40, 0});
        for (int axis = 0; axis < 2; ++axis) {
            const float along = size[axis], across = size[1 - axis] / 2 - thick / 2;
            const int count = std::max(2, int(std::round(along / pitch)));
            for (int i = 0; i < count; ++i) {
                const float at = (float(i) + 0.5f) / float(count) * (along - pitch * 0.42f) - (along - pitch * 0.42f) / 2;
                for (const float side : {-across, across})
                    axis == 0 ? block({at, side, 0}, {pitch * 0.58f, thick, h}) : block({side, at, 0}, {thick, pitch * 0.58f, h});
            }
        }
    }

    /// An opening in a wall whose outside looks along x: a lit window, a dark gate, a framed one.
    void arch(const Element& element) {
        const float w = element.number("w", 5), h = element.number("h", 10), out = element.number("out", 0);
        const std::string kind = element.text("kind", "window");
        const auto outline = [&](float more, float x) {
            std::vector<Vec3> points{{x, -w / 2 - more, 0}, {x, w / 2 + more, 0}};
            constexpr int steps = 8;
            const float shoulder = std::max(0.f, h - w * 0.62f);
            for (int i = 0; i <= steps; ++i) {
                const float angle = pi * float(i) / steps;
                points.emplace_back(x, std::cos(angle) * (w / 2 + more),
                                    shoulder + std::sin(angle) * (w * 0.62f + more) * (0.85f + 0.15f * std::sin(angle)));
            }
            return points;
        };
        const float frame = element.number("frame", kind == "gate" ? w * 0.13f : kind == "window" ? 0.9f : 0);
        if (frame > 0) {
            wear({.tones = tones(kind == "gate" ? "goldMetal" : "stoneFrame")});
            fan(outline(frame, out + 0.35f));
        }
        if (kind == "gate") {
            wear({.tones = tones("gateLight"), .light = 0.55f});
            fan(outline(-w * 0.03f, out + 0.6f));
            wear({.tones = tones("gateDark")});
            fan(outline(-w * 0.11f, out + 0.85f));
        } else {
            wear(element, kind == "dark" ? "gateDark" : "lampLight", Look::Plain);
            if (kind != "dark") mesh.looks[worn_].light == 0 ? wear({.tones = tones("lampLight"), .light = 1}) : void();
            fan(outline(0, out + 0.7f));
        }
    }

    void ball(const Element& element) {
        const float r = element.number("r", 5), flatness = element.number("flat", 1);
        wear(element, "own", Look::Plain);
        std::vector<Vec2> profile;
        for (int i = 0; i <= 8; ++i)
            profile.emplace_back(std::sin(pi * float(i) / 8) * r, (1 - std::cos(pi * float(i) / 8)) * r * flatness);
        lathe(profile);
    }

    void palm(const Element& element) {
        const float h = element.number("h", 36), bend = element.number("bend", 5);
        wear({.tones = tones("trunk"), .grain = Look::Planks});
        constexpr int rings = 5, sides = 6;
        const auto spine = [&](float share) { return Vec3(bend * share * share, -bend * 0.6f * share * share, h * share); };
        for (int k = 0; k < rings; ++k)
            for (int i = 0; i < sides; ++i) {
                const auto point = [&](int ring, int side) {
                    const float share = float(ring) / rings, angle = 2 * pi * float(side) / sides, r = h * (0.05f - 0.022f * share);
                    return spine(share) + Vec3(std::cos(angle) * r, std::sin(angle) * r, 0);
                };
                quad(point(k, i), point(k, i + 1), point(k + 1, i + 1), point(k + 1, i));
            }
        wear({.tones = tones("palmLeaf"), .grain = Look::Leaves});
        constexpr int leaves = 9;
        for (int leaf = 0; leaf < leaves; ++leaf) {
            const float angle = 2 * pi * (float(leaf) + 0.3f * float(leaf % 2)) / leaves, reach = h * (0.5f + 0.08f * float(leaf % 3));
            const Vec3 along{std::cos(angle), std::sin(angle), 0}, across{-along.y, along.x, 0};
            const auto rib = [&](float share) {
                return spine(1) + along * (reach * share) + Vec3(0, 0, reach * (0.55f * share - 1.05f * share * share + 0.02f));
            };
            constexpr int steps = 5;
            for (int i = 0; i < steps; ++i) {
                const float from = float(i) / steps, to = float(i + 1) / steps;
                const auto half = [&](float share) { return h * 0.085f * std::sin(pi * std::min(1.f, 0.12f + share * 0.88f)) + 0.1f; };
                for (const float side : {-1.f, 1.f}) {
                    const Vec3 a = rib(from), b = rib(to), droop{0, 0, -0.55f};
                    const Vec3 c = b + (across * side + droop) * half(to), d = a + (across * side + droop) * half(from);
                    if (side > 0) quad(a, b, c, d);
                    else quad(d, c, b, a);
                }
            }
        }
        wear({.tones = tones("domeGold")});
        for (int i = 0; i < 3; ++i) {
            const Vec3 at = spine(1) + Vec3(std::cos(2.1f * float(i)), std::sin(2.1f * float(i)), -0.8f) * h * 0.05f;
            block(at - Vec3(0, 0, h * 0.03f), Vec3(h * 0.045f));
        }
    }

    void flag(const Element& element) {
        const float h = element.number("h", 24), w = element.number("w", 13);
        wear({.tones = tones("goldMetal")});
        lathe({{0.8f, 0}, {0.7f, h}, {1.5f, h + 1}, {0, h + 3.5f}}, 6);
        wear(element, "own", Look::Plain);
        constexpr int steps = 6;
        const float low = h - element.number("drop", 9);
        const auto edge = [w](int step, float z) {
            const float share = float(step) / steps;
            return Vec3(share * w * 0.8f, w * (std::sin(share * 6) * 0.1f - share * 0.55f), z - share * 1.5f);
        };
        const auto facing = [](int step) { return Vec3(0.55f - std::cos(float(step) / steps * 6) * 0.6f, 0.8f, 0); };
        for (int i = 0; i < steps; ++i) {
            const float cut = i + 1 == steps ? 3.15f : 0;
            const Vec3 a = edge(i, low), b = edge(i + 1, low + cut), c = edge(i + 1, h - 1 - cut), d = edge(i, h - 1);
            triangle(a, b, c, facing(i), facing(i + 1), facing(i + 1));
            triangle(a, c, d, facing(i), facing(i + 1), facing(i));
        }
    }

    /// Cloth in stripes that hangs from a pole.
    void tent(const Element& element) {
        const float r = element.number("r", 30), h = element.number("h", 40), skirt = element.number("skirt", 12);
        const int stripes = int(element.number("stripes", 12));
        const Tones cloth = tones(element.text("tone", "own")), pale = tones(element.text("second", "linen"));
        for (int i = 0; i < stripes; ++i) {
            wear({.tones = i % 2 ? cloth : pale});
            const auto point = [&](float share, float z, float step) {
                const float angle = 2 * pi * (float(i) + step) / float(stripes);
                const float belly = 1 - 0.06f * std::sin(pi * step);
                return Vec3(std::cos(angle) * r * share * belly, std::sin(angle) * r * share * belly, z);
            };
            for (int part = 0; part < 3; ++part) {
                const float from = float(part) / 3, to = float(part + 1) / 3;
                quad(point(1, 0, from), point(1, 0, to), point(1.03f, skirt, to), point(1.03f, skirt, from));
                float below = 1.1f, z = skirt - 1;
                for (const auto& [share, height] : {std::pair(0.62f, 0.3f), std::pair(0.3f, 0.62f), std::pair(0.02f, 1.f)}) {
                    const float upper = skirt + (h - skirt) * height;
                    quad(point(below, z, from), point(below, z, to), point(share, upper, to), point(share, upper, from));
                    below = share, z = upper;
                }
            }
        }
        wear({.tones = tones("goldMetal")});
        lathe({{0.9f, h - 2}, {0.8f, h + 4}, {1.9f, h + 5.5f}, {1.9f, h + 7}, {0, h + 9}}, 8);
    }

    /// A thin area on the ground, round without a size.
    void flat(const Element& element) {
        wear(element, "own", Look::Plain);
        if (const float r = element.number("r", 0); r > 0) return lathe({{r, 0}, {0, 0.01f}}, int(element.number("sides", 0)));
        const Vec3 size = element.three("size", {20, 20, 0});
        fan(rectangle(size.x, size.y, 0));
    }

    /// A ball with dents: rock, bushes, heaps.
    void rock(const Element& element) {
        const Vec3 half = element.three("size", {20, 20, 16}) / 2.f;
        const float rough = element.number("rough", 0.3f);
        uint32_t seed = uint32_t(element.number("seed", 1)) * 7919;
        const int rings = int(element.number("rings", 5)), sides = rings * 2;
        wear(element, "rock", Look::Plain);
        std::vector<Vec3> points;
        for (int k = 0; k <= rings; ++k)
            for (int i = 0; i < sides; ++i) {
                seed = seed * 1664525 + 1013904223;
                const float dent = k == 0 || k == rings ? 1 : 1 + rough * (float(seed >> 16 & 1023) / 1023 - 0.5f);
                const float up = pi * (float(k) / float(rings) - 0.5f), turn = 2 * pi * (float(i) + 0.5f * float(k % 2)) / float(sides);
                points.push_back(Vec3(std::cos(up) * std::cos(turn), std::cos(up) * std::sin(turn), std::sin(up)) * half * dent +
                                 Vec3(0, 0, half.z * 0.7f));
            }
        const auto at = [&](int k, int i) { return points[size_t(k * sides + i % sides)]; };
        for (int k = 0; k < rings; ++k)
            for (int i = 0; i < sides; ++i) quad(at(k, i), at(k, i + 1), at(k + 1, i + 1), at(k + 1, i));
    }

    void ring(const Element& element) {
        const float r = element.number("r", 10), thick = element.number("thick", 1);
        wear(element, "goldMetal", Look::Plain);
        lathe({{r - thick, 0}, {r, -thick}, {r + thick, 0}, {r, thick}, {r - thick, 0}});
    }

    /// Along a way that bends smoothly from joint to joint: x, y, z and radius of each. It is round, or with few sides has edges as a
    /// blade; with two it is a ribbon, which is seen from both.
    void bent(const Element& element) {
        constexpr int steps = 5, roundSides = 14;
        const int edges = int(element.number("sides", 0)), sides = edges ? edges : roundSides;
        const std::vector<float> way = numbers(element.text("way").c_str());
        const int last = int(way.size() / 4) - 1;
        const auto joint = [&](int i) {
            const float* at = &way[size_t(std::clamp(i, 0, last)) * 4];
            return Vec4(at[0], at[1], at[2], at[3]);
        };
        const auto spine = [&](int step) {
            const int i = step / steps;
            const float t = float(step % steps) / steps;
            const Vec4 a = joint(i - 1), b = joint(i), c = joint(i + 1), d = joint(i + 2);
            return 0.5f * (2.f * b + t * (c - a + t * (2.f * a - 5.f * b + 4.f * c - d + t * (3.f * b - a - 3.f * c + d))));
        };
        struct Spoke {
            Vec3 at, out;
        };
        std::vector<Spoke> below, ring;
        Vec3 side{0.1f, 1, 0.2f};
        wear(element, "own", Look::Plain);
        const int end = last * steps;
        for (int step = -1; step <= end + 1; ++step) {
            const Vec4 middle = spine(std::clamp(step, 0, end));
            const float radius = step < 0 || step > end ? 0 : middle.w;  // it is closed
            const Vec3 along = glm::normalize(Vec3(spine(std::clamp(step + 1, 1, end))) - Vec3(spine(std::clamp(step - 1, 0, end - 1))));
            side = glm::normalize(side - along * glm::dot(side, along));
            ring.clear();
            for (int i = 0; i <= sides; ++i) {
                const float angle = 2 * pi * float(i) / sides;
                const Vec3 out = std::cos(angle) * side + std::sin(angle) * glm::cross(along, side);
                ring.push_back({Vec3(middle) + out * radius, out});
            }
            for (size_t i = 0; i + 1 < below.size() && (edges != 2 || i == 0); ++i) {
                const Spoke &a = below[i], &b = below[i + 1], &c = ring[i + 1], &d = ring[i];
                if (edges) {
                    quad(a.at, b.at, c.at, d.at);
                    continue;
                }
                triangle(a.at, b.at, c.at, a.out, b.out, c.out);
                triangle(a.at, c.at, d.at, a.out, c.out, d.out);
            }
            below.swap(ring);
        }
    }

    /// Balls that flow into one another, or press a dent: faces, hair, beards. All of its surface must be seen from its origin; it is
    /// finest in front, along x.
    void clay(const Element& element) {
        struct Lump {
            glm::mat4 from;  // the clay's own place
            Vec3 radii;
            float blend;
            bool presses;
        };
        const float blend = element.number("blend", 2);
        std::vector<Lump> lumps;
        float furthest = 0;
        for (const pugi::xml_node& xml : element.xml.children("Ball")) {
            const Element ball{xml, pose_};
            const glm::mat4 place = placeOf(ball, glm::mat4(1));
            const Vec3 radii = ball.three("r", Vec3(ball.number("r", 5)));
            lumps.push_back({glm::inverse(place), radii, ball.number("blend", blend), ball.xml.attribute("press").as_bool()});
            if (!lumps.back().presses) furthest = std::max(furthest, glm::length(Vec3(place[3])) + std::max({radii.x, radii.y, radii.z}));
        }
        const auto distance = [&](Vec3 at) {
            float sum = 1e9f;
            for (const Lump& lump : lumps) {
                const Vec3 inside = Vec3(lump.from * Vec4(at, 1)) / lump.radii;
                const float share = glm::length(inside), away = share * (share - 1) / std::max(1e-6f, glm::length(inside / lump.radii));
                const float side = lump.presses ? -1.f : 1.f, near = std::max(0.f, lump.blend - std::abs(side * sum - away));
                sum = side * (std::min(side * sum, away) - near * near / (4 * std::max(1e-3f, lump.blend)));
            }
            return sum;
        };
        const int rings = int(element.number("rings", 20)), sides = rings * 3 / 2;
        std::vector<Vec3> points, normals;
        for (int k = 0; k <= rings; ++k)
            for (int i = 0; i < sides; ++i) {
                const float out = pi * std::pow(float(k) / float(rings), 1.25f), turn = 2 * pi * float(i) / float(sides);
                const Vec3 way{std::cos(out), std::sin(out) * std::cos(turn), std::sin(out) * std::sin(turn)};
                float at = furthest;
                for (int step = 0; step < 24 && at > 0; ++step) {
                    const float left = distance(way * at);
                    if (left < 0.01f) break;
                    at -= left * 0.9f;
                }
                points.push_back(way * std::max(0.f, at));
                constexpr float close = 0.05f;
                const Vec3& p = points.back();
                normals.push_back(glm::normalize(Vec3(distance(p + Vec3(close, 0, 0)) - distance(p - Vec3(close, 0, 0)),
                                                      distance(p + Vec3(0, close, 0)) - distance(p - Vec3(0, close, 0)),
                                                      distance(p + Vec3(0, 0, close)) - distance(p - Vec3(0, 0, close))) +
                                                 way * 1e-6f));
            }
        wear(element, "own", Look::Plain);
        for (int k = 0; k < rings; ++k)
            for (int i = 0; i < sides; ++i) {
                const size_t a = size_t(k * sides + i), b = size_t(k * sides + (i + 1) % sides), c = b + size_t(sides),
                             d = a + size_t(sides);
                if (k > 0) triangle(points[a], points[b], points[c], normals[a], normals[b], normals[c]);
                if (k + 1 < rings) triangle(points[a], points[c], points[d], normals[a], normals[c], normals[d]);
            }
    }

    const ModelArt& art_;
    ModelLook look_;
    Pose pose_;
    std::map<std::string, std::string, std::less<>> dress_;
    glm::mat4 place_{1};
    uint16_t worn_ = 0;
};

/// Surfaces are built in rooms that have grown already. Of those there are as many as threads were building: 13 MB after many screens.
class Rooms {
public:
    std::vector<Facet> take() {
        const std::lock_guard lock(mutex_);
        if (free_.empty()) return {};
        std::vector<Facet> room = std::move(free_.back());
        free_.pop_back();
        return room;
    }
    void giveBack(std::vector<Facet> room) {
        room.clear();
        const std::lock_guard lock(mutex_);
        free_.push_back(std::move(room));
    }
    void clear() {
        const std::lock_guard lock(mutex_);
        free_.clear();
    }

private:
    std::mutex mutex_;
    std::vector<std::vector<Facet>> free_;
};
Rooms& rooms() {
    static Rooms& only = *new Rooms;  // threads build to the end of the process
    return only;
}
}  // namespace

void restModels() { rooms().clear(); }

ModelMesh buildModel(const ModelArt& art, const Model& model, const ModelLook& look) {
    Builder builder(art, look);
    std::vector<Facet>& facets = builder.mesh.facets;
    facets = rooms().take();
    builder.build(model, glm::mat4(1));
    rooms().giveBack(std::exchange(facets, std::vector(facets)));
    return std::move(builder.mesh);
}
}  // namespace engine
