#include "screens/items/treasures/treasureMapView.h"

#include <numbers>

#include "base/records/items.h"
#include "base/text/colours.h"
#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/items/backpackCtrl.h"
#include "state/items/treasures/treasureMapCtrl.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(treasureMapView)

static constexpr int singleReq = 10;  // maps that are asked for at a time
static constexpr int starCount = 5;

treasureMapView::treasureMapView()
    : touchBaseView("treasureMapView"),
      remaining_(VeskDCreateTimerLabel(child<engine::Text>("Text_remainTime"))),
      pause_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    setBackGround(127.5f);
    child<engine::Text>("Text_remain").setText(i18n("common_text_1663"));
    child<engine::Text>("Text_boxPos").setText(i18n("tresure_text_01"));
    go_.setTitle(i18n("common_text_477"));
    move_.setTitle(i18n("common_text_1644"));
    for (engine::Button* button : {&go_, &move_}) setUsable(*button, false);  // until a map is there
    pauseRow_.setVisible(false);

    go_.onClick([this] { gotoTreasure(); });
    move_.onClick([this] { VeskDGetCtrl<treasureMapCtrl>().sendRefresh(page_); });
    child<engine::Button>("Button_left").onClick([this] { turn(-1); });
    child<engine::Button>("Button_right").onClick([this] { turn(1); });
    child<engine::Button>("Button_help").onClick([] {
        VeskDPlaySound();
        VeskDShowFixWindow(i18n("common_text_1173"), {i18n("common_text_1643")});
    });
}

void treasureMapView::open(const engine::Value& record) { setItemCount(record.value("id", ItemId{810301})); }

void treasureMapView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_TREASUREMAP_INFO_BACK, MESSAGE_ITEM_TREASUREMAP_REFRESH_BACK>(this, [this](auto&) { draw(); });
    VeskDAddMessage<MESSAGE_ITEM_TREASUREMAP_DELETE_BACK>(this, [this](auto&) { begin(); });
    VeskDAddMessage<MESSAGE_ITEM_LIMITITEM_TIMEOUT_BACK>(this, [this](auto&) {
        if (VeskDGetCtrl<backpackCtrl>().getItemCount(itemID_) >= count_) return;
        VeskDShowMsgTip(i18n("treasuremap_text_faded"));
        begin();
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) {  // a new one is the last
        const int count = int(VeskDGetCtrl<backpackCtrl>().getItemCount(itemID_));
        if (count <= count_) return;
        count_ = count;
        draw();
    });
}

void treasureMapView::setItemCount(ItemId itemID) {
    itemID_ = itemID;
    begin();
}

/// Also when a map has gone: its page is another's now.
void treasureMapView::begin() {
    count_ = int(VeskDGetCtrl<backpackCtrl>().getItemCount(itemID_));
    if (!count_) return closePanel();
    page_ = 1;
    asked_.clear();
    placed_.clear();
    askFor(1, std::min(count_, singleReq));
    VeskDShowLoading(&node());
}

void treasureMapView::askFor(int first, int last) {
    for (int page = first; page <= last; ++page) asked_.insert(page);
    VeskDGetCtrl<treasureMapCtrl>().sendTreasureMapByRange(first, last);
}

/// What never came is asked for again: the map, or its place.
void treasureMapView::turn(int step) {
    VeskDPlaySound();
    page_ = (page_ - 1 + step + count_) % count_ + 1;
    const bool isLost = !VeskDGetCtrl<treasureMapCtrl>().getTreasureMapDataByIndex(page_);
    if (isLost && asked_.contains(page_)) askFor(page_, page_);
    placed_.erase(page_);
    if (!asked_.contains(page_))
        step < 0 ? askFor(std::max(1, page_ - singleReq), page_) : askFor(page_, std::min(page_ + singleReq - 1, count_));
    draw();
}

// --- What a page shows

void treasureMapView::draw() {
    VeskDCloseLoading(&node());
    const auto map = VeskDGetCtrl<treasureMapCtrl>().getTreasureMapDataByIndex(page_);
    if (!map) return;
    const bool hasPlace = map->x != treasureMapCtrl::noPlace && map->y != treasureMapCtrl::noPlace;
    if (!hasPlace && placed_.insert(page_).second) VeskDGetCtrl<treasureMapCtrl>().sendRefresh(page_);

    child<engine::Text>("Text_title").setText(i18n("tresure_text_02", {{"lv", map->quality}}));
    for (int i = 1; i <= starCount; ++i)
        child<engine::Image>("icon_star" + std::to_string(i)).setFrame(i <= map->quality ? "icon_star1_01.png" : "icon_star1_02.png");
    remaining_.beginTime(double(map->disappearLeftTime));
    VeskDToCenter(child("Node_rTime"), 10, VeskDFIsRA());
    child<engine::Text>("Text_pos").setText(hasPlace ? coordinatesText({map->x, map->y}) : "");
    child("Node_boxPos").setVisible(hasPlace);
    VeskDToCenter(child("Node_boxPos"), 10, VeskDFIsRA());

    const bool canMove = hasPlace && !map->isMarch && map->isEndCD;
    setUsable(go_, !map->isMarch && hasPlace);
    setUsable(move_, canMove);
    engine::TextStyle title = move_.title().style();
    title.colour = canMove ? engine::Colour{255, 255, 255} : engine::Colour{120, 120, 120};
    title.outlineColour = canMove ? colours::ink : engine::Colour{240, 244, 255};  // ink would swallow the grey
    move_.title().setStyle(title);
    pauseRow_.setVisible(!map->isMarch && !map->isEndCD);
    if (pauseRow_.visible()) {
        pause_.beginTime(double(map->refreshLeftTime));
        VeskDToCenter(pauseRow_, 10, VeskDFIsRA());
    }
    child<engine::Text>("Text_tip").setText(i18n(map->isMarch ? "common_text_1645" : "common_text_1646"));
    child<engine::Text>("Text_page").setText(std::to_string(page_) + "/" + std::to_string(count_));
    showSketch(map->treasureMapType);
}

/// The treasure lies in its direction, in one of eight parts of a circle, and the city opposite.
void treasureMapView::showSketch(int treasureMapType) {
    constexpr float radius = 150, eighth = std::numbers::pi_v<float> / 4;
    const float angle = (float(treasureMapType) - 0.5f) * eighth;
    const bool isAbove = treasureMapType <= 4, isRight = std::cos(angle) > 0;
    child("icon_teasure").setPosition({radius * std::cos(angle), (isAbove ? 60.f : 30.f) + radius * std::sin(angle)});
    child("sprite_myCity").setPosition({isRight ? -150.f : 150.f, isAbove ? -100.f : 200.f});
}

void treasureMapView::gotoTreasure() {
    VeskDPlaySound();
    const auto map = VeskDGetCtrl<treasureMapCtrl>().getTreasureMapDataByIndex(page_);
    if (!map || !VeskDGotoPlaceAtHome({map->x, map->y})) return;
    VeskDDelayCallOnce(
        engine::ownerKey("treasureMap"), "leave",  // the way from the city to the map closes this panel
        [] {
            VeskDRemoveAllPanelFromManager();
            mildGuideManager::starToOccupy();
        },
        1);
}
