#include "screens/weapons/godEquipmentView.h"

#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/items.h"
#include "base/records/platform.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/weapons/awakeningOffer.h"
#include "screens/weapons/godEquipmentChipsView.h"
#include "screens/weapons/godEquipmentRows.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/weapons/miraculousWeaponCtrl.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/guide/hand.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/phone/device.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/commonScrollIndicatorNumber.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(godEquipmentView)

using engine::Button;
using engine::part;
using engine::Text;

namespace {
constexpr int weaponPages = 9;
constexpr float pageTurnSeconds = 0.3f;

miraculousWeaponCtrl& ownWeapons() { return VeskDGetCtrl<miraculousWeaponCtrl>(); }
const miraculousWeaponltCtrl::WeaponInfo& weaponRow(int64_t weaponID) { return *miraculousWeaponltCtrl::getWeaponInfo(weaponID); }

void whenPressed(Button& button, engine::Fn<> act) {
    button.onClick([act] {
        VeskDPlaySound();
        act();
    });
}

std::string timesTitle(std::string_view key, int count) { return i18n("common_text_1460", {{"name", i18n(key)}, {"count", count}}); }

/// A free one has its title alone; else the stones held stand against its price.
void showOffer(commonGoldNormalBtn& button, const AwakeningOffer& offer, const std::string& title) {
    if (!offer.price) return button.initData({.text = title}, commonGoldBtn::normal);
    button.initData({.title = title, .icon = publicRead::getIcon(offer.stone)});
    button.setGoldText(i18n("common_text_155", {{"member", offer.held}, {"total", offer.price}}));
    button.setEnouhGold(offer.isEnough());
}
}  // namespace

godEquipmentView::godEquipmentView()
    : basePanel("godEquipmentView"),
      weaponID(miraculousWeaponltCtrl::getWeaponIDByIndex(1)),
      candidates_(child("ScrollView_multi").attach<commonAutoScrollList>()),
      bonuses_(child("ScrollView_gad").attach<commonAutoScrollList>()),
      unlockTime_(VeskDCreateTimerLabel(child<Text>("Text_time"))) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_god").setTitle(i18n("weapon_title_01"));
    again_.setColor(gBtnColorDef::BLUE);
    dots_.initData({.count = weaponPages, .intervalWidth = 24});
    unlockTime_.setTimeEndListener([this] { speedUp_.setVisible(false); });
    pages_.setReach(weaponPages, weaponPages);  // a page keeps its chips while it is out of sight
    pages_.setSource({.count = [] { return weaponPages; },
                      .measure = [this](int) { return pages_.size(); },
                      .make = [](int) { return engine::create<engine::Node>(); },
                      .fill = [this](engine::Node& page, int) { page.setSize(pages_.size()); }});
    pages_.refresh(engine::ScrollView::Hold::Start);
    pages_.onSelect([this](int page) { pageTurned(page + 1); });
    for (size_t row = 0; row < weaponAttributes; ++row) {
        attrArray.push_back(&part(node(), "Node_attr").add(engine::create<godEquipmentAttrSingle>()));
        attrArray.back()->node().setPosition({0, -attrArray.back()->node().size().h * float(row + 1)});
    }
    bindButtons();
}

void godEquipmentView::bindButtons() {
    using namespace gAwakeOpType;
    whenPressed(child<Button>("Button_left"), [this] { turnTo(equipIndex - 1, pageTurnSeconds); });
    whenPressed(child<Button>("Button_right"), [this] { turnTo(equipIndex + 1, pageTurnSeconds); });
    whenPressed(child<Button>("Button_tip"), [] { VeskDShowHelpMsgTip(i18n("weapon_text_12")); });
    whenPressed(merge_, [this] { merge(); });
    whenPressed(speedUp_, [this] { speedUpUnlock(); });
    whenPressed(once_.getBtnInstance(), [this] { awaken(offer(NORMAL, false), false); });
    whenPressed(batch_.getBtnInstance(), [this] { awaken(offer(NORMAL, true), false); });
    whenPressed(seniorOnce_.getBtnInstance(), [this] { awaken(offer(SENIOR, false), false); });
    whenPressed(seniorBatch_.getBtnInstance(), [this] { awaken(offer(SENIOR, true), false); });
    whenPressed(again_.getBtnInstance(), [this] { awaken(offerAgain(), true); });
    whenPressed(save_, [this] { save(); });
    whenPressed(child<Button>("Button_preview"), [this] { setWeaponInfo(true); });
    whenPressed(child<Button>("Button_cancel"),
                [this] { confirmThenWait(i18n("weapon_text_18"), true, [weapon = weaponID] { ownWeapons().reqCancel(weapon); }); });
    engine::onTap(catcher_, [this](engine::Touch&) {
        VeskDPlaySound();
        leaveZoom();
    });
}

