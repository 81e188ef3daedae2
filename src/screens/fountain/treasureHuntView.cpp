#include "screens/fountain/treasureHuntView.h"

#include <numbers>

#include "base/chance.h"
#include "base/constants/edition.h"
#include "base/constants/errDef.h"
#include "base/constants/exaltedPrivilegeDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/SDKDef.h"
#include "base/dailyRemindManager.h"
#include "base/records/city.h"
#include "base/records/items.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/mesh/mesh.h"
#include "engine/object/value.h"
#include "engine/render/render.h"
#include "screens/fountain/endlessTreasure/endlessTreasureGainView.h"
#include "screens/mainUI/effectMainUITop.h"
#include "state/activities/activityCenterUICtrl.h"
#include "state/activities/activityShowCtrl.h"
#include "state/descriptions/goodsInWords.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "state/fountain/endlessTreasureRead.h"
#include "state/fountain/treviFountainCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "state/realm/answers.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/costs.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/secondTap.h"
#include "ui/panels/uiManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/commonResourcesMenu.h"
#include "ui/widgets/controls/commonBtnInstance.h"

REGISTER_VIEW(treasureHuntView)

using engine::Vec2;

namespace {
constexpr ItemId wishCoin = 500301;
constexpr int slots = 6;
constexpr float abovePool = 11;

/// Clockwise from the top.
std::array<ItemId, slots> ringOrder() {
    using namespace gIDDef;
    if (VeskDFIsRA()) return {WOOD, FOOD, STEEL, MITHRIL, CRYSTAL, IRON};
    return {WOOD, IRON, CRYSTAL, MITHRIL, STEEL, FOOD};
}

std::vector<treasureHuntSingle::Record> slotRecords(const FountainData& data) {
    std::vector<treasureHuntSingle::Record> records;
    for (const ItemId resource : ringOrder()) {
        treasureHuntSingle::Record record{.resid = resource, .needGold = TREASUREHUNT_MIN_GOLD_COST};
        if (const auto wish = data.multipleResource.find(resource); wish != data.multipleResource.end()) {
            record.needGold = wish->second.gold.value_or(TREASUREHUNT_MIN_GOLD_COST);
            record.needGoldTen = wish->second.goldTen;
            record.resper = wish->second;
            record.isLocked = VeskDGetCtrl<treviFountainCtrl>().whyNotWish(resource) == gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
        }
        records.push_back(std::move(record));
    }
    return records;
}

FountainData fountainData() { return VeskDGetCtrl<treviFountainCtrl>().getTreviFountainData(); }
/// Ends a slot's flight, if it is still on its way.
void land(treasureHuntSingle& single, Vec2 place) {
    single.node().stopActions();
    single.node().setPosition(place);
    single.setOpacity(255);
    single.doAction();
}

bool mayWishTen() { return VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::WISH_RESOURCE).has_value(); }
}  // namespace

treasureHuntView::treasureHuntView()
    : basePanel("treasureHuntView"), resources_(widget<commonResourcesMenu>("Size_CCS_commonResourcesMenu_treasureHunt")) {
    bindBtnClose();
    isHideCurrentSceneView = true;
    widget<commonGoldTop>("Size_CCS_commonGoldTop_treasureHunt");
    resources_.setNeedScale(true);
    resources_.runAnimation();
    bindControls();
    addHarvestSeasonButton();
    VeskdCreateTimer(
        id(), [this](float) { updatePoolEffect(); }, true);
    VeskDCreatAnimation("treasureHuntView", node(), false);
    buildRing();
    updateTreasureNum();
    child("Bottom_Node").setZ(abovePool);
    ring_.setZ(abovePool);
    createPoolEffect();
}

void treasureHuntView::open(const engine::Value& record) { setIsJumpFromEquip(record.value("isFromEquip", false)); }

void treasureHuntView::bindControls() {
    useTool_.setVisible(false);
    child<engine::Text>("text_chooseTen").setText(i18n("privilege_text_110"));
    ten_.setVisible(mayWishTen());
    tenTick_.setFrame("main_complete2.png");
    tenTick_.setVisible(false);
    child<engine::Button>("Button_help").onClick([] {
        VeskDPlaySound();
        VeskDShowHelpMsgTip(i18n("common_text_431"));
    });
    useTool_.onClick([] {
        VeskDPlaySound();
        if (const int64_t held = VeskDGetCtrl<backpackCtrl>().getItemCount(wishCoin))
            VeskDOpenPanel("itemSingleUse", {{"id", wishCoin}, {"count", held}});
    });
    child<engine::Button>("btn_tenClick").onClick([this] {
        VeskDPlaySound();
        isTenClick_ = !isTenClick_;
        tenTick_.setVisible(isTenClick_);
        refreshSingles();
    });
    child("Button_touch").attach<commonBtnInstance>().setHandle([](auto&&...) { VeskDOpenPanel("endlessTreasureView"); });
}

