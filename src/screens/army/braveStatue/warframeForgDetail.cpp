/*
 * Shows one kind of warframe and either lets the player forge a number of it or shows the queue
 * that is forging it. Control comes in through initData, which sets armorId, asks for the forging
 * queue and then refreshes both halves of the panel. The slider sets armorNum, updateCosts turns
 * that into needResList and its two flags, and forge() decides by these whether to send the
 * request, offer more resources or refuse. The arrows run initData again for a neighbouring
 * unlocked kind.
 */
#include "screens/army/braveStatue/warframeForgDetail.h"

#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/army.h"
#include "base/records/city.h"
#include "base/records/mainCity.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/army/braveStatue/warframeExchangeView.h"
#include "screens/army/camp/soldierCard.h"
#include "screens/army/camp/soldiersPromoteDetailView.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/commonCheck.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/dialogs/buildCreateResBuy.h"
#include "ui/dialogs/meteorBuyView.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/labels.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonSlider.h"
#include "ui/widgets/queueBlock.h"

REGISTER_VIEW(warframeForgDetail)

warframeForgDetail::warframeForgDetail() : basePanel("warframeForgDetail") {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle");
    title.setTitle(i18n("Soldiers_armor_text_19"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::STAR_BRAVE_STATUS);
    });
    onPress(forge_, [this] { forge(); });
    onPress(left_, [this] { turn(-1); });
    onPress(right_, [this] { turn(1); });
    auto &wearing = child<engine::Button>("Button_Wear"), &exchange = child<engine::Button>("Button_Exchange");
    onPress(wearing, [this] { wear(); });
    onPress(exchange, [] { engine::create<warframeExchangeView>()->show(); });
    onPress(child<engine::Button>("Button_tip"), [] { VeskDShowMsgTip(i18n("arms_promotion_text_02")); });
    forge_.setTitle(i18n("common_text_1339"));
    wearing.setTitle(i18n("Soldiers_armor_text_26"));
    wearing.setVisible(commonCheck::isOn("WARFRAME_WEAR"));
    exchange.setTitle(i18n("Soldiers_armor_text_87"));
    // The costs depend on the number chosen, so each move of the slider works them out anew.
    slider_.setSliderCallBack([this](int64_t count) {
        armorNum = count;
        updateCosts();
    });
    // Asked once, when the panel is built, whereas forge() and wear() ask at every press.
    queue_.setForbidden(worldMapDefine::isInWarForbidSoldier(true));
    // Whether the queue runs out or is sped up, there is nothing left to show here, so the panel
    // closes.
    queue_.setEndListener([this] { closePanel(); });
    queue_.setSpeedUpListener([this] { closePanel(); });
    VeskDCreatAnimation("warframeForgDetail", *layoutRoot());
}

// A record without an armorId opens kind 10001.
void warframeForgDetail::open(const engine::Value& record) { initData(record.value("armorId", int64_t{10001})); }

void warframeForgDetail::onMessageListener() {
    const auto own = [this](auto&) { updateOwn(); };
    // Replies about other kinds are passed over. For the kind on show the whole initData runs,
    // because the panel may have to change from slider to queue.
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK>(this, [this](auto& back) {
        if (back.armorId == armorId) initData(armorId);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK, MESSAGE_ARMY_INFO_UPDATE, MESSAGE_MAINCITYVIEW_UPDATE_FLAG_ARMY,
                    MESSAGE_ARMY_TRAIN_IMM_BACK>(this, own);
    // The need stays the same when resources change, but what is missing does not, so the cost row
    // and both flags are built again.
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { updateCosts(); });
}

/// The higher the screen, the higher stands what he has; between that and the title is the warframe.
void warframeForgDetail::fitToScreen() {
    constexpr float highest = 430, titleHeight = 84, drawnHeight = 500, air = 24, aboveOwn = 44;
    const float half = getPanelOffsetHeight() / 2 - 180;
    // Moves up by half the room between its first place and half, but not above highest. With
    // ownPlace_ 100 and a panel height of 960, half is 300 and the new place is 200. Starting from
    // ownPlace_ instead of the present position keeps repeated calls from pushing it higher each
    // time.
    own_.setPosition({own_.position().x, ownPlace_ < half ? std::min(highest, ownPlace_ + (half - ownPlace_) / 2) : ownPlace_});
    // Read after own_ has been moved, since the figure and the arrows are placed from its new
    // upper edge.
    const float low = own_.position().y + own_.size().h, high = layoutRoot()->size().h - titleHeight;
    figure_.setPosition({figure_.position().x, (low + high) / 2});
    // Shrinks to fit but does not grow past its drawn size: a gap of 424 less 24 of air gives 400
    // / 500 = 0.8, while a gap of 600 stays at 1.
    figure_.setScale(std::min(1.f, (high - low - air) / drawnHeight));
    for (engine::Button* arrow : {&left_, &right_}) arrow->setPosition({arrow->position().x, low + aboveOwn});
}

// --- Which kind

void warframeForgDetail::initData(int64_t kind) {
    // An unknown kind is turned away before armorId changes. showKind, updateOwn and wear use the
    // record of armorId without a check of their own and rely on this.
    if (!armorSystemRead::warframe(kind)) return refuseRecord("no such warframe");
    armorId = kind;
    forgQueue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::armor_forging);
    // The queue view is shown just for a queue of this very kind with time left. If another kind
    // is being forged, the slider still appears, and forge() then leads the player to that other
    // kind.
    const bool forges = forgQueue && forgQueue->data.armorId == kind && forgQueue->remaining() > 0;
    showForge(!forges);
    showKind();
    updateOwn();
    updateArrows();
}