void godEquipmentView::fitToScreen() {
    const auto [width, height] = engine::screenSize();
    bonuses_.list().setSize({width, height - 200});
    candidates_.list().setSize({width, height - 480});
    fitWeapon();
}

/// The weapon stands in the middle of a high screen, with the forge below it; on a low one it shrinks, and the forge is far away. Until it
/// is merged, fewer buttons take its room, and the forge is seen over them.
void godEquipmentView::fitWeapon() {
    const bool isWhole = showModel != ShowModel::LOCK;
    const float height = engine::screenSize().h, normalHeight = 530, more = height - (isWhole ? 960 : 910);
    const float scale = std::min(1.f, 1 + more / normalHeight), lower = std::max(0.f, more) / 2;
    engine::Node &normal = part(node(), "Node_normalShow"), &name = child("Node_name");
    normal.setScale(scale);
    normal.setPosition({normal.position().x, -270 - lower});
    name.setPosition({name.position().x, normal.visible() ? -lower / 2 : 0});

    constexpr float underTheWeapon = 524, near = 390, far = 220, leastRoom = 200;
    const float foot = height - 270 - lower;  // the screen's
    const bool isFar = foot - underTheWeapon * scale < leastRoom;
    auto& forge = child<engine::Image>("Image_forge");
    forge.setFrame(isFar ? "weapon_forge_far" : "weapon_forge");
    forge.setSize({forge.size().w, isFar ? far : near});
    forge.setPosition({0, isFar ? (far - foot) / scale : -underTheWeapon});
    forge.setScale(1 / scale);  // from edge to edge
    forge.setVisible(!isWhole || height > 1250);
}

