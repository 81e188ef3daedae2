/*
 * Shows the requirements for raising a mastery by one level and sends the request in one of three
 * modes: normal, with gold for missing resources, or at once for gold. resUpdate fetches the
 * requirement into upgradeCond, from which the prices, the list of needs, the checks and the costs
 * are all taken, so it has to run after the subject is set and whenever something it depends on
 * changes. Both buttons go through checkUpgradeCond before they send or ask anything. Tapping a
 * row of the list deals with that one need, by speeding up, buying or leaving for another
 * building.
 */
#include "screens/masteries/masteryUpgradePopView.h"

#include "base/constants/buildDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/effects.h"
#include "base/records/items.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/masteries/masteryDetailView.h"
#include "screens/masteries/masteryJumps.h"
#include "screens/masteries/masteryStarSingle.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/itemDesRead.h"
#include "ui/dialogs/buildCreateResBuy.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/dialogs/commonSpeedUpBox.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(masteryUpgradePopView)

masteryUpgradePopView::masteryUpgradePopView() : touchBaseView("masteryUpgradePopView") {
    child<engine::Button>("Button_upgrade").onClick([this] { upgrade(); });
    child<engine::Button>("Button_immed").onClick([this] { upgradeAtOnce(); });
}
// Defined here, where masteryDetailView is a complete type; the header merely declares it.
masteryUpgradePopView::~masteryUpgradePopView() = default;

void masteryUpgradePopView::open(const engine::Value& record) {
    const int64_t building = record.value("bid", int64_t{BUILDID::COLLEGE});
    // `parent` stays null on this route, which leaveTo allows for.
    initData({building, specializationRead::getMasteryID(building), record.value("curLv", 7)});
}

// The text is set before the row is centred, since its width decides where the row's parts go.
static void showCentredRow(engine::Node& row, std::string_view label, const std::string& text) {
    engine::part<engine::Text>(row, label).setText(text);
    VeskDToCenter(row, 6, VeskDFIsRA());
}

void masteryUpgradePopView::initData(const Subject& subject) {
    bid = subject.bid;
    mid = subject.mid;
    curLv = subject.curLv;
    parent = subject.parent;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(buildDescribeRead::getName(bid));
    child<engine::Image>("Image_1").setFrame(specializationRead::getUpgradeViewBg(bid));
    child<engine::Image>("Image_build").setFrame(specializationRead::getBuildIcon(bid));
    widget<masteryStarSingle>("CCS_masteryStarSingle_cur").initData({.lev = curLv});
    widget<masteryStarSingle>("CCS_masteryStarSingle_next").initData({.lev = curLv + 1});
    // The gain is the difference between two totals: 130 at the next level and 100 at this one
    // show as 30.
    const int64_t gained = specializationRead::getMasteryFighting(bid, curLv + 1) - specializationRead::getMasteryFighting(bid, curLv);
    child<engine::Text>("Text_buildPower").setText(i18n("specialization_text_12", {{"Num", gained}}));
    // Comes last because it reads `bid` and `curLv`.
    resUpdate();
}