void warframeForgDetail::showForge(bool canForge) {
    // Visibility is set before the slider is filled, because updateCosts does nothing while this
    // node is hidden.
    forgeNode_.setVisible(canForge);
    queueNode_.setVisible(!canForge);
    queue_.stop();
    // canForge is false only when initData found a queue, so forgQueue holds a value in the other
    // branch.
    if (canForge) initSlider();
    else queue_.initData(*forgQueue);
}

void warframeForgDetail::showKind() {
    const std::string name = publicRead::getName(armorId);
    child<engine::Text>("Text_name").setText(name);
    child<engine::Text>("Text_queueName").setText(name);
    child<engine::Text>("Text_des").setText(publicRead::getDes(armorId));
    child<engine::Image>("Image_class").setFrame(armorSystemRead::warframe(armorId)->armyIcon);
    child<engine::Image>("Image_warframe").setFrame(armorSystemRead::getBigIcon(armorId));
    child<engine::Image>("Image_soldier").setFrame(armyDesRead::getIcon(VeskDGetCtrl<armorSystemCtrl>().getArmyIdByArmorId(armorId)));
}

void warframeForgDetail::updateOwn() {
    constexpr int wearers = 12;  // their level
    const auto& armour = VeskDGetCtrl<armorSystemCtrl>();
    // Soldiers are counted by the army type of the warframe and this level, while the icon and the
    // text go by the army id that belongs to the armour.
    const int64_t inCity = VeskDGetCtrl<armyCtrl>().getArmyCountByLv(armorSystemRead::warframe(armorId)->armyType, wearers);
    child<engine::Text>("Text_ownWarframe").setText(i18n("common_text_063", {{"num", armour.getArmorNumByID(armorId)}}));
    child<engine::Text>("Text_ownSoldier").setText(heldInCityText(armour.getArmyIdByArmorId(armorId), inCity));
}

void warframeForgDetail::updateArrows() {
    const auto unlocked = armorSystemRead::getUnlockArmorIDList();
    // The list is taken in its own order: its first kind has no left arrow and its last has no
    // right one.
    left_.setVisible(unlocked.empty() || unlocked.front() != armorId);
    right_.setVisible(unlocked.empty() || unlocked.back() != armorId);
}

void warframeForgDetail::turn(int by) {
    constexpr float rest = 0.5f;
    const auto unlocked = armorSystemRead::getUnlockArmorIDList();
    // A kind that is not in the list gives shown equal to the size, and the panel stays as it is.
    // From index 0 a step of -1 gives next = -1, which is refused as well, so there is no wrapping
    // round from one end to the other.
    const auto shown = std::ranges::find(unlocked, armorId) - unlocked.begin(), next = shown + by;
    if (shown == std::ssize(unlocked) || next < 0 || next >= std::ssize(unlocked)) return;
    letRest(by < 0 ? left_ : right_, rest);
    initData(unlocked[size_t(next)]);
}

// --- How many, and what they cost

void warframeForgDetail::initSlider() {
    const int64_t most = buildLogic::getArmorMaxForgNum();
    armorNum = std::max(armorNum, most);
    slider_.initData({.maxValue = double(most), .minValue = 1, .curValue = double(armorNum)});
}

