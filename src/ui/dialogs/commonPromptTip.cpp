#include "ui/dialogs/commonPromptTip.h"

#include <ranges>

#include "base/records/buildingRing.h"
#include "base/records/mapChanges.h"
#include "base/records/marchTip.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/overlaps.h"
#include "engine/text/language.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "state/player/gametop.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/basePanel.h"
#include "ui/mainScene.h"
#include "ui/nodes/freeArea.h"
#include "ui/nodes/geometry.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

using engine::Node;
using engine::Vec2;

REGISTER_VIEW(commonPromptTip)

namespace {
constexpr float tipMargin = 26, aboveWords = 13, aboveIcon = 8, gap = 12, widest = 552, narrowest = 240, threeLines = 88, smallest = 14,
                toEdge = 12, betweenTips = 8, secondsToSee = 0.8f;

float secondsToRead(std::string_view text, float read) {
    constexpr float least = 1.5f, lettersInASecond = 18;
    const auto letters = std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
    return std::max(read > 0 ? 0 : least, float(letters) / lettersInASecond - read);
}

engine::WeakRef<Node> warResult;

/// What happens there is old news once its battle is over. 0: he is in no battle.
int64_t battlefield() { return worldMapDefine::inInCrossWar() ? worldMapDefine::ownMapId() : 0; }

/// Above a screen there is room for one.
size_t places() { return VeskDCurrentTopPanelFromManager() ? 1 : 2; }

/// What stands where all floats past, the highest first: a pop-up's heading and close button, or what he has opened over city and map.
std::vector<engine::Rect> standingThere(const basePanel* panel) {
    std::vector<engine::Rect> parts;
    if (!panel) parts = standingInFreeArea();
    else if (panel->isTranslucentView)
        for (const Node* part : std::initializer_list<const Node*>{panel->closeButton, panel->node().find("Image_titleBg")})
            if (part && part->visibleInScene()) parts.push_back(boxOnScreen(*part, {0, 0, part->size().w, part->size().h}));
    std::ranges::sort(parts, std::ranges::greater(), VeskDGetRectMaxY);
    return parts;
}

/// Above a pop-up's heading.
float roomAbove(const basePanel& panel) {
    const std::vector<engine::Rect> head = standingThere(&panel);
    return head.empty() ? engine::screenSize().h : engine::screenSize().h - VeskDGetRectMaxY(head.front());
}
constexpr float leastRoom = 70;  // for two lines

/// Where all that floats past begins: over city and map between what stands along the edges, above a pop-up at the screen's edge, and on a
/// page over its title, beside the arrow. There it hides nothing that he has just read or is about to tap.
engine::Rect roomForTips() {
    constexpr float besideArrow = 78, aboveTitle = 6, ofTitle = 88;
    const basePanel* panel = VeskDCurrentTopPanelFromManager();
    if (!panel) return freeArea();
    const auto [width, height] = engine::screenSize();
    const float free = panel->isTranslucentView ? roomAbove(*panel) : ofTitle, room = free < leastRoom ? height : free;
    return {besideArrow, height - room, width - 2 * besideArrow, room - aboveTitle};
}

/// Of the page's title, whose ends would look out behind a shorter line.
float widthOfTitle() {
    const basePanel* panel = VeskDCurrentTopPanelFromManager();
    const Node* strip = panel ? panel->node().find("Sprite_title") : nullptr;
    const auto* bar = strip ? strip->parent()->attached<commonFramTitle>() : nullptr;
    return bar ? bar->returnTitle().drawnSize().w * bar->returnTitle().scale().x : 0;
}
}  // namespace

bool commonPromptTip::areNewsHeld() {
    const basePanel* panel = VeskDCurrentTopPanelFromManager();
    const MainScene* scene = MainScene::running();
    const bool isBusy = panel ? roomAbove(*panel) < leastRoom : scene && scene->hasRing();
    return isBusy || VeskDIsGameGuide() || !VeskDCurrentSceneShowView() || (warResult.get() && warResult.get()->inScene());
}

std::vector<commonPromptTip*> commonPromptTip::standing() {
    std::vector<commonPromptTip*> tips;
    for (const engine::Ref<Node>& each : engine::scene().children())
        if (auto* tip = each->attached<commonPromptTip>(); tip && tip->place_ == Place::AtTheEdge) tips.push_back(tip);
    return tips;
}

commonPromptTip::commonPromptTip(MESSAGE_MAINSCEN_NEWS news) : baseView(engine::Body("commonPromptTip")), news_(std::move(news)) {
    node().setAnchor({0.5f, 0.5f});
    engine::setOverlaps(node());
    engine::onTap(node(), [this](engine::Touch& touch) {
        if (isNews() && !isNoticed_) return;  // he meant what lies below
        if (isNews() && !VeskDCurrentTopPanelFromManager()) touch.capture(node());
        leave();
    });
    engine::setTouch(node(), engine::Touch::Watch);
}

