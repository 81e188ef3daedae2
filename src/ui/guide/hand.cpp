#include "ui/guide/hand.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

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
#include "ui/panels/secondTap.h"

using engine::Node, engine::Rect, engine::Ref, engine::Vec2;

static Vec2 middleOf(const Rect& area) { return {area.x + area.w / 2, area.y + area.h / 2}; }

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
        over_ = options.over;
        if (options.tap) engine::onTap(painted_, [tap = options.tap](engine::Touch&) { tap(), shieldFromSecondTap(); });
        else engine::leadTouches(painted_, [this] { return middleOf(*at_); });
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
    bool isHidden() const { return (target_ && !at_) || !node().visibleInScene(); }
    void show(bool shown) {
        shown &= !isHidden();
        const auto lift = engine::input::lastLift();
        if (!shown && painted_.visible() && lift && painted_.contains(lift->at)) shieldFromSecondTap();  // from what it has covered
        for (const Ref<Node>& picture : pictures_) picture->setVisible(shown);
    }

    void follow() {
        const auto lift = engine::input::lastLift();
        if (!target_) return;
        if (untilTouch_ && lift && lift->step > since_) return show(false), node().remove();
        const auto now = target_();
        isQuiet_ &= std::exchange(at_, now) == now;
        if (now && !isQuiet_) stand();
    }

    /// From below if nothing lies there, else from where it hides least. It changes sides only if that is worth it.
    void stand() {
        constexpr float worthIt = 400, rather = 50, ofTarget = 20, weights[] = {4, 1, 1};  // by Shown::Kind
        constexpr Vec2 sides[] = {{0, -1}, {0.7f, 0.7f}, {1, 0}, {-0.7f, 0.7f}, {0, 1}, {-1, 0}, {0.7f, -0.7f}, {-0.7f, -0.7f}};
        isQuiet_ = !engine::isTouched();  // else it would leave from under his thumb
        if (isQuiet_ && at_->w > 0) {
            std::vector<Shown> shown;
            std::vector<float> hidden;
            const Node* over = over_ ? over_() : nullptr;
            collectShown(over ? *over : *node().parent(), shown);
            for (size_t i = 0; i < std::size(sides); ++i) {
                hidden.push_back(ofTarget * comeFrom(sides[i]) + float(i) * rather + (i == side_ ? 0 : worthIt));
                const Rect hand = boxOfHand(node());
                for (const auto& [area, kind] : shown)
                    if (kind == Shown::Words || !VeskDRectFullInRect(area, *at_, true))
                        hidden[i] += weights[kind] * areaOf(commonPart(hand, area));
            }
            side_ = size_t(std::ranges::min_element(hidden) - hidden.begin());
        }
        comeFrom(sides[side_]);
    }

    /// `side`: 1 is towards the screen's middle, and up. Gives how much farther it reaches in at the screen's edge, to be seen whole.
    float comeFrom(Vec2 side) {
        constexpr float tip = 8;
        const Vec2 middle = middleOf(*at_), half = Vec2(at_->w, at_->h) / 2.f, screen(engine::screenSize().w, engine::screenSize().h);
        if (middle.x > screen.x / 2) side.x = -side.x;
        const Vec2 at = half.x > 0 ? middle + side * (half - tip) : middle;
        node().setRotation(-90 - VeskDGetAngleByPos({0, 0}, side));
        node().setPosition(node().parent()->toLocal(at));
        if (half.x == 0) return 0;
        const Rect hand = boxOfHand(node());
        const Vec2 low(hand.x, hand.y), seen = glm::clamp(low, Vec2(0), screen - Vec2(hand.w, hand.h));
        node().setPosition(node().parent()->toLocal(at + seen - low));
        return glm::distance(seen, low);
    }

    std::vector<Ref<Node>> pictures_;
    Node& painted_ = engine::part(node(), "Node_painted");  // with its swing
    bool isTutorial_, untilTouch_ = false;
    PointedAt target_;
    std::function<const Node*()> over_;
    std::optional<Rect> at_;
    size_t side_ = 0;
    bool isQuiet_ = false;  // it stands where it hides least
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

Rect boxOfHand(const Node& hand) {
    const Node& painted = *hand.find("Node_painted");
    const auto [w, h] = painted.size();
    return VeskDRectMerge(boxOnScreen(painted, {0, 0, w, h}), boxOnScreen(painted, {w, 0, -w, h}));  // it may stand aslant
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

PointedAt spotOn(const Node& node, Vec2 at) {
    return [&node, at] {
        const Vec2 spot = node.toWorld(at);
        return Rect{spot.x, spot.y};
    };
}

Node& showHand(Node& layer, PointedAt target, HandOptions options) {
    constexpr float inFront = 9000;
    options.hand->attach<Hand>().pointAt(std::move(target), options);
    return layer.add(options.hand, inFront);
}
