#include "engine/animation/skeleton.h"

#include <pugixml.hpp>

#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/texture/art.h"

namespace engine {
namespace {
std::vector<std::string> words(const pugi::xml_attribute& attribute) {
    std::vector<std::string> found(1);
    for (const char letter : std::string_view(attribute.as_string()))
        if (letter != ' ') found.back() += letter;
        else if (!found.back().empty()) found.emplace_back();
    if (found.back().empty()) found.pop_back();
    return found;
}

Vec2 pair(const pugi::xml_attribute& attribute) {
    const auto both = words(attribute);
    return both.size() == 2 ? Vec2(std::atof(both[0].c_str()), std::atof(both[1].c_str())) : Vec2(0);
}

/// "0:0 50:12 100:0"
Course course(const pugi::xml_attribute& attribute) {
    Course course;
    for (const std::string& key : words(attribute))
        course.keys.push_back(
            {float(std::atof(key.c_str())) / 100, float(std::atof(key.c_str() + std::min(key.size(), key.find(':') + 1)))});
    return course;
}

int findLimb(const Skeleton& skeleton, std::string_view name) {
    const auto found = std::find_if(skeleton.limbs.begin(), skeleton.limbs.end(), [&](const auto& limb) { return limb.name == name; });
    if (found != skeleton.limbs.end()) return int(found - skeleton.limbs.begin());
    if (!name.empty()) log(LogLevel::Error, "figure", "no limb " + std::string(name));
    return -1;
}

Skeleton readSkeleton(const pugi::xml_node& element) {
    Skeleton skeleton;
    const Vec2 size = pair(element.attribute("size"));
    skeleton.size = {size.x, size.y};
    for (const auto& child : element.children("Limb"))
        skeleton.limbs.push_back({.name = child.attribute("name").as_string(),
                                  .recipe = child.attribute("recipe").as_string(),
                                  .only = child.attribute("only").as_string(),
                                  .turns = child.attribute("turns").as_string(),
                                  .pivot = pair(child.attribute("pivot")) / 100.f,
                                  .at = pair(child.attribute("at")),
                                  .turn = child.attribute("turn").as_float(),
                                  .mirror = child.attribute("mirror").as_bool()});
    size_t index = 0;
    for (const auto& child : element.children("Limb")) skeleton.limbs[index++].on = findLimb(skeleton, child.attribute("on").as_string());
    for (const auto& child : element.children("Gesture")) {
        Skeleton::Gesture gesture{.names = words(child.attribute("name")),
                                  .seconds = std::max(0.05f, child.attribute("seconds").as_float(1))};
        for (const auto& move : child.children("Move"))
            if (const int limb = findLimb(skeleton, move.attribute("limb").as_string()); limb >= 0)
                gesture.moves.push_back(
                    {limb, course(move.attribute("turn")), course(move.attribute("rise")), course(move.attribute("stretch"))});
        skeleton.gestures.push_back(std::move(gesture));
    }
    return skeleton;
}

const Skeleton& findSkeleton(const std::string& name) {
    static const auto& all = *new std::map<std::string, Skeleton>([] {
        std::map<std::string, Skeleton> all;
        for (const std::string& file : resourceFiles("art/figures", ".xml")) {
            pugi::xml_document document;
            const std::string bytes = readFile(file).value_or("");
            if (!document.load_buffer(bytes.data(), bytes.size())) continue;  // already reported by who reads its recipes
            for (const auto& element : document.document_element().children("Figure"))
                all[element.attribute("name").as_string()] = readSkeleton(element);
        }
        return all;
    }());
    static const Skeleton none;
    const auto found = all.find(name);
    if (found != all.end()) return found->second;
    if (!name.empty()) logOnce(LogLevel::Error, "figure", "no body " + name);
    return none;
}

struct FigureRow {
    std::string body, cloth, colour, face, hat, holds, portrait;
    COLUMNS(body, cloth, colour, face, hat, holds, portrait)
};

Costume makeCostume(const std::string& name) {
    static const Table<FigureRow> rows("figures");
    const FigureRow& row = rows.at(name);
    Costume costume{.skeleton = &findSkeleton(row.body),
                    .recipes = {{"$cloth", row.cloth}, {"$face", row.face}, {"$hat", row.hat}},
                    .symbol = row.holds};
    std::erase_if(costume.recipes, [](const auto& each) { return each.second.empty(); });
    const bool isArm = row.holds == "spear" || row.holds == "sword";  // a limb of its own, not a symbol
    costume.has.insert(isArm || row.holds.empty() ? "hangingArm" : "item");
    if (isArm) costume.has.insert(row.holds);
    if (!row.portrait.empty()) {  // he looks as that frame shows him, but for what his row says
        const Drawing& drawing = findDrawing(row.portrait);
        costume.tones = drawing.tones;
        costume.symbol += ' ' + drawing.symbol;
        if (!row.hat.empty()) costume.symbol += " hat=" + row.hat;
    }
    if (const Tones* tones = findTones(row.colour)) costume.tones = *tones;
    return costume;
}
}  // namespace

float Course::at(float time) const {
    if (keys.empty()) return 0;
    const auto next = std::find_if(keys.begin(), keys.end(), [&](Vec2 key) { return key.x > time; });
    if (next == keys.begin() || next == keys.end()) return next == keys.end() ? keys.back().y : next->y;
    const float t = (time - (next - 1)->x) / (next->x - (next - 1)->x), eased = t * t * (3 - 2 * t);
    return (next - 1)->y + (next->y - (next - 1)->y) * eased;
}

const Skeleton::Gesture* Skeleton::gesture(std::string_view name) const {
    for (const Gesture& gesture : gestures)
        if (std::find(gesture.names.begin(), gesture.names.end(), name) != gesture.names.end()) return &gesture;
    return nullptr;
}

const Costume& findCostume(const std::string& name) {
    using Key = std::pair<int, std::string>;  // with those of earlier tables, which figures still wear
    static std::map<Key, Costume>& known = *new std::map<Key, Costume>;
    const Key key(tableGeneration(), name);
    const auto found = known.find(key);
    return found != known.end() ? found->second : known.emplace(key, makeCostume(name)).first->second;
}
}  // namespace engine
