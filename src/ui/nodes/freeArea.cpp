#include "ui/nodes/freeArea.h"

#include "engine/layout/elements.h"
#include "engine/scene/node.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/geometry.h"

using engine::Rect;

static Rect boxOf(const engine::Node& node) { return boxOnScreen(node, {0, 0, node.size().w, node.size().h}); }

namespace {
enum class Place { Edge, Middle };
/// Also while a panel hides it: it comes back.
template <Place place>
class Standing : public engine::Behaviour {
public:
    using Behaviour::Behaviour;
    void onEnter() override { all().push_back(&node()); }
    void onExit() override { std::erase(all(), &node()); }
    static std::vector<const engine::Node*>& all() {
        static auto& standing = *new std::vector<const engine::Node*>;
        return standing;
    }
};
using TakesRoom = Standing<Place::Edge>;
using StaysInSight = Standing<Place::Middle>;

const engine::GameAttribute saysTakesRoom("takesRoom", [](engine::Node& node, const engine::Attribute& value) {
    if (value.as<bool>()) node.attach<TakesRoom>();
});
const engine::GameAttribute saysStaysInSight("staysInSight", [](engine::Node& node, const engine::Attribute& value) {
    if (value.as<bool>()) node.attach<StaysInSight>();
});
}  // namespace

/// What crosses the screen's middle takes a row, all else a column.
Rect freeArea() {
    constexpr float air = 4;
    const auto [width, height] = engine::screenSize();
    float left = 0, right = width, foot = 0, head = height;
    for (const engine::Node* each : TakesRoom::all()) {
        const auto [x, y, w, h] = boxOf(*each);
        if (x + w < width / 2) left = std::max(left, x + w);
        else if (x > width / 2) right = std::min(right, x);
        else if (y + h / 2 < height / 2) foot = std::max(foot, y + h);
        else head = std::min(head, y);
    }
    return {left + air, foot + air, right - left - 2 * air, head - foot - 2 * air};
}

static Rect withCaption(const engine::Node& button) {
    Rect box = boxOf(button);
    for (const engine::Ref<engine::Node>& part : button.children())
        if (part->visible()) box = VeskDRectMerge(box, boxOf(*part));
    return box;
}

static void addButtons(const engine::Node& node, const Rect& area, std::vector<Rect>& found) {
    if (!node.visible()) return;
    if (dynamic_cast<const engine::Button*>(&node) && VeskDRectIntersectsRect(boxOf(node), area)) found.push_back(withCaption(node));
    for (const engine::Ref<engine::Node>& child : node.children()) addButtons(*child, area, found);
}

std::vector<Rect> standingInFreeArea() {
    std::vector<Rect> found;
    const Rect area = freeArea();
    for (const engine::Node* each : TakesRoom::all()) addButtons(*each, area, found);
    for (const engine::Node* each : StaysInSight::all()) {
        if (!each->visibleInScene()) continue;
        addButtons(*each, area, found);
        for (const engine::Ref<engine::Node>& plate : each->children())
            if (dynamic_cast<const engine::Image*>(plate.get()) && VeskDRectIntersectsRect(boxOf(*plate), area))
                found.push_back(boxOf(*plate));
    }
    return found;
}

float footBelow(const engine::Node& node) {
    const Rect own = boxOf(node);
    float foot = 0;
    for (const engine::Node* each : TakesRoom::all()) {
        const auto [x, y, w, h] = boxOf(*each);
        if (y + h < own.y && x < own.x + own.w && own.x < x + w) foot = std::max(foot, y + h);
    }
    return foot;
}
