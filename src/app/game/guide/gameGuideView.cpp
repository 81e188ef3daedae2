#include "app/game/guide/gameGuideView.h"

#include "app/common/helpers/navigation.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/scenes.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/labels.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/nodes/ornaments.h"
#include "app/common/nodes/refit.h"
#include "app/constdef/wholeDefineTask.h"
#include "app/game/basePanel.h"
#include "app/game/buildTip/buildTipButton.h"
#include "app/game/buildTip/buildTipPanel.h"
#include "app/game/buildTip/cityBuildTopTip.h"
#include "app/game/guide/mildGuideManager.h"
#include "app/game/mainCity/mainCityView.h"
#include "app/game/mainUI/mainUI.h"
#include "app/game/viewClass.h"
#include "app/records/guide.h"
#include "app/records/mainCity.h"
#include "app/records/scenes.h"
#include "app/text/colours.h"
#include "app/text/i18n.h"
#include "app/text/textRules.h"
#include "engine/animation/animation.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"
#include "state/city/buildLogic.h"
#include "state/player/guideCtrl.h"
#include "state/player/newPlayerTaskCtrl.h"
#include "state/realm/answers.h"

REGISTER_VIEW(gameGuideView)

using engine::Node;
using engine::Vec2;

static const char* const viewName = "gameGuideView";

/// The panel's own finger shows what is to be dragged, and the panel says when that is done.
static bool isDragged(const GuideStep& step) { return step.target.starts_with("drag:"); }

gameGuideView* gameGuideView::running() {
    const Node* node = engine::scene().find(viewName, true);
    return node ? node->attached<gameGuideView>() : nullptr;
}

void showGuideStep(int step) {
    if (gameGuideView* view = gameGuideView::running()) return view->startGuideWithStep(step);
    const auto view = engine::create<gameGuideView>();
    view->startGuideWithStep(step);
    view->show();
}

gameGuideView::gameGuideView() : baseView("gameGuideView") {
    constexpr float opacity = 110;
    node().name = viewName;
    fillScreen(node());
    for (Node*& side : dark_) {
        auto& panel = node().add(engine::create<engine::Panel>(), -2);
        panel.setBackground(colours::ink, opacity);
        engine::setTouch(panel, engine::Touch::Swallow);
        engine::setOverlaps(panel);
        panel.name = darkness;
        engine::onTap(panel, [this](engine::Touch& touch) { tappedInTheDark(touch.point); });
        side = &panel;
    }
    watch_ = &node().add(engine::create<Node>(), -1);
    engine::onTouch(*watch_, [this](engine::Touch& touch, engine::Phase phase) {
        isHeld_ = phase == engine::Phase::Began || phase == engine::Phase::Moved;
        if (!step_ || isDragged(*step_)) return true;
        if (phase == engine::Phase::Began && (missed_ = isDark() && misses(touch.point))) touch.capture(*watch_);
        if (phase != engine::Phase::Ended || touch.dragged()) return true;
        tapped_ = step_->step;
        if (missed_) tapTarget();
        return true;
    });
    engine::setTouch(*watch_, engine::Touch::Watch);
    adviser_.add(
        VeskDCreateGuideNPC({.scale = 0.62f, .pos = Vec2(0), .isFlipX = !VeskDFIsRA(), .contentSize = {260, 330}, .npcPos = {130, -25}}));
    openAround({});
}

void gameGuideView::show() {
    constexpr float abovePanels = 190;
    engine::scene().add(engine::Ref<gameGuideView>(this), abovePanels);
}

void gameGuideView::startGuideWithStep(int step, GuideOptions options) {
    wanted_ = step;
    options_ = std::move(options);
    VeskDGetCtrl<guideCtrl>().stepShown(step);
}

