// What scripts can name in the city, and the guide's hand.
#include "app/play/command.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/taps.h"
#include "app/play/targets.h"
#include "app/play/thumb.h"
#include "engine/input/touch.h"
#include "screens/city/mainCityView.h"
#include "ui/basePanel.h"
#include "ui/mainScene.h"
#include "ui/panels/panelManager.h"

using engine::Node;
using engine::Vec2;

namespace play {
namespace {
constexpr float handPatience = 15;  // the hand at the task comes after ten idle seconds

mainCityView* shownCity() {
    const MainScene* scene = MainScene::running();
    return scene ? dynamic_cast<mainCityView*>(scene->currentSceneShowView()) : nullptr;
}

/// Whether no bubble, ring or building before it takes a tap there.
bool answersAt(const mainCityView& city, const Node& area, Vec2 at) {
    for (const Node* hit : engine::input::nodesAt(at)) {
        if (hit == &area) return cityBuildFunction::isTouchPointInBuildTile(at, area);
        if (isWithin(*hit, *city.marks) || cityBuildFunction::isTouchPointInBuildTile(at, *hit)) return false;
    }
    return false;
}

Vec2 freePointOf(const mainCityView& city, const Node& area) {
    for (const Vec2 share : {Thumb::share(), Vec2(0.5f, 0.5f), Vec2(0.5f, 0.25f), Vec2(0.25f, 0.5f), Vec2(0.75f, 0.5f), Vec2(0.5f, 0.8f)})
        if (const Vec2 at = area.toWorld(share * Vec2(area.size().w, area.size().h)); answersAt(city, area, at)) return at;
    return middleOf(area);
}

/// The highest of its kind first. Its signs stand in a layer of their own.
const TargetKind building("build", [](const TargetKind::Search& search) {
    std::vector<Target> found;
    const mainCityView* city = shownCity();
    const int64_t bid = std::atoll(std::string(search.what).c_str());
    if (!city || !bid) return found;
    auto builds = city->buildsOf(bid);
    std::ranges::stable_sort(builds, std::greater(), [](const auto* build) { return build->getBuildLv(); });
    for (cityBuildBaseEntity* build : builds) {
        const Node* area = city->getBuildBtnByIndex(build->getBuildIndex());
        found.push_back({&build->node(), area ? freePointOf(*city, *area) : middleOf(build->node())});
        if (build->above) found.back().near = {build->above};
    }
    return found;
});

/// The uppermost first, wherever it is painted; within something, what points there. While the adviser speaks, she waits for a tap on
/// herself.
std::vector<Target> pointedAt(const TargetKind::Search& search) {
    if (topScreenName() == "gameIdleGuideView") return {{&VeskDCurrentTopPanelFromManager()->node()}};
    std::vector<Target> found;
    forEachVisible(engine::scene(), [&](Node& node) {
        if (node.name != "Node_painted" || (!isWithin(node, search.within) && !leadsTo(node, search.within))) return;
        found.insert(found.begin(), {&node, node.toWorld(Thumb::share() * Vec2(node.size().w, node.size().h))});
    });
    return found;
}
const TargetKind hand("hand", pointedAt, {.patience = handPatience});

/// How a newcomer goes on: by the hand, and without one by the way to what an upgrade lacks.
std::vector<Target> wayOn(const TargetKind::Search& search) {
    std::vector<Target> found = pointedAt(search);
    if (!found.empty() || topScreenName() != "buildCreateInfoPanel") return found;
    forEachVisible(search.within, [&](Node& node) {
        if (node.name == "Button_jump") found.push_back({&node});
    });
    return found;
}
const TargetKind way("way", wayOn, {.patience = handPatience});

const Command looking("look", "X Y [ZOOM]", [](Words& words) {  // at a point of the city
    const auto at = words.point();
    if (!at) return misused();
    const auto zoom = words.number();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO{.targetPos = *at, .zoomScale = zoom ? std::optional(float(*zoom)) : std::nullopt});
    step();
    return Answer();
});
}  // namespace
}  // namespace play
