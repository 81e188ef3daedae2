#include "screens/guide/gameGuideView.h"

#include "base/constants/wholeDefineTask.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "engine/animation/animation.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/render/fading.h"
#include "engine/scene/overlaps.h"
#include "screens/guide/lessonTarget.h"
#include "ui/basePanel.h"
#include "ui/guide/hand.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/guide/quietPlace.h"
#include "ui/nodes/geometry.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/secondTap.h"
#include "ui/scenes.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(gameGuideView)

using engine::Node;
using engine::Vec2;

static const char* const viewName = "gameGuideView";

gameGuideView* gameGuideView::running() {
    const Node* node = engine::scene().find(viewName, true);
    return node ? node->attached<gameGuideView>() : nullptr;
}

void showGuideStep(int step, std::vector<TextParameter> ofItsWords) {
    if (gameGuideView* view = gameGuideView::running()) return view->startGuideWithStep(step, std::move(ofItsWords));
    const auto view = engine::create<gameGuideView>();
    view->startGuideWithStep(step, std::move(ofItsWords));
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
    engine::onTouch(*watch_, [this](engine::Touch& touch, engine::Phase phase) { return touched(touch, phase); });
    engine::setTouch(*watch_, engine::Touch::Watch);
    hand_ = &showHand(node(), [this] { return pointed_; }, {.hand = VeskDFingerAction({.isTutorial = true}), .untilTouch = false});
    adviser_.add(
        VeskDCreateGuideNPC({.scale = 0.62f, .pos = Vec2(0), .isFlipX = !VeskDFIsRA(), .contentSize = {260, 330}, .npcPos = {130, -25}}));
    engine::setOverlaps(speech_);
    for (Node* each : {&node(), &speech_}) each->setVisible(false);
    VeskDGetCtrl<guideCtrl>().setLeadingStep(
        [view = engine::WeakRef<gameGuideView>(this)] { return view.get() ? view.get()->getLeadingStep() : std::nullopt; });
}

void gameGuideView::show() {
    constexpr float abovePanels = 190;
    engine::scene().add(engine::Ref<gameGuideView>(this), abovePanels);
}

void gameGuideView::startGuideWithStep(int step, std::vector<TextParameter> ofItsWords) {
    wanted_ = step;
    ofItsWords_ = std::move(ofItsWords);
}

std::optional<int> gameGuideView::getLeadingStep() const {
    const GuideStep* begins = wanted_ ? guideCtrl::getStep(*wanted_) : nullptr;
    if (begins) return begins->passing ? std::nullopt : wanted_;
    return isDark() && node().visible() ? std::optional(step_->step) : std::nullopt;
}

void gameGuideView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_STEP_END>(
        this, [this](auto& end) { VeskDDelayCallOnce(id(), "ended", [this, step = end.step] { ended(step); }); });
    VeskDAddMessage<MESSAGE_SERVER_CLOSE_GUIDE>(this, [this](auto&) { node().remove(); });
}

void gameGuideView::onEnterOther() {
    const auto frame = [this](float seconds) {
        engine::setFreeTaps(getLeadingStep().has_value());  // what it points at may reach over the edge of its list
        follow(seconds);
    };
    VeskdCreateTimer(id(), frame, true);
}
void gameGuideView::onExitOther() {
    engine::setFreeTaps(false);
    VeskDGetCtrl<guideCtrl>().setLeadingStep({});
}

// --- The course of a step

static int moduleOf(int step) { return step / 1000; }

/// The city moves there, or the panel's own finger shows it.
static void leadTo(const GuideStep& step) {
    const GuideTarget& target = step.target;
    if (target.kind == GuideTarget::Site) mildGuideManager::starToBuild(target.bid);
    else if (target.kind == GuideTarget::Building)
        mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::HARVEST_RESOURCE, {{"bid", target.bid}});
    else if (target.kind == GuideTarget::Dragged && step.panel == "buildCreatePanel")
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_CREATE_POINT{.key = "wheel"});
    else if (target.kind == GuideTarget::Dragged) VeskDSendMessage(MESSAGE_UI_MATERIAL_FACTORY_GUIDE_STAR{});
}

void gameGuideView::enter(State state) {
    state_ = state;
    inState_ = 0;
    asked_.forget();
}

void gameGuideView::begin(int number) {
    const GuideStep* step = guideCtrl::getStep(number);
    step_ = step ? std::optional(*step) : std::nullopt;
    if (!step) return finish();
    enter(State::Shown);
    lost_ = shown_ = 0;
    VeskDTalkModelShowText(text_, i18n("guide_say_" + std::to_string(number), ofItsWords_));
    leadTo(*step);
}

void gameGuideView::follow(float seconds) {
    constexpr float admiring = 1;
    inState_ += seconds;
    if (state_ == State::Touched) return;  // the place stays as it was touched
    if (state_ == State::Admired && inState_ < admiring) return;
    if (wanted_) begin(*std::exchange(wanted_, std::nullopt));
    if (!step_) return;
    if (state_ == State::Awaited) await();
    else pointOut(seconds);
}

