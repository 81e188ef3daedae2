#include "screens/alliance/territory/allianceBuildListSingle.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/territory/allianceBuild.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(allianceBuildListSingle)

namespace lists = gAllianceBuildUIListType;
using namespace gAllianceBuildingStatus;

namespace {
constexpr float headHeight = 76, descriptionHeight = 100;

struct SectionCount {
    int64_t count = 0;
    std::optional<int64_t> most;
};

SectionCount countIn(int buildClass) {
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    SectionCount found;
    switch (buildClass) {
        case lists::MAIN_BUILD: {
            const auto buildings = territory.getAllianceMainBuildingInfo();
            found.count = std::ranges::count_if(buildings, [](auto& each) { return each.status != NONE && each.status != DESTROY; });
            found.most = std::ssize(buildings);
            break;
        }
        case lists::RESOURCE:
            found.count = std::ranges::count_if(VeskDGetCtrl<allianceBuild>().getBuildingList(), [](const ResourceBuilding& each) {
                const int status = each.getBuildingStatus();
                return status == BUILD || status == COMPLETE;
            });
            found.most = 1;
            break;
        case lists::FLAG:
            return {territory.getAllianceFlagCount(), territory.getCurrentFlagLimit()};
        case lists::STATE:
            return {territory.getWellDestroyBuildingNum()};
        case lists::RECYCLE:
            for (const RecycledBuilding& waiting : territory.getRecycleBuildings()) found.count += waiting.count;
    }
    return found;
}
}  // namespace

float allianceBuildListSingle::heightOf(int buildClass, bool isLaunched) {
    return headHeight + (buildClass == lists::RECYCLE && isLaunched ? descriptionHeight : 0);
}

allianceBuildListSingle::allianceBuildListSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceBuildListSingle")) {
    child<engine::Text>("Text_des").setText(i18n("alliance_stronghold_text_080"));
}

void allianceBuildListSingle::open(const engine::Value& record) { initData(record.value("buildClass", lists::MAIN_BUILD), false); }

void allianceBuildListSingle::initData(int buildClass, bool isLaunched) {
    const float height = heightOf(buildClass, isLaunched);
    node().setSize({node().size().w, height});
    head_.setPosition({head_.position().x, height - headHeight});
    description_.setVisible(height > headHeight);
    child<engine::Text>("Text_build").setText(allianceDesRead::getBuildClassName(buildClass));
    showFoldArrow(child("Sprite_arr"), isLaunched);
    updateBuildCount(buildClass);
}

void allianceBuildListSingle::updateBuildCount(int buildClass) {
    const auto [count, most] = countIn(buildClass);
    count_.setText(most ? i18n("common_text_155", {{"member", count}, {"total", *most}}) : formatnumberthousands(count));
    count_.setColour(buildClass == lists::STATE && count > 0 ? colours::missing : colours::value);
}

void allianceBuildListSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(head_, std::move(tapped)); }