void treasureHuntView::onMessageListener() {
    VeskDAddMessage<MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS>(this, [this](auto& reply) { receiveData(reply); });
    const auto refresh = [this](auto&) {  // the prices too: a new day brings both
        refreshChance(fountainData());
        refreshSingles();
    };
    VeskDAddMessage<MESSAGE_TREVIFOUNTAIN_REFRESH_MULTIPLE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, refresh);
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>(this, refresh);  // castle and well decide what a wish gives
    VeskDAddMessage<MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH>(this, [this](auto&) { updateTreasureNum(); });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) {
        harvestTime();
        addHarvestSeasonButton();
    });
    VeskDAddMessage<MESSAGE_HARVEST_SEASON_REDPOINT>(this, [this](auto&) {
        if (btnHarvestSeason_) btnHarvestSeason_->redIcon.setVisible(false);
    });
}

void treasureHuntView::onEnterPanel() {
    VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::WISH);
    enterSound_ = VeskDPlaySound("uicontrol", 58);
}
void treasureHuntView::onExitPanel() {
    if (enterSound_) VeskDPlayStopEffect(*enterSound_);
    std::string unshown;  // he left before they were announced
    for (const int64_t treasure : foundTreasures_) unshown = joinedInWords(unshown, endlessTreasureRead::getTreasureName(treasure));
    if (!unshown.empty()) VeskDShowMsgTip(i18n("endless_treasures_text_39", {{"name", unshown}}));
}

engine::Node* treasureHuntView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName != "treasureHuntSingle") return node().find(itemName);
    treasureHuntSingle& first = *tableResSingle_.front();
    land(first, {0, ringReach_});  // the hand points at where it belongs
    return &first.node();
}

void treasureHuntView::setIsJumpFromEquip(bool isFromEquip) {
    isFromEquip_ = isFromEquip;
    refreshSingles();
}

// --- The ring

void treasureHuntView::buildRing() {
    const FountainData data = fountainData();
    refreshChance(data);
    serviceFunctions::setRandomSeed();
    for (const auto& record : tableResData_) {
        auto single = engine::create<treasureHuntSingle>();
        single->setIsTenClick(isTenClick_);
        single->setIsJumpFromEquip(isFromEquip_);
        single->initData(record, huntCount_ > 0);
        single->setHuntHandl([this](ItemId resource, int64_t, std::optional<int64_t> price, bool isTen) {
            huntCallBack({resource, price, isTen});
        });
        ring_.add(single);
        tableResSingle_.push_back(std::move(single));
    }
    harvestTime();
}

void treasureHuntView::fitToScreen() {
    placeRing();
    fitPoolEffect();
}

/// At first the slots fly in from below the screen.
void treasureHuntView::placeRing() {
    constexpr float usual = 960, controls = 460, largest = 260, edge = 80, flight = 1;
    const float height = engine::screenSize().h, radius = std::min((height - controls) / 2, largest);
    const float lift = height > usual ? (height - usual) * 0.6f : 0;
    ring_.setPosition({ring_.position().x, radius + std::max(100.f, std::abs(height - usual) * 0.9f) + 30});
    ringReach_ = std::min(radius, radius - edge + lift);
    const bool fliesIn = !std::exchange(hasRing_, true);
    for (int i = 0; i < slots; ++i) {
        treasureHuntSingle& single = *tableResSingle_[size_t(i)];
        const float angle = float(i) * std::numbers::pi_v<float> / 3;
        const float most = radius - edge + lift;
        const Vec2 place(radius * std::sin(angle), std::clamp(radius * std::cos(angle), -most, most));
        single.node().setScale(height < usual && mayWishTen() ? 0.8f : 1);
        if (!fliesIn) {
            land(single, place);
            continue;
        }
        single.node().setPosition({place.x, -height});
        single.setOpacity(0);
        single.node().run(engine::sequence(
            {engine::delay(float(VeskDGetRandNum(1, 0, 300).front()) / 500), engine::call([&single] { single.fadeIn(flight); }),
             engine::moveTo(flight, place).ease(engine::Ease::ExpoOut), engine::call([&single] { single.doAction(); })}));
    }
}

void treasureHuntView::update(const FountainData& data) {
    refreshChance(data);
    refreshSingles();
    harvestTime();
}

void treasureHuntView::refreshChance(const FountainData& data) {
    tableResData_ = slotRecords(data);
    huntCount_ = data.multipleTimes;
    child<engine::Text>("Text_chances").setText(i18n("common_text_433", {{"count", ""}}));
    child<engine::Text>("Text_chanceNum").setText(std::to_string(huntCount_));
    useTool_.setVisible(huntCount_ <= 0 && VeskDGetCtrl<backpackCtrl>().getItemCount(wishCoin) > 0);
    VeskDToCenter(chances_, 10, VeskDFIsRA());
}