void masteryUpgradePopView::onMessageListener() {
    // These changes can all alter what is met or what is missing, so the requirement is fetched
    // anew instead of being patched.
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, MESSAGE_MASTERY_VIEW_REFRESH, MESSAGE_EFFECTS_CHANGED>(
        this, [this](auto&) { resUpdate(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>(this, [this](auto& end) {
        // Once the building itself is demolished there is nothing left to upgrade, so more than
        // this dialog is closed.
        if (end.optype == BUILD_OPERATE_TYPE::DEMOLISH && end.bid == bid) VeskDRemoveAllPanelFromManager();
    });
}

void masteryUpgradePopView::resUpdate() {
    // Without a requirement a default one is stored, so the code below needs no test for it.
    upgradeCond = buildLogic::isCanMasteryUpgrade(bid, curLv + 1).requirement.value_or(Requirement{});
    showCentredRow(engine::part(node(), "Node_gold"), "Text_gold", formatnumberthousands(upgradeCond._immediatelyGold));
    showCentredRow(engine::part(node(), "Node_time"), "Text_time", VeskDConvertSecondToString(double(upgradeCond._costtime)));
    initScroll();
}

void masteryUpgradePopView::initScroll() {
    BuildNeeds needs;
    // Both queue lists go in as TIME needs, so scrollSingleCallBack can treat a row of either as a
    // Queue.
    addNeeds(needs, BUILD_CONDITION_TYPE_TIME, upgradeCond._masteryQueueList);
    addNeeds(needs, BUILD_CONDITION_TYPE_TIME, upgradeCond._buildQueueList);
    addNeeds(needs, BUILD_CONDITION_TYPE_BUILD, upgradeCond._retPreCond);
    addNeeds(needs, BUILD_CONDITION_TYPE_TOOL, upgradeCond._retCostTools);
    addNeeds(needs, BUILD_CONDITION_TYPE_RES, upgradeCond._retCostRes);
    auto& list = engine::part<engine::ScrollView>(node(), "ScrollView_up");
    // scrollSingleCallBack has no branch for tools, so their rows lose the jump button.
    for (const auto& row : listNeeds(list, needs, [this](const BuildNeed& need) { scrollSingleCallBack(need); }))
        if (row->need().singleType == BUILD_CONDITION_TYPE_TOOL) row->btnJump.setVisible(false);
}

void masteryUpgradePopView::scrollSingleCallBack(const BuildNeed& row) {
    if (row.singleType == BUILD_CONDITION_TYPE_TIME) {
        // The queue may have run out while its row was still on show. The list is then refreshed,
        // as there is no time left to speed up.
        if (row.as<Queue>().remaining() <= 0) resUpdate();
        else VeskDShowSpeedUpBox(row.as<Queue>(), {}, i18n("common_text_765"));
    } else if (row.singleType == BUILD_CONDITION_TYPE_BUILD) {
        leaveTo(row.as<Requirement::Building>().bid);
    } else if (row.singleType == BUILD_CONDITION_TYPE_RES) {
        std::vector<resourceBuyView::ResNeed> resources;
        // The shop gets the full list of resource costs along with the one that was tapped.
        for (const auto& resource : upgradeCond._retCostRes) resources.push_back({resource.resid, resource.rescount});
        const auto shop = engine::create<resourceBuyView>();
        shop->initData(row.as<Requirement::Resource>().resid, std::move(resources));
        shop->show();
    }
}

void masteryUpgradePopView::leaveTo(int64_t building) {
    // The detail is held weakly and may be gone or never have been given. If it is there, the flag
    // is cleared before the panels are removed.
    if (auto* detail = parent.get()) detail->needRecover = false;
    VeskDRemoveAllPrePanelFromManager(this);
    mainCityFunctions::masteryJumpToBuildUpgrade(building, VeskDGetCtrl<cityCtrl>().getBuildMaxLv(building).iid);
}

/// Tells the first hindrance that gold can't remove.
bool masteryUpgradePopView::checkUpgradeCond(bool ignoreMasteryQueue) const {
    const auto refuse = [](const std::string& why) {
        VeskDShowMsgTip(why);
        return false;
    };
    // upgradeAtOnce passes true, so an occupied mastery queue stops the normal upgrade but not the
    // immediate one. The build queue stops both.
    if (!ignoreMasteryQueue && !upgradeCond._masteryQueueList.empty()) return refuse(i18n("specialization_tips_01"));
    if (!upgradeCond._buildQueueList.empty()) return refuse(i18n("specialization_tips_03"));
    for (const auto& building : upgradeCond._retPreCond)
        if (!building.isreach) return refuse(i18n("specialization_tips_02"));
    for (const auto& tool : upgradeCond._retCostTools)
        if (!tool.isreach) return refuse(i18n("commom_text_4302", {{"name", itemDesRead::getName(tool.toolid)}}));
    return true;
}

WholeCosts masteryUpgradePopView::wholeCosts() const {
    WholeCosts costs;
    // These are the full amounts; missing() works out what the player lacks.
    for (const auto& resource : upgradeCond._retCostRes) costs.resources.push_back({resource.resid, resource.rescount});
    return costs;
}

void masteryUpgradePopView::upgrade() {
    VeskDPlaySound();
    if (!checkUpgradeCond(false)) return;
    const WholeCosts costs = wholeCosts();
    // With nothing missing the request goes out straight away. Otherwise it waits for the top-up
    // dialog and is sent in the mode that replaces resources with gold.
    if (costs.missing().retCostRes.empty()) return send(OPERATE_MODE::NORMAL);
    // The answer may come after this view has closed, so the callback holds it weakly and does
    // nothing if it is gone.
    offerTopUp(costs, RESBUYVIEW_TYPE::UPGRADE, [weak = engine::WeakRef(this)] {
        if (auto* self = weak.get()) self->send(OPERATE_MODE::GOLD_REPLACE);
    });
}

void masteryUpgradePopView::upgradeAtOnce() {
    VeskDPlaySound();
    if (!checkUpgradeCond(true)) return;
    // The box opens with the present price, but resUpdate may replace upgradeCond while it is
    // open. onlyAt therefore gets a function that reads the current price, or 0 once this view is
    // gone.
    VeskDShowBuyBox(
        {.msg = withPriceOfMissing(i18n("common_text_745", {{"name", buildDescribeRead::getName(bid)}}), wholeCosts().missing().resToGold),
         .gold = upgradeCond._immediatelyGold,
         .title = i18n("common_text_378")},
        [weak = engine::WeakRef(this)](int answer, bool) {
            if (auto* self = weak.get(); self && answer == MSGBOX_CALLBACK_YES) self->send(OPERATE_MODE::IMMEDIATELY);
        })
        .onlyAt([self = engine::WeakRef(this)] { return self.get() ? self.get()->upgradeCond._immediatelyGold : 0; });
}

/// Once it is accepted, the building's mastery page closes this dialog.
void masteryUpgradePopView::send(int mode) {
    VeskDGetCtrl<cityCtrl>().sendReqMasteryUpgrade(mid, mode);
    // Covers the dialog while the answer is awaited.
    VeskDShowLoading(&node());
}
