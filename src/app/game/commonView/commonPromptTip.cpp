#include "app/game/commonView/commonPromptTip.h"

#include <ranges>

#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/timers.h"
#include "app/game/basePanel.h"
#include "app/game/viewClass.h"
#include "app/records/buildingRing.h"
#include "app/records/mapChanges.h"
#include "app/records/marchTip.h"
#include "app/records/scenes.h"
#include "app/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/overlaps.h"
#include "engine/text/language.h"

using engine::Node;
using engine::Vec2;

REGISTER_VIEW(commonPromptTip)

namespace {
constexpr float tipMargin = 26, gap = 12, widest = 500, toEdge = 12, belowHead = 108, belowTitle = 94, betweenTips = 8, secondsToSee = 0.8f;

engine::WeakRef<Node> keptClear;

/// How far the main interface reaches down.
float headOfScene() {
    const Node* clock = keptClear.get();
    return clock && clock->visibleInScene() ? engine::screenSize().h - clock->toWorld({0, 0}).y + betweenTips : belowHead;
}

float secondsToRead(std::string_view text, float read) {
    constexpr float least = 1.5f, lettersInASecond = 18;
    const auto letters = std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
    return std::max(least, float(letters) / lettersInASecond - read);
}
}  // namespace

std::vector<commonPromptTip*> commonPromptTip::standing() {
    std::vector<commonPromptTip*> tips;
    for (const engine::Ref<Node>& each : engine::scene().children())
        if (auto* tip = each->attached<commonPromptTip>(); tip && (tip->place_ == Place::InTheMiddle || tip->place_ == Place::AtTheEdge))
            tips.push_back(tip);
    return tips;
}

commonPromptTip::commonPromptTip() : baseView(engine::Body("commonPromptTip")) {
    node().setAnchor({0.5f, 0.5f});
    engine::setOverlaps(node());
    engine::onTap(node(), [this](engine::Touch&) { leave(); });
    engine::setTouch(node(), engine::Touch::Watch);
}

/// Those that stand there already move as soon as it has its place.
void commonPromptTip::keepClear(Node& clock) {
    keptClear = &clock;
    for (commonPromptTip* tip : standing())
        if (tip->place_ == Place::AtTheEdge) VeskDDelayCallOnce(tip->id(), "keepClear", [tip] { tip->makeWay(true); });
}

void commonPromptTip::open(const engine::Value& record) {
    const std::string frame = record.value("icon", "icon_gold");
    showTip(i18n(record.value("message", "common_text_3249")), frame.empty() ? nullptr : engine::create<engine::Sprite>(frame));
}

