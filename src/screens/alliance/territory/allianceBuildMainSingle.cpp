#include "screens/alliance/territory/allianceBuildMainSingle.h"

#include <cmath>

#include "base/calendar.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/text/colours.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/territory/allianceBuildMainInfoView.h"
#include "screens/alliance/territory/buildPlacement.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/ornaments.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceBuildMainSingle)

using namespace gAllianceBuilding;
using namespace gAllianceBuildingStatus;

namespace {
std::string pointsOf(double done, int64_t total) {
    return i18n("alliance_stronghold_text_019", {{"var", std::max<int64_t>(0, int64_t(std::floor(done)))}, {"var1", total}});
}
/// One tile before where its record says.
Tile linkOf(const AllianceBuilding& building) { return building.bid == FLAG ? Tile{building.pos.x - 1, building.pos.y - 1} : building.pos; }
}  // namespace

allianceBuildMainSingle::allianceBuildMainSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceBuildMainSingle")), countdown_(VeskDCreateTimerLabel(workTime_)) {
    onPress(jump_, [this] { buildPlacement::goTo(linkOf(record_)); });
    onPress(build_, [this] { build(); });
    onPress(cold_, [this] {
        VeskDShowMsgTip(i18n("common_text_2999") + VeskDConvertSecondToString(double(record_.remainCDTime)), std::string_view(), &cold_);
    });
    onPress(child<engine::Button>("Button_buildInfo"), [this] {
        const auto screen = engine::create<allianceBuildMainInfoView>();
        screen->initData(record_);
        screen->show();
    });
}

void allianceBuildMainSingle::showPicture(engine::Image& picture, int64_t bid, engine::Size room) {
    picture.setFrame(allianceDesRead::getBuildIcon(bid));
    picture.setScale(std::min(room.w / picture.size().w, room.h / picture.size().h));
}

void allianceBuildMainSingle::open(const engine::Value& record) {
    initData(VeskDGetCtrl<allianceTerritoryAPI>().getMainBuilding(record.value("bid", PALACE)));
}

void allianceBuildMainSingle::initData(const AllianceBuilding& record) {
    record_ = record;
    VeskDGetCtrl<allianceTerritoryAPI>().update(record_);
    for (engine::Node* part : std::initializer_list<engine::Node*>{&working_, &build_, &jump_, &cold_}) part->setVisible(false);
    countdown_.endTime();
    VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
    picture_.setColour(engine::Colour());
    child<engine::Text>("Text_name").setText(allianceDesRead::getBuildName(record_.bid));
    showPicture(picture_, record_.bid);
    flag_.setVisible(record_.bid == FLAG);
    if (record_.bid == FLAG) {
        flag_.removeChildren();
        const auto alliance = VeskDGetCtrl<allianceMgr>().getAllianceInfo();
        flag_.add(VeskDGetAllianceFlagByFid(alliance ? alliance->flag : 1)).setPosition(besideMast);
    }

    blood_.setText("");
    switch (record_.status) {
        case NONE:
            return showBuildButton("common_text_042");
        case DESTROY:
            if (!record_.remainCDTime) return showBuildButton("common_text_798");
            cold_.setVisible(true);
            return watch();
        case BUILDING:
            picture_.setColour(atWorkShade);
            if (record_.buildingData) showConstruction(*record_.buildingData);
            break;
        default:
            showDurability();
    }
    showPlace();
    if (record_.status != PERFECT) watch();
}

void allianceBuildMainSingle::showBuildButton(std::string_view title) {
    build_.setTitle(i18n(title));
    // A tap says what is missing.
    build_.setBright(buildPlacement::canBuild(record_.bid));
    build_.setVisible(true);
}

void allianceBuildMainSingle::showConstruction(const AllianceBuilding::Work& work) {
    const bool goesOn = work.buildSpeed > 0;
    working_.setVisible(true);
    workWord_.setText(i18n(goesOn ? "common_text_043" : "common_text_2139"));
    workWord_.setColour(goesOn ? colours::good : colours::missing);
    workTime_.setColour(goesOn ? colours::good : colours::missing);
    if (!goesOn) return countdown_.setString(pointsOf(double(work.totalPoint - work.surplusPoint), work.totalPoint));
    const auto showPoints = [this, work](double left) {
        blood_.setText(pointsOf(double(work.totalPoint) - left * work.buildSpeed, work.totalPoint));
    };
    const double left = double(work.buildFinishTime - serviceFunctions::systemTime());
    countdown_.setTimeUpdateListener(showPoints);
    countdown_.beginTime(left);
    showPoints(left);
}

void allianceBuildMainSingle::showPlace() {
    const Tile place = linkOf(record_);
    auto& words = child<engine::Text>("Text_jump");
    words.setText(coordinatesText(place));
    jump_.setVisible(true);
}

/// An altar has none to speak of.
void allianceBuildMainSingle::showDurability() {
    if (record_.bid == ALTAR) return;
    blood_.setText(i18n("common_text_2996") + i18n("common_text_155", {{"member", record_.currentHP}, {"total", record_.HPMax}}));
}

void allianceBuildMainSingle::watch() {
    timer_ = VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
    openTimeUp();
}

void allianceBuildMainSingle::openTimeUp() {
    AllianceBuilding now = record_;
    VeskDGetCtrl<allianceTerritoryAPI>().update(now);
    if (now.status != record_.status || (now.status == DESTROY && !now.remainCDTime)) return initData(now);
    record_ = now;
    if (now.status == BURNING || now.status == RECOVERING) showDurability();
    if (now.status != DESTROY) return;
    child<engine::Text>("Text_time").setText(VeskDConvertSecondToString(double(now.remainCDTime)));
    VeskDToCenter(child("Node_time"), 6, VeskDFIsRA());
}

void allianceBuildMainSingle::build() {
    if (!buildPlacement::mayCreate(record_.bid, build_)) return;
    const auto place = record_.bid == ALTAR ? buildPlacement::leaderPlace() : buildPlacement::nextPlace();
    if (!place && record_.bid != ALTAR) return VeskDShowMsgTip(i18n("common_text_2173"), std::string_view(), &build_);
    buildPlacement::lay(place, worldMapLayInstanceTypeDef::layInstanceAllianceManor, {.buildClassID = record_.bid});
}