void warframeForgDetail::updateCosts() {
    // There is nothing to reckon while the queue is on show; resource messages still arrive then.
    if (!forgeNode_.visible()) return;
    const auto& armour = VeskDGetCtrl<armorSystemCtrl>();
    needResList.clear();
    // Both flags start from the favourable answer, so a kind that costs nothing counts as payable.
    needRes = false, meteorResEnough = true;
    costs_.begin();
    for (const auto& [id, ofOne] : armour.getArmorForgingCostRes(armorId)) {
        // With 50 for one and 20 chosen, need is 1000; 700 in store leave 300 missing, and 1200 in
        // store leave 0 instead of -200.
        const int64_t need = ofOne * armorNum, missing = std::max<int64_t>(0, need - VeskDGetCtrl<cityCtrl>().getResCount(id));
        costs_.add({id, need}, missing > 0, [this](ItemId resource) { jump(resource); });
        // Meteor crystal has a flag of its own besides needRes, because forge() refuses when it is
        // short instead of offering gold.
        if (id == gIDDef::METEOR_CRYSTAL) meteorResEnough = !missing;
        needRes |= missing > 0;
        // The full need is listed, for resources that suffice as well, not just the missing part.
        needResList.push_back({id, need});
    }
    costs_.end();
    showPayable(forge_.title(), meteorResEnough, {});
    // Whole seconds, rounded down after multiplying: 3 pieces at 12.5 seconds make 37.5 and show
    // as 37.
    time_.setText(VeskDConvertSecondToString(std::floor(double(armorNum) * armour.getArmorForgTime(armorId))));
}

void warframeForgDetail::jump(ItemId resid) {
    // The two branches create different classes, so the first is converted to a reference to the
    // base view to give the expression one type.
    const engine::Ref<resourceBuyView> shop =
        resid == gIDDef::METEOR_CRYSTAL ? engine::Ref<resourceBuyView>(engine::create<meteorBuyView>()) : engine::create<resourceBuyView>();
    shop->initData(resid, needResList);
    shop->show();
}

// --- Forging

void warframeForgDetail::forge() {
    if (worldMapDefine::isInWarForbidSoldier()) return;
    // Asked afresh, since a queue may have begun after initData. A queue of any kind stops the
    // order here, and the panel turns to the kind it belongs to.
    forgQueue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::armor_forging);
    if (forgQueue) {
        VeskDShowMsgTip(i18n("Soldiers_armor_text_32"));
        return initData(forgQueue->data.armorId);
    }
    // From here on something is missing. The steps go in order: quick adding first, then the
    // refusal for meteor crystal, and the offer to replace the rest with gold last.
    if (!needRes) return send(OPERATE_MODE::NORMAL);
    const WholeCosts costs{.resources = needResList};
    if (uiManager::offerQuickAdd(costs.missing().retCostRes)) return;
    if (!meteorResEnough) return VeskDShowMsgTip(i18n("Soldiers_armor_text_90"));
    // The offer may be answered after this panel has gone, so the callback holds a weak reference
    // and sends nothing when the view no longer exists.
    offerTopUp(costs, RESBUYVIEW_TYPE::WARFRAME_FORG, [self = engine::WeakRef(this)] {
        if (auto* view = self.get()) view->send(OPERATE_MODE::GOLD_REPLACE);
    });
}

void warframeForgDetail::send(int mode) {
    // The statue has a say only if it is found; without one the request goes out unasked.
    auto* statue = cityBuildMgr.getBuildByIndex(cityBuildConstDef::buildIndexDef::index_StarBraveStatue);
    if (statue && !statue->checkCanTrainOrUpgrade()) return;
    VeskDGetCtrl<armorSystemCtrl>().reqArmorSystemForging({.armorId = armorId, .num = armorNum, .mode = mode});
    // Closes at once, without waiting for the reply.
    closePanel();
}

void warframeForgDetail::wear() {
    if (worldMapDefine::isInWarForbidSoldier()) return;
    constexpr size_t wearer = 11;  // the twelfth of his camp
    // The index counts from zero, so the list needs at least 12 entries; with 11 or fewer the
    // press has no effect.
    const auto soldiers = armyLogic::getCanTrainList(armorSystemRead::warframe(armorId)->barrackID).list;
    if (soldiers.size() <= wearer) return;
    const auto promotion = engine::create<soldiersPromoteDetailView>();
    promotion->initData(soldiers[wearer].armyid);
    promotion->show();
}
