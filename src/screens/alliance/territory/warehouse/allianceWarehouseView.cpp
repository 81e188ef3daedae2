/*
 * Shows the tax stocks of the alliance, lets rank R5 grant them, and lists below what was spent.
 * The constructor writes the texts and asks for the cost records; their arrival, like a successful
 * grant, leads to initData, which redraws stocks and spendings. Changes of score or members redraw
 * just the texts or the grant buttons. Figures are read from the controllers at every redraw, so
 * the view itself keeps only nodes.
 */
#include "screens/alliance/territory/warehouse/allianceWarehouseView.h"

#include <cmath>
#include <set>

#include "base/constants/allianceMenuDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/SDKDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/menuFeature.h"
#include "screens/alliance/territory/warehouse/allianceWarehouseUseSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/territory/allianceBuild.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/descriptions/publicRead.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceWarehouseView)

namespace {
const AllianceMenuFeature warehouseEntry(ALLIANCE_MAIN_MENU_TYPE::ALLIANCE_WAREHOUSE,
                                         {.secondLine = [] { return i18n("alliance_society_warehouseLine"); }});

/// In the order of the rows; gold comes from taxes alone.
struct StockRow {
    ItemId resource;
    std::optional<int64_t> mine;
};
// Entry i belongs to the node Image_single_(i + 1): food, at index 1, fills Image_single_2. A new
// entry therefore needs a node with its number in the layout. The second value is the mine's key
// for outputOf; without one the row shows no output.
constexpr StockRow stockRows[] = {
    {gIDDef::GOLD, {}}, {gIDDef::FOOD, 6001}, {gIDDef::WOOD, 6002}, {gIDDef::IRON, 6003}, {gIDDef::MITHRIL, 6004}};

std::string outputOf(int64_t mine) {
    const auto& mines = VeskDGetCtrl<allianceBuild>().getResMineList();
    const auto* row = allianceBuildingltCtrl::getMineCfg(mine);
    // The output of one mine times the number in the list: 500 with 3 mines gives 1500. A mine
    // that has no description or is not in the list yields 0, and contains is asked before at,
    // which needs the key to exist.
    const int64_t output = row && mines.contains(mine) ? row->outputNum * mines.at(mine) : 0;
    return i18n("alliance_stronghold_text_perHour", {{"var", VeskDConvertNumberWithUnit(double(output))}});
}

/// The limit stands behind the stock, as numbers are read.
void joinLimit(engine::Text& stock, engine::Text& limit) {
    // One of the two stays and the other moves up to it, by widths that follow from the texts, so
    // both texts must be set before. Unmirrored, a stock at x 100 that is 40 wide puts the limit
    // at 140.
    if (VeskDFIsRA()) stock.setPosition({limit.position().x - limit.size().w, limit.position().y});
    else limit.setPosition({stock.position().x + stock.size().w, stock.position().y});
}
}  // namespace

allianceWarehouseView::allianceWarehouseView() : basePanel("allianceWarehouseView"), scroll_(child<engine::ScrollView>("Top_Size_Scroll")) {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("CCS_commonFramTitle_title");
    title.setTitle(i18n("common_text_3012"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_WAREHOUSE);
    });
    auto& log = child<engine::Button>("Button_log");
    log.setTitle(i18n("common_text_3019"));
    // The look is set once, here, while the press asks again, so a ban that begins or ends with
    // the panel open still counts.
    log.setBright(!worldMapDefine::isInWarForbid(true));
    onPress(log, [] {
        if (!worldMapDefine::isInWarForbid()) VeskDOpenPanel("allianceWarehouseLogView");
    });
    onPress(child<engine::Button>("Button_shelp"), [] { VeskDShowHelpMsgTip(i18n("common_text_3015")); });
    for (size_t i = 0; i < std::size(stockRows); ++i) {
        engine::Node& row = child("Image_single_" + std::to_string(i + 1));
        // Hidden until showStocks finds a stock for the row.
        row.setVisible(false);
        auto& grant = engine::part<engine::Button>(row, "Button_grant");
        grant.setTitle(i18n("common_text_3018"));
        onPress(grant, [this, id = stockRows[i].resource] { btnGrantClickCallBack(id); });
    }
    showTexts();
    showGrants();
    // The stocks wait for this answer too, because initData is what draws them.
    VeskDAskForPage(scroll_, [] { VeskDGetCtrl<allianceBuild>().reqAllianceResCostRecord(); });
}

