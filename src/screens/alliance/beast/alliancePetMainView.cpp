#include "screens/alliance/beast/alliancePetMainView.h"

#include "base/constants/allianceDef.h"
#include "base/constants/allianceMenuDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/territory.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/beast/alliancePetDonateBtn.h"
#include "screens/alliance/beast/alliancePetRewardPopView.h"
#include "screens/alliance/beast/alliancePetSpeedUpBox.h"
#include "screens/alliance/beast/beastWords.h"
#include "screens/alliance/beast/petShowSingle.h"
#include "screens/alliance/menuFeature.h"
#include "screens/alliance/science/effectUI.h"
#include "screens/worldMap/worldMapFunction.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(alliancePetMainView)

using namespace gAlliancePetState;
using engine::Text;

namespace {
constexpr float authoredHeight = 960;

alliancePetCtrl& beast() { return VeskDGetCtrl<alliancePetCtrl>(); }
bool isIpad() { return engine::screenSize().h < authoredHeight; }
float getOffset() { return std::clamp(engine::screenSize().h - authoredHeight, 0.f, 176.f); }

/// The menu's entry leads to the wait, to the choice, or to the beast itself.
const AllianceMenuFeature beastScreens(ALLIANCE_MAIN_MENU_TYPE::PET, {.screen = []() -> std::string_view {
                                           if (beast().getAlliancePetState() != CALL) return "alliancePetMainView";
                                           return beast().getAlliancePetCallTimeCD() > 0 ? "alliancePetReduceTimeView"
                                                                                         : "alliancePetSelectView";
                                       }});
}  // namespace

alliancePetMainView::alliancePetMainView()
    : basePanel("alliancePetMainView"),
      pet_(widget<petShowSingle>("CCS_petShowSingle_pet")),
      points_(widget<commonProgressBar>("CCS_commonProgressBar_point")),
      time_(VeskDCreateTimerLabel(child<Text>("Text_time"))),
      donateTime_(VeskDCreateTimerLabel(child<Text>("Text_donate_time"))),
      trialTime_(VeskDCreateTimerLabel(child<Text>("Text_time_state_3"))) {
    constexpr float petRise = 80;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("CCS_commonFramTitle_pet").setTitle(i18n("alliance_beast_text_31"));
    pet_.node().setPosition(pet_.node().position() + engine::Vec2(0, petRise));
    child<engine::Image>("Image_progress").setFrame("icon_beast_point");
    child<Text>("Text_30").setText(i18n("alliance_beast_text_18"));
    child<Text>("Text_des_1").setText(i18n("alliance_beast_text_17"));
    donateTime_.setTimeEndListener([this] { refreshDonateTime(); });
    buildButtons();
    buildEffects();
    for (engine::Node* part : {panels_[0], panels_[1], panels_[2], &reward_, &pet_.node()}) part->setVisible(false);
    VeskDAskForPage(node(), [] { beast().sendReqPetInfo(); });
}