void commonPromptTip::onMessageListener() {
    VeskDAddMessage<MESSAGE_PANELS_CHANGED>(this, [this, panels = VeskDPanelManager().size()](auto&) mutable {
        const bool isOpened = std::exchange(panels, VeskDPanelManager().size()) < panels;
        const bool isUnread = news_ && news_->isOfHisOwn && !wasSeen_;
        if (place_ == Place::Waiting && !panels) tellAgain();
        else if (isOpened && isUnread) waitUntilClosed();
        else if (isOpened) makeWay(VeskDCurrentTopPanelFromManager()->isAddToPopManager);
        else if (place_ == Place::AtTheEdge && !panels && keptClear.get()) makeWay(true);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN>(this, [this](auto& ring) {
        if (ring.isShown) makeWayForTap();
    });
    VeskDAddMessage<MESSAGE_WORLD_MAP_MENU_TOGGLED, MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED>(this, [this](auto& menu) {
        if (menu.isOpen) makeWayForTap();
    });
}

/// As far below the screen's upper edge as before.
void commonPromptTip::fitToScreen() {
    const float rises = engine::screenSize().h - std::exchange(screenHeight_, engine::screenSize().h);
    standsAt_ += rises;
    node().setPosition(node().position() + Vec2(0, rises));
}

/// They stay so long that they would cover the title of a battle's result, which comes with them.
void commonPromptTip::waitUntilClosed() {
    place_ = Place::Waiting;
    node().stopActions();
    node().setVisible(false);
}

void commonPromptTip::tellAgain() {
    tellNews(news_->text, true, news_->read);
    node().remove();
}

void commonPromptTip::leave() {
    place_ = Place::Leaving;
    node().run(engine::sequence({engine::fadeTo(0.1f, 0), engine::removeSelf()}));
}

/// Whoever goes on playing on the map or in the city has noticed what is told there, and wants to see what he taps.
void commonPromptTip::makeWayForTap() {
    if (place_ != Place::Waiting && isNoticed_) leave();
    else makeWay();
}

/// Whoever opens a screen has seen what was told before. What is told with it, or before one that opens by itself, rises to the
/// edge, the older ones higher.
void commonPromptTip::makeWay(bool forWhatOpensItself) {
    if (place_ == Place::Waiting) return;
    if (wasSeen_ && !forWhatOpensItself) return leave();
    const engine::Size screen = engine::screenSize(), size = node().size();
    const basePanel* panel = VeskDCurrentTopPanelFromManager();
    place_ = Place::AtTheEdge;
    float taken = !panel ? headOfScene() : panel->isTranslucentView ? toEdge : belowTitle;  // a page's title and arrow stay free
    for (const commonPromptTip* tip : standing()) {
        if (tip == this) break;
        taken += tip->node().size().h + betweenTips;
    }
    standsAt_ = screen.h - taken - size.h / 2;
    node().run(engine::moveTo(0.2f, {screen.w / 2, standsAt_}));
}

void commonPromptTip::arrange(engine::Sprite* icon) {
    const float room = icon ? icon->size().w * icon->scale().x + gap : 0;
    message_.setFit(engine::Fit::Natural, {});
    const float width = std::min(message_.drawnSize().w + 2, widest - room);
    message_.setFit(engine::Fit::Wrap, {width, 0});
    const float iconHeight = icon ? icon->size().h * icon->scale().y : 0;
    const engine::Size size{width + room + 2 * tipMargin, std::max(message_.drawnSize().h + 26, iconHeight + 16)};
    node().setSize(size);
    plate_.setSize(size);
    plate_.setPosition({size.w / 2, size.h / 2});
    const bool fromRight = engine::readsRightToLeft();
    const auto fromStart = [&](float way) { return Vec2(fromRight ? size.w - way : way, size.h / 2); };
    message_.setPosition(fromStart(tipMargin + room + width / 2));
    if (icon) icon->setPosition(fromStart(tipMargin + (room - gap) / 2));
}

/// The newest stands lowest, at that height, or as far below as all need, those at the screen's edge too. Returns where. One that said the
/// same leaves: many in a row would cover the screen.
float commonPromptTip::makeRoom(float height) {
    std::vector<commonPromptTip*> older;
    float all = node().size().h, top = engine::screenSize().h - toEdge;
    for (commonPromptTip* tip : standing()) {
        const float itsHeight = tip->node().size().h;
        if (tip->message_.text() == message_.text()) {
            tip->node().remove();
        } else if (tip->place_ == Place::AtTheEdge) {
            top = std::min(top, tip->standsAt_ - itsHeight / 2 - betweenTips);
        } else {
            older.push_back(tip);
            all += itsHeight + betweenTips;
        }
    }
    const float own = node().size().h / 2, mine = std::min(height, top - all + own);
    float next = mine + own + betweenTips;
    for (commonPromptTip* tip : older | std::views::reverse) {
        const float half = tip->node().size().h / 2, place = next + half;
        tip->node().run(engine::moveBy(0.15f, {0, place - std::exchange(tip->standsAt_, place)}));
        next = place + half + betweenTips;
    }
    return mine;
}

float commonPromptTip::tellNews(const engine::Markup& news, bool isOfHisOwn, float read) {
    static engine::WeakRef<commonPromptTip> last;
    for (commonPromptTip* tip : standing()) tip->makeWay(tip != last.get());  // a warning is still to be read
    const auto tip = engine::create<commonPromptTip>();
    last = tip;
    tip->news_ = {news, isOfHisOwn, read};
    tip->showTip(news);
    tip->makeWay(true);  // the middle is where the guide's hand points
    if (isOfHisOwn)
        VeskdCreateTimer(tip->id(), [tip = tip.get()](float seconds) {
            if (tip->place_ != Place::Waiting) tip->news_->read += seconds;
        });
    return secondsToSee + secondsToRead(tip->message_.text(), read);
}

void commonPromptTip::showTip(const engine::Markup& message, engine::Ref<engine::Sprite> icon, Node* target, TipOptions other) {
    message_.setMarkup(message);
    if (icon) {
        icon->setScale(other.scale.value_or(100 / std::max(1.f, icon->size().w)));
        icon->setAnchor({0.5f, 0.5f});
        node().add(icon, 1);
    }
    arrange(icon.get());

    const engine::Size screen = engine::screenSize(), size = node().size();
    Vec2 at{screen.w / 2, screen.h * 0.56f};
    if (target) {
        at = target->toWorld({target->size().w / 2, target->size().h}) + Vec2(0, size.h / 2 + 8);
        if (at.y + size.h / 2 > screen.h) at.y = target->toWorld({0, 0}).y - size.h / 2 - 8;
        const Vec2 nearest = Vec2(size.w, size.h) / 2.f + toEdge;
        at = glm::clamp(at, nearest, Vec2(screen.w, screen.h) - nearest);
    } else {
        at.y = standsAt_ = makeRoom(at.y);
    }
    place_ = target ? Place::Beside : Place::InTheMiddle;
    node().setPosition(at);
    node().setScale(0.6f);
    node().setOpacity(0);
    engine::scene().add(engine::Ref<Node>(&node()), 1e6f);
    const float toNotice = news_ ? secondsToSee : 0, longer = news_ && news_->isOfHisOwn ? 5 : 0;  // he doesn't wait for news
    const float toRead = secondsToRead(message_.text(), news_ ? news_->read : 0), untilSeen = news_ ? toRead : secondsToSee;
    node().run(engine::sequence({engine::delay(secondsToSee), engine::call([this] { isNoticed_ = true; })}));
    node().run(engine::sequence({engine::together({engine::scaleTo(0.2f, 1).ease(engine::Ease::BackOut), engine::fadeTo(0.15f, 255)}),
                                 engine::delay(untilSeen), engine::call([this] { wasSeen_ = true; }),
                                 engine::delay(toNotice + toRead - untilSeen + longer),
                                 engine::together({engine::moveBy(0.35f, {0, 30}), engine::fadeTo(0.35f, 0)}), engine::removeSelf()}));
}