void treasureHuntView::refreshSingles() {
    for (size_t i = 0; i < tableResSingle_.size() && i < tableResData_.size(); ++i) {
        tableResSingle_[i]->setIsTenClick(isTenClick_);
        tableResSingle_[i]->setIsJumpFromEquip(isFromEquip_);
        tableResSingle_[i]->initData(tableResData_[i], huntCount_ > 0);
    }
}

/// The fountain's festival makes the slots glow.
void treasureHuntView::harvestTime() {
    const bool isOn = VeskDGetCtrl<activityShowCtrl>().isActivityOpen(gActivityTimeActivityID::BUMPER_TREVIFOUNTAIN);
    for (const auto& single : tableResSingle_)
        if (!single->record().isLocked) single->harvestEffect(isOn);
}

void treasureHuntView::updateTreasureNum() {
    const int held = VeskDGetCtrl<endlessTreasureCtrl>().getTreasureSetNum();
    auto& count = child<engine::Text>("Text_treasure");
    count.setText(i18n("endless_treasures_text_48", {{"num", held}}));
    count.setColour(held >= endlessTreasureCtrl::places ? colours::missing : COLOR3::WHITE);
}

void treasureHuntView::addHarvestSeasonButton() {
    if (!IsArClient()) return;
    std::vector<int64_t> open;
    std::vector<engine::Value> names;
    bool isAnyNew = false;
    int64_t left = 0;
    for (const int64_t activity : harvestSeasonActivities) {
        if (!clientEventMgr::judgeIsOpen(activity)) continue;
        open.push_back(activity), names.emplace_back(activity);
        isAnyNew |= VeskDGetCtrl<activityCenterUICtrl>().isHaveNewFlag(activity);
        if (const auto time = VeskDGetCtrl<activityShowCtrl>().getTimeInfoByID(activity)) left = std::max(left, time->remainTime);
    }
    if (left <= 0) {
        if (!btnHarvestSeason_) return;
        VeskDShowMsgTip(i18n("harvest_season_text_over"));
        btnHarvestSeason_->labelTime.endTime();
        std::exchange(btnHarvestSeason_, nullptr)->node().remove();
        return;
    }
    if (btnHarvestSeason_) {
        if (isAnyNew) btnHarvestSeason_->redIcon.setVisible(true);
        btnHarvestSeason_->labelTime.beginTime(double(left));
        return;
    }
    btnHarvestSeason_ = effectMainUITop::harvestSeason();
    btnHarvestSeason_->redIcon.setVisible(isAnyNew);
    btnHarvestSeason_->labelTime.beginTime(double(left));
    btnHarvestSeason_->btn_bg.onClick([this, record = engine::Value{{"time", left}, {"actList", engine::Value::list(names)}}] {
        VeskDPlaySound();
        VeskDGetCtrl<activityCenterUICtrl>().sendClearNewList2Msg({harvestSeasonActivities.begin(), harvestSeasonActivities.end()});
        btnHarvestSeason_->redIcon.setVisible(false);
        uiManager::show("HarvestSeasonMain", record);
    });
    btnHarvestSeason_->btn_bg.name = "HarvestSeason";
    child("Node_harvestSeason").add(btnHarvestSeason_);
}

// --- Wishing

void treasureHuntView::huntCallBack(const Tapped& tapped) {
    clickResData_ = tapped;
    if (VeskDGetCtrl<treviFountainCtrl>().whyNotWish(tapped.resid, tapped.isTen)) return tellLimit(tapped.resid);
    if (tapped.isTen) return privilegeMultipleCallBack();
    if (huntCount_ > 0) return agreeTo(0), send();
    if (!dailyRemindManager::checkNeedRemind(REMIND_TYPE::treasureHuntView_gold)) return goldForContinue();
    const int64_t price = tapped.price.value_or(TREASUREHUNT_MIN_GOLD_COST);
    VeskDShowBuyBox({.msg = i18n("common_text_432", {{"gold", price}}), .gold = price, .title = i18n("common_text_282")},
                    [screen = engine::WeakRef(this)](int answer, bool) {
                        if (answer == MSGBOX_CALLBACK_YES && screen.get()) screen.get()->goldForContinue();
                    },
                    {.canBuy = true});
}

void treasureHuntView::privilegeMultipleCallBack() {
    using namespace REMIND_TYPE;
    if (huntCount_ >= 10 || !dailyRemindManager::checkNeedRemind(treasureHuntView_tenGold)) return askOnceForTen();
    VeskDShowBuyBox({.msg = i18n("privilege_text_113"), .gold = clickResData_.price.value_or(0), .title = i18n("common_text_282")},
                    [screen = engine::WeakRef(this)](int answer, bool) {
                        if (answer != MSGBOX_CALLBACK_YES || !screen.get()) return;
                        dailyRemindManager::addRemindToManager(treasureHuntView_tenGold);
                        screen.get()->askOnceForTen();
                    });
}

