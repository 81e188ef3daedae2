#include "screens/alliance/territory/allianceBuildView.h"

#include "base/constants/allianceMenuDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/AllianceBuildingGuideView.h"
#include "screens/alliance/alliancePrices.h"
#include "screens/alliance/menuFeature.h"
#include "screens/alliance/territory/allianceBuildFlagNode.h"
#include "screens/alliance/territory/allianceBuildListSingle.h"
#include "screens/alliance/territory/allianceBuildMainSingle.h"
#include "screens/alliance/territory/allianceBuildRecycleSingle.h"
#include "screens/alliance/territory/allianceBuildSingle.h"
#include "screens/alliance/territory/allianceBuildStateNode.h"
#include "screens/alliance/territory/buildPlacement.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceTerritoryCtrl.h"
#include "state/alliance/territory/allianceBuild.h"
#include "state/alliance/territory/allianceGuideCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "ui/follow.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceBuildView)

namespace lists = gAllianceBuildUIListType;

static constexpr Setting<engine::Value> allianceGuideCtrl_isEnterFirsr{"Game:allianceGuideCtrl:isEnterFirsr~table", engine::Scope::Player};

namespace {
constexpr size_t cellsInLine = 2;
constexpr int headKind = 0;  // of a line; else its section's

/// The section that was unfolded last, for as long as the client runs.
std::optional<int>& unfolded() {
    static std::optional<int> buildClass;
    return buildClass;
}

std::vector<int> sections() {
    std::vector<int> all{lists::MAIN_BUILD, lists::RESOURCE, lists::FLAG, lists::STATE};
    if (VeskDGetCtrl<allianceTerritoryAPI>().checkHasRecycleBuilding()) all.insert(all.begin(), lists::RECYCLE);
    return all;
}

/// Two cells in a line, the first where reading starts.
template <class Cell, class Records>
void fillLine(engine::Node& line, const Records& records, size_t first) {
    constexpr float columnX[cellsInLine] = {480, 160};
    line.setSize({640, allianceBuildMainSingle::size.h});
    for (size_t column = 0; column < cellsInLine; ++column) {
        if (column >= line.children().size()) line.add(makeCell<Cell>()).setAnchor({0.5f, 0});
        engine::Node& cell = *line.children()[column];
        cell.setVisible(first + column < records.size());
        cell.setPosition({VeskDFPosX(columnX[column]), 0});
        if (cell.visible()) cell.template attach<Cell>().initData(records[first + column]);
    }
}

size_t cellsIn(int buildClass) {
    switch (buildClass) {
        case lists::MAIN_BUILD:
            return VeskDGetCtrl<allianceTerritoryAPI>().getAllianceMainBuildingInfo().size();
        case lists::RESOURCE:
            return VeskDGetCtrl<allianceBuild>().getBuildingList().size();
        case lists::RECYCLE:
            return VeskDGetCtrl<allianceTerritoryAPI>().getRecycleBuildings().size();
        default:
            return 1;  // one block
    }
}

/// Which steps of the guide the player has seen.
struct GuideRecord {
    bool isFirst = false, ishasFirst = false, isnotFirst = false, isGet = false;

    static GuideRecord read() {
        const engine::Value saved = VeskDConfigGet(allianceGuideCtrl_isEnterFirsr).value_or(engine::Value());
        return {saved.value("isFirst", false), saved.value("ishasFirst", false), saved.value("isnotFirst", false),
                saved.value("isGet", false)};
    }
    void write() const {
        VeskDConfigSet(allianceGuideCtrl_isEnterFirsr,
                       {{"isFirst", isFirst}, {"ishasFirst", ishasFirst}, {"isnotFirst", isnotFirst}, {"isGet", isGet}});
    }
};

bool hasPalace() { return VeskDGetCtrl<allianceTerritoryAPI>().checkHasMainBuilding(gAllianceBuilding::PALACE); }

const AllianceMenuFeature landEntry(ALLIANCE_MAIN_MENU_TYPE::BUILD,
                                    {.count = [] { return VeskDGetCtrl<allianceTerritoryAPI>().getWellDestroyBuildingNum(); },
                                     .hasGuideMail =
                                         [] {
                                             const int status = VeskDGetCtrl<allianceGuideCtrl>().getGuideStauts();
                                             return status == allianceGuideCtrl::stepIsOpen || status == allianceGuideCtrl::rewardWaits;
                                         }});
/// The beast lives at the altar.
const AllianceMenuFeature beastEntry(ALLIANCE_MAIN_MENU_TYPE::PET, {.isOpen = [] {
                                         return VeskDGetCtrl<allianceTerritoryAPI>().checkHasMainBuilding(gAllianceBuilding::ALTAR);
                                     }});
}  // namespace

