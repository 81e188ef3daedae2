#include "screens/army/camp/soldiersPromoteDetailView.h"

#include "base/constants/armyDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineItem.h"
#include "base/dailyRemindManager.h"
#include "base/lists.h"
#include "base/records/army.h"
#include "base/records/city.h"
#include "base/records/items.h"
#include "base/records/mainCity.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/army/camp/soldierCard.h"
#include "screens/army/camp/soldiersCampView.h"
#include "screens/army/camp/warframeWearing.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/army/braveStatue/armorSystemRead.h"
#include "state/army/elitePalaceAPI.h"
#include "state/army/troopIds.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/items/possessions.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/buildCreateResBuy.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/nodes/labels.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(soldiersPromoteDetailView)

soldiersPromoteDetailView::soldiersPromoteDetailView() : touchBaseView("soldiersPromoteDetailView") {
    onPress(promote_, [this] { promote(); });
    onPress(atonce_.getBtnInstance(), [this] { promoteNow(); });
    onPress(wear_, [this] { wear(); });
    onPress(tool_, [] { VeskDOpenPanel("trainArmyLimitView", {{"itemType", gItemType::SINGLE_TRAIN_ADD_COUNT}}); });
    onPress(child<engine::Button>("Button_info"), [] { VeskDShowHelpMsgTip(i18n("soldier_text_17")); });
    onPress(child<engine::Button>("Button_tip"), [] { VeskDShowHelpMsgTip(i18n("common_text_4353")); });
    wear_.setTitle(i18n("Soldiers_armor_text_26"));
    atonce_.setColor(gBtnColorDef::YELLOW);
    atonce_.setBtnSize(atonce_.node().size());
    atonce_.setTitleStr(i18n("arms_promotion_btn_02"));
    toolInfo_.setVisible(false);
    tool_.setVisible(false);
    slider_.setSliderCallBack([this](int64_t count) {
        promoteCount = count;
        if (isWarframePromote) refreshWarframes();
        else refresh();
    });
}

void soldiersPromoteDetailView::open(const engine::Value& record) { initData(record.value("armyid", ItemId{405})); }

void soldiersPromoteDetailView::onMessageListener() {
    const auto again = [this](auto&) { setUp(); };
    const auto change = [this](auto&) {
        if (!isWarframePromote) refresh();
    };
    const auto warframes = [this](auto&) {
        if (isWarframePromote) setUpWarframes();
    };
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_FLAG_COOLING_PANEL>(this, again);
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { recount(); });
    VeskDAddMessage<MESSAGE_ARMY_TOOL_UPDATE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, again);
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE, MESSAGE_MAINCITYVIEW_UPDATE_FLAG_ARMY>(this, change);
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK, MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY, MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK>(
        this, warframes);
}

void soldiersPromoteDetailView::initData(ItemId armyid) {
    if (!curSoldier) curSoldier = armyid;
    setUp();
}

static int64_t heldInCity(ItemId id) { return VeskDGetCtrl<armyCtrl>().getArmyCount(id, ARMY_OPTYPE::NORMAL_ARMY); }
static armyCtrl::Kind kindOf(const std::map<int, armyCtrl::Kind>& kinds, ItemId soldier) {
    return valueIn(kinds, int(armyltCtrl::armyAttr(soldier, ARMY_ATTR::ARMY_TYPE)));
}

/// `held`: how many are left while the realm still works on the last promotion.
void soldiersPromoteDetailView::setUp(std::optional<int64_t> held) {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    const int64_t camp = armyDesRead::getBuildID(curSoldier);
    isWarframePromote = army.isCanWearWarframe(curSoldier);
    proSoldier = kindOf(isWarframePromote ? army.getWarframeInfo(camp) : army.getTrainMaxLvByBid(camp), curSoldier);
    if (!proSoldier.armyid) proSoldier = {armyLogic::getArmyLV(curSoldier), curSoldier};  // their camp trains nobody yet
    box_.setTitleName(i18n(isWarframePromote ? "Soldiers_armor_text_34" : "arms_promotion_title_01"));
    promote_.setVisible(!isWarframePromote);
    atonce_.node().setVisible(!isWarframePromote);
    wear_.setVisible(isWarframePromote);
    before_.initData(curSoldier, soldierAttributes::Look::Stands);
    after_.initData(proSoldier.armyid, soldierAttributes::Look::Stands, curSoldier);
    if (isWarframePromote) return setUpWarframes();

    const bool isBarred = worldMapDefine::isInWarForbidSoldier(true);
    promote_.setBright(!isBarred);
    atonce_.setBright(!isBarred);
    initSlider(held.value_or(heldInCity(curSoldier)));
}