void treasureHuntView::askOnceForTen() {
    if (!dailyRemindManager::checkNeedRemind(REMIND_TYPE::treasureHuntView_ten)) return goldForContinue();
    VeskDShowMsgBox(
        i18n("privilege_text_112"), i18n("common_text_204"), {}, [screen = engine::WeakRef(this)](int answer, commonPromptBox&) {
            if (answer != MSGBOX_CALLBACK_YES || !screen.get()) return;
            dailyRemindManager::addRemindToManager(REMIND_TYPE::treasureHuntView_ten);
            userSDKManager::logEvent(gSDKDef::TDonEvent::treasurehunt_click, {{"eventargs", screen.get()->clickResData_.resid}});
            screen.get()->goldForContinue();
        });
}

void treasureHuntView::goldForContinue() {
    VeskDPlaySound();
    if (VeskDEnoughGold(clickResData_.price.value_or(0))) {
        if (!clickResData_.isTen && huntCount_ <= 0) dailyRemindManager::addRemindToManager(REMIND_TYPE::treasureHuntView_gold);
        return send();
    }
    VeskDShowMsgBox(i18n("common_text_430"), i18n("common_text_054"), {}, [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) VeskDOpenPanel("rechargeView");
    });
}

void treasureHuntView::send() {
    if (huntCount_ <= 1) shieldFromSecondTap();  // the next wish costs
    VeskDShowLoading(&node(), {.isTransparent = true});
    userSDKManager::logEvent(gSDKDef::TDonEvent::treasurehunt_click, {{"eventargs", clickResData_.resid}});
    auto& fountain = VeskDGetCtrl<treviFountainCtrl>();
    if (clickResData_.isTen) fountain.privilegeMultiple(clickResData_.resid);
    else fountain.multiple(clickResData_.resid);
}

void treasureHuntView::receiveData(const MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS& reply) {
    VeskDCloseLoading(&node());
    if (reply.data) {
        const bool isTen = !reply.resData.empty();
        const int multiplier = isTen ? TREASUREHUNT_CRITICAL_MAX : reply.data->must;
        if (multiplier == TREASUREHUNT_CRITICAL_MAX) addWishSuccessCriticalEffect();
        else addWishSuccessEffect();
        const ItemId resource = reply.resourceType;  // a late answer may follow another wish
        huntAction(multiplier, resource, reply.data->multipleResource.at(resource).resTotal, reply.resData);
        std::vector<ItemStack> found = reply.data->drop;
        for (const WishResult& each : reply.resData) found.insert(found.end(), each.drop.begin(), each.drop.end());
        harvestItems(found);
        soundAction(resource);
        update(*reply.data);
        constexpr float oneWish = 1.8f, tenWishes = 2.2f;  // seconds that their labels stand
        foundTreasures_.insert(foundTreasures_.end(), reply.treasures.begin(), reply.treasures.end());
        if (!foundTreasures_.empty())
            VeskDDelayCallOnce(
                id(), "foundTreasures", [this] { showTreasures(); }, isTen ? tenWishes : oneWish);
    }
    if (reply.err == gErrDef::Err_TREVIFOUNTAIN_CAST_GOLD_TIMES_LIMIT) tellLimit(reply.resourceType);
}

void treasureHuntView::tellLimit(ItemId resource) const {
    VeskDShowMsgTip(i18n(clickResData_.isTen           ? "privilege_text_beyondLimit"  // fewer may still be possible
                         : resource == gIDDef::STEEL   ? "common_text_3159"
                         : resource == gIDDef::CRYSTAL ? "common_text_4096"
                                                       : "common_text_3160"));
}

/// One after the other, until he goes to see them.
void treasureHuntView::showTreasures() {
    if (!node().visibleInScene()) foundTreasures_.clear();
    if (foundTreasures_.empty() || isAnnouncing_) return;
    const int64_t treasure = foundTreasures_.front();
    foundTreasures_.erase(foundTreasures_.begin());
    const auto shown = VeskDOpenPanel("endlessTreasureGainView", {{"tID", treasure}});
    auto* popUp = dynamic_cast<touchBaseView*>(shown ? &*shown : nullptr);
    if (!popUp) return;
    isAnnouncing_ = true;
    popUp->setCloseCallBack([screen = engine::WeakRef(this)](int answer) {
        const engine::Ref<treasureHuntView> fountain = screen.get();
        if (!fountain) return;
        fountain->isAnnouncing_ = false;
        if (answer == endlessTreasureGainView::goes) fountain->foundTreasures_.clear();
        fountain->showTreasures();
    });
}