/// Where it is shown that a step points at something: a panel, a building's ring, or the city.
enum class Screen { Shown, Covered, Closed };
static Screen screenOf(const GuideStep& step) {
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    if (!step.panel.empty()) {
        if (top && top->className() == step.panel) return Screen::Shown;
        return VeskDSearchPanelFromManagerByName(step.panel) ? Screen::Covered : Screen::Closed;
    }
    if (top || !VeskDCurrentSceneShowView("mainCityView")) return Screen::Covered;
    return step.target.kind != GuideTarget::Ring || isRingOpen() ? Screen::Shown : Screen::Closed;
}

/// Below what has opened above its screen the lesson waits out of sight; what leaves him free to go elsewhere, below a ring as well. The
/// hand of one that he has left doesn't come back.
void gameGuideView::pointOut(float seconds) {
    constexpr float patience = 3;
    const Screen screen = screenOf(*step_);
    const bool isBelowRing = !isDark() && step_->panel.empty() && step_->target.kind != GuideTarget::Ring && isRingOpen();
    const bool isShown = screen == Screen::Shown && !isBelowRing;
    if (!isShown && state_ == State::Free) return finish();
    if (!isShown) return awaitScreen(screen == Screen::Closed ? seconds : 0);
    node().setVisible(true);
    if (shown_ == 0) lost_ = 0;  // its screen has opened
    shown_ += seconds;
    if (step_->lasts && shown_ > step_->lasts) return startGuideWithStep(step_->next);
    const LessonTarget target = LessonTarget::of(*step_);
    draw(target);
    lost_ = target || step_->target.kind == GuideTarget::Nothing ? 0 : lost_ + seconds;
    if (lost_ > patience) passOver();
}

/// Who came to the next one by another way goes on there. It stays dark for the moment that a screen takes to open; where none does, the
/// lesson comes another time. `seconds` are 0 while it is only covered.
void gameGuideView::awaitScreen(float seconds) {
    constexpr float usual = 0.5f, patience = 3;
    const GuideStep* next = guideCtrl::getStep(step_->next);
    if (next && !next->panel.empty() && screenOf(*next) == Screen::Shown) return startGuideWithStep(next->step);
    lost_ += seconds;
    node().setVisible(node().visible() && seconds > 0 && lost_ < usual && !VeskDCurrentTopPanelFromManager());
    draw({});
    if (lost_ > patience) finish();
}

/// The step ends when all that his tap has asked for is accepted.
void gameGuideView::await() {
    constexpr float usual = 0.2f;
    if (!asked_.isOpen()) ended(step_->step);
    else if (inState_ > usual) draw({});
}

/// What it points at isn't there.
void gameGuideView::passOver() {
    if (state_ == State::Free) return finish();
    engine::log(engine::LogLevel::Warning, "guide", "step " + std::to_string(step_->step) + " found no " + step_->target.name);
    ended(step_->step);
}

void gameGuideView::ended(int step) {
    if (!step_) return;
    if (step_->passing && moduleOf(step) == moduleOf(step_->step)) return finish();  // what it spoke of is over
    if (step != step_->step) return;
    if (state_ == State::Free) return finish();
    const int next = step_->next;
    if (moduleOf(next) != moduleOf(step)) VeskDGetCtrl<guideCtrl>().stepDone(step);
    if (!next) return finish();
    startGuideWithStep(next);
    if (!guideCtrl::getStep(next)->panel.empty()) return;
    engine::fadeOut(node());
    enter(State::Admired);
    draw({});
}

void gameGuideView::finish() {
    engine::fadeOut(node());
    node().remove();
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_END{});
}

// --- What the player does

/// On the open place, which lets his touches pass.
bool gameGuideView::touched(engine::Touch& touch, engine::Phase phase) {
    if (!step_ || state_ == State::Awaited || state_ == State::Admired) return true;
    const LessonTarget target = LessonTarget::of(*step_);
    const bool isTap = phase == engine::Phase::Ended && !touch.dragged(), isDragged = step_->target.kind == GuideTarget::Dragged;
    if (state_ == State::Free) {
        if (isTap) finish();
        return true;
    }
    if (phase == engine::Phase::Began) {
        const bool isOnSomethingElse = isDark() && !isDragged && !target.isReached(touch.point);
        if (isOnSomethingElse) touch.capture(*watch_);
        enter(State::Touched);
    }
    if (phase == engine::Phase::Ended || phase == engine::Phase::Cancelled) enter(State::Shown);
    if (isTap && !isDragged) tapFor(touch, target);
    return true;
}

/// In his place, to hear what becomes of it. Nobody is praised for what was refused, or couldn't be reached: then the lesson comes again.
void gameGuideView::tapFor(engine::Touch& touch, const LessonTarget& target) {
    touch.capture(*watch_);
    enter(State::Awaited);
    bool isReached = false;
    asked_.ask([&] { isReached = target.tap(touch.start); },
               [this](bool accepted) {
                   if (!accepted) finish();
               });
    if (!isReached) finish();
}