/// His choice stays, as far as so many are left.
void soldiersPromoteDetailView::recount() {
    if (!isWarframePromote && heldInCity(curSoldier) <= 0) return closePanel();
    const int64_t chosen = promoteCount;
    setUp();
    slider_.updateSlier(chosen);
}

void soldiersPromoteDetailView::initSlider(int64_t held) {
    const int64_t camp = armyDesRead::getBuildID(curSoldier);
    const auto room = armyLogic::getMaxTrainCount(camp);
    int64_t most = std::min(room.total, held), first = std::min(most, armyLogic::getMaxPromoteCount(curSoldier));
    if (camp == BUILDID::ELITE_PALACE)
        for (const auto& [id, points] : armyLogic::getPromptResCanBuy(curSoldier, proSoldier.armyid, 1))
            if (id == gIDDef::ELITE_POINT && points > 0) {
                most = std::min(room.base + room.add, held);
                first = std::min(most, elitePalaceAPI::getElitePoint() / points);
            }
    slider_.initData({.maxValue = double(most), .minValue = 1, .curValue = double(first)});  // refreshes
}

void soldiersPromoteDetailView::refresh() {
    showTools();
    needResList.clear();
    isShortRes = isShortElite = false;
    costs_.begin();
    for (const ItemStack& cost : armyLogic::getPromptResCanBuy(curSoldier, proSoldier.armyid, promoteCount)) {
        const bool isElite = cost.id == gIDDef::ELITE_POINT, isShort = ownCount(cost.id) < cost.count;
        (isElite ? isShortElite : isShortRes) |= isShort;
        if (!isElite) needResList.push_back({cost.id, cost.count});
        costs_.add(cost, isShort, [this, isElite](ItemId id) {
            if (isElite) return;  // they are only won
            const auto shop = engine::create<resourceBuyView>();
            shop->initData(id, needResList);
            shop->show();
        });
    }
    costs_.end();
    before_.setOwn(std::max<int64_t>(0, heldInCity(curSoldier) - promoteCount));
    after_.setOwn(heldInCity(proSoldier.armyid) + promoteCount);

    const int64_t seconds = armyLogic::getPromptTime(curSoldier, proSoldier.armyid, promoteCount);
    time_.setText(VeskDConvertSecondToString(double(seconds)));
    std::vector<ItemStack> needs;
    for (const auto& need : needResList) needs.push_back({need.resid, need.rescount});
    atonceGold = armyLogic::getPromptGold(needs, seconds);
    atonce_.showPrice(atonceGold);
}

/// Boosts let more be promoted at once.
void soldiersPromoteDetailView::showTools() {
    const auto boost = VeskDGetCtrl<armyCtrl>().getSingleAddInfo();
    const bool possible = armyDesRead::getBuildID(curSoldier) != BUILDID::ELITE_PALACE;
    const auto isHeld = [](ItemId id) { return ownCount(id) > 0; };
    tool_.setVisible(possible && std::ranges::any_of(std::initializer_list<ItemId>{406201, 406202, 406203, 406204}, isHeld));
    toolInfo_.setVisible(possible && boost && boost->itemCount > 0);
    if (!boost) return;
    child<engine::Text>("Text_toolLeftTimes").setText(i18n("common_text_3528", {{"num", boost->itemCount}}));
    child<engine::Text>("Text_toolAddValue").setText(i18n("common_text_3529", {{"num", boost->addCount}}));
}

// --- Promoting

bool soldiersPromoteDetailView::mayPromote() const {
    if (worldMapDefine::isInWarForbidSoldier()) return false;
    if (heldInCity(curSoldier) < slider_.getSliderCurValue()) {
        VeskDShowMsgTip(i18n("arms_promotion_text_03"));
        return false;
    }
    if (isShortElite) VeskDShowMsgTip(i18n("arms_promotion_text_06"), publicRead::getIcon(gIDDef::ELITE_POINT));
    return !isShortElite;
}