allianceBuildView::allianceBuildView() : basePanel("allianceBuildView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("CCS_commonFramTitle_title").setTitle(i18n("alliance_stronghold_text_001"));
    child<engine::Text>("Text_tip").setText(i18n("alliance_stronghold_text_006"));
    VeskDToCenter(child("Node_tip"), 10, VeskDFIsRA());
    onPress(child<engine::Button>("Button_tip"),
            [] { VeskDShowHelpMsgTip(i18n("alliance_stronghold_text_007"), {.align = VeskDFLabelR()}); });
    claim_.setTitle(i18n("common_text_1146"));
    onPress(claim_, [] { VeskDGetCtrl<allianceBuild>().reqGetAllianceResMineProfit(); });
    onPress(mail_, [this] {
        if (VeskDGetCtrl<allianceGuideCtrl>().getGuideStauts() != allianceGuideCtrl::none) openGuide(hasPalace() ? 2 : 1);
    });
    list_.setSource({.count = [this] { return int(lines_.size()); },
                     .kind = [this](int index) { return lines_[size_t(index)].first ? lines_[size_t(index)].buildClass : headKind; },
                     .measure = [this](int index) { return measure(lines_[size_t(index)]); },
                     .make = [this](int kind) { return make(kind); },
                     .fill = [this](engine::Node& cell, int index) { fill(cell, lines_[size_t(index)]); }});

    if (VeskDGetCtrl<allianceTerritoryAPI>().checkHasRecycleBuilding()) unfolded() = lists::RECYCLE;
    VeskDGetCtrl<allianceBuild>().reqAllianceResMineProfit();
    initRes();
}

void allianceBuildView::open(const engine::Value& record) {
    const auto x = record["x"].whole(), y = record["y"].whole(), buildClass = record["buildClass"].whole();
    if (x || buildClass)
        setBuildPos(x && y ? std::optional(Tile{int(*x), int(*y)}) : std::nullopt,
                    buildClass ? std::optional(int(*buildClass)) : std::nullopt);
    if (lines_.empty()) updateData();
}

