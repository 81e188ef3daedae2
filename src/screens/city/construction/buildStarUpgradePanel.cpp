#include "screens/city/construction/buildStarUpgradePanel.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/mainCity.h"
#include "base/records/research.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/object/value.h"
#include "engine/phone/phone.h"
#include "screens/city/construction/buildOfferBadge.h"
#include "state/city/buildCosts.h"
#include "state/city/buildLogic.h"
#include "state/city/buildMoreInfoRead.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/research/offerCtrls.h"
#include "ui/costs.h"
#include "ui/dialogs/commonQuickUseView.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildStarUpgradePanel)

buildStarUpgradePanel::buildStarUpgradePanel(engine::Body body, std::string_view description)
    : buildWorkPanel(std::move(body)),
      description_(child<engine::Text>(description)),
      decree_(*engine::create<buildOfferBadge>(child("Buff_radiantDecree"), VeskDGetCtrl<radiantDecreeCtrl>(),
                                               buildOfferBadge::Parts{"Button_1", "Image_radiant", "Text_1", "RadiantDecreeBuffPop",
                                                                      "activity_name_9001442", "RadiantDecreeMain"})) {
    child<engine::Button>("Button_help").onClick([this] { btnHelpCallBack(); });
    for (int lamp = 1; auto* light = node().find<engine::Button>("Image_light" + std::to_string(lamp)); ++lamp)
        light->onClick([this, lamp] { btnLightCallBack(lamp); });
}

void buildStarUpgradePanel::open(const engine::Value& record) {
    const int64_t bid = record.value("bid", int64_t{BUILDID::CASTLE});
    const int64_t iid = record.value("iid", VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).iid);
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, iid);
    const Subject subject{bid, iid, cell ? cell->index : 0};
    if (record["bid"].isNothing()) begin(subject);  // an example, however low the castle is
    else initUpgradeStarData(subject);
}

/// Nothing is shown of a building whose stars are locked or complete.
void buildStarUpgradePanel::initUpgradeStarData(const Subject& subject) {
    begin(subject);
    if (!buildLogic::isBuildingStarUnlock(subject.bid, subject.iid) || buildLogic::buildStarLvIsFull(subject.bid, subject.iid))
        runActClose();
}

void buildStarUpgradePanel::onMessageListener() {
    buildWorkPanel::onMessageListener();
    refreshOn<MESSAGE_RADIANT_DECREE_REFRESH>();
}

void buildStarUpgradePanel::workEnded(const MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK& end) {
    const bool isShown = end.bid == subject_.bid && end.iid == subject_.iid;
    if (isShown && end.optype == BUILD_OPERATE_TYPE::DEMOLISH) VeskDRemoveAllPanelFromManager();
    else refreshSoon();
}

/// On a low screen the lanterns would hang before the building that is raised.
void buildStarUpgradePanel::fitToScreen() {
    buildWorkPanel::fitToScreen();
    constexpr float low = 960;
    if (engine::Node* lanterns = node().find("Node_Effect_ghjzqh01")) lanterns->setVisible(engine::screenSize().h >= low);
}

int buildStarUpgradePanel::starLv() const {
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(subject_.bid, subject_.iid);
    return cell ? cell->starLv : 0;
}

// --- The work

buildWorkPanel::Wording buildStarUpgradePanel::wording() const {
    return {"Glory_text_10", "Glory_text_14", "Glory_text_23", RESBUYVIEW_TYPE::UPGRADE_STAR};
}
std::optional<Requirement> buildStarUpgradePanel::readNeeds() const {
    return buildLogic::isCanUpgradeStar(subject_.bid, subject_.iid).requirement;
}

/// The stars of one building hinder nobody while a second one can have its own raised.
BuildNeeds buildStarUpgradePanel::rowsOf(const Requirement& needs) const {
    BuildNeeds rows;
    if (needs._buildStarQueueList.size() >= std::size(gQueueTypeDef::starQueues))
        addNeeds(rows, BUILD_CONDITION_TYPE_TIME, needs._buildStarQueueList);
    addNeeds(rows, BUILD_CONDITION_TYPE_TIME, needs._buildQueueList);
    addNeeds(rows, BUILD_CONDITION_TYPE_BUILD, needs._retPreCond);
    addNeeds(rows, BUILD_CONDITION_TYPE_STAR, needs._retPreStar);
    addNeeds(rows, BUILD_CONDITION_TYPE_ITEM, needs._retCostItems);
    addNeeds(rows, BUILD_CONDITION_TYPE_TOOL, needs._retCostTools);
    addNeeds(rows, BUILD_CONDITION_TYPE_RES, needs._retCostRes);
    return rows;
}