void godEquipmentView::onMessageListener() {
    const auto answered = [this](auto&) { updateView(); };
    VeskDAddMessage<MESSAGE_SERVER_GODEQUIP_WAKE_BACK, MESSAGE_SERVER_GODEQUIP_SAVE_BACK, MESSAGE_SERVER_GODEQUIP_CANCEL_BACK,
                    MESSAGE_SERVER_GODEQUIP_MERGE_BACK>(this, answered);
    VeskDAddMessage<MESSAGE_UI_GODEQUIP_NOTIFY_UNLOCK>(this, [this](auto& report) {
        if (report.weaponID == weaponID) merge_.setVisible(report.ret && !ownWeapons().isWeaponMerged(weaponID));
    });
    VeskDAddMessage<MESSAGE_UI_GODEQUIP_PANELTOUCH_UPDATE>(this, [this](auto& zoom) {
        if (zoom.enable) catcher_.setVisible(*zoom.enable);
        speedUp_.setVisible(zoom.chipStatus == gWeaponChipStatus::UNLOCKING);
        updateUnlockTime();
    });
    VeskDAddMessage<MESSAGE_UI_GODEQUIP_SHOWMODEL_UPDATE>(this, [this](auto&) { setShowModel(); });
    VeskDAddMessage<MESSAGE_UI_GODEQUIP_SELECTATTR_UPDATE>(this, [this](auto&) { updateAttr(); });
    VeskDAddMessage<MESSAGE_UI_GODEQUIP_TO_BEUNLOCK_CHIP>(this, [this](auto&) { toBeUnlockChip(); });
    VeskDAddMessage<MESSAGE_FILE_DOWNLOAD_SUCCESS>(this, [this](auto&) {
        background_.setFrame("bg_godEquipment.png");
        for (const auto& [page, chips] : tableChipsSingle) chips->updateSource();
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) {  // with free awakenings
        setShowModel();
        setFreeTimes();
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { updateWakeBtns(); });  // stones that came
    VeskDAddMessage<MESSAGE_ITEM_SPEED_UP_BACK>(this, [this](auto& shortened) {
        if (gQueueTypeDef::miraculous_weapon_unlock == shortened.qtype) updateUnlockTime();
    });
}

void godEquipmentView::onEnterOther() {
    basePanel::onEnterOther();
    setTotalPower();
    updateUnlockTime();
    changeState(true);
    initJump();
    shakeFun();
}

void godEquipmentView::onExitOther() {
    VeskDDelShakeOffsetHandl("godEquipmentView");
    basePanel::onExitOther();
}

/// The first time it only leaves the preview.
void godEquipmentView::closePanel() {
    if (showModel == ShowModel::MULTIPREVIEW && weaponTab_.visible()) setWeaponInfo(false);
    else basePanel::closePanel();
}

void godEquipmentView::changeState(bool isWeaponTab) {
    tabs_.choose(isWeaponTab ? 0 : 1);
    weaponTab_.setVisible(isWeaponTab);
    part(node(), "Bottom_Node").setVisible(isWeaponTab);
    part(node(), "Top_Node_gad").setVisible(!isWeaponTab);
    part(node(), "Top_Node_particle").setVisible(isWeaponTab);
    if (isWeaponTab) return setWeaponInfo(false);
    leaveZoom();  // its catcher would lie over the list
    bonuses_.updateScrollView<godEquipmentGadSingle>({640, 100},
                                                     miraculousWeaponltCtrl::getGadPowerBuffList(ownWeapons().getOriMaxWeaponFc()));
}

/// The weapon and its background drift apart as the phone is tilted.
void godEquipmentView::shakeFun() {
    struct Tilt {
        std::optional<engine::Vec2> reference;
        engine::Vec2 offset{0};
    };
    const auto follow = [this, tilt = std::make_shared<Tilt>()](engine::Vec3 sample) {
        constexpr float greatestStep = 20, share = 0.0225f, nearer = 1.1f;
        const engine::Vec2 held(sample), before = tilt->reference.value_or(held);
        tilt->reference = glm::clamp(held, before - greatestStep, before + greatestStep);
        const engine::Vec2 moved = *tilt->reference * share - tilt->offset;
        tilt->offset += moved;
        pages_.setPosition(pages_.position() + moved * nearer);
        background_.setPosition(background_.position() - moved);
    };
    VeskDAddShakeOffsetHandl(follow, "godEquipmentView");
}

// --- Pages and chips

/// To the first weapon that isn't merged, else to where the player was last.
void godEquipmentView::initJump() {
    const int64_t stored = VeskDConfigGet(Config::godEquipmentView_index).value_or(1);
    int index = 1;
    while (index <= weaponPages && ownWeapons().isWeaponMerged(miraculousWeaponltCtrl::getWeaponIDByIndex(index))) ++index;
    if (index > weaponPages) index = stored >= 1 && stored <= weaponPages ? int(stored) : 1;
    turnTo(index, 0);
}

void godEquipmentView::turnTo(int index, float seconds) {
    if (index < 1 || index > weaponPages) return;
    if (pages_.selected() == index - 1) pageTurned(index);  // the list tells only of a change
    pages_.select(index - 1, seconds);
}

void godEquipmentView::pageTurned(int index) {
    equipIndex = index;
    weaponID = miraculousWeaponltCtrl::getWeaponIDByIndex(index);
    dots_.setCurLight(index);
    part(node(), "Button_left").setVisible(index > 1);
    part(node(), "Button_right").setVisible(index < weaponPages);
    setWeaponInfo(false);
    loadChipsPage(index);
}

void godEquipmentView::loadChipsPage(int index) {
    engine::Node* page = pages_.cell(index - 1);
    if (!page) return;
    engine::Ref<godEquipmentChipsView>& chips = tableChipsSingle[index];
    if (!chips) {
        page->add(chips = engine::create<godEquipmentChipsView>());
        chips->node().setPosition({pages_.size().w / 2, pages_.size().h / 2});
        chips->setIndex(index);
        chips->initData(miraculousWeaponltCtrl::getWeaponIDByIndex(index));
        VeskDConfigSet(Config::godEquipmentView_index, index);
    }
    chips->checkAllChipsUnlock();
}

void godEquipmentView::leaveZoom() const {
    VeskDSendMessage(MESSAGE_UI_GODEQUIP_CHIPS_UPDATE{equipIndex});
    VeskDSendMessage(MESSAGE_UI_GODEQUIP_PANELTOUCH_UPDATE{false});
}

void godEquipmentView::updateUnlockTime() {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::miraculous_weapon_unlock);
    if (queue) unlockTime_.beginTime(double(queue->remaining()));
    else speedUp_.setVisible(false);
}

/// Either box sends its request itself.
void godEquipmentView::speedUpUnlock() const {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::miraculous_weapon_unlock);
    if (queue) openSpeedUp(*queue, i18n("weapon_text_03"), {.speedUpName = i18n("weapon_btn_01")});
}

