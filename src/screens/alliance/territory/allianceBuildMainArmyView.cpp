#include "screens/alliance/territory/allianceBuildMainArmyView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/alliance.h"
#include "base/records/territory.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/alliance/territory/allianceBuildMainArmySingle.h"
#include "screens/alliance/territory/allianceBuildMainInfoView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceBuildMainArmyView)

BuildingPlace BuildingPlace::of(const engine::Value& record) {
    return {record.value("x", 0), record.value("y", 0), record.value("id", int64_t{0}), record.value("kingdomId", int64_t{0})};
}
void BuildingPlace::request() const {
    if (x || y) mapCtrl().reqMapObjInfo(x, y, id, kingdomId);
}

allianceBuildMainArmyView::allianceBuildMainArmyView()
    : basePanel("allianceBuildMainArmyView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_army")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("common_text_3023"));
    onPress(child<engine::Button>("Top_Button_info"), [this] {
        const auto screen = engine::create<allianceBuildMainInfoView>();
        screen->initData(building());
        screen->show();
    });
    const auto guard = [this](int index) -> const March& { return tableRallyData_.guards[size_t(index)]; };
    list_.setSource(
        {.count = [this] { return int(tableRallyData_.guards.size()); },
         .id = [=](int index) { return uint64_t(guard(index).id); },
         .measure =
             [=, this](int index) {
                 const March& march = guard(index);
                 return engine::Size{640, allianceBuildMainArmySingle::getSingleH(launched_.contains(march.id) ? &march : nullptr)};
             },
         .make = makeCell<allianceBuildMainArmySingle>,
         .fill =
             [=, this](engine::Node& cell, int index) {
                 auto& row = cell.attach<allianceBuildMainArmySingle>();
                 row.setClickCallBack([this, id = guard(index).id] { toggle(id); });
                 row.initData(guard(index), launched_.contains(guard(index).id));
             }});
}

void allianceBuildMainArmyView::open(const engine::Value& record) {
    const BuildingPlace place = BuildingPlace::of(record);
    const auto building = mapCtrl().getMapBuilding(place.id);
    if (!building && place.id) return refuseRecord("the player's side has no such building");
    initData(building.value_or(MapBuilding()), place);
}

void allianceBuildMainArmyView::initData(const MapBuilding& record, const BuildingPlace& instanceData) {
    tableRallyData_ = record;
    instanceData_ = instanceData;
    initScrollData();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

void allianceBuildMainArmyView::onMessageListener() {
    VeskdCreateTimer(id(), [this](float) { writeDurability(building()); });  // while it burns, or is restored
    VeskDAddMessage<MESSAGE_SERVER_WORLD_MAP_REQUEST_OBJECT_INFO>(this, [this](auto& answer) {
        if (!answer.build || answer.build->id != tableRallyData_.id) return;
        tableRallyData_ = *answer.build;
        initScrollData();
    });
    // A new line that begins with one of its guards, or one that has ended here.
    VeskDAddMessage<MESSAGE_SERVER_WORLD_MAP_MOVELINE_ADD>(this, [this](auto& lines) {
        if (std::ranges::any_of(lines.data, [this](const MoveLine& line) { return isHere(line.orgQueueId); })) instanceData_.request();
    });
    VeskDAddMessage<MESSAGE_SERVER_WORLD_MAP_MOVELINE_REMOVE>(this, [this](auto& lines) {
        if (std::ranges::any_of(lines.data, [this](const MoveLine& line) { return line.to.id == instanceData_.id; }))
            instanceData_.request();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_DESTROY>(this, [this](auto& gone) {
        if (gone.id == tableRallyData_.id) closePanel();
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {
        if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) closePanel();
    });
}

AllianceBuilding allianceBuildMainArmyView::building() const {
    AllianceBuilding building{.id = tableRallyData_.id, .bid = gAllianceBuilding::FLAG};  // any is found by its id so
    VeskDGetCtrl<allianceTerritoryAPI>().update(building);
    return building;
}

bool allianceBuildMainArmyView::isHere(int64_t march) const { return std::ranges::count(tableRallyData_.guards, march, &March::id); }

void allianceBuildMainArmyView::initScrollData() {
    const std::string count =
        i18n("common_text_155", {{"member", tableRallyData_.guardArmyTotalNum}, {"total", tableRallyData_.guardArmyCapacity}});
    child<engine::Text>("Text_count").setText(i18n("common_text_1000", {{"name", i18n("common_text_598")}, {"msg", count}}));
    const AllianceBuilding now = building();
    constexpr float room = 270;
    auto& picture = child<engine::Image>("Image_build");
    picture.setFrame(allianceDesRead::getBuildIcon(now.bid));
    picture.setScale(room / picture.size().w);
    writeDurability(now);
    list_.refresh();
}

void allianceBuildMainArmyView::writeDurability(const AllianceBuilding& now) {
    child<engine::Text>("Text_durability")
        .setText(i18n("common_text_2996") + i18n("common_text_155", {{"member", now.currentHP}, {"total", now.HPMax}}));
}

void allianceBuildMainArmyView::toggle(int64_t march) {
    if (!launched_.erase(march)) launched_.insert(march);
    const auto guard = std::ranges::find(tableRallyData_.guards, march, &March::id);
    if (guard != tableRallyData_.guards.end()) list_.changed(int(guard - tableRallyData_.guards.begin()));
}
