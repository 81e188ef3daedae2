#include "ui/guide/hand.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <limits>

#include "engine/action/action.h"
#include "engine/input/heard.h"
#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"
#include "engine/scene/part.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/guide/quietPlace.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/geometry.h"

using engine::Node, engine::Rect, engine::Ref, engine::Vec2;

static Vec2 middleOf(const Rect& area) { return {area.x + area.w / 2, area.y + area.h / 2}; }
static float wayBetween(const Rect& a, const Rect& b) {  // of the corner that moves most
    return std::max(glm::distance(Vec2(a.x, a.y), Vec2(b.x, b.y)), glm::distance(Vec2(a.x + a.w, a.y + a.h), Vec2(b.x + b.w, b.y + b.h)));
}

/// With its swing; the box around it where it stands aslant.
static Rect boxOfPainted(const Node& painted) {
    const auto [w, h] = painted.size();
    return VeskDRectMerge(boxOnScreen(painted, {0, 0, w, h}), boxOnScreen(painted, {w, 0, -w, h}));
}

/// What it covers, in little squares: aslant it is half as large as the box around it.
static std::vector<Rect> coveredBy(const Node& painted) {
    constexpr float side = 11;
    std::vector<Rect> squares;
    for (float x = side / 2; x < painted.size().w; x += side)
        for (float y = side / 2; y < painted.size().h; y += side) {
            const Vec2 middle = painted.toWorld({x, y});
            squares.push_back({middle.x - side / 2, middle.y - side / 2, side, side});
        }
    return squares;
}

namespace {
/// Only one of all hands in the scene is seen: the tutorial's, else the newest that isn't hidden.
class Hand : public engine::Behaviour {
public:
    explicit Hand(Node& finger, bool isTutorial = false) : Behaviour(finger), isTutorial_(isTutorial) {
        std::ranges::copy_if(finger.children(), std::back_inserter(pictures_), &Node::visible);
        engine::setOverlaps(finger);
    }
    void pointAt(PointedAt target, const HandOptions& options) {
        target_ = std::move(target);
        untilTouch_ = options.untilTouch;
        if (options.tap) engine::onTap(painted_, [tap = options.tap](engine::Touch&) { tap(); });
        else engine::leadTouches(painted_, [this] { return at_ ? middleOf(*at_) : node().toWorld({0, 0}); });
    }

    void onEnter() override {
        all().push_back(this);
        since_ = engine::stepCount();
        follow();
        for (Hand* each : all()) each->show(each == foremost());
        engine::scheduler().every(id(), 0, [this](float) {
            follow();
            show(this == foremost());
        });
    }
    void onExit() override {
        std::erase(all(), this);
        engine::scheduler().cancelAll(id());
    }

private:
    static std::vector<Hand*>& all() {
        static auto& hands = *new std::vector<Hand*>;
        return hands;
    }
    static const Hand* foremost() {
        const Hand *newest = nullptr, *ofTutorial = nullptr;
        for (const Hand* hand : all()) {
            if (hand->isTutorial_) ofTutorial = hand;
            if (!hand->isHidden()) newest = hand;
        }
        return ofTutorial ? ofTutorial : newest;
    }
    bool isHidden() const { return (target_ && !chosenFor_) || !node().visibleInScene(); }
    void show(bool shown) {
        shown &= !isHidden();
        for (const Ref<Node>& picture : pictures_) picture->setVisible(shown);
    }

    void follow() {
        const auto lift = engine::input::lastLift();
        if (untilTouch_ && lift && lift->step > since_) return show(false), node().remove();
        if (!target_) return;
        constexpr float atRest = 0.5f, another = 100;  // by so much in a step
        const auto before = std::exchange(at_, target_());
        const float moved = before && at_ ? wayBetween(*before, *at_) : another;
        if (moved >= another) chosenFor_.reset();
        if (moved < atRest) chooseSide();
        if (chosenFor_) comeFrom(side_);
    }