void godEquipmentView::toBeUnlockChip() {
    using namespace engine;
    const auto next = ownWeapons().hasAnyChipsBeUnlock();
    if (!next) return;
    const int page = weaponRow(next->weaponID).type;
    const auto point = [this, page, next] {
        const auto chips = tableChipsSingle.find(page);
        const Node* chip = chips == tableChipsSingle.end() ? nullptr : chips->second->getChip(next->weaponID, next->chipIndex);
        if (chip) showHand(*chip->parent(), chip->position()).run(sequence({delay(3), removeSelf()}));
    };
    turnTo(page, pageTurnSeconds);
    weaponTab_.stopActions();
    weaponTab_.run(sequence({delay(0.5f), call(point)}));
}

void godEquipmentView::merge() const {
    VeskDShowMsgBox(i18n("weapon_text_26", {{"name", i18n(weaponRow(weaponID).name)}}), i18n("common_text_1352"), {},
                    [weapon = weaponID](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) ownWeapons().reqMerge(weapon);
                    });
}

// --- The shown weapon

void godEquipmentView::updateView() {
    VeskDCloseLoading(&node());
    setWeaponInfo(true);
    setTotalPower();
}

/// In the preview several candidates take the weapon's place.
void godEquipmentView::setWeaponInfo(bool preview) {
    const std::vector<Candidate> pending = ownWeapons().getSortRemakeBuff(weaponID);
    isMulti = pending.size() > 1;
    isPreview = preview;
    const bool isListed = isMulti && preview;
    part<Text>(node(), "Text_name").setText(i18n(weaponRow(weaponID).name));
    part(node(), "Node_normalShow").setVisible(!isListed);
    part(node(), "Node_multiWake").setVisible(isListed);
    if (isListed) {
        candidates_.updateScrollView<godEquipmentAwakeSingle>({640, 150}, pending);
        candidates_.jumpIndexToTop();
    }
    updateAttr();
    setShowModel();
    setFreeTimes();
}

void godEquipmentView::updateAttr() {
    const auto shown = ownWeapons().getWeaponShowBuffList(weaponID);
    const WeaponValues previewed = ownWeapons().getRemakeValuePreShow(weaponID);
    for (size_t row = 0; row < attrArray.size(); ++row) {
        const auto [effect, value] = shown.at(row);
        const double most = double(miraculousWeaponltCtrl::getWeaponMaxBuffValue(weaponID, effect));
        if (ownWeapons().isWeaponMerged(weaponID)) attrArray[row]->initData(effect, double(value), double(previewed.at(row)), most);
        else attrArray[row]->limitShow(effect, double(value));
    }
    setPower();
    const bool canSave = !isMulti || !ownWeapons().getSelectedKeyTab(weaponID).empty();
    setUsable(save_, canSave);
}

void godEquipmentView::setPower() {
    const int64_t power = ownWeapons().getWeaponInfo(weaponID).total_power;
    engine::Node& row = part(node(), "Node_myPower");
    part<Text>(row, "Text_power")
        .setText(i18n(power ? "common_text_128" : "weapon_text_25", {{"power", power ? power : weaponRow(weaponID).extrePower}}));
    showPowerChange(part<Text>(row, "Text_power_ex"),
                    power ? weaponPowerWith(weaponID, ownWeapons().getRemakeValuePreShow(weaponID)) - power : 0, "");
    VeskDToCenter(row, 10, VeskDFIsRA());
}

void godEquipmentView::setTotalPower() {
    part<Text>(node(), "Text_totalPower").setText(formatnumberthousands(ownWeapons().getCurWeaponFc()));
    VeskDToCenter(part(node(), "Node_power"), 20, VeskDFIsRA());
}

void godEquipmentView::setShowModel() {
    using enum ShowModel;
    if (!ownWeapons().isWeaponMerged(weaponID)) showModel = LOCK;
    else if (!ownWeapons().isWeaponAwaked(weaponID)) showModel = BEAWAKE;
    else if (isPreview) showModel = MULTIPREVIEW;
    else showModel = isMulti ? MULTIVIEW : AWAKED;

    part(node(), "Bottom_Node_awake").setVisible(showModel == BEAWAKE && !ownWeapons().isPerfect(weaponID));
    part(node(), "Bottom_Node_awaked").setVisible(showModel != LOCK && showModel != BEAWAKE);
    part(node(), "Button_preview").setVisible(showModel == MULTIVIEW);
    part(node(), "Node_decide").setVisible(showModel != MULTIVIEW);
    part<Text>(node(), "Text_attrTitle").setText(i18n(showModel == LOCK ? "weapon_title_04" : "weapon_title_03"));
    fitWeapon();
    if (showModel == LOCK) return;
    merge_.setVisible(false);
    updateWakeBtns();
}

