#include "screens/guide/lessonTarget.h"

#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/buildTipButton.h"
#include "screens/city/ring/buildTipPanel.h"
#include "screens/city/ring/cityBuildTopTip.h"
#include "screens/mainUI/mainUI.h"
#include "state/city/buildLogic.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"

using engine::Node;
using engine::Vec2;

namespace {
mainCityView* shownCity() { return dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView("mainCityView")); }

Node* buttonOfInterface(const std::string& name) {
    const bool isReward = name == "reward";
    if (isReward && !VeskDGetCtrl<newPlayerTaskCtrl>().getRewardCount()) return nullptr;
    mainUI* interface = VeskDCurrentMainUI();
    return interface ? interface->getBtnTarget(isReward ? "task" : name) : nullptr;
}

const buildTipPanel* openRing() {
    const Node* ring = engine::scene().find("buildTipPanel");
    return ring && ring->visible() ? ring->attached<buildTipPanel>() : nullptr;
}

Node* buttonOfRing(const std::string& operation) {
    const buildTipPanel* ring = openRing();
    const auto* button = ring ? ring->getBtnByOpName(operation) : nullptr;
    return button ? &button->node() : nullptr;
}

std::optional<int64_t> siteOf(const GuideTarget& target) {
    const mainCityView* city = shownCity();
    if (!city) return {};
    return target.kind == GuideTarget::Site ? buildLogic::freeSite(target.bid) : city->getBuildIndexByBid(target.bid);
}

Vec2 middleOf(const Node& node) { return node.toWorld({node.size().w / 2, node.size().h / 2}); }

bool isOnScreen(const Node& node) { return engine::Rect{0, 0, engine::screenSize().w, engine::screenSize().h}.contains(middleOf(node)); }

struct Span {
    Vec2 low, high;
    void include(const Node& node, engine::Rect area) {
        const Vec2 a = node.toWorld({area.x, area.y}), b = node.toWorld({area.x + area.w, area.y + area.h});
        low = glm::min(low, glm::min(a, b)), high = glm::max(high, glm::max(a, b));
    }
    /// The first with a size on each branch, and the words that hang from it.
    void includeSeen(const Node& node, bool onlyWords = false) {
        if (!node.visible()) return;
        const auto* text = dynamic_cast<const engine::Text*>(&node);
        const bool hasSize = node.size().w > 0 && node.size().h > 0;
        if (text && !text->text().empty()) include(node, text->letters());
        else if (!text && !onlyWords && hasSize) include(node, {0, 0, node.size().w, node.size().h});
        for (const auto& child : node.children()) includeSeen(*child, onlyWords || hasSize);
    }
};

/// The bubble over a building; the name of what is to be built on a free place.
std::vector<const Node*> signsOver(int64_t site) {
    std::vector<const Node*> signs;
    const mainCityView* city = site ? shownCity() : nullptr;
    if (!city) return signs;
    if (const Node* bubble = city->getBufferNodeByName("build_topTip_" + std::to_string(site))) signs.push_back(bubble);
    if (const Node* hand = city->getBufferNodeByName(mainCityView::buildTopTipHandNodeName))
        for (const auto& child : hand->children())
            if (child->attached<cityBuildTopTip>()) signs.push_back(child.get());
    return signs;
}

/// The first in it that takes touches.
const Node* hearerIn(const Node& node) {
    if (!node.visible()) return nullptr;
    if (engine::touchMode(node) != engine::Touch::Off) return &node;
    for (const auto& child : node.children())
        if (const Node* found = hearerIn(*child)) return found;
    return nullptr;
}

bool isWithin(const Node* node, const Node& whole) {
    while (node && node != &whole) node = node->parent();
    return node;
}
}  // namespace

LessonTarget LessonTarget::of(const GuideStep& step) {
    LessonTarget found;
    const GuideTarget& target = step.target;
    basePanel* top = VeskDCurrentTopPanelFromManager();
    if (target.kind == GuideTarget::Nothing || (top ? top->className() : "") != step.panel) return found;
    if (top) found.node_ = top->gameGuide_getTarget(target.name);
    else if (target.kind == GuideTarget::Interface) found.node_ = buttonOfInterface(target.name);
    else if (target.kind == GuideTarget::Ring) found.node_ = buttonOfRing(target.name);
    else if (const auto site = siteOf(target); site && !shownCity()->viewScrollView->isMoving())
        found.node_ = shownCity()->getBuildBtnByIndex(*site), found.site_ = *site;
    return found.node_ && isOnScreen(*found.node_) ? found : LessonTarget();
}

engine::Rect LessonTarget::seen() const {
    constexpr float margin = 6, least = 44;  // of a finger
    const Vec2 screen(engine::screenSize().w, engine::screenSize().h);
    Span span{screen, Vec2(0)};
    span.includeSeen(*node_);
    for (const Node* sign : signsOver(site_)) span.includeSeen(*sign);
    const Vec2 middle = (span.low + span.high) / 2.f;
    const Vec2 low = glm::clamp(glm::min(span.low - margin, middle - least / 2), Vec2(0), screen);
    const Vec2 high = glm::clamp(glm::max(span.high + margin, middle + least / 2), Vec2(0), screen);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool LessonTarget::isReached(Vec2 at) const {
    if (site_) return false;  // the areas of buildings overlap
    if (!node_ || !hearerIn(*node_)) return true;
    for (const Node* hit : engine::input::nodesAt(at)) {
        if (isWithin(hit, *node_)) return true;
        if (engine::touchMode(*hit) == engine::Touch::Swallow) return false;
    }
    return false;
}

bool LessonTarget::tap(Vec2 at) const {
    if (site_) return shownCity()->tapped(site_), true;
    if (!node_) return false;
    if (!isReached(at)) at = middleOf(*hearerIn(*node_));
    if (!isReached(at)) return false;
    engine::input::tapForPlayer(at);
    return true;
}

bool isRingOpen() { return openRing(); }