/// The way out of a panel is never closed. At any other tap a speech goes on.
void gameGuideView::tappedInTheDark(Vec2 at) {
    if (!step_ || step_->passing) return;
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    const engine::Button* out = top ? top->closeButton : nullptr;
    if (out && out->visibleInScene() && out->contains(at)) {
        setFree();
        engine::input::tapForPlayer(at);
    } else if (step_->target.kind == GuideTarget::Nothing && isSeen_) {
        ended(step_->step);
    }
}

/// The back key takes the darkness away. Then, and where the adviser only speaks by the way, it does what it always does.
bool gameGuideView::takesBack() {
    if (!step_) return true;
    if (!isDark()) return false;
    setFree();
    return true;
}

/// The lesson is over, and isn't taught again; only a hand that points at something stays.
void gameGuideView::setFree() {
    VeskDGetCtrl<guideCtrl>().stepDone(wanted_.value_or(step_->step));
    wanted_.reset();
    const GuideTarget::Kind kind = step_->target.kind;
    if (state_ == State::Admired || kind == GuideTarget::Nothing || kind == GuideTarget::Dragged) return finish();
    enter(State::Free);
    draw(LessonTarget::of(*step_));
}

// --- What he sees

/// An empty area stands for what isn't there.
void gameGuideView::draw(const LessonTarget& target) {
    const engine::Rect open = target ? target.seen() : engine::Rect();
    const auto [w, h] = engine::screenSize();
    const engine::Rect heard = state_ == State::Free ? engine::Rect{0, 0, w, h} : open;
    watch_->setVisible(bool(target));
    watch_->setPosition({heard.x, heard.y});
    watch_->setSize({heard.w, heard.h});
    frame(open);
    pointed_ = open.h > 0 && step_->target.kind != GuideTarget::Dragged ? std::optional(open) : std::nullopt;
    lookAt(open);
    speakBeside(open);
    darkenAround(open);
}

/// Its four sides; all of the screen around nothing. It gets dark once there is something to show, and bright when he looks at what he has
/// brought about: before and then they only take the touches.
void gameGuideView::darkenAround(const engine::Rect& open) {
    const bool shows = node().visible() && (open.h > 0 || speech_.visible());
    if (shows && !isSeen_) engine::fadeIn(node());
    if (shows && !isSeen_ && step_->target.kind == GuideTarget::Nothing) passOverHastyTaps();  // any tap ends a speech
    if (shows || !node().visible() || state_ == State::Admired) isSeen_ = shows;
    const auto [w, h] = engine::screenSize();
    const float top = open.y + open.h, right = open.x + open.w;
    const engine::Rect sides[] = {{0, top, w, h - top}, {0, 0, w, open.y}, {0, open.y, open.x, open.h}, {right, open.y, w - right, open.h}};
    for (size_t i = 0; i < std::size(sides); ++i) {
        dark_[i]->setPosition({sides[i].x, sides[i].y});
        dark_[i]->setSize({sides[i].w, sides[i].h});
        dark_[i]->setVisible(isDark() && sides[i].w > 0 && sides[i].h > 0);
        dark_[i]->setOpacity(isSeen_ ? 255 : 0);
    }
}

void gameGuideView::frame(const engine::Rect& open) {
    frame_.setVisible(open.h > 0);
    frame_.setPosition({open.x + open.w / 2, open.y + open.h / 2});
    frame_.setSize({open.w, open.h});
}

void gameGuideView::lookAt(const engine::Rect& open) {
    const Vec2 middle{open.x + open.w / 2, open.y + open.h / 2};
    node().find<engine::Figure>("Figure_guide")->turnTo(open.h > 0 ? std::optional(middle) : std::nullopt);
}

/// Where the target is not. She comes once it is there, the camera rests and the panel has filled itself, and then stays where she is.
void gameGuideView::speakBeside(const engine::Rect& open) {
    constexpr float filling = 1, overBottomBar = 110;
    const bool isInPanel = !step_->panel.empty(), pointsAtNothing = step_->target.kind == GuideTarget::Nothing;
    const auto hand = boxOfHand(*hand_);
    const bool isOnItsWay = open.h == 0 ? state_ == State::Shown : (isInPanel && shown_ < filling) || (pointed_ && !hand);
    const bool speaks = state_ != State::Free && state_ != State::Admired && (pointsAtNothing || !isOnItsWay);
    const bool comes = speaks && !speech_.visible();
    speech_.setVisible(speaks);
    if (comes) engine::fadeIn(speech_);
    const float h = engine::screenSize().h;
    const Vec2 place{open.y, h};
    if (!speaks || (open.h == 0 && !pointsAtNothing) || (!comes && speechFor_ == place)) return;
    speechFor_ = place;
    const engine::Rect pointed = hand ? VeskDRectMerge(open, *hand) : open;
    const float height = open.h > 0 ? quietHeight(pointed, adviser_.position().x - 60) : overBottomBar;
    speech_.setPosition({speech_.position().x, height});
}