void allianceBuildView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_GUIDE_UPDATE>(this, [this](auto&) { initMailBtn(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_RES_MINE_PROFIT_BACK, MESSAGE_ALLIANCE_GET_RES_MINE_PROFIT_BACK>(this, [this](auto&) { initRes(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_CHANGE>(this, [this](auto&) {
        updateData();
        initRes();
    });
    VeskDFollow(
        id(), [] { return VeskDGetCtrl<allianceBuild>().getResTotal(); }, [this] { initRes(); });
}

/// In a war elsewhere the alliance's land is out of reach.
void allianceBuildView::endShow() {
    if (allianceDesRead::isPlayerMigrated()) node().remove();
    initMailBtn();
}

void allianceBuildView::onExitPanel() { buildPlacement::getParam() = {}; }

void allianceBuildView::setBuildPos(std::optional<Tile> pos, std::optional<int> buildClass) {
    if (buildClass) {
        unfolded() = buildClass;
        updateData();
    }
    buildPlacement::getParam().buildMovePos = pos;
}

// --- Sections

void allianceBuildView::updateData() {
    lines_.clear();
    for (const int buildClass : sections()) {
        lines_.push_back({buildClass});
        if (unfolded() != buildClass) continue;
        for (size_t first = 0; first < cellsIn(buildClass); first += cellsInLine) lines_.push_back({buildClass, first});
    }
    list_.refresh(engine::ScrollView::Hold::Offset);
}

/// The head of what was unfolded stays in sight.
void allianceBuildView::unfold(int buildClass, bool isLaunched) {
    mildGuideManager::clean();
    unfolded() = isLaunched ? std::optional(buildClass) : std::nullopt;
    updateData();
    const auto head = std::ranges::find_if(lines_, [&](const Line& line) { return line.buildClass == buildClass; }) - lines_.begin();
    if (isLaunched && head <= list_.firstVisible()) list_.showItem(int(head));
}

/// The guide does it, as if the player had tapped the head.
void allianceBuildView::unfoldUnasked(int buildClass) {
    if (unfolded() == buildClass) return;
    VeskDPlaySound();
    unfold(buildClass, true);
}

engine::Size allianceBuildView::measure(const Line& line) const {
    const float height = !line.first ? allianceBuildListSingle::heightOf(line.buildClass, unfolded() == line.buildClass)
                         : line.buildClass == lists::FLAG
                             ? allianceBuildFlagNode::heightFor(VeskDGetCtrl<allianceTerritoryCtrl>().getBuildingFlags().size(),
                                                                VeskDGetCtrl<allianceTerritoryAPI>().getAllianceFlagInfo().size())
                         : line.buildClass == lists::STATE ? allianceBuildStateNode::height
                                                           : allianceBuildMainSingle::size.h;
    return {list_.size().w, height};
}

engine::Ref<engine::Node> allianceBuildView::make(int kind) const {
    switch (kind) {
        case headKind:
            return makeCell<allianceBuildListSingle>();
        case lists::FLAG:
            return makeCell<allianceBuildFlagNode>();
        case lists::STATE:
            return makeCell<allianceBuildStateNode>();
        default:
            return engine::create<engine::Node>();
    }
}

void allianceBuildView::fill(engine::Node& cell, const Line& line) {
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    if (!line.first) {
        auto& head = cell.attach<allianceBuildListSingle>();
        const bool isLaunched = unfolded() == line.buildClass;
        head.initData(line.buildClass, isLaunched);
        return head.setClickCallBack([this, buildClass = line.buildClass, isLaunched] { unfold(buildClass, !isLaunched); });
    }
    switch (line.buildClass) {
        case lists::MAIN_BUILD:
            return fillLine<allianceBuildMainSingle>(cell, territory.getAllianceMainBuildingInfo(), *line.first);
        case lists::RESOURCE:
            return fillLine<allianceBuildSingle>(cell, VeskDGetCtrl<allianceBuild>().getBuildingList(), *line.first);
        case lists::FLAG:
            return cell.attach<allianceBuildFlagNode>().initData(territory.getAllianceFlagInfo());
        case lists::STATE:
            return cell.attach<allianceBuildStateNode>().initData(territory.getBurningBuildingList());
        case lists::RECYCLE:
            return fillLine<allianceBuildRecycleSingle>(cell, territory.getRecycleBuildings(), *line.first);
    }
}

// --- What the land yields

void allianceBuildView::initRes() {
    const auto amounts = VeskDGetCtrl<allianceBuild>().getRes();
    for (size_t i = 0; i < allianceYields; ++i) {
        if (i >= resArray_.size()) resArray_.push_back(&yields_.add(resArray_.front()->clone()));
        engine::Node& yield = *resArray_[i];
        engine::part<engine::Image>(yield, "icon_res").setFrame(alliancePrices[i].icon);
        engine::part<engine::Text>(yield, "Text_res").setText(VeskDConvertNumberWithUnit(double(valueIn(amounts, alliancePrices[i].id))));
        VeskDToCenter(yield, 4, VeskDFIsRA());
    }
    VeskDToCenter(yields_, 120, VeskDFIsRA());
    const bool hasYield = VeskDGetCtrl<allianceBuild>().getResTotal() > 0;
    setUsable(claim_, hasYield);
}

// --- The guide

void allianceBuildView::initMailBtn() {
    const int status = VeskDGetCtrl<allianceGuideCtrl>().getGuideStauts();
    const bool isRead = status == allianceGuideCtrl::claimed;
    child("Button_Node").setVisible(status == allianceGuideCtrl::stepIsOpen || status == allianceGuideCtrl::rewardWaits);
    mail_.setFrames(isRead ? "btn_mail_read_new01.png" : "btn_mail_unread_new01.png");
    child("red").setVisible(!isRead);
    takeGuideSteps();
}

void allianceBuildView::takeGuideSteps() {
    const auto& guide = VeskDGetCtrl<allianceGuideCtrl>();
    const int status = guide.getGuideStauts();
    GuideRecord seen = GuideRecord::read();
    if (!seen.isFirst) {
        unfoldUnasked(lines_.front().buildClass);
        seen.isFirst = true;
        seen.write();
        VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE{});
    }
    const auto openOnce = [&](bool GuideRecord::*step, int page) {
        if (seen.*step) return;
        seen.*step = true;
        seen.write();
        openGuide(page);
    };
    if (status == allianceGuideCtrl::rewardWaits) openOnce(&GuideRecord::isGet, 3);
    if (status != allianceGuideCtrl::stepIsOpen) return;
    if (hasPalace()) openOnce(&GuideRecord::ishasFirst, 2);
    else if (guide.mayBuildPalace()) openOnce(&GuideRecord::isnotFirst, 1);
}

void allianceBuildView::openGuide(int page) {
    const auto letter = engine::create<AllianceBuildingGuideView>();
    letter->show();
    letter->initData(page);
}

engine::Node* allianceBuildView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName != "build") return basePanel::gameGuide_getTarget(itemName);
    unfoldUnasked(lists::MAIN_BUILD);
    const auto palace = std::ranges::find_if(lines_, [](const Line& line) { return line.buildClass == lists::MAIN_BUILD && line.first; });
    engine::Node* line = palace == lines_.end() ? nullptr : list_.cell(int(palace - lines_.begin()));
    return line ? line->find("Button_build") : nullptr;
}
