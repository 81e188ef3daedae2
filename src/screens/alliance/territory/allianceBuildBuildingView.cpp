#include "screens/alliance/territory/allianceBuildBuildingView.h"

#include <algorithm>
#include <cmath>

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/alliance.h"
#include "base/records/scenes.h"
#include "base/records/serverTime.h"
#include "base/records/territory.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/render/render.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/territory/allianceBuildBuildingSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceBuildBuildingView)

allianceBuildBuildingView::allianceBuildBuildingView()
    : basePanel("allianceBuildBuildingView"),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_troops")),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_bTime"))) {
    constexpr float gap = 5;
    isHideCurrentSceneView = true;
    child<engine::Text>("Text_bValStr").setText(i18n("alliance_stronghold_text_106"));
    child<engine::Text>("Text_bArmyStr").setText(i18n("alliance_stronghold_text_107"));
    child<engine::Text>("Text_bTimeStr").setText(i18n("alliance_stronghold_text_021", {{"var", ""}}));
    time_.setTimeUpdateListener([this](double left) { showPoints(left); });
    time_.setTimeEndListener([this] { closePanel(); });
    list_.setSource(
        {.count = [this] { return classID_ ? int(build_.guards.size()) + 1 : 0; },
         .id = [this](int index) { return index < std::ssize(build_.guards) ? uint64_t(build_.guards[size_t(index)].id) : uint64_t(-1); },
         .measure =
             [this](int index) {
                 return engine::Size{640, allianceBuildBuildingSingle::getSingleHeight(unfoldedAt(index)) + gap};
             },
         .make = makeCell<allianceBuildBuildingSingle>,
         .fill = [this](engine::Node& cell, int index) { fillRow(cell, index); }});
}