void gameGuideView::onMessageListener() {
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto&) {
        if (tapped_) finish();  // the lesson comes again
    });
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_STEP_END>(
        this, [this](auto& end) { VeskDDelayCallOnce(id(), "ended", [this, step = end.step] { ended(step); }); });
    VeskDAddMessage<MESSAGE_SERVER_CLOSE_GUIDE>(this, [this](auto&) { node().remove(); });
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_HIDE_AND_SHOW>(this, [this](auto&) { openAround(findTarget()); });
}

void gameGuideView::onEnterOther() {
    engine::setFreeTaps(true);  // what it points at may reach over the edge of its list
    VeskdCreateTimer(
        id(), [this](float seconds) { follow(seconds); }, true);
}
void gameGuideView::onExitOther() {
    engine::setFreeTaps(false);
    VeskDGetCtrl<guideCtrl>().stepShown({});
}

/// It takes the darkness away, and the hand stays; a speech that waits for a tap ends. Then, and where the adviser only speaks by the way,
/// the key does what it always does.
bool gameGuideView::takesBack() {
    if (step_ && (step_->passing || isFree_)) return false;
    if (step_ && step_->target.empty()) ended(step_->step);
    else if (step_) setFree();
    return true;
}

void gameGuideView::setFree() {
    isFree_ = true;
    speech_.setVisible(false);
    openAround(findTarget());
}

bool gameGuideView::isDark() const { return step_ && !step_->passing && !isFree_; }

/// A speech goes on at any tap. The way out of a panel is never closed.
void gameGuideView::tappedInTheDark(Vec2 at) {
    if (!step_ || step_->passing) return;
    if (step_->target.empty()) return ended(step_->step);
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    const engine::Button* out = top ? top->closeButton : nullptr;
    if (!out || !out->visibleInScene() || !out->contains(at)) return;
    setFree();
    tapAt(at);
}

// --- One step

void gameGuideView::begin(const GuideStep& step) {
    step_ = step;
    tapped_.reset();
    isFree_ = false;
    speech_.setVisible(true);
    lost_ = shown_ = 0;
    std::vector<TextParameter> parameters;
    for (const auto& [name, value] : options_.noticeKey) parameters.emplace_back(name, value);
    say(i18n("guide_say_" + std::to_string(step.step), parameters));

    const auto parts = VeskDStringSplit(step.target, ":");
    if (isDragged(step) && step.panel == "buildCreatePanel") VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_CREATE_POINT{.key = "wheel"});
    else if (isDragged(step)) VeskDSendMessage(MESSAGE_UI_MATERIAL_FACTORY_GUIDE_STAR{});
    if (parts[0] != "site" && parts[0] != "build") return;
    const int64_t bid = std::atoll(std::string(parts[1]).c_str());
    if (parts[0] == "site") mildGuideManager::starToBuild(bid);
    else mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::HARVEST_RESOURCE, {{"bid", bid}});
}

static Vec2 middleOf(const Node& node) { return node.toWorld({node.size().w / 2, node.size().h / 2}); }

static bool onScreen(const Node& node) {
    return engine::Rect{0, 0, engine::screenSize().w, engine::screenSize().h}.contains(middleOf(node));
}

void gameGuideView::follow(float seconds) {
    constexpr float patience = 3;
    if (looksOn_ > 0) {
        if ((looksOn_ -= seconds) <= 0) setShown(true);
        return;
    }
    if (isHeld_) return;  // the place stays as it was touched
    if (const auto wanted = std::exchange(wanted_, std::nullopt)) {
        const GuideStep* step = guideCtrl::getStep(*wanted);
        if (!step) return finish();
        begin(*step);
    }
    if (!step_ || awaitsAnswer(seconds)) return;
    shown_ += seconds;
    if (step_->lasts && shown_ > step_->lasts) return startGuideWithStep(step_->next);
    Target target = findTarget();
    if (target.node && !onScreen(*target.node)) target = {};
    openAround(target);
    if (target.node || step_->target.empty()) lost_ = 0;
    else if (isFree_ && (lost_ += seconds) > patience) {
        VeskDGetCtrl<guideCtrl>().stepDone(step_->step);  // he went his own way
        finish();
    } else if ((lost_ += seconds) > patience) {
        engine::log(engine::LogLevel::Warning, "guide", "step " + std::to_string(step_->step) + " found no " + step_->target);
        ended(step_->step);
    }
}