void commonPromptTip::open(const engine::Value& record) {
    const std::string frame = record.value("icon", "icon_gold");
    showTip(i18n(record.value("message", "common_text_3249")), frame.empty() ? nullptr : engine::create<engine::Sprite>(frame));
}

void commonPromptTip::onMessageListener() {
    VeskDAddMessage<MESSAGE_PANELS_CHANGED>(this, [this, panels = VeskDPanelManager().size()](auto&) mutable {
        room_ = {};  // another title may lie below it
        const size_t before = std::exchange(panels, VeskDPanelManager().size());
        if (before >= panels) return;  // none has opened
        const bool staysInSight = !areNewsHeld() && (standing().size() <= places() || standing().front() == this);
        waitsForHim_ = isUnread() && news_.isOfHisOwn;
        if (waitsForHim_ || (isUnread() && !staysInSight)) wait();
        else makeWay(wasSeen_ && !VeskDCurrentTopPanelFromManager()->isAddToPopManager);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN>(this, [this](auto& ring) {
        if (ring.isShown && !isUnread()) makeWay(isNoticed_);
    });
    // On the map he looks at a goal or a march while he waits for news of it.
    VeskDAddMessage<MESSAGE_WORLD_MAP_MENU_TOGGLED, MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED>(this, [this](auto& menu) {
        if (menu.isOpen && !isUnread()) makeWay(isNoticed_);
    });
}

void commonPromptTip::arrange(const engine::Rect& room) {
    room_ = room;
    if (icon_) icon_->setScale(std::min(iconScale_, (room.h - 2 * aboveIcon) / std::max(1.f, icon_->size().h)));
    const float forIcon = icon_ ? icon_->size().w * icon_->scale().x + gap : 0, highest = std::min(threeLines, room.h - 2 * aboveWords);
    message_.setStyle(style_);
    message_.setFit(engine::Fit::Natural, {});
    float width = std::min(message_.drawnSize().w + 2, room.w - 2 * tipMargin - forIcon);
    message_.setFit(engine::Fit::Wrap, {width, 0});
    for (auto style = style_; message_.drawnSize().h > highest && style.size > smallest;) {  // as a report on a whole night
        --style.size;
        message_.setStyle(style);
    }
    // No word stands alone on the last line.
    const float height = message_.drawnSize().h + message_.style().size / 2;
    for (float tooNarrow = std::min(narrowest, width) - 1; width - tooNarrow > 8;) {
        const float between = (tooNarrow + width) / 2;
        message_.setFit(engine::Fit::Wrap, {between, 0});
        (message_.drawnSize().h > height ? tooNarrow : width) = between;
    }
    if (place_ == Place::AtTheEdge) width = std::max(width, widthOfTitle() - forIcon - tipMargin);
    message_.setFit(engine::Fit::Wrap, {width, 0});
    const float iconHeight = icon_ ? icon_->size().h * icon_->scale().y : 0;
    const engine::Size size{width + forIcon + 2 * tipMargin, std::max(message_.drawnSize().h + 2 * aboveWords, iconHeight + 2 * aboveIcon)};
    node().setSize(size);
    plate_.setSize(size);
    plate_.setPosition({size.w / 2, size.h / 2});
    const bool fromRight = engine::readsRightToLeft();
    const auto fromStart = [&](float way) { return Vec2(fromRight ? size.w - way : way, size.h / 2); };
    message_.setPosition(fromStart(tipMargin + forIcon + width / 2));
    if (icon_) icon_->setPosition(fromStart(tipMargin + (forIcon - gap) / 2));
}

/// One that said the same leaves. What answers him doesn't wait for news, nor for an answer that he has seen.
void commonPromptTip::findRoom() {
    for (commonPromptTip* tip : standing())
        if (tip->message_.text() == message_.text()) tip->node().remove();
    const std::vector<commonPromptTip*> tips = standing();
    if (tips.size() < places()) return appear();
    const auto news = std::ranges::find_if(tips, &commonPromptTip::isNews), seen = std::ranges::find_if(tips, &commonPromptTip::wasSeen_);
    const auto first = news != tips.end() ? news : seen;
    if (first == tips.end()) return wait();
    (*first)->wasSeen_ ? (*first)->leave() : (*first)->wait();
    appear();
}

void commonPromptTip::appear() {
    place_ = Place::AtTheEdge;
    arrange(roomForTips());
    floatPast();
    node().setPosition(restsAt());
}

void commonPromptTip::floatPast() {
    engine::scene().add(engine::Ref<Node>(&node()), 1e6f);
    engine::scheduler().every(id(), 0, [this](float seconds) { follow(seconds); });  // also while a login has ended all other timers
    isNoticed_ = false;
    node().setScale(0.6f);
    node().setOpacity(0);
    const float toRead = secondsToRead(message_.text(), read_), untilSeen = secondsToSee + (isNews() ? toRead : 0);
    const float longer = read_ > 0 ? 0 : news_.isOfHisOwn ? 5 : isNews() ? 0 : toRead - secondsToSee;  // unless another one comes
    node().run(engine::sequence({engine::delay(secondsToSee), engine::call([this] { isNoticed_ = true; })}));
    node().run(engine::sequence({engine::together({engine::scaleTo(0.2f, 1).ease(engine::Ease::BackOut), engine::fadeTo(0.15f, 255)}),
                                 engine::delay(untilSeen), engine::call([this] { wasSeen_ = true; }), engine::delay(longer),
                                 engine::call([this] { leave(); })}));
}

void commonPromptTip::leave() {
    place_ = Place::Leaving;
    node().run(engine::sequence({engine::together({engine::moveBy(0.2f, {0, 20}), engine::fadeTo(0.2f, 0)}), engine::removeSelf()}));
}

void commonPromptTip::wait() {
    if (MainScene* scene = MainScene::running()) scene->tellLater(this);
    node().remove();
}

/// Whoever opens a screen has seen what was told before, and whoever taps on the map or in the city has noticed it. What is told with that
/// tap, or before a screen that opens by itself, stays.
void commonPromptTip::makeWay(bool hasHadIt) {
    if (place_ == Place::Leaving) return;
    if (hasHadIt) return leave();
    place_ = Place::AtTheEdge;
}

/// Screens open and close, city and map take turns, the window changes its shape, and others come and go while it stands.
void commonPromptTip::follow(float seconds) {
    constexpr float quickness = 15;
    if (place_ == Place::Leaving || place_ == Place::Beside) return;
    if (isUnread() && areNewsHeld()) return wait();  // they come back
    if (isNews()) read_ += seconds;
    if (const engine::Rect room = roomForTips(); room != room_) arrange(room);
    const Vec2 at = node().position();
    node().setPosition(at + (restsAt() - at) * std::min(1.f, seconds * quickness));
}

/// The older ones stand higher.
Vec2 commonPromptTip::restsAt() const {
    const std::vector<engine::Rect> others = standingThere(VeskDCurrentTopPanelFromManager());
    float top = room_.y + room_.h;
    for (const commonPromptTip* tip : standing()) {
        const float height = tip->node().size().h;
        for (const engine::Rect& part : others)
            if (top > part.y && top - height < part.y + part.h) top = part.y - betweenTips;
        if (tip == this) break;
        top -= height + betweenTips;
    }
    return {room_.x + room_.w / 2, top - node().size().h / 2};
}

void commonPromptTip::showAll(bool areShown) {
    for (commonPromptTip* tip : standing()) tip->node().setVisible(areShown);
}

void commonPromptTip::holdNews(Node& until) { warResult = &until; }

int commonPromptTip::urgency() const { return !isNews() ? 3 : news_.isOfHisOwn ? 2 : news_.isOfNow ? 1 : 0; }

bool commonPromptTip::hasRoom() const {
    const std::vector<commonPromptTip*> tips = standing();
    if (!isNews()) return tips.size() < places() || std::ranges::any_of(tips, &commonPromptTip::wasSeen_);
    const auto news = std::ranges::count_if(tips, &commonPromptTip::isNews),
               unread = std::ranges::count_if(tips, &commonPromptTip::isUnread);
    const bool isHeld = waitsForHim_ && !VeskDPanelManager().empty();
    return !isHeld && (news_.isOfNow || !unread) && tips.size() - size_t(news - unread) < places();
}

void commonPromptTip::tell() {
    if (isNews()) {
        const std::string words = news_.take();
        if (words.empty()) return;
        news_.take = [words, reader = gametop::getPlayerID(), battle = battlefield()] {
            return reader == gametop::getPlayerID() && (!battle || battle == battlefield()) ? words : std::string();
        };
        message_.setMarkup(words);
        for (commonPromptTip* tip : standing())
            if (tip->isNews() && tip->wasSeen_) tip->leave();
    }
    findRoom();
}

void commonPromptTip::showTip(const engine::Markup& message, engine::Ref<engine::Sprite> icon, Node* target, TipOptions other) {
    message_.setMarkup(message);
    if (icon) {
        iconScale_ = other.scale.value_or(100 / std::max(1.f, icon->size().w));
        icon->setAnchor({0.5f, 0.5f});
        icon_ = &node().add(icon, 1);
    }
    if (!target) return findRoom();

    const engine::Size screen = engine::screenSize();
    arrange({0, 0, widest, screen.h});
    const engine::Size size = node().size();
    Vec2 at = target->toWorld({target->size().w / 2, target->size().h}) + Vec2(0, size.h / 2 + 8);
    if (at.y + size.h / 2 > screen.h) at.y = target->toWorld({0, 0}).y - size.h / 2 - 8;
    const Vec2 nearest = Vec2(size.w, size.h) / 2.f + toEdge;
    node().setPosition(glm::clamp(at, nearest, Vec2(screen.w, screen.h) - nearest));
    floatPast();
}
