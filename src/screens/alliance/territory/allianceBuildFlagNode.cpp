#include "screens/alliance/territory/allianceBuildFlagNode.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "screens/alliance/territory/buildPlacement.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceTerritoryCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceBuildFlagNode)

using namespace gAllianceBuilding;

namespace {
constexpr float aboveMembers = 225, lineOfFlags = 376;
float linesFor(size_t flags) { return float((flags + 1) / 2); }
/// As much as they need; without any, the notice has to be seen whole.
float roomFor(size_t owners) { return std::clamp(100 * float(owners), 300.f, 560.f); }

int64_t tilesOfFlag() {
    const auto flag = worldMapDefine::getAllianceBuildInfo(FLAG).value_or(worldMapDefine::AllianceBuildInfo{1, 1});
    const int64_t across = flag.size + 2 * flag.radioation;
    return across * across;
}
}  // namespace

float allianceBuildFlagNode::heightFor(size_t flagsAtWork, size_t owners) {
    return aboveMembers + lineOfFlags * linesFor(flagsAtWork) + roomFor(owners);
}

allianceBuildFlagNode::allianceBuildFlagNode(engine::Body body) : baseView(furnished(std::move(body), "allianceBuildFlagNode")) {
    child<engine::Text>("Text_rank").setText(i18n("common_text_2193"));
    child<engine::Text>("Text_count").setText(i18n("common_text_3004"));
    child<engine::Text>("Text_member").setText(i18n("common_text_188"));
    build_.setTitle(i18n("common_text_042"));
    onPress(build_, [this] { build(); });
    pattern_.remove();
    members_.setSource({.count = [this] { return int(owners_.size()); },
                        .measure = [this](int) { return pattern_.size(); },
                        .make = [this](int) { return pattern_.clone(); },
                        .fill = [this](engine::Node& row, int index) { fillOwner(row, index); }});
}

void allianceBuildFlagNode::open(const engine::Value&) { initData(VeskDGetCtrl<allianceTerritoryAPI>().getAllianceFlagInfo()); }

void allianceBuildFlagNode::initData(std::vector<FlagOwner> owners) {
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    const bool isOneDown = territory.checkIsRecycleBuilding(FLAG);
    build_.setVisible(!isOneDown);
    build_.setBright(buildPlacement::canBuild(FLAG));
    child<engine::Text>("Text_flagDes")
        .setText(isOneDown ? i18n("alliance_stronghold_text_084")
                           : i18n("common_text_3005", {{"build", i18n("common_text_2903")}, {"count", tilesOfFlag()}}));
    child<engine::Text>("Text_flagCur").setText(i18n("common_text_2989", {{"count", territory.getAllianceFlagCount()}}));
    owners_ = std::move(owners);
    showFlagsAtWork();
    members_.setSize({members_.size().w, roomFor(owners_.size())});
    members_.refresh(engine::ScrollView::Hold::Start);
}

void allianceBuildFlagNode::showFlagsAtWork() {
    std::vector<AllianceBuilding> flags = VeskDGetCtrl<allianceTerritoryCtrl>().getBuildingFlags();
    std::ranges::stable_sort(flags, {}, &AllianceBuilding::createTime);
    flagsAtWork_ = flags.size();
    while (flagRows_.size() < flags.size()) {
        flagRows_.push_back(engine::create<allianceBuildMainSingle>());
        atWork_.add(engine::Ref<engine::Node>(&flagRows_.back()->node())).setAnchor({0.5f, 1});
    }
    for (size_t i = 0; i < flagRows_.size(); ++i) {
        flagRows_[i]->node().setVisible(i < flags.size());
        if (i >= flags.size()) continue;
        const float column = i % 2 ? -160 : 160;
        flagRows_[i]->node().setPosition({VeskDFPosX(column, 0), -lineOfFlags * float(i / 2)});
        flagRows_[i]->initData(flags[i]);
    }
    // All hangs from the upper edge.
    const float height = heightFor(flagsAtWork_, owners_.size());
    node().setSize({node().size().w, height});
    content_.setPosition({content_.position().x, height});
    ranking_.setPosition({ranking_.position().x, atWork_.position().y - lineOfFlags * linesFor(flagsAtWork_)});
}

void allianceBuildFlagNode::fillOwner(engine::Node& row, int index) const {
    constexpr const char* medals[] = {"icon_lzjn_hqz.png", "icon_lzjn_lqz.png", "icon_lzjn_lqz2.png"};
    const FlagOwner& owner = owners_[size_t(index)];
    const bool hasMedal = index < int(std::size(medals));
    auto& medal = engine::part<engine::Image>(row, "icon_qz");
    medal.setVisible(hasMedal);
    if (hasMedal) medal.setFrame(medals[index]);
    auto& place = engine::part<engine::Text>(row, "Text_rank");
    engine::TextStyle style = engine::textStyle(hasMedal ? "name" : "cardNumber");
    style.size = place.style().size, style.align = place.style().align;
    place.setStyle(style);
    place.setText(std::to_string(index + 1));
    engine::part<engine::Text>(row, "Text_name").setText(owner.nickname);
    engine::part<engine::Text>(row, "Text_count").setText(formatnumberthousands(owner.count));
    VeskDGetHeadFromManager(engine::part<engine::Image>(row, "Sprite_head"), owner.iconID, owner.avatar);
}

void allianceBuildFlagNode::build() {
    if (!buildPlacement::isOfMyRank(FLAG)) return VeskDShowMsgTip(buildPlacement::rankNotice(FLAG));
    if (const ErrCode err = VeskDGetCtrl<allianceTerritoryAPI>().whyNotBuild(FLAG))
        return VeskDShowMsgTip(i18n(msgNotice::getTipCode(err)));
    const auto place = buildPlacement::nextPlace();
    if (!place) return VeskDShowMsgTip(i18n("common_text_3065"), std::string_view(), &build_);
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAllianceInfo();
    buildPlacement::lay(place, worldMapLayInstanceTypeDef::layInstanceAllianceManor,
                        {.buildClassID = FLAG, .leagueFlag = alliance ? std::optional(alliance->flag) : std::nullopt});
}