/// The target hears a tap first, and the step ends when what it asked for is answered: nobody is praised for what was refused.
bool gameGuideView::awaitsAnswer(float seconds) {
    constexpr float usual = 0.2f;
    if (!tapped_) return false;
    if (!isAnswerAwaited()) {
        waited_ = 0;
        ended(*std::exchange(tapped_, std::nullopt));
        return true;
    }
    if ((waited_ += seconds) > usual) openAround({});
    return true;
}

void gameGuideView::ended(int step) {
    if (!step_) return;
    if (step_->passing && step / 1000 == step_->step / 1000) return finish();  // what it spoke of is over
    if (step != step_->step) return;
    const int next = step_->next;
    if (!step_->passing && next / 1000 != step / 1000) VeskDGetCtrl<guideCtrl>().stepDone(step);
    if (!next) return finish();
    startGuideWithStep(next);
    if (step_->passing || !guideCtrl::getStep(next)->panel.empty()) return;
    looksOn_ = 1;
    setShown(false);
}

/// Hidden, it still takes the touches.
void gameGuideView::setShown(bool shown) {
    if (!shown) openAround({});
    for (Node* side : dark_) side->setOpacity(shown ? 255 : 0);
    speech_.setVisible(shown);
}

void gameGuideView::finish() {
    const engine::Ref<gameGuideView> self = this;
    node().remove();
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_END{});
}

void gameGuideView::say(const std::string& text) { VeskDTalkModelShowText(text_, text); }

// --- The open place

static mainCityView* shownCity() { return dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView("mainCityView")); }

gameGuideView::Target gameGuideView::findTarget() const {
    if (!step_ || step_->target.empty()) return {};
    basePanel* top = VeskDCurrentTopPanelFromManager();
    if (!step_->panel.empty()) return {top && top->className() == step_->panel ? top->gameGuide_getTarget(step_->target) : nullptr};
    if (top) return {};
    const auto parts = VeskDStringSplit(step_->target, ":");
    if (parts[0] == "ui") {
        if (parts[1] == "reward" && !VeskDGetCtrl<newPlayerTaskCtrl>().getRewardCount()) return {};
        mainUI* interface = VeskDCurrentMainUI();
        return {interface ? interface->getBtnTarget(parts[1] == "reward" ? "task" : parts[1]) : nullptr};
    }
    if (parts[0] == "ring") {
        const Node* ring = engine::scene().find("buildTipPanel");
        const auto* panel = ring ? ring->attached<buildTipPanel>() : nullptr;
        const auto* button = panel ? panel->getBtnByOpName(parts[1]) : nullptr;
        return {button && ring->visible() ? &button->node() : nullptr};
    }
    const mainCityView* city = shownCity();
    const int64_t bid = std::atoll(std::string(parts[1]).c_str());
    const auto index = !city ? std::nullopt : parts[0] == "site" ? buildLogic::freeSite(bid) : city->getBuildIndexByBid(bid);
    return index ? Target{city->getBuildBtnByIndex(*index), *index} : Target();
}

