#include "screens/alliance/territory/allianceBuildSingle.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/text/colours.h"
#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/alliance/territory/allianceBuildConditionView.h"
#include "screens/alliance/territory/allianceBuildMainSingle.h"
#include "screens/alliance/territory/buildPlacement.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceBuildSingle)

using namespace gAllianceBuildingStatus;

namespace {
void layResource(const ResourceBuilding& building) {
    buildPlacement::layBesideLeader(worldMapLayInstanceTypeDef::layInstanceAllianceResource,
                                    {.allianceResourceBid = building.getBID(), .allianceResourceIiD = building.getIID()});
}
}  // namespace

allianceBuildSingle::allianceBuildSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceBuildSingle")), countdown_(VeskDCreateTimerLabel(workTime_)) {
    build_.setTitle(i18n("common_text_2132"));
    for (const char* ofMainBuildings : {"Button_buildInfo", "Button_cold"}) child(ofMainBuildings).setVisible(false);
    onPress(jump_, [this] { buildPlacement::goTo(building_.getPos()); });
    onPress(build_, [this] { build(); });
    onPress(info_, [this] { explain(); });
}

void allianceBuildSingle::open(const engine::Value& record) { initData(ResourceBuilding(record.value("bid", firstAllianceResourceBid))); }

void allianceBuildSingle::initData(const ResourceBuilding& building) {
    building_ = building;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&blood_, &jump_, &build_, &description_, &info_, &working_})
        part->setVisible(false);
    engine::dropTouchHandlers(node());
    countdown_.endTime();
    workTime_.setText("");
    words_.setColour(colours::cream);
    allianceBuildMainSingle::showPicture(picture_, building.getBID());
    child<engine::Text>("Text_name").setText(allianceDesRead::getBuildName(building.getBID()));
    const int status = building.getBuildingStatus();
    const bool stands = status == FREE || status == COMPLETE;
    picture_.setColour(stands ? engine::Colour() : allianceBuildMainSingle::atWorkShade);
    switch (status) {
        case LOCK:
            return showClosed("common_text_699");
        case UNSET:
            return showClosed("common_text_2150");
        case FREE:
            build_.setBright(buildPlacement::canBuild(building.getBID()));
            return build_.setVisible(true);
        case BUILD:
        case BUILDING:
            return showConstruction();
        case COMPLETE:
            return showYield();
    }
}

void allianceBuildSingle::showClosed(std::string_view why) {
    words_.setText(i18n(why));
    description_.setVisible(true);
    info_.setVisible(true);
    onRowTap(node(), [this] { explain(); });
}

void allianceBuildSingle::showPlace() {
    const Tile place = building_.getPos();
    auto& words = child<engine::Text>("Text_jump");
    words.setText(coordinatesText(place));
    jump_.setVisible(true);
    working_.setVisible(true);
}

void allianceBuildSingle::showConstruction() {
    showPlace();
    const auto [reached, needed] = building_.getBuildValueInfo();
    const std::string points = i18n("common_text_155", {{"member", reached}, {"total", needed}});
    words_.setText(i18n("common_text_2140", {{"point", points}}));
    words_.setColour(colours::value);
    description_.setVisible(true);
    const bool goesOn = building_.getBuildSpeed() > 0;
    workWord_.setText(i18n(goesOn ? "common_text_043" : "common_text_2139"));
    for (engine::Text* text : {&workWord_, &workTime_}) text->setColour(goesOn ? colours::good : colours::missing);
    if (goesOn) countdown_.beginTime(double(building_.getBuildRemainTime()));
}

void allianceBuildSingle::showYield() {
    showPlace();
    workWord_.setText(i18n("rides_text_09"));
    for (engine::Text* text : {&workWord_, &workTime_}) text->setColour(colours::good);
    countdown_.beginTime(double(building_.getRemainLifeTime()));
    const Tile place = building_.getPos();
    const bool gathers = mapCtrl().getSuperResCollInfo(building_.getIID(), place.x, place.y).num != 0;
    blood_.setText(i18n(gathers ? "common_text_830" : "common_text_2224"));
    blood_.setVisible(true);
}

void allianceBuildSingle::build() {
    if (!buildPlacement::mayCreate(building_.getBID(), build_)) return;
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    if (!alliance || alliance->bonus < building_.getNeedBonus()) return buildPlacement::tellOfMissingPoints();
    if (!building_.isCrystalMine()) return layResource(building_);
    VeskDShowMsgBox(i18n("alliance_build_text_02"), i18n("common_text_204"), i18n("common_text_185"),
                    [building = building_](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) layResource(building);
                    });
}

void allianceBuildSingle::explain() {
    if (building_.getBuildingStatus() != LOCK) return VeskDShowMsgTip(i18n("common_text_2181"), std::string_view(), &info_);
    const auto conditions = engine::create<allianceBuildConditionView>();
    conditions->initData(building_);
    conditions->show();
}
