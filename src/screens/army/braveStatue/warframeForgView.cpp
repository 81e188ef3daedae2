/*
 * Shows a cell for each kind of warframe, with its stock, its soldiers, a lock, a countdown while
 * it is forged and a sign when it could be worn. The panel creates the cells from soldiersArmor()
 * and keeps them in nodeSpace by kind. Each cell works out its status in updateStatus and draws it
 * in showEffects; a press on an unlocked one opens warframeForgDetail. The same test,
 * fitsSomebody, decides a cell's canUp state and whether the button for wearing all is visible.
 */
#include "screens/army/braveStatue/warframeForgView.h"

#include "base/constants/queueTypeDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/army.h"
#include "base/records/queues.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/particle/particles.h"
#include "screens/army/braveStatue/warframeForgDetail.h"
#include "screens/army/camp/soldierCard.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/commonCheck.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/features.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(warframeSingle)
REGISTER_VIEW(warframeForgView)

/// There are some, and soldiers who could put them on.
static bool fitsSomebody(int64_t kind) {
    const auto& armour = VeskDGetCtrl<armorSystemCtrl>();
    // All four must hold: wearing is switched on, a warframe is in stock, a soldier is there to
    // take it, and the level check for this kind passes.
    return commonCheck::isOn("WARFRAME_WEAR") && armour.getArmorNumByID(kind) > 0 && armour.getArmyNumByArmorId(kind) > 0 &&
           VeskDIsBrave8Level({{.armorID = kind}});
}

static int64_t forgingSecondsOf(int64_t kind) {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::armor_forging);
    // Zero stands for no queue, for a queue of another kind and for one whose time has run out, so
    // callers need only compare with 0.
    return queue && queue->data.armorId == kind ? std::max<int64_t>(0, queue->remaining()) : 0;
}

// --- A kind

warframeSingle::warframeSingle(engine::Body body)
    : baseView(furnished(std::move(body), "warframeSingle")), time_(VeskDCreateTimerLabel(child<engine::Text>("Text_Time"))) {
    constexpr float breath = 0.9333f;
    time_.setTimeLast([](const std::string& time, double) { return i18n("suit_btn_text_03") + " " + time; });
    // At the end of the countdown the status is worked out again, which takes the cell out of
    // forging without waiting for a message.
    time_.setTimeEndListener([this] { updateStatus(); });
    child<engine::Button>("Button_OpenDetail").onClick([this] { showDetail(); });
    if (const auto lock = VeskDCreateCSBNode("petCarUnlock")) {
        lock_.add(lock);
        // The lock is added with its particles at rest.
        engine::stopParticles(*lock);
    }
    if (const auto sparks = VeskDCreatAnimation("warframeForgingEffect")) forgingEffect_.add(sparks);
    // One breath in and one out take about 1.87 seconds, without end; whether the node is seen at
    // all is left to showEffects.
    child("G_dh_Tex_zbzz_002").run(engine::forever(engine::sequence({engine::fadeTo(breath, 255), engine::fadeTo(breath, 0)})));
}

void warframeSingle::onMessageListener() {
    const auto own = [this](auto& change) {
        // Each cell hears about all kinds and acts on its own alone.
        if (change.armorId == armorId) updateStatus();
    };
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK, MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY>(this, own);
}

void warframeSingle::initData(int64_t kind) {
    // Set first, because updateStatus at the end reads the kind from here.
    armorId = kind;
    child<engine::Text>("Text_Warframe_Name").setText(publicRead::getName(kind));
    child<engine::Image>("Image_Warframe").setFrame(armorSystemRead::getHerIcon(kind));
    child<engine::Image>("Image_class").setFrame(armorSystemRead::warframe(kind)->armyIcon);
    child<engine::Image>("Image_soldier").setFrame(armyDesRead::getIcon(VeskDGetCtrl<armorSystemCtrl>().getArmyIdByArmorId(kind)));
    updateStatus();
}

void warframeSingle::updateStatus() {
    const auto& armour = VeskDGetCtrl<armorSystemCtrl>();
    child<engine::Text>("Text_OwnWarframe").setText(i18n("common_text_063", {{"num", armour.getArmorNumByID(armorId)}}));
    child<engine::Text>("Text_OwnSolider").setText(heldInCityText(armour.getArmyIdByArmorId(armorId), armour.getArmyNumByArmorId(armorId)));
    isUnlock = VeskDIsBrave8Level({{.armorID = armorId}});
    // Forging goes before canUp, so a kind that is being forged shows its countdown even if others
    // of it lie ready to be worn.
    status = forgingSecondsOf(armorId) > 0 ? forging : fitsSomebody(armorId) ? canUp : normal;
    showEffects();
}