namespace {
constexpr int ownFinger = 9;  // those of a player count from 0

void include(const Node& node, engine::Rect area, Vec2& low, Vec2& high) {
    const Vec2 a = node.toWorld({area.x, area.y}), b = node.toWorld({area.x + area.w, area.y + area.h});
    low = glm::min(low, glm::min(a, b)), high = glm::max(high, glm::max(a, b));
}

/// What one sees of it: the first with a size on each branch, and the words that hang from it.
void includeSeen(const Node& node, bool onlyWords, Vec2& low, Vec2& high) {
    if (!node.visible()) return;
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    const bool hasSize = node.size().w > 0 && node.size().h > 0;
    if (text && !text->text().empty()) include(node, text->letters(), low, high);
    else if (!text && !onlyWords && hasSize) include(node, {0, 0, node.size().w, node.size().h}, low, high);
    for (const auto& child : node.children()) includeSeen(*child, onlyWords || hasSize, low, high);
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

struct Content {
    engine::Rect area;
    float weight = 1;
};
/// Where a panel shows words, and pictures and buttons to tap, on the screen. Words are missed most, and cells of a list may be empty.
void collectContent(const Node& node, std::vector<Content>& found) {
    constexpr float widest = 320;  // not a list, or a row of it
    constexpr float ofWords = 10;
    if (!node.visible()) return;
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    const bool hasWords = text && !text->text().empty();
    if (hasWords || (engine::touchMode(node) != engine::Touch::Off && node.size().w < widest)) {
        const engine::Rect own = hasWords ? text->letters() : engine::Rect{0, 0, node.size().w, node.size().h};
        const Vec2 a = node.toWorld({own.x, own.y}), b = node.toWorld({own.x + own.w, own.y + own.h}), low = glm::min(a, b);
        found.push_back({{low.x, low.y, std::abs(b.x - a.x), std::abs(b.y - a.y)}, hasWords ? ofWords : 1});
    }
    for (const auto& child : node.children()) collectContent(*child, found);
}
float sharedArea(const engine::Rect& a, const engine::Rect& b) {
    const float w = std::min(a.x + a.w, b.x + b.w) - std::max(a.x, b.x), h = std::min(a.y + a.h, b.y + b.h) - std::max(a.y, b.y);
    return w > 0 && h > 0 ? w * h : 0;
}
}  // namespace

/// The bubble over a building; the name of what is to be built on a free place.
static std::vector<const Node*> signsOver(int64_t site) {
    std::vector<const Node*> signs;
    const mainCityView* city = site ? shownCity() : nullptr;
    if (!city) return signs;
    if (const Node* bubble = city->getBufferNodeByName("build_topTip_" + std::to_string(site))) signs.push_back(bubble);
    if (const Node* hand = city->getBufferNodeByName(mainCityView::buildTopTipHandNodeName))
        for (const auto& child : hand->children())
            if (child->attached<cityBuildTopTip>()) signs.push_back(child.get());
    return signs;
}

/// Whether a touch on the open place would go past what is pointed at.
bool gameGuideView::misses(Vec2 at) const {
    const Target target = findTarget();
    if (target.site) return true;  // the areas of buildings overlap
    if (!target.node || !hearerIn(*target.node)) return false;
    for (const Node* hit : engine::input::nodesAt(at)) {
        if (isWithin(hit, *target.node)) return false;
        if (engine::touchMode(*hit) == engine::Touch::Swallow) return true;
    }
    return true;
}

void gameGuideView::tapTarget() {
    const Target target = findTarget();
    mainCityView* city = shownCity();
    if (target.site && city) city->tapped(target.site);
    else if (const Node* hearer = target.node ? hearerIn(*target.node) : nullptr) {
        if (std::exchange(isTapping_, true)) return finish();  // something lies over its middle: the lesson comes again
        tapAt(middleOf(*hearer));
        isTapping_ = false;
    }
}

void gameGuideView::tapAt(Vec2 at) {
    engine::input::press(at, ownFinger);
    engine::input::lift(at, ownFinger);
}

/// Beside the target, and where it hides the least of what the panel shows.
float gameGuideView::quietHeight(Vec2 low, Vec2 high) const {
    constexpr float card = 116, figure = 210, step = 10, never = 1e9f;
    const float ofHand = isDragged(*step_) ? 0 : 70;
    const basePanel* panel = VeskDCurrentTopPanelFromManager();
    std::vector<Content> content;
    if (panel) collectContent(panel->node(), content);
    const float figureX = adviser_.position().x - 60;
    const engine::Rect target{low.x, low.y - ofHand, high.x - low.x, high.y - low.y + ofHand};
    float best = 0, least = never;
    for (float y = 0; y + figure <= engine::screenSize().h; y += step) {
        const engine::Rect parts[] = {{0, y, engine::screenSize().w, card}, {figureX, y, 120, figure}};
        float hidden = 0;
        for (const engine::Rect& part : parts) {
            if (sharedArea(part, target) > 0) hidden = never;
            for (const Content& each : content) hidden += each.weight * sharedArea(part, each.area);
        }
        if (hidden < least) least = hidden, best = y;
    }
    return best;
}

/// Four dark sides around all that one sees of the target; all of the screen without one.
void gameGuideView::openAround(Target place) {
    const auto [w, h] = engine::screenSize();
    const bool dims = isDark();
    const Node* target = place.node;
    Vec2 low{0}, high{0};
    if (target) {
        constexpr float margin = 6, least = 44;  // of a finger
        low = Vec2(w, h), high = Vec2(0);
        includeSeen(*target, false, low, high);
        for (const Node* sign : signsOver(place.site)) includeSeen(*sign, false, low, high);
        const Vec2 middle = (low + high) / 2.f;
        low = glm::clamp(glm::min(low - margin, middle - least / 2), Vec2(0), Vec2(w, h));
        high = glm::clamp(glm::max(high + margin, middle + least / 2), Vec2(0), Vec2(w, h));
    }
    const engine::Rect sides[] = {
        {0, high.y, w, h - high.y}, {0, 0, w, low.y}, {0, low.y, low.x, high.y - low.y}, {high.x, low.y, w - high.x, high.y - low.y}};
    for (int i = 0; i < 4; ++i) {
        dark_[i]->setPosition({sides[i].x, sides[i].y});
        dark_[i]->setSize({sides[i].w, sides[i].h});
        dark_[i]->setVisible(dims && sides[i].w > 0 && sides[i].h > 0);
    }
    watch_->setVisible(target != nullptr);
    watch_->setPosition(low);
    watch_->setSize({high.x - low.x, high.y - low.y});
    frame_.setVisible(target != nullptr);
    frame_.setPosition((low + high) / 2.f);
    frame_.setSize({high.x - low.x, high.y - low.y});
    if (!hand_) {
        node().add(hand_ = VeskDFingerAction({.isTutorial = true}), 1);
        engine::setOverlaps(*hand_);
    }
    hand_->setVisible(target && !isDragged(*step_));
    // A caption stays readable: the finger points at its lower edge.
    constexpr float tip = 24, handBelow = 90, highest = 240;
    const Vec2 size = high - low;
    const bool fromBelow = !place.site && size.x < 1.5f * size.y && size.y > handBelow && size.y < highest && low.y > handBelow;
    VeskDPointFingerAt(*hand_,
                       fromBelow ? engine::Rect{(low.x + high.x - tip) / 2, low.y, tip, tip} : engine::Rect{low.x, low.y, size.x, size.y});

    node().find<engine::Figure>("Figure_guide")->turnTo(target ? std::optional((low + high) / 2.f) : std::nullopt);

    // It speaks where the target is not.
    constexpr float ownHeight = 230, overBottomBar = 110, settling = 1;  // s in which a panel fills itself
    const bool inPanel = step_ && !step_->panel.empty(), targetIsLow = target && low.y < h * 0.45f;
    if (inPanel && target && (shown_ < settling || speechFor_ != low)) {
        speechFor_ = low;
        speech_.setPosition({speech_.position().x, quietHeight(low, high)});
    } else if (!inPanel) {
        speech_.setPosition({speech_.position().x, targetIsLow ? std::min(h - ownHeight, high.y + 120) : overBottomBar});
    }
}
