#include <glm/common.hpp>

#include "base/constants/buildDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/cityEdge.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/bounded.h"
#include "screens/city/cityParts.h"
#include "screens/city/citySites.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/cityBuildTopTip.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "ui/guide/hand.h"
#include "ui/panels/dialogs.h"
#include "ui/timers.h"

using engine::Vec2;

/// Moves the city under the screen when somebody asks for it, and back again.
class cityCamera : public baseView {
public:
    explicit cityCamera(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override;

private:
    struct Place {
        Vec2 centre;
        float scale;
    };
    struct Wish {
        Vec2 target;
        float scale;
        std::optional<float> x, y;
        float yShare, height;  // of the screen
        bool passesEdge = false;
    };
    void fitToScreen() override;
    void fulfil(float seconds);
    void offset(const MESSAGE_MAINCITYVIEW_OFFSET_BUILD& wish);
    void pointAt(int64_t bid, std::optional<int64_t> iid, bool isLockArea);
    void frame(Vec2 point, Vec2 onScreen, float scale, float seconds);
    void moveTo(const Place& place, float seconds);
    void passEdge();
    void returnToEdge();
    void nameSite(engine::Node& hand, int64_t bid, int64_t site);
    std::optional<Vec2> boardOf(int64_t areaid) const;
    Vec2 middleOfScreen() const { return {city_.node().size().w / 2, city_.node().size().h / 2}; }

    mainCityView& city_;
    std::optional<Place> before_;  // where the camera was before a panel moved it
    std::optional<Wish> wish_;     // of that panel
    Vec2 missed_{0};               // on the screen: what the ground's edge took from the last move
    float leastScale_ = city_.minScale;
};
REGISTER_CITY_PART(cityCamera)

constexpr float moveSeconds = 0.35f, nearScale = 1.15f;
constexpr int passEdgeTag = 1;

static std::optional<Vec2> middleOfArea(int64_t areaid) {
    const auto* area = cityltCtrl::getOpenGoundInfo(areaid);
    Vec2 sum(0);
    int count = 0;
    if (area)
        for (const int64_t index : area->sites)
            if (const CitySite* site = citySites::find(index)) sum += site->at, ++count;
    return count ? std::optional(sum / float(count)) : std::nullopt;
}

/// No site is free for that building: says so, and gives the next land that could be opened for it.
static std::optional<int64_t> findRoomFor(int64_t bid) {
    const auto* building = cityltCtrl::building(bid);
    if (!building || !building->isbuild) return {};
    if (building->btype == BUILD_TYPE::OUTER)
        for (const auto& area : cityltCtrl::areas())
            if (!VeskDGetCtrl<cityCtrl>().isAreaOpen(area.areaid)) {
                VeskDShowMsgTip(i18n("city_text_openLand"));
                return area.areaid;
            }
    VeskDShowMsgTip(i18n("city_text_noPlot"));
    return {};
}

void cityCamera::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_OFFSET_BUILD>(this, [this](auto& wish) { offset(wish); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_PASS_EDGE>(this, [this](auto&) { passEdge(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND>(this, [this](auto& wish) { pointAt(wish.bid, wish.iid, wish.isLockArea); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_GO_TO_BUILD>(this, [this](auto& wish) {
        VeskDDelayCallOnce(
            id(), "go",
            [this, wish] {
                const auto index = city_.getBuildIndexByBid(wish.buildID);
                if (wish.isShowHand || !index) pointAt(wish.buildID, {}, false);
                else frame(city_.footOf(*index), middleOfScreen(), nearScale, moveSeconds);
                if (index && wish.isSelected)
                    VeskDCreateDelayTimer(
                        id(),
                        [this, index] {
                            if (engine::Node* hand = city_.getBufferNodeByName(mainCityView::buildTopTipHandNodeName)) hand->remove();
                            city_.openRing(*index);
                        },
                        moveSeconds);
            },
            std::max(0.001f, wish.delay));
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO>(this, [this](auto& wish) {
        frame(wish.targetPos, middleOfScreen(), wish.zoomScale.value_or(city_.viewScrollView->zoom()), wish.delay);
    });
}

/// Brings a point of the ground to a point of the screen. A panel may ask for a look from further away than fingers reach.
void cityCamera::frame(Vec2 point, Vec2 onScreen, float scale, float seconds) {
    const Vec2 ground{mainCityDefine::groundWidth, mainCityDefine::groundHeight}, fills = middleOfScreen() * 2.f / ground;
    scale = engine::bounded(scale, std::max(fills.x, fills.y), city_.maxScale);
    if (const float least = std::min(scale, city_.minScale); least != leastScale_)
        city_.viewScrollView->setZoomRange(leastScale_ = least, city_.maxScale);
    const Vec2 centre = point + (middleOfScreen() - onScreen) / scale, reach = middleOfScreen() / scale;
    missed_ = (glm::clamp(centre, reach, ground - reach) - centre) * scale;
    moveTo({centre, scale}, seconds);
}

/// Away from under a ring, which closes.
void cityCamera::moveTo(const Place& place, float seconds) {
    city_.hideTip();
    city_.viewScrollView->lookAt(place.centre, place.scale, seconds);
}

void cityCamera::passEdge() {
    if (wish_) wish_->passesEdge = true;
    engine::Node& view = *city_.viewScrollView;
    view.run(engine::moveBy(moveSeconds, missed_), passEdgeTag);
}

/// At once: the panel that hid what lies beyond the ground is going.
void cityCamera::returnToEdge() {
    engine::Node& view = *city_.viewScrollView;
    view.stop(passEdgeTag);
    view.setPosition(view.anchor() * middleOfScreen() * 2.f);
    missed_ = {0, 0};
}

void cityCamera::offset(const MESSAGE_MAINCITYVIEW_OFFSET_BUILD& wish) {
    returnToEdge();
    engine::ScrollView& view = *city_.viewScrollView;
    wish_.reset();
    if (wish.offsetType == MAINCITYVIEW_OFFSET_TYPE_RECOVER) {
        if (const auto back = std::exchange(before_, std::nullopt)) moveTo(*back, wish.noOffsetDuration ? 0 : moveSeconds);
        return;
    }
    std::optional<Vec2> target;
    if (wish.offsetType == MAINCITYVIEW_OFFSET_TYPE_LOCK_AREA) target = boardOf(wish.areaid);
    else if (const auto index = wish.buildIndex            ? wish.buildIndex
                                : city_.currentSelectBuild ? std::optional(city_.currentSelectBuild->getBuildIndex())
                                                           : std::nullopt)
        if (citySites::find(*index)) target = city_.footOf(*index) + Vec2(0, 40);
    if (!target) return;
    if (!before_ && !wish.skip) before_ = Place{view.centre(), view.zoom()};
    if (wish.skip) before_.reset();
    const float height = city_.node().size().h;
    const auto y = wish.yOffset || !wish.skip ? wish.yOffset : height / 2;  // no panel covers what he comes back to
    wish_ = Wish{*target, wish.scale.value_or(nearScale), wish.xOffset, y, wish.yShare, wish.onLowest ? engine::lowestScreen : height};
    fulfil(wish.noOffsetDuration || wish.noScaleDuration ? 0 : moveSeconds);
    if (wish.skip) wish_.reset();
}

void cityCamera::fulfil(float seconds) {
    const auto [w, h] = city_.node().size();
    const float y = wish_->y ? *wish_->y + (h - wish_->height) * wish_->yShare : h * 0.78f;  // above an open panel
    frame(wish_->target, {wish_->x.value_or(w / 2), y}, wish_->scale, seconds);
}

/// What a panel has brought above it stays there, and a ring and what a hand points at in sight.
void cityCamera::fitToScreen() {
    const engine::Node* hand = city_.getBufferNodeByName(mainCityView::buildTopTipHandNodeName);
    if (!wish_ && hand) return frame(hand->position(), middleOfScreen(), nearScale, 0);
    if (!wish_) return city_.showWholeRing();
    returnToEdge();
    fulfil(0);
    if (wish_->passesEdge) passEdge();
}

/// To a building, else to a free site or to closed land for one, with a hand that goes at the next touch. Panels close right after asking
/// for it: where the camera was before them no longer counts.
void cityCamera::pointAt(int64_t bid, std::optional<int64_t> iid, bool isLockArea) {
    returnToEdge();
    before_.reset();
    wish_.reset();
    std::optional<Vec2> target;
    std::optional<int64_t> building, site;
    if (isLockArea) target = boardOf(iid.value_or(0));
    else if ((building = city_.getBuildIndexByBid(bid, iid))) target = city_.footOf(*building) + Vec2(0, 20);
    else if ((site = buildLogic::freeSite(bid))) target = city_.footOf(*site);
    else if (const auto area = findRoomFor(bid)) target = boardOf(*area);
    if (!target) return;
    frame(*target, middleOfScreen(), nearScale, moveSeconds);
    if (engine::Node* before = city_.getBufferNodeByName(mainCityView::buildTopTipHandNodeName)) before->remove();
    HandOptions options;
    const int64_t index = building.value_or(site.value_or(0));
    if (index) options.tap = [this, index] { city_.tapped(index); };  // another one or its bubble may stand before it
    engine::Node& hand = showHand(*city_.marks, *target, options);
    hand.name = mainCityView::buildTopTipHandNodeName;
    hand.tag = index;
    if (site) nameSite(hand, bid, *site);
}

/// Closed land is tapped at its board.
std::optional<Vec2> cityCamera::boardOf(int64_t areaid) const {
    const engine::Node* area = city_.buildings->find("lockArea_" + std::to_string(areaid), true);
    const engine::Node* board = area ? area->find("Btn_Area_Lock") : nullptr;
    if (!board) return middleOfArea(areaid);
    return city_.containerView->toLocal(board->toWorld({board->size().w / 2, board->size().h / 2}));
}

/// What is to be built there. It goes with the hand.
void cityCamera::nameSite(engine::Node& hand, int64_t bid, int64_t site) {
    const auto tip = engine::create<cityBuildTopTip>();
    tip->setTipText(buildDescribeRead::getName(bid));
    tip->button.onClick([this, site] { city_.tapped(site); });
    hand.add(tip).node().setPosition({0, 62});
}