void allianceBuildBuildingView::open(const engine::Value& record) {
    BuildingPlace place = BuildingPlace::of(record);
    const auto building = mapCtrl().getMapBuilding(place.id);
    if (!building && place.id) return refuseRecord("the player's side has no such site");
    initDispatchData({.toPoint = {place.x, place.y},
                      .dispatchType = worldMapDefine::worldMapTipButtonType_jianzao,
                      .instanceID = place.id,
                      .instanceType = gMapObjTypeDef::mapObjTypeAllianceBuild});
    initData(record.value("classID", int64_t{gAllianceBuilding::FORT}),
             building.value_or(MapBuilding{.totalPoint = 24'000, .surplusPoint = 15'000, .guardArmyCapacity = 200'000}), place);
}

void allianceBuildBuildingView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_CHANGE>(this, [this](auto& change) {
        if (change.id == build_.id) askAgain();
    });
    VeskDAddMessage<MESSAGE_SERVER_WORLD_MAP_REQUEST_OBJECT_INFO>(this, [this](auto& answer) {
        if (answer.build && answer.build->id == build_.id) refresh(*answer.build);
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_DESTROY>(this, [this](auto& gone) {
        if (gone.id == build_.id) closePanel();
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {
        if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) closePanel();
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_GOTO_FOREG_BACK_GROUD>(this, [this](auto&) { closePanel(); });
}

void allianceBuildBuildingView::initData(int64_t classID, MapBuilding data, const BuildingPlace& instanceData) {
    classID_ = classID;
    build_ = std::move(data);
    instanceData_ = instanceData;
    std::ranges::stable_sort(build_.guards, {}, [](const March& march) { return march.guardBeginTime.value_or(0); });
    showPicture();
    showProgress();
    list_.refresh();
}

// --- Its head

/// On high screens the site gets higher, as the crew is seldom large.
void allianceBuildBuildingView::fitToScreen() {
    constexpr float layoutHeight = 960, share = 0.5f, most = 200, header = 364, titleBar = 88, foot = -350, plate = -320;
    const float more = std::clamp((engine::screenSize().h - layoutHeight) * share, 0.f, most);
    engine::Node &ground = child("Image_ground"), &site = child("Node_site"), &state = child("Node_state");
    ground.setSize({ground.size().w, header - 16 + more});
    site.setPosition({VeskDFPosX(486), foot - more});
    site.setScale(1 + more / 1600);
    state.setPosition({state.position().x, plate - more});
    const float room = engine::screenSize().h - titleBar - header - more;
    list_.setPosition({list_.position().x, room});
    list_.setSize({list_.size().w, room});
}

void allianceBuildBuildingView::showPicture() {
    const std::string name = allianceDesRead::getBuildName(classID_);
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(name);
    child<engine::Text>("Text_log").setText(i18n("alliance_stronghold_text_022", {{"var", name}}));
    const bool isFlag = classID_ == gAllianceBuilding::FLAG;
    auto& picture = child<engine::Image>("Image_build");
    engine::Node& flag = child("Node_flag");
    flag.setVisible(isFlag);
    if (isFlag) {
        const auto alliance = VeskDGetCtrl<allianceMgr>().getAllianceInfo();
        allianceDesRead::getFlagWithParticle(alliance ? alliance->flag : 1, flag);
        return allianceDesRead::standOnTower(flag, picture, {0, picture.position().y}, 290);
    }
    constexpr float room = 295;
    picture.setFrame(allianceDesRead::getBuildIcon(classID_));
    picture.setScale(room / picture.size().w);
}

void allianceBuildBuildingView::showProgress() {
    const bool isRunning = build_.buildFinishTime > 0 && build_.buildSpeed > 0;
    time_.removeTime();
    time_.setString("");
    child("Text_bTimeStr").setVisible(isRunning);
    showPoints(build_.buildSpeed > 0 ? double(build_.surplusPoint) / build_.buildSpeed : -1);
    if (isRunning) time_.beginTime(double(build_.buildFinishTime - serverTime()));
    child<engine::Text>("Text_building").setText(i18n(isRunning ? "common_text_043" : "common_text_2139"));
    child<engine::Text>("Text_bArmy")
        .setText(i18n("common_text_155", {{"member", build_.guardArmyTotalNum}, {"total", build_.guardArmyCapacity}}));
}

/// With so many seconds left; a negative number: nobody builds.
void allianceBuildBuildingView::showPoints(double left) {
    const double missing = left < 0 ? double(build_.surplusPoint) : left * build_.buildSpeed;
    const auto built = std::max<int64_t>(0, int64_t(std::floor(double(build_.totalPoint) - missing)));
    child<engine::Text>("Text_bVal").setText(i18n("common_text_155", {{"member", built}, {"total", build_.totalPoint}}));
}

// --- Changes

/// Once, however many changes come; an answer that is lost is waited for no longer than this.
void allianceBuildBuildingView::askAgain() {
    constexpr int64_t patience = 5;
    if (serverTime() < askedAt_ + patience) return;
    askedAt_ = serverTime();
    instanceData_.request();
}

/// Without points to build it stands already. One whose time has passed is about to, which the countdown tells; a halted one has no time.
void allianceBuildBuildingView::refresh(const MapBuilding& building) {
    askedAt_ = 0;
    if (!building.totalPoint) return closePanel();
    if (building.buildFinishTime && building.buildFinishTime <= serverTime()) return;
    launched_.clear();
    initData(classID_, building, instanceData_);
}

// --- The crew

const March* allianceBuildBuildingView::unfoldedAt(int index) const {
    if (index >= std::ssize(build_.guards)) return nullptr;
    const March& march = build_.guards[size_t(index)];
    return launched_.contains(march.id) ? &march : nullptr;
}

void allianceBuildBuildingView::fillRow(engine::Node& cell, int index) {
    auto& row = cell.attach<allianceBuildBuildingSingle>();
    if (index == std::ssize(build_.guards)) {
        const bool isSelfIn = std::ranges::count(build_.guards, gametop::getPlayerID(), &March::uid);
        return row.initData({isSelfIn, isFull(), dispatchData_}, classID_);
    }
    const March& march = build_.guards[size_t(index)];
    row.setClickCallBack([this, index, id = march.id] {
        if (!launched_.erase(id)) launched_.insert(id);
        list_.changed(index);
    });
    row.setRecallCallBack([this] { closePanel(); });
    row.initData(march, !launched_.contains(march.id));
}