void allianceWarehouseView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_GIVETAX_SUCCESS, MESSAGE_ALLIANCE_COST_RECORD_BACK>(this, [this](auto&) { initData(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, [this](auto&) { showTexts(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) { showGrants(); });  // another one may lead now
}

void allianceWarehouseView::showTexts() {
    constexpr std::pair<const char*, const char*> texts[] = {
        {"Text_curTitle", "common_text_3016"},
        {"Text_needTitle", "common_text_3017"},
        {"Text_allianceRes", "alliance_stronghold_text_002"},
        {"Text_allianceUse", "alliance_stronghold_text_004"},
        {"Text_produce", "alliance_stronghold_text_003"},
        {"Text_noRecord", "god_beast_text_16"},
    };
    for (const auto& [name, key] : texts) child<engine::Text>(name).setText(i18n(key));
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    // The count is left empty within the sentence, as the number has a text of its own.
    child<engine::Text>("Text_revenue").setText(i18n("common_text_3014", {{"count", ""}}));
    child<engine::Text>("Text_territory").setText(i18n("common_text_3013", {{"count", ""}}));
    // The rate is kept in tenths of a percent: 125 is shown as 12.5%.
    child<engine::Text>("Text_revenueValue").setText(numberText(double(territory.getTaxPer()) / 10) + "%");
    child<engine::Text>("Text_territoryValue").setText(formatnumberthousands(territory.getScore()));
    child<engine::Text>("Text_scoreValue").setText(formatnumberthousands(alliance ? alliance->bonus : 0));
    // Comes last, when the texts have their final widths.
    for (const char* name : {"Node_revenue", "Node_erritory", "Node_allianceScore"}) VeskDToCenter(child(name), 10, VeskDFIsRA());
}

void allianceWarehouseView::initData() {
    showStocks();
    showSpendings();
}

void allianceWarehouseView::fitToScreen() {
    constexpr float elsewhere = 800, least = 156;
    engine::Node& pattern = child("Center_Size_Tile_Image");
    // What the rest of the panel leaves free, but at least 156: a screen 1136 high gives 336, one
    // of 900 would give 100 and gets 156.
    pattern.setSize({570, std::max(least, engine::screenSize().h - elsewhere)});
    // The height of the scrolled content depends on the size of scroll_, so it is worked out anew.
    showSpendings();
}

// --- The stocks

void allianceWarehouseView::showStocks() {
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    const auto stocks = territory.getTaxWarehouseData();
    for (size_t i = 0; i < std::size(stockRows); ++i) {
        const auto& [resource, mine] = stockRows[i];
        const auto stock = stocks.find(resource);
        // A resource that the data lacks is passed over, and its row stays hidden as long as no
        // data for it has come.
        if (stock == stocks.end()) continue;
        engine::Node& row = child("Image_single_" + std::to_string(i + 1));
        row.setVisible(true);
        const auto& [count, allocate] = stock->second;
        auto &held = engine::part<engine::Text>(row, "Text_cur"), &limit = engine::part<engine::Text>(row, "Text_curMax");
        engine::part<engine::Text>(row, "Text_need").setText(VeskDConvertNumberWithUnit(double(allocate.min)));
        limit.setText("/" + VeskDConvertNumberWithUnit(double(territory.getTaxResourceLimit(resource))));
        held.setText(VeskDConvertNumberWithUnit(std::floor(count)));
        // The colour compares the exact stock, the text shows it rounded down. With a least amount
        // of 1000, a stock of 999.6 reads as 999 and is coloured as missing; btnGrantClickCallBack
        // draws the line at the same point.
        held.setColour(count >= double(allocate.min) ? colours::good : colours::missing);
        joinLimit(held, limit);
        auto& output = engine::part<engine::Text>(row, "Text_pro");
        output.setVisible(mine.has_value());
        if (mine) output.setText(outputOf(*mine));
    }
}

void allianceWarehouseView::showGrants() {
    for (size_t i = 0; i < std::size(stockRows); ++i) {
        auto& grant = engine::part<engine::Button>(child("Image_single_" + std::to_string(i + 1)), "Button_grant");
        setUsable(grant, allianceDesRead::checkRank(gAllianceRank::R5));
        // After setUsable, so that the ban also dims a button that the rank has just made usable.
        // Without a ban nothing is changed here.
        if (worldMapDefine::isInWarForbid(true)) grant.setBright(false);
    }
}

void allianceWarehouseView::btnGrantClickCallBack(int64_t resource) {
    if (worldMapDefine::isInWarForbid()) return;
    // A copy of its own, which must live as long as the iterator into it is used.
    const auto stocks = VeskDGetCtrl<allianceTerritoryAPI>().getTaxWarehouseData();
    const auto stock = stocks.find(resource);
    // A stock that equals the least amount may be granted; one below it, or none at all, ends with
    // the tip. This is checked before the rank, so a member of lower rank also sees this tip
    // first.
    if (stock == stocks.end() || double(stock->second.allocateMin.min) > stock->second.count)
        return VeskDShowMsgTip(i18n("common_text_3117"));
    if (allianceDesRead::checkRank(gAllianceRank::R5, true, i18n("common_text_3118")))
        allianceManners::confirm(
            i18n("alliance_stronghold_text_grant", {{"resource", publicRead::getName(resource)}}),
            [resource] { VeskDGetCtrl<allianceTerritoryAPI>().allocateTaxes(resource); }, "common_text_3018");
}

// --- What was spent

/// The first of each day shows the date.
void allianceWarehouseView::showSpendings() {
    constexpr float left = -281, listMargin = 20, leastList = 100, aboveList = 700;
    // As long as the records are unknown, an empty list does not mean that nothing was spent, so
    // the notice stays hidden as well.
    const bool isUnknown = VeskDIsUnknown(scroll_);
    const std::vector<CostRecord> records = isUnknown ? std::vector<CostRecord>() : VeskDGetCtrl<allianceBuild>().getCostRecord();
    engine::Node& rows = child("Node_uSingles");
    child("Text_noRecord").setVisible(records.empty() && !isUnknown);
    // Rows are kept for reuse. All are hidden first and the loop shows as many as there are
    // records, so the surplus of a longer list before stays out of sight.
    for (const auto& row : spendings_) row->node().setVisible(false);
    std::set<std::string> days;
    float height = 0;
    for (size_t i = 0; i < records.size(); ++i) {
        // The index rises by one and so does the pool, hence a test for equality is enough: with 3
        // rows kept and 5 records, new ones are made at 3 and 4.
        if (i == spendings_.size()) rows.add(spendings_.emplace_back(engine::create<allianceWarehouseUseSingle>()));
        allianceWarehouseUseSingle& row = *spendings_[i];
        const std::string date = VeskDConvertTimeToYear(records[i].time);
        row.node().setVisible(true);
        // insert reports true only for a date not met before, so later records of the same day get
        // an empty one, even if another day stands between.
        row.initData(records[i], days.insert(date).second ? date : "");
        // Only after initData, since the height depends on whether the date is visible. Rows with
        // date, without and with again are 150, 110 and 150 high and stand at -150, -260 and -410.
        height += row.getSingleH();
        row.node().setPosition({left, -height});
    }
    child("Image_use").setSize({600, std::max(leastList, height + listMargin)});
    // At least as high as the visible part, so that a short list still begins at the top. Rows of
    // 410 make 1110; in a scroll view 960 high that can be scrolled, while in one of 1200 the
    // whole is 1200.
    const float whole = std::max(scroll_.size().h, aboveList + std::max(height, leastList));
    scroll_.setContentSize({640, whole}, engine::ScrollView::Hold::Top);
    // The content hangs from its upper edge, so it has to move up whenever the whole grows.
    content_.setPosition({content_.position().x, whole});
}