void soldiersPromoteDetailView::send(int mode) {
    const int64_t count = slider_.getSliderCurValue(), left = heldInCity(curSoldier) - count;
    const auto allStay = [this] { setUp(); };
    askOr([=, this] { VeskDGetCtrl<armyCtrl>().promoteArmyReq(curSoldier, count, mode); }, allStay);
    if (mode == OPERATE_MODE::IMMEDIATELY && left > 0) setUp(left);
    else closePanel();
}

void soldiersPromoteDetailView::promote() {
    if (!mayPromote()) return;
    if (!isShortRes) return send(OPERATE_MODE::NORMAL);
    const WholeCosts costs{.resources = needResList};
    if (uiManager::offerQuickAdd(costs.missing().retCostRes)) return;
    offerTopUp(costs, RESBUYVIEW_TYPE::PROMOTE_ARMY, [self = engine::WeakRef(this)] {
        if (auto* view = self.get()) view->send(OPERATE_MODE::GOLD_REPLACE);
    });
}

void soldiersPromoteDetailView::promoteNow() {
    if (!mayPromote() || !VeskDEnoughGold(atonceGold)) return;
    const int64_t forMissing = WholeCosts{.resources = needResList}.missing().resToGold;  // he is asked each time when it costs more
    if (!forMissing && !dailyRemindManager::checkNeedRemind(REMIND_TYPE::troopFlagView)) return send(OPERATE_MODE::IMMEDIATELY);
    const auto answered = [self = engine::WeakRef(this)](int answer, bool) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        dailyRemindManager::addRemindToManager(REMIND_TYPE::troopFlagView);
        if (auto* view = self.get()) view->send(OPERATE_MODE::IMMEDIATELY);
    };
    VeskDShowBuyBox({.msg = withPriceOfMissing(i18n("common_text_4371"), forMissing), .gold = atonceGold, .title = atonce_.getTitleStr()},
                    answered)
        .onlyAt([self = engine::WeakRef(this)] { return self.get() ? self.get()->atonceGold : 0; });
}

// --- Warframes

void soldiersPromoteDetailView::setUpWarframes() {
    armorId = armorSystemRead::getArmorIdByArmyId(curSoldier, true).value_or(0);
    toolInfo_.setVisible(false);
    tool_.setVisible(false);
    before_.setOwn(heldInCity(curSoldier));
    after_.setOwn(heldInCity(proSoldier.armyid));
    slider_.initData(warframeWearing::rangeOf(armorId));  // refreshes
}

void soldiersPromoteDetailView::refreshWarframes() {
    bool isShort = false;
    costs_.begin();
    for (const auto& need : warframeWearing::needsOf(armorId, promoteCount)) {
        isShort |= need.isShort();
        costs_.add({need.resid, need.rescount}, need.isShort(), [this](ItemId id) { jumpToTrainOrForg(id); });
    }
    costs_.end();
    showPayable(wear_.title(), !isShort, {});
}

/// Back to the forge below, if he came from there.
void soldiersPromoteDetailView::jumpToTrainOrForg(ItemId resid) {
    if (serviceFunctions::getIDType(resid) == gIDType::TROOP) {
        const auto camp = engine::create<soldiersCampView>();
        camp->show();
        camp->scrollToChoose(int(curSoldier % 100));
        camp->initData(armyDesRead::getBuildID(curSoldier), TRAIN_TYPE::SOLDIERS);
    } else if (VeskDSearchPanelFromManagerByName("warframeForgDetail")) {
        closePanel();
    } else {
        warframeWearing::leadToForge();
    }
}

void soldiersPromoteDetailView::wear() {
    const auto lead = [self = engine::WeakRef(this)](ItemId to, bool leavesOnlyThat) {
        return [=] {
            auto* view = self.get();
            if (!view) return;
            view->jumpToTrainOrForg(to);
            if (leavesOnlyThat) VeskDRemoveAllPrePanelFromManager(VeskDSearchPanelFromManagerByName("soldiersCampView"), true);
        };
    };
    warframeWearing::wear(armorId, promoteCount, {lead(curSoldier, true), lead(armorId, false)});
}