void godEquipmentView::setFreeTimes() {
    const int left = ownWeapons().getWakeCountAndCost(weaponID, gAwakeOpType::NORMAL).freeLeft;
    auto& line = part<Text>(node(), "Text_free");
    if (ownWeapons().isPerfect(weaponID)) {
        line.setVisible(true);
        return line.setText(i18n(msgNotice::getTipCode(weaponErrors::perfect)));
    }
    line.setVisible(left > 0 && showModel != ShowModel::LOCK);
    line.setText(i18n("common_text_049") + " " + i18n("common_text_155", {{"member", left}, {"total", weaponRow(weaponID).wakeNum}}));
}

// --- Awakening

AwakeningOffer godEquipmentView::offer(int kind, bool isBatch) const {
    const WakeTerms terms = ownWeapons().getWakeCountAndCost(weaponID, kind);
    return offerAwakening(kind, isBatch, terms, VeskDGetCtrl<backpackCtrl>().getItemCount(terms.each.id));
}

/// The same kind and size of awakening as the pending one.
AwakeningOffer godEquipmentView::offerAgain() const {
    return offer(ownWeapons().isWeaponSeniorAwaked(weaponID) ? gAwakeOpType::SENIOR : gAwakeOpType::NORMAL, isMulti);
}

void godEquipmentView::updateWakeBtns() {
    using namespace gAwakeOpType;
    const AwakeningOffer once = offer(NORMAL, false), batch = offer(NORMAL, true), seniorBatch = offer(SENIOR, true), again = offerAgain();
    const bool hasSenior = seniorBatch.held > 0;
    seniorOnce_.node().setVisible(hasSenior);
    seniorBatch_.node().setVisible(hasSenior);
    for (commonGoldNormalBtn* button : {&once_, &batch_, &seniorOnce_, &seniorBatch_}) {
        if (hasSenior) button->changeToSmall();
        else button->changeToNormal();
        const engine::Size size = button->getBtnInstance().size();
        button->node().setSize(size);
        button->getBtnInstance().setPosition({size.w / 2, size.h / 2});
        button->setTitleSize({size.w - 18, 28});
    }
    engine::Node& bar = part(node(), "Bottom_Node_awake");
    VeskDToCenter(bar, hasSenior ? 8 : 30, VeskDFIsRA(), true);
    bar.setScale(hasSenior ? 0.95f : 1);  // four side by side keep a margin

    showOffer(once_, once, i18n(once.price ? "weapon_btn_02" : "weapon_btn_05"));
    showOffer(batch_, batch, batch.price ? timesTitle("weapon_btn_02", batch.count) : i18n("weapon_text_24", {{"num", batch.count}}));
    showOffer(seniorOnce_, offer(SENIOR, false), i18n("weapon_btn_04"));
    showOffer(seniorBatch_, seniorBatch, timesTitle("weapon_btn_04", seniorBatch.count));
    const char* paid = isMulti ? "weapon_btn_02" : "weapon_btn_03";
    const char* name = again.isSenior() ? "weapon_btn_04" : again.price ? paid : "weapon_btn_05";
    showOffer(again_, again, isMulti ? timesTitle(name, again.count) : i18n(name));
}

/// It asks first when senior stones are spent or a result is given up.
void godEquipmentView::awaken(const AwakeningOffer& offer, bool isAgain) {
    if (!offer.isEnough()) return VeskDShowMsgTip(i18n(offer.isSenior() ? "weapon_text_17" : "weapon_text_15"));
    const auto request = [weapon = weaponID, offer] { ownWeapons().reqAwake(weapon, offer.count, offer.kind); };
    if (isAgain) return confirmThenWait(i18n("weapon_text_18"), true, request);
    if (offer.isSenior()) return confirmThenWait(i18n("weapon_text_08", {{"num", offer.price}}), true, request);
    request();
    VeskDShowLoading(&node());
}

void godEquipmentView::save() {
    confirmThenWait(i18n("weapon_text_07"), false,
                    [weapon = weaponID] { ownWeapons().reqSave(weapon, ownWeapons().getSelectedKeyTab(weapon)); });
}

void godEquipmentView::confirmThenWait(const std::string& question, bool canRefuse, engine::Fn<> request) {
    VeskDShowMsgBox(question, i18n("common_text_204"), canRefuse ? i18n("common_text_185") : "",
                    [weak = engine::WeakRef<godEquipmentView>(this), request](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES || !weak.get()) return;
                        request();
                        VeskDShowLoading(&weak.get()->node());
                    });
}