    /// Once its target rests, and anew where that has gone elsewhere, but not from under his thumb. From below if it hides nothing there,
    /// else from where it hides least.
    void chooseSide() {
        constexpr float elsewhere = 40, worthIt = 200;
        constexpr Vec2 sides[] = {{0, -1}, {0.7f, 0.7f}, {1, 0}, {-0.7f, 0.7f}, {0, 1}, {-1, 0}, {0.7f, -0.7f}, {-0.7f, -0.7f}};
        if (chosenFor_ && (engine::isTouched() || wayBetween(*chosenFor_, *at_) < elsewhere)) return;
        chosenFor_ = at_;
        const InSight inSight(InSight::Hand, isTutorial_ ? lookedAt() : *node().parent());
        const bool isRow = at_->w > InSight::widest;  // beside it lies the next one: better it stands in its own
        float least = std::numeric_limits<float>::max();
        for (const Vec2 side : sides) {
            comeFrom(side);
            const Rect hand = boxOfPainted(painted_);
            const bool isInRow = isRow && areaOf(hand) - areaOf(commonPart(hand, *at_)) < 1;
            float hidden = 0;
            for (const Rect& part : coveredBy(painted_))
                hidden += inSight.hiddenBy(part) + (isInRow ? -1.f : 1.f) * areaOf(commonPart(part, *at_));
            if (hidden + worthIt < least) least = hidden, side_ = side;
        }
    }

    /// `side`: 1 is towards the screen's middle, and up. It is seen whole.
    void comeFrom(Vec2 side) {
        constexpr float tip = 8;
        const Vec2 middle = middleOf(*at_), screen(engine::screenSize().w, engine::screenSize().h);
        if (middle.x > screen.x / 2) side.x = -side.x;
        const Vec2 at = middle + side * (Vec2(at_->w, at_->h) / 2.f - tip);
        node().setRotation(-90 - VeskDGetAngleByPos({0, 0}, side));
        node().setPosition(node().parent()->toLocal(at));
        const Rect hand = boxOfPainted(painted_);
        const Vec2 low(hand.x, hand.y), seen = glm::clamp(low, Vec2(0), screen - Vec2(hand.w, hand.h));
        node().setPosition(node().parent()->toLocal(at + seen - low));
    }

    std::vector<Ref<Node>> pictures_;
    Node& painted_ = engine::part(node(), "Node_painted");  // with its swing
    bool isTutorial_, untilTouch_ = false;
    PointedAt target_;               // else it stands where it was put
    std::optional<Rect> at_;         // where that is now
    std::optional<Rect> chosenFor_;  // where that was when it chose its side
    Vec2 side_{0};
    uint64_t since_ = 0;
};
}  // namespace

Ref<Node> VeskDFingerAction(const FingerOptions& options) {
    constexpr float tapSeconds = 95 / 60.f;
    auto finger = VeskDCreatAnimation("animationFinger", !options.isStopAction);
    engine::part(*finger, "Node_effect").setVisible(!options.isHideEffect);
    engine::part(*finger, "shouzhi").setVisible(!options.isHideFinger);
    engine::create<Hand>(*finger, options.isTutorial);
    if (options.actionTimes > 0)
        finger->run(engine::sequence({engine::delay(float(options.actionTimes) * tapSeconds), engine::call([node = finger.get()] {
                                          node->stopActions();
                                          node->setVisible(false);
                                      })}));
    return finger;
}

std::optional<Rect> boxOfHand(const Node& hand) {
    const Node& painted = *hand.find("Node_painted");
    return painted.visibleInScene() ? std::optional(boxOfPainted(painted)) : std::nullopt;
}

std::optional<Rect> placeOf(const Node* node) {
    const auto* button = dynamic_cast<const engine::Button*>(node);
    const auto* text = dynamic_cast<const engine::Text*>(node);
    if (!node || !node->visibleInScene() || (button && !button->enabled())) return {};
    const Rect place = boxOnScreen(*node, text ? text->letters() : Rect{0, 0, node->size().w, node->size().h});
    bool isInSight = node->opacity() > 0 && Rect{0, 0, engine::screenSize().w, engine::screenSize().h}.contains(middleOf(place));
    for (const Node* around = node->parent(); around; around = around->parent())
        isInSight &= around->opacity() > 0 && around->admits(middleOf(place));
    return isInSight ? std::optional(place) : std::nullopt;
}

static Node& showIn(Node& layer, HandOptions& options, PointedAt target) {
    constexpr float inFront = 9000;
    options.hand->attach<Hand>().pointAt(std::move(target), options);
    return layer.add(options.hand, inFront);
}
Node& showHand(Node& layer, PointedAt target, HandOptions options) { return showIn(layer, options, std::move(target)); }
Node& showHand(Node& layer, Vec2 at, HandOptions options) {
    options.hand->setPosition(at);
    return showIn(layer, options, {});
}