void alliancePetMainView::onMessageListener() {
    const auto answered = [this] { VeskDCloseLoading(&node()); };
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_REQ_INFO_BACK>(this, [=, this](auto&) {
        answered();
        setPetInfo(beast().getAlliancePetType());
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_UPDATE_INFO>(this, [this](auto& change) { changed(change); });
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_DONATE_SUCCESS>(this, [=, this](auto&) {
        answered();
        refreshState2();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_CONTRIBUTE_DOUBLE>(this, [this](auto& news) {
        effectUI::addAllianceScienceContributeEffect(*panels_[1]);
        effectUI::addAllianceScienceRunDoubleAnimation(*panels_[1], news.bType);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_DONATE_CD_CLEAN_SUCCESS>(this, [=, this](auto&) {
        answered();
        refreshDonateTime();
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_NORMAL_ERR>(this, [=](auto&) { answered(); });
    closeWithoutAltar(*this);
}

// --- What it is made of

void alliancePetMainView::buildEffects() {
    const auto glow = VeskDCreateEffectNode({{.plist = "et_shenshouxiulian_04.plist", .scale = {6.9053f, 2.0733f}}});
    glow->setPosition({320, 50});
    child("Panel_show").add(glow, 2);
    trialGlow_ = &reward_.add(VeskDCreatAnimation("touzhi"));
    trialGlow_->setPosition({35, 37});
    trialGlow_->setScale(0.75f);
    for (const char* name : {"Sprite_fire_left", "Sprite_fire_right"}) addJetFire(child(name), {0, 0});
}

void alliancePetMainView::buildButtons() {
    constexpr float apart = 100, iconScale = 0.82f;
    const engine::Ref<engine::Node> ranking = reward_.clone();
    reward_.parent()->add(ranking).setPosition(reward_.position() + engine::Vec2(0, apart));
    ranking->name = "Image_bg_rank";
    engine::part<Text>(*ranking, "Text_name").setText(i18n("common_text_851"));
    engine::part<engine::Sprite>(*ranking, "Sprite_icon").setFrame("icon_devilvalley_rank.png");
    engine::part(*ranking, "Sprite_icon").setScale(iconScale);
    engine::onTap(*ranking, [](engine::Touch&) {
        VeskDPlaySound();
        beast().sendReqWorshipRank();
        VeskDOpenPanel("collectSalaryAllianceRank", {{"title", i18n("god_beast_text_45")}, {"score", i18n("god_beast_text_46")}});
    });
    engine::part<Text>(reward_, "Text_name").setText(i18n("alliance_beast_btn_03"));
    engine::onTap(reward_, [this](engine::Touch&) {
        const auto rewards = engine::create<alliancePetRewardPopView>();
        rewards->setRewardInfo(petType_);
        rewards->show();
    });

    for (engine::Node* place : VeskDGetChildsArrayByName(&node(), "CCS_alliancePetDonateBtn_", gAScienceDonateType::Senior, 1, true)) {
        auto& button = *tableBtn_.emplace_back(&widget<alliancePetDonateBtn>(place->name));
        button.setDonateType(int(tableBtn_.size()));
        button.setHandle([this](int type) { donate(type); });
    }
    auto& call = child<engine::Button>("Button_call");
    call.setTitle(i18n("arena_btn_04"));
    VeskDAutoSizeButtonText(call, engine::Size{192, 50});
    call.onClick([this] { callRally(); });
    auto& help = child<engine::Button>("Button_help");
    help.setVisible(IsArClient());
    onPress(help, [] { userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_ALTAR_PET); });
}

// --- What it shows

void alliancePetMainView::setPetInfo(int64_t petType) {
    petType_ = petType;
    initData();
}

void alliancePetMainView::initData() {
    state_ = beast().getAlliancePetState();
    curShowLv_ = beast().getAlliancePetLv();
    if (state_ == CALL) return;
    if (state_ == BLESS) refreshState1();
    if (state_ == DONATE) refreshState2();
    if (state_ == TRIAL) refreshState3();
    name_.setText(alliancePetRead::getName(petType_));
    refreshModel();
}

void alliancePetMainView::changed(const MESSAGE_ALLIACNE_PET_UPDATE_INFO& change) {
    if (change.statusChange) {
        const bool hasLeft = beast().getAlliancePetState() == CALL;
        if (hasLeft) VeskDShowMsgTip(i18n("alliance_beast_text_35"));
        VeskDRemoveAllAfterPanelFromManager(this, !hasLeft);
        if (!hasLeft) setPetInfo(beast().getAlliancePetType());
    } else if (change.lvChange || change.pointChange) {
        if (petType_) VeskDCloseLoading(&node());
        refreshState2();
    } else if (change.lifeChange) {
        refreshLife();
    }
}

void alliancePetMainView::showPanel(int state) {
    for (const int each : {BLESS, DONATE, TRIAL}) panels_[size_t(each - 1)]->setVisible(each == state);
    const auto light = [this](engine::Node*& effect, std::string_view holder, std::string_view layout, bool shown) {
        if (shown && !effect) {
            effect = &child(holder).add(VeskDCreatAnimation(layout));
            effect->setPosition({320, -80});
        }
        if (effect) effect->setVisible(shown);
    };
    light(blessEffect_, "Panel_show", "shenshouzhufu", state == BLESS);
    light(trialEffect_, "Panel_show_effect", "shenshou", state == TRIAL);
    reward_.setVisible(state == DONATE);
    time_.node().setVisible(state != TRIAL);
    fitPlate();
}

void alliancePetMainView::showTime(timerLabel& label, std::string_view key, int64_t seconds) {
    label.setTimeLast([key](const std::string& time, double) { return i18n(key) + " " + time; });
    label.beginTime(double(seconds));
}

void alliancePetMainView::refreshModel() {
    const auto [pid, rank] = alliancePetRead::getPetSinglePidAndRank(petType_, curShowLv_);
    pet_.node().setVisible(true);
    pet_.initData({pid, rank});
}

/// Its blessing.
void alliancePetMainView::refreshState1() {
    showPanel(BLESS);
    title_.setText(i18n("alliance_beast_text_20"));
    showTime(time_, "alliance_beast_text_19", beast().getAlliancePetBlessingTimeCD());
    child<Text>("Text_30_0").setText(alliancePetRead::getWishDesByType(petType_, beast().getAlliancePetLv()));
}

/// It is fed. News of that may come when this is over, or before he has heard which beast it is.
void alliancePetMainView::refreshState2() {
    if (!petType_ || beast().getAlliancePetState() != DONATE) return;
    curShowLv_ = beast().getAlliancePetLv();
    showPanel(DONATE);
    showTime(time_, "alliance_beast_text_10", beast().getAlliancePetReturnTimeCD());
    for (alliancePetDonateBtn* button : tableBtn_) button->initData(petType_);
    refreshDonateTime();
    trialGlow_->setVisible(curShowLv_ >= alliancePetRead::getMinTrailLevel(petType_));
    refreshNodeLvInfo();
    refreshModel();
}

void alliancePetMainView::refreshDonateTime() {
    const int64_t left = beast().getDonateTimeCD();
    for (const char* part : {"Text_donate_time", "Image_des1_bg", "frame_maintenance"}) child(part).setVisible(left > 0);
    if (left <= 0) return donateTime_.endTime();
    const bool isLocked = beast().checkDonateLock();
    donateTime_.setColor(isLocked ? colours::missing : colours::value);
    donateTime_.setTimeLast([isLocked](const std::string& time, double) {
        return i18n(isLocked ? "common_text_donateAgainIn" : "common_text_donationWait", {{"time", time}});
    });
    donateTime_.beginTime(double(left));
}

void alliancePetMainView::refreshNodeLvInfo() {
    constexpr float toArrow = 33, toValue = 65;
    constexpr std::string_view highest = "(MAX)";
    maxLv_ = alliancePetRead::getMaxLevel(petType_);
    const bool isAtTop = curShowLv_ == maxLv_, isNextTop = curShowLv_ + 1 == maxLv_;
    const auto level = [](int lv) { return i18n("common_text_100", {{"lv", lv}}); };
    const auto power = [this](int lv) { return formatnumberthousands(alliancePetRead::getSword(petType_, lv)); };
    const auto showRow = [&](const std::string& number, const std::string& now, const std::string& next) {
        auto& row = child<Text>("Text_row_" + number);
        auto& value = child<Text>("Text_value_" + number);
        engine::Node& arrow = child("Sprite_row_" + number);
        row.setText(isAtTop ? now + std::string(highest) : now);
        value.setText(isNextTop ? next + std::string(highest) : next);
        const auto beside = [&](float away) { return row.position().x - VeskDFSign(row.drawnSize().w + away); };
        arrow.setPosition({beside(toArrow), arrow.position().y});
        value.setPosition({beside(toValue), value.position().y});
        arrow.setVisible(!isAtTop);
        value.setVisible(!isAtTop);
    };
    title_.setText(i18n(isAtTop ? "alliance_beast_grown" : "alliance_beast_text_11"));
    showRow("1", labelled("common_text_279", level(curShowLv_)), level(curShowLv_ + 1));
    showRow("2", labelled("alliance_beast_text_13", power(curShowLv_)), power(curShowLv_ + 1));

    auto& label = child<Text>("Text_curPoint");
    if (isAtTop) {
        label.setText(i18n("common_text_283"));
        return points_.setProgressDate({1, 1});
    }
    const auto need = alliancePetRead::getNeedPoint(petType_, curShowLv_);
    if (!need) return;
    const int64_t point = beast().getAlliancePetData().point;
    label.setText(formatnumberthousands(point) + "/" + formatnumberthousands(*need));
    points_.setProgressDate({double(*need), double(point)});
}

/// Its trial.
void alliancePetMainView::refreshState3() {
    constexpr float fromText = 20;
    showPanel(TRIAL);
    showTime(trialTime_, "alliance_beast_text_10", beast().getAlliancePetReturnTimeCD());
    rewards_.show(petType_, curShowLv_);
    const std::string level = i18n("common_text_100", {{"lv", curShowLv_}});
    auto& text = child<Text>("Text_lv");
    text.setText(labelled("alliance_beast_text_16", level));
    const float away = text.drawnSize().w / 2 + fromText;
    for (const auto& [ornament, side] : {std::pair("Sprite_lv_l", -1.f), std::pair("Sprite_lv_r", 1.f)})
        child(ornament).setPosition({320 + side * away, child(ornament).position().y});
    child<Text>("Text_des_2").setText(alliancePetRead::getWishDesByType(petType_, curShowLv_));
    child<Text>("Text_cur_lv").setText(level);
    refreshLife();
}

void alliancePetMainView::refreshLife() {
    const int left = beast().getAlliancePetLeftLife();
    life_.setPercent(float(left));
    child<Text>("Text_hp").setText(VeskDFValueSuit(left, "%"));
}

// --- What he does

void alliancePetMainView::donate(int type) {
    if (const int64_t wait = VeskDGetCtrl<memberMgr>().getWaitToDonate())
        return VeskDShowMsgTip(i18n("alliance_beast_notice_07", {{"time", durationInWords(wait)}}));
    if (maxLv_ == curShowLv_) return VeskDShowMsgTip(i18n("common_text_283"));
    if (!beast().checkDonateLock()) {
        beast().reqDonatePet(type);
        VeskDShowLoading(&node());
        return;
    }
    const auto box = engine::create<alliancePetSpeedUpBox>();
    box->initData({.msg = i18n("common_text_656"), .tableArgv = {.speedUpName = i18n("common_text_655")}});
    box->show();
}

void alliancePetMainView::callRally() {
    VeskDPlaySound();
    if (!VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::LAUNCH_WAR))
        return void(
            VeskDShowMsgBox(i18n("common_text_2371", {{"des", i18n("common_text_2373")}}) + "\n" + i18n("alliance_beast_joinAllies"),
                            i18n("common_text_204"), {}, [](int answer, commonPromptBox&) {
                                if (answer == MSGBOX_CALLBACK_YES) VeskDOpenPanel("allianceWarView");
                            }));
    const auto altar = VeskDGetCtrl<allianceTerritoryAPI>().getMainBuildingPos(gAllianceBuilding::ALTAR);
    if (altar) worldMapFunction::GotoTrialMass(*altar, beast().getMapAltarId());
}

// --- Low and high screens

void alliancePetMainView::lift(engine::Node& node, float by) {
    const float more = by - std::exchange(lifted_[&node], by);
    node.setPosition({node.position().x, node.position().y + more});
}

void alliancePetMainView::fitToScreen() {
    const bool isLow = isIpad();
    // The panels reach higher up a low screen; on a high one they make room, and the beast comes nearer.
    constexpr float smallPet = 0.7f, usualPet = 0.9f, grows = 0.0012f, nears = 0.6f, widens = 0.1f;
    pet_.node().setScale(isLow ? smallPet : usualPet + grows * getOffset());
    for (engine::Node* shown : {&pet_.node(), &child("Sprite_fire_left"), &child("Sprite_fire_right")})
        lift(*shown, isLow ? 90 : -nears * getOffset());
    const float apart = isLow ? 164 : 193 + widens * getOffset();  // the fires stand free, on either side of the pedestal
    for (const auto& [fire, x] : {std::pair("Sprite_fire_left", 320 - apart), std::pair("Sprite_fire_right", 320 + apart)})
        child(fire).setPosition({x, child(fire).position().y});
    for (engine::Node* panel : panels_) lift(*panel, isLow ? 93 : -getOffset());
    lift(child("Node_time_state_3"), isLow ? 18 : getOffset());
    lift(child("Node_hp"), isLow ? -90 : getOffset());
    lift(child("Node_lvInfo"), isLow ? -10 : 0);
    lift(child("Node_bar"), isLow ? -5 : 0);
    lift(plate_, isLow ? 2 : 0);
    for (engine::Node* tile : {&reward_, &child("Image_bg_rank")}) lift(*tile, isLow ? 15 : 0);
    for (const char* ornament : {"Image_line1", "Image_line1_1", "Image_line2", "Image_lace_r", "Image_lace_l", "Image_time_state_3"})
        child(ornament).setVisible(!isLow);
    fitPlate();

    constexpr float underPanels = 56, leastRoom = 120;  // for what the members have brought
    engine::Node& offerings = child("Image_offerings");
    const float room = engine::screenSize().h - authoredHeight - getOffset() + underPanels;
    offerings.setVisible(room > leastRoom);
    offerings.setScale(std::min(room / offerings.size().h, 1.f));
}

void alliancePetMainView::fitPlate() {
    const bool isTrial = beast().getAlliancePetState() == TRIAL;
    title_.setVisible(!isIpad() && !isTrial);
    plate_.setSize({640, !isIpad() ? 84.f : isTrial ? 65.f : 50.f});
}