/// Amber and star stone are not sold for gold.
buildWorkPanel::Status buildStarUpgradePanel::statusOf(const BuildNeeds& rows) const {
    const bool blocked = lacks(rows, {BUILD_CONDITION_TYPE_BUILD, BUILD_CONDITION_TYPE_STAR, BUILD_CONDITION_TYPE_ITEM});
    if (blocked || !needs_._buildQueueList.empty()) return CANT_BY_BUILD;
    if (lacks(rows, {BUILD_CONDITION_TYPE_TIME})) return CANT_BY_BUILDER;
    if (lacks(rows, {BUILD_CONDITION_TYPE_RES})) return CANT_BY_RES;
    return lacks(rows, {BUILD_CONDITION_TYPE_TOOL}) ? CANT_BY_TOOL : CAN_BUILD;
}

/// The second queue takes over while the first one is busy; the statue has its own.
int64_t buildStarUpgradePanel::queueType() const {
    if (subject_.bid == BUILDID::STAR_BRAVE_STATUE) return gQueueTypeDef::glorious_upgrade;
    const bool busy = std::ranges::count(needs_._buildStarQueueList, int64_t{gQueueTypeDef::build_star_queue}, &Queue::qtype);
    return busy ? gQueueTypeDef::build_star_queue_privilege : gQueueTypeDef::build_star_queue;
}

void buildStarUpgradePanel::beforeWork(bool, engine::Fn<> then) {
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(subject_.bid, subject_.iid);
    if (!cell || cell->stateEx != BUILD_STAR_STATE::UPGRADEING) return then();
    sayIsRaising();
}

void buildStarUpgradePanel::sayIsRaising() {
    VeskDShowMsgTip(i18n("Glory_text_31", {{"build", ""}}));
    closeAll();
}

ErrCode buildStarUpgradePanel::check(int mode) const { return buildLogic::upgradeStar(subject_.index, mode, needs_, subject_.bid); }

void buildStarUpgradePanel::send(int mode) {
    VeskDSendMessage(MESSAGE_BUILD_STAR_UPGRADE{subject_.index, subject_.bid, subject_.iid, queueType()});
    VeskDGetCtrl<cityCtrl>().upgradeBuildStarReq(subject_.index, mode, subject_.bid);
}

bool buildStarUpgradePanel::goesOn() const { return !buildLogic::buildStarLvIsFull(subject_.bid, subject_.iid); }
std::string buildStarUpgradePanel::busyTip() const {
    return i18n(needs_._buildStarQueueList.size() > 1 ? "architectural_brilliance_level_tips" : "Glory_text_22");
}

void buildStarUpgradePanel::scrollSingleCallBack(const BuildNeed& need) {
    if (need.singleType == BUILD_CONDITION_TYPE_STAR) return goToStars(need.as<Requirement::Star>().bid);
    if (need.singleType == BUILD_CONDITION_TYPE_ITEM) {
        const auto wanted = need.as<Requirement::Tool>();
        if (commonQuickUseView::offers(wanted.toolid))
            VeskDOpenPanel("commonQuickUseView", {{"itemID", wanted.toolid}, {"count", wanted.toolcount - wanted.curcount}});
        else VeskDShowMsgTip(i18n("Glory_text_61"));
        return;
    }
    if (need.singleType != BUILD_CONDITION_TYPE_BUILD) return buildWorkPanel::scrollSingleCallBack(need);
    const int64_t wanted = need.as<Requirement::Building>().bid;
    closeAll();
    mildGuideManager::starToUpgrade(wanted);
}

/// Goes on with the building whose stars are missing. One that is too low for stars is pointed at, and so is one whose stars are being
/// raised: there is nothing to pay for now.
void buildStarUpgradePanel::goToStars(int64_t bid) {
    const auto& city = VeskDGetCtrl<cityCtrl>();
    const auto highest = city.getBuildMaxLv(bid), brightest = city.getBuildMaxStarLv(bid);
    const auto cell = city.getBuildCell(bid, brightest.lv ? brightest.iid : highest.iid);
    const bool isStatue = bid == BUILDID::STAR_BRAVE_STATUE, tooLow = !isStatue && highest.lv < CASTLE_LV90_LIMITED;
    if (cell && cell->stateEx == BUILD_STAR_STATE::UPGRADEING) {
        isSkip = false;
        VeskDGotoCityBuild({.bid = bid, .iid = cell->iid, .isRecover = true});
        return sayIsRaising();
    }
    if (!cell || cell->state == BUILD_STATE::DEMOLISHING || tooLow) {
        if (tooLow) VeskDShowMsgTip(i18n("Glory_text_41"));
        return leaveTo(bid);
    }
    isSkip = true;
    if (isStatue) {  // it has a panel of its own, which hides the city
        VeskDOpenPanel("buildUpgradeStatueBrave", {{"bid", bid}, {"iid", cell->iid}});
        return closeAll();
    }
    goOnWith({bid, cell->iid, cell->index});
    const auto offset = buildLogic::getBuildStarJumpOffset(cell->index);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.buildIndex = cell->index,
                                                       .scale = VeskDGetBuildTypeByBid(bid) ? 1.3f : 1,
                                                       .xOffset = offset.x,
                                                       .yOffset = offset.y,
                                                       .yShare = 0.5f,
                                                       .onLowest = true,
                                                       .noScaleDuration = true,
                                                       .noOffsetDuration = true});
}

