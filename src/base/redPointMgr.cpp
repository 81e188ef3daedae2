#include "base/redPointMgr.h"

#include "base/lists.h"
#include "engine/dev/log.h"

namespace {
struct Point {
    int64_t own = 0;
    std::set<std::string, std::less<>> children;
    std::string parent;
};
std::map<std::string, Point, std::less<>> points;

void wipeBelow(const Point& point) {
    for (const std::string& name : std::set(point.children)) {
        const auto child = points.find(name);
        if (child == points.end()) continue;
        if (child->second.children.empty()) points.erase(child);
        else wipeBelow(child->second);
    }
}
}  // namespace

void redPointMgr::add(std::string_view name, int64_t count, std::string_view parent) {
    points[std::string(name)].own = count;
    if (parent.empty()) return;
    points[std::string(parent)].children.emplace(name);
    points[std::string(name)].parent = parent;
}

int64_t redPointMgr::count(std::string_view name) {
    const auto point = points.find(name);
    if (point == points.end()) return 0;
    int64_t sum = point->second.own;
    for (const std::string& child : point->second.children)
        if (const auto found = points.find(child); found != points.end()) sum += found->second.own;
    return sum;
}

void redPointMgr::wipe(std::string_view name) {
    const auto point = points.find(name);
    if (point == points.end()) return;
    wipeBelow(point->second);
    if (const auto parent = points.find(point->second.parent); parent != points.end()) parent->second.children.erase(std::string(name));
    points.erase(std::string(name));
}

std::string redPointMgr::makeIconByStyle(int style, int64_t count) {
    switch (style) {
        case gRedPointStyle::redWithOutNum:
            return "一个红点";
        case gRedPointStyle::redWithNum:
            return "一个红点=" + std::to_string(count);
        case gRedPointStyle::blueWithOutNum:
            return "一个蓝点";
        case gRedPointStyle::blueWithNum:
            return "一个蓝点=" + std::to_string(count);
        default:
            return {};
    }
}
void redPointMgr::pop(std::string_view name, int style) {
    const auto tell = [](const std::string& line) { engine::log(engine::LogLevel::Debug, "redPoint", line); };
    const int64_t own = valueIn(points, name).own;
    tell("baseNum=" + std::to_string(own));
    tell("branchNum=" + std::to_string(count(name) - own));
    tell(makeIconByStyle(style, count(name)));
}