void warframeSingle::showEffects() {
    constexpr engine::Colour shade{123, 123, 123}, white{255, 255, 255};
    for (const char* name : {"Node_Effect_zbzz01_002", "Node_Up", "G_dh_Texture_zbdz_001"}) child(name).setVisible(status == canUp);
    for (const char* name : {"et_Par_xycyh_001", "G_dh_Tex_zbzz_002", "Node_Effect_Forging", "frame_sheer_black_time", "Text_Time"})
        child(name).setVisible(status == forging);
    // updateStatus may run many times during one forging, so the old countdown is taken away
    // before another begins.
    time_.removeTime();
    // The label is given a function instead of a number, and each call of it reads the time left
    // from the queue.
    if (status == forging) time_.beginTimeNode([this] { return double(forgingSecondsOf(armorId)); });
    lock_.setVisible(!isUnlock);
    for (const char* name : {"Image_Warframe", "frame_ghyz_kuang01_2"}) child(name).setColour(isUnlock ? white : shade);
}

void warframeSingle::showDetail() const {
    VeskDPlaySound();
    // The level is checked again at the press instead of trusting isUnlock, which is as old as the
    // last updateStatus.
    if (!VeskDIsBrave8Level({{.armorID = armorId}})) return VeskDShowMsgTip(i18n("Soldiers_armor_text_78"));
    const auto detail = engine::create<warframeForgDetail>();
    detail->initData(armorId);
    detail->show();
}

// --- All of them

warframeForgView::warframeForgView() : basePanel("warframeForgView") {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle");
    title.setTitle(i18n("Soldiers_armor_text_19"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::STAR_BRAVE_STATUS);
    });
    wear_.setTitle(i18n("Soldiers_armor_text_47"));
    wear_.onClick([this] { wearAll(); });
    VeskDCreatAnimation("warframeForgView", *layoutRoot());
    for (const auto& warframe : armorSystemRead::soldiersArmor()) {
        auto& cell = nodeSpace[warframe.armorId] = engine::create<warframeSingle>();
        cell->node().setAnchor({0.5f, 0.5f});
        centre_.add(cell);
        cell->initData(warframe.armorId);
    }
    // Comes after the loop, so that all cells are already in centre_ when they are arranged.
    VeskDautoSortPos(centre_, 2, GridAlign::Centred, engine::Size{320, 400}, !VeskDFIsRA());
    // Needs the filled nodeSpace: with no cells, any_of finds nobody and the button would be
    // hidden.
    updateWearButtonVisible();
}

void warframeForgView::fitToScreen() {
    constexpr float usual = 960, fromTop = 509, halfCards = 380;  // a high screen shows the hearth below
    const float height = getPanelOffsetHeight();
    centre_.setScale(height < usual ? 0.85f : 1);
    engine::Node& hearth = child("Image_hearth");
    hearth.setVisible(height > usual);
    // At a height of 1136 the hearth gets 1136 - 509 - 380 = 247. Heights below 889 would give a
    // negative size, which is held at 0.
    hearth.setSize({hearth.size().w, std::max(0.f, height - fromTop - halfCards)});
    // The cards stand in the middle until 509 from the top lies higher, which happens above 1018.
    // At 960 that is 480 against 451, so 480; at 1136 it is 568 against 627, so 627.
    centre_.setPosition({centre_.position().x, std::max(height / 2, height - fromTop)});
}

void warframeForgView::onMessageListener() {
    const auto update = [this](auto&) { updateData(); };
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, update);  // some may have fallen
    VeskDAddMessage<MESSAGE_ARMY_TRAIN_IMM_BACK, MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK, MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK>(this,
                                                                                                                                   update);
    // The cells listen to this message themselves, so only the button is left to do here.
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY>(this, [this](auto&) { updateWearButtonVisible(); });
}

void warframeForgView::onEnterPanel() { VeskDGetCtrl<armorSystemCtrl>().reqArmorSystemInit(); }

void warframeForgView::updateData() {
    // Takes away the loading cover that wearAll put up; each message that leads to updateData does
    // so.
    VeskDCloseLoading(&node());
    for (const auto& [kind, cell] : nodeSpace) cell->updateStatus();
    updateWearButtonVisible();
}

void warframeForgView::updateWearButtonVisible() {
    wear_.setVisible(std::ranges::any_of(nodeSpace, [](const auto& cell) { return fitsSomebody(cell.first); }));
}

void warframeForgView::wearAll() {
    VeskDPlaySound();
    // Must come before the loading cover, or a refused press would leave it up with no request on
    // its way.
    if (worldMapDefine::isInWarForbidSoldier()) return;
    VeskDShowLoading(&node());
    VeskDGetCtrl<armorSystemCtrl>().reqOneKeyWearArmor();
}
