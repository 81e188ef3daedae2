#include "screens/alliance/territory/allianceBuildInfoSingle.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameIDDef.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/ranks.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/city/cityCtrl.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/shaderSprites.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceBuildInfoSingle)

using namespace worldMapDefine;

namespace {
constexpr float sendHomeBand = 70;

/// As the dispatch screen knows it.
constexpr ItemId gatheredResources[] = {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::ALLIANCE_CRYSTAL_MINE};

int castleNeededAt(int64_t bid) {
    const auto* row = allianceBuildingltCtrl::findResource(bid);
    return row ? row->castle : 0;
}

/// Officers send home whom they outrank.
bool isCaptainOf(const March& march) {
    const int own = allianceDesRead::getOwnRank();
    return reachesRank(own, gAllianceRank::R4) && outranks(own, march.from.allianceRank.value_or(gAllianceRank::R0));
}
}  // namespace

allianceBuildInfoSingle::allianceBuildInfoSingle(engine::Body body)
    : marchRow(std::move(body), "allianceBuildInfoSingle", "Image_memberBg", "Button_repatriate") {
    onHeadTapped([this] { tapped(); }, true);
    button_.setTitle(i18n("common_text_302"));
    onPress(button_, [this] { mapCtrl().reqBackQueueById(queueId_); });
}

/// The screens of rallies tell of their room too: what counts here is the building's own.
void allianceBuildInfoSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE>(this, [this](auto&) { freeRoomChanged(); });
}

float allianceBuildInfoSingle::getSingleH(const March* unfolded) {
    return heightOf(unfolded, {.button = unfolded && isCaptainOf(*unfolded) ? sendHomeBand : 0});
}

bool allianceBuildInfoSingle::isBeingBuilt() const { return building_.getBuildingStatus() == gAllianceBuildingStatus::BUILD; }

std::optional<int64_t> allianceBuildInfoSingle::maxCount() const {
    const int64_t most = isBeingBuilt() ? building_.getMaxNumOfSoldier() : 0;
    return most ? std::optional(most - building_.getCurNumOfSoldier()) : std::nullopt;
}

// --- What it shows

void allianceBuildInfoSingle::initData(const March* march, int type, const ResourceBuilding& building, bool isLaunched) {
    building_ = building, type_ = type;
    queueId_ = march ? march->id : 0;
    member_.setVisible(march);
    portrait_.setVisible(march);
    mark_.setVisible(!march);
    notice_.setVisible(!march);
    if (march) showMember(*march);
    else showPlace();
    unfold(march && isLaunched ? march : nullptr, {.button = march && isCaptainOf(*march) ? sendHomeBand : 0});
}

void allianceBuildInfoSingle::showMember(const March& march) {
    VeskDGetHeadFromManager(portrait_, march.from.headid, march.from.avatar);
    child<engine::Text>("Text_name").setText(march.from.name);
    child<engine::Text>("Text_count").setText(i18n("common_text_297", {{"cur", kingdomMapUtil::getArmyCount(march.army)}}));
    child<engine::Text>("Text_state").setText(i18n(isBeingBuilt() ? "common_text_043" : "common_text_830"));
}

void allianceBuildInfoSingle::showPlace() {
    const bool isOnlyPlace = isBeingBuilt() && building_.getMaxNumOfQueue() == 1;
    mark_.setFrame(type_ == gAWarRallyMemberType::OPEN ? "icon_fight_add" : "icon_fight_block");
    VeskDNormalSprite(mark_);
    if (type_ == gAWarRallyMemberType::LOCK) notice_.setText(i18n(isOnlyPlace ? "common_text_2285" : "alliance_build_text_morePlaces"));
    else updateOpenShow();
}

void allianceBuildInfoSingle::updateOpenShow() {
    if (type_ != gAWarRallyMemberType::OPEN) return;
    const bool isFull = maxCount().value_or(1) <= 0;
    if (isFull) VeskDCreateGraySprite(mark_);
    else VeskDNormalSprite(mark_);
    const std::string name = allianceDesRead::getBuildName(building_.getBID());
    notice_.setText(isFull           ? i18n("common_text_2141")
                    : isBeingBuilt() ? i18n("common_text_2138", {{"build", name}})
                                     : i18n("common_text_2143"));
}

void allianceBuildInfoSingle::freeRoomChanged() {
    updateOpenShow();
    auto* panel = dispatchPanel_.get();
    if (!panel) return;
    const auto room = maxCount();
    if (room && VeskDSearchPanelFromManager(panel)) panel->updateMaxCount(std::max<int64_t>(0, *room));
    else dispatchPanel_ = nullptr;
}

// --- What the player does with it

void allianceBuildInfoSingle::tapped() {
    if (type_ == gAWarRallyMemberType::FULL) clicked_();
    if (type_ == gAWarRallyMemberType::OPEN) join();
}

void allianceBuildInfoSingle::join() {
    const int64_t bid = building_.getBID();
    const bool builds = isBeingBuilt();
    const int castleNeeded = castleNeededAt(bid);
    const auto room = maxCount();
    if (room && *room <= 0) return;
    if (const auto castle = VeskDGetCtrl<cityCtrl>().getBuildCellByIndex(cityBuildConstDef::buildIndexDef::index_Castle);
        !builds && (!castle || castle->lv < castleNeeded)) {
        if (building_.isCrystalMine()) return VeskDShowMsgTip(i18n("alliance_build_text_03"));
        return VeskDShowMsgTip(i18n("common_text_2225", {{"lv", castleNeeded}, {"build", allianceDesRead::getBuildName(bid)}}), "",
                               &node());
    }
    if (mapCtrl().hasQueue2AllianceBuild(building_.getIID())) return VeskDShowMsgTip(i18n("common_text_2223"), "", &node());
    if (!VeskDEnoughTroops()) return;

    const auto panel = engine::create<worldDispatchArmyView>();
    panel->initData({.toPoint = building_.getPos(),
                     .dispatchType = builds ? worldMapTipButtonType_jianzao : worldMapTipButtonType_caiji,
                     .instanceID = building_.getMapObjectId(),
                     .instanceType = gMapObjTypeDef::mapObjTypeSuperResource,
                     .maxCount = room,
                     .otherData = {.resourceType = gatheredResources[bid - firstAllianceResourceBid]}});
    panel->show();
    dispatchPanel_ = panel.get();
}
