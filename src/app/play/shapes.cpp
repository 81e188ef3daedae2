// A screen that follows the window's shape stands as it would if it had been opened in that shape.
#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "app/play/command.h"
#include "app/play/flaws.h"
#include "app/play/rest.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/tour.h"
#include "base/records/mainCity.h"
#include "engine/list/scrollView.h"
#include "engine/loop/loop.h"
#include "engine/render/render.h"
#include "screens/city/mainCityDefine.h"
#include "screens/developer/testPanels/developerPanel.h"
#include "ui/basePanel.h"
#include "ui/mainScene.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"

using engine::Node;

namespace play {
namespace {
struct Corners {
    engine::Vec2 low, high;
    bool areAt(const Corners& other) const {
        constexpr float leeway = 10;  // for what breathes, and a list that stands between two rows
        return glm::distance(low, other.low) <= leeway && glm::distance(high, other.high) <= leeway;
    }
};
using Places = std::map<std::string, Corners>;  // on the screen, by the names from the screen's own down to that of the part

void tick() {
    engine::finishBackground();
    engine::step();
}

std::vector<const Node*> visibleChildren(const Node& node) {
    std::vector<const Node*> children;
    for (const engine::Ref<Node>& child : node.children())
        if (child->visible() && child->opacity() > 0 && !dynamic_cast<const engine::Capture*>(child.get())) children.push_back(child.get());
    if (dynamic_cast<const engine::ScrollView*>(node.parent()))  // a recycling list has its rows in any order
        std::ranges::stable_sort(children, std::greater(), [](const Node* row) { return row->toWorld({0, 0}).y; });
    return children;
}

void collect(const Node& node, const std::string& path, Places& places) {
    if (node.size().h > 0) places[path] = {node.toWorld({0, 0}), node.toWorld({node.size().w, node.size().h})};
    std::map<std::string, int> ofThatName;
    for (const Node* child : visibleChildren(node))
        collect(*child, fmt::format("{}/{}#{}", path, child->name, ++ofThatName[child->name]), places);
}

/// The places of what stands still, with the world behind it: a panel may have moved that.
Places placesOf(const basePanel& panel) {
    constexpr int aMoment = 20;
    const auto look = [&] {
        Places places;
        collect(panel.node(), std::string(panel.className()), places);
        const baseView* world = MainScene::running()->currentSceneShowView();
        if (world && world->node().visible())
            for (const engine::Ref<Node>& part : world->node().children())
                if (const auto* view = dynamic_cast<const engine::ScrollView*>(part.get()))
                    places["world"] = {view->content().toWorld({0, 0}), view->content().toWorld({100, 100})};
        return places;
    };
    for (RestWatch rest; !rest.hasComeToRest();) tick();
    Places places = look();
    for (int i = 0; i < aMoment; ++i) tick();
    const Places later = look();
    std::erase_if(places, [&](const auto& place) { return !later.contains(place.first) || !later.at(place.first).areAt(place.second); });
    return places;
}

void closeAll() {
    VeskDRemoveAllPanelFromManager();
    VeskDCloseLoading();
    tick();
}

void see(float height) {
    setHeight(height);
    tick();
}

/// Opened at one height, seen at another, over the same part of the city. Nothing when it doesn't stay open.
std::optional<Places> placesOf(std::string_view screen, float openedAt, float seenAt) {
    see(openedAt);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO{.targetPos = {mainCityDefine::groundWidth / 2, mainCityDefine::groundHeight / 2}});
    const auto view = VeskDOpenPanel(screen);
    tick();
    const engine::Ref<basePanel> panel = VeskDCurrentTopPanelFromManager();
    std::optional<Places> places;
    if (view && panel && panel->className() == screen && !dynamic_cast<developerPanel*>(panel.get())) {
        for (RestWatch rest; !rest.hasComeToRest();) tick();
        if (openedAt != seenAt)
            for (const float between : {engine::lowestScreen, engine::highestScreen, engine::lowestScreen, engine::highestScreen})
                see(between);  // what is a little off each time adds up
        see(seenAt);
        if (VeskDSearchPanelFromManager(panel.get())) places = placesOf(*panel);
    }
    closeAll();
    return places;
}

/// What only flies past has no time for another shape.
bool stays(std::string_view screen) {
    constexpr int seconds = 2;
    const auto view = VeskDOpenPanel(screen);
    for (int i = 0; i < seconds / engine::stepSeconds; ++i) tick();
    const bool isThere = VeskDSearchPanelFromManagerByName(screen);
    closeAll();
    return isThere;
}

/// A part that is off is named without its own parts.
std::vector<Flaw> differences(const Places& opened, const Places& resized) {
    std::vector<Flaw> flaws;
    std::string told;
    for (const auto& [path, corners] : opened) {
        const auto found = resized.find(path);
        if (found == resized.end() || found->second.areAt(corners) || (!told.empty() && path.starts_with(told))) continue;
        told = path + "/";
        const std::string part = path.substr(path.rfind('/') + 1);
        flaws.push_back(
            {"shape", part.substr(0, part.find('#')),
             fmt::format("stands at {:.0f} {:.0f} to {:.0f} {:.0f} after a resize, at {:.0f} {:.0f} to {:.0f} {:.0f} when it is opened: {}",
                         found->second.low.x, found->second.low.y, found->second.high.x, found->second.high.y, corners.low.x, corners.low.y,
                         corners.high.x, corners.high.y, path)});
    }
    return flaws;
}

std::vector<Flaw> flawsOfShape(std::string_view screen) {
    constexpr float otherHeight = 960;
    const float height = engine::screenSize().h;
    std::vector<Flaw> flaws;
    for (int look = 0; look < 2; ++look) {  // what was by chance is another way the next time
        const auto resized = placesOf(screen, otherHeight, height), opened = placesOf(screen, height, height);
        if (!resized || !opened) return {};
        flaws = differences(*opened, *resized);
        if (flaws.empty()) return flaws;
    }
    return stays(screen) ? flaws : std::vector<Flaw>();
}

const Command comparingShapes("shapes", "[SCREEN]", [](Words& words) {  // of all screens, as they open by their names
    onlooker().beforeAction();
    const Onlooker resting = std::exchange(onlooker(), {});
    const std::string only = words.word();
    std::vector<std::string> lines;
    for (const std::string_view screen : registeredScreens()) {
        if (engine::isToldToEnd()) break;
        if (!only.empty() && screen != only) continue;
        for (const Flaw& flaw : flawsOfShape(screen)) {
            lines.push_back(std::string(screen) + " " + describe(flaw));
            if (Tour* tour = Tour::running()) tour->report(screen, {flaw});
        }
    }
    onlooker() = resting;
    onlooker().afterAction();
    return Answer{true, fmt::to_string(fmt::join(lines, " | "))};
});
}  // namespace
}  // namespace play