// --- What it shows

/// Each value before and after, what is new first.
static engine::Markup starGains(std::vector<buildMoreInfoRead::GainRow> gains) {
    std::ranges::stable_partition(gains, &buildMoreInfoRead::GainRow::isPlus);
    engine::Markup text;
    for (const auto& gain : gains) {
        if (!text.pieces().empty()) text += engine::Markup("\n");
        text += engine::Markup(gain.title + "\n") + engine::Markup::span(engine::Markup(gain.value), {.bold = true});
        if (gain.nextValue.empty()) continue;
        text += engine::Markup(VeskDFIsRA() ? " ← " : " → ");
        text += engine::Markup::span(engine::Markup(gain.nextValue), {.colour = colours::cardGood, .bold = true});
        if (gain.isPlus) text += VeskDWrapReplaceTag({.images = {"#icon_arrow_03.png"}, .size = {15, 15}});
    }
    return text;
}

void buildStarUpgradePanel::showSubject() {
    decree_.setAvailable(true);
    name_.setText(buildDescribeRead::getName(subject_.bid));
    child<engine::Text>("Text_nextLvValue").setText(i18n("Glory_text_24", {{"lv", starLv() + 1}}));
    description_.setMarkup(starGains(buildMoreInfoRead::getUpgradeStarInfoData(subject_.bid, subject_.iid)));
    refreshTextTip({"Glory_text_58", "Glory_text_56", "Glory_text_57"});
    showLamps();
}

void buildStarUpgradePanel::refreshTextTip(const Shortage& keys) {
    const auto isShort = [this](ItemId item) {
        return std::ranges::any_of(needs_._retCostItems, [=](const auto& cost) { return cost.toolid == item && !cost.isreach; });
    };
    const bool amber = isShort(gBadgeItemID::AMBER_ID), stone = isShort(starStoneID);
    shortage_.setVisible(amber || stone);
    shortage_.setText(i18n(amber && stone ? keys.both : amber ? keys.amber : keys.starStone));
}

/// Five lamps, lit as far as the stars have gone through the colours.
void buildStarUpgradePanel::showLamps() {
    buildStarColor = cityltCtrl::getBuildStarColor(starLv(), subject_.bid);
    for (int lamp = 1; auto* light = node().find<engine::Button>("Image_light" + std::to_string(lamp)); ++lamp) {
        light->setFrames(cityltCtrl::getBuildStarImageByColor(lamp <= buildStarColor ? lamp + 1 : 1));
        if (engine::Node* glow = node().find("Node_light" + std::to_string(lamp))) glow->setVisible(lamp < buildStarColor);
    }
}

void buildStarUpgradePanel::btnLightCallBack(int lamp) {
    static constexpr std::string_view colours[] = {"", "Glorious_text_11", "Glorious_text_12", "Glorious_text_13", "Glorious_text_14"};
    if (lamp < buildStarColor) return;
    VeskDPlaySound();
    if (buildStarColor == std::ssize(colours)) VeskDShowMsgTip(i18n("Glory_text_12"));
    else if (lamp == buildStarColor || !buildStarColor)
        VeskDShowMsgTip(i18n("Glory_text_11", {{"lv", cityltCtrl::getBuildStarLv(buildStarColor + 1, subject_.bid)}}));
    else VeskDShowMsgTip(i18n("Gather_text_18", {{"light", i18n(colours[buildStarColor])}}));
}

void buildStarUpgradePanel::btnHelpCallBack() {
    VeskDPlaySound();
    if (userSDKManager::isSDKLogin())
        userSDKManager::showFAQSection(gSDKDef::FAQSectionType::BUILD_STAR.forChannel(userSDKManager::getChannel()));
    else VeskDShowHelpMsgTip(i18n("buildDes_common_star"));
}
