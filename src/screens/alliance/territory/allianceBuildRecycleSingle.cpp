#include "screens/alliance/territory/allianceBuildRecycleSingle.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/text/i18n.h"
#include "screens/alliance/territory/allianceBuildMainSingle.h"
#include "screens/alliance/territory/buildPlacement.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonRedPoint.h"

REGISTER_VIEW(allianceBuildRecycleSingle)

allianceBuildRecycleSingle::allianceBuildRecycleSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceBuildSingle")) {
    for (const char* ofOthers : {"Button_buildInfo", "Button_info", "Node_des", "Button_jump", "Node_ing", "Text_blood", "Button_cold"})
        child(ofOthers).setVisible(false);
    child("Sprite_flag").setPosition(allianceBuildMainSingle::besideMast);
    build_.setTitle(i18n("common_text_2132"));
    onPress(build_, [this] { onClickBuild(); });
}

void allianceBuildRecycleSingle::open(const engine::Value& record) {
    initData({record.value("bid", int64_t{gAllianceBuilding::FLAG}), record.value("count", int64_t{3})});
}

void allianceBuildRecycleSingle::initData(const RecycledBuilding& waiting) {
    waiting_ = waiting;
    build_.setBright(buildPlacement::canBuild(waiting.bid));
    child<engine::Text>("Text_name").setText(allianceDesRead::getBuildName(waiting.bid));
    allianceBuildMainSingle::showPicture(picture_, waiting.bid);
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAllianceInfo();
    const bool isFlag = waiting.bid == gAllianceBuilding::FLAG;
    flag_.setVisible(isFlag);
    if (isFlag && alliance) child<engine::Image>("Sprite_flag").setFrame(allianceDesRead::getFlagIcon(alliance->flag));
    ccs_red.updateRedPoint(waiting.count);
}

void allianceBuildRecycleSingle::onClickBuild() {
    if (buildPlacement::mayCreate(waiting_.bid, build_))
        buildPlacement::layBesideLeader(worldMapLayInstanceTypeDef::layInstanceAllianceManor, {.buildClassID = waiting_.bid});
}
