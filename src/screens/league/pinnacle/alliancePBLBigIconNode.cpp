#include "screens/league/pinnacle/alliancePBLBigIconNode.h"

#include "engine/widget/widgets.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/viewClass.h"

REGISTER_VIEW(alliancePBLBigIconNode)

alliancePBLBigIconNode::alliancePBLBigIconNode(engine::Body body) : baseView(furnished(std::move(body), "alliancePBLBigIconNode")) {
    initData();
}

void alliancePBLBigIconNode::initData() {
    constexpr int lastPicture = 10;
    const int season = std::clamp(VeskDGetCtrl<pyramidWarCtrl>().peakSeasonNo(), 1, lastPicture);
    child<engine::Sprite>("Sprite_num").setFrame("jztdfs.s" + std::to_string(season) + ".png");
}
