#include "screens/alliance/territory/allianceBuildMainInfoView.h"

#include "base/calendar.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/SDKDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/territory/allianceBuildMainSingle.h"
#include "screens/alliance/territory/buildPlacement.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/nodes/buildingFire.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceBuildMainInfoView)

using namespace gAllianceBuilding;
using namespace gAllianceBuildingStatus;

namespace {
std::string outOfFull(int64_t current, int64_t full) { return i18n("common_text_155", {{"member", current}, {"total", full}}); }
}  // namespace

allianceBuildMainInfoView::allianceBuildMainInfoView() : basePanel("allianceBuildMainInfoView") {
    isHideCurrentSceneView = true;
    bindBtnClose();
    const std::pair<const char*, std::string> texts[] = {{"Text_fireTitle", i18n("common_text_398")},
                                                         {"Text_staminaTitle", i18n("common_text_2996")},
                                                         {"Text_noticeRank", i18n("common_text_3011", {{"rank", "R4"}})},
                                                         {"Text_noticeFire", i18n("common_text_3001")},
                                                         {"Text_coldTitle", i18n("common_text_3000")}};
    for (const auto& [name, text] : texts) child<engine::Text>(name).setText(text);
    coldTime_.setPosition({coldTitle_.position().x + VeskDFSign(-coldTitle_.drawnSize().w - 10), coldTitle_.position().y});
    recycle_.setTitle(i18n("common_text_2993"));
    onPress(recycle_, [this] { demolish(); });
    onPress(child<engine::Button>("Button_point"), [this] { restore(gAllianceBuildingRestoreCostType::BONUS); });
    onPress(child<engine::Button>("Button_gold"), [this] { restore(gAllianceBuildingRestoreCostType::GOLD); });
    onPress(child<engine::Button>("Button_help"), [this] {
        using namespace gSDKDef::FAQSingleType;
        userSDKManager::showSingleFAQ(record_.bid == ALTAR ? ALLIANCE_ALTAR : ALLIANCE_BUILD);
    });
}

void allianceBuildMainInfoView::fitToScreen() {
    constexpr float leastHeight = 390, aroundPicture = 145, leastPicture = 245, pictureWidth = 610;
    auto& description = child<engine::ScrollView>("Top_Size_ScrollView_des");
    const float shown = description.size().h, height = std::max(shown, leastHeight);
    description.setContentSize({640, height}, engine::ScrollView::Hold::Start);
    description.setBounce(shown < leastHeight);
    engine::Node& hanging = child("Node_buildInfo");
    hanging.setPosition({hanging.position().x, height});
    child("Node_words").setPosition({child("Node_words").position().x, 0});  // at its foot
    const float picture = std::max(leastPicture, shown - aroundPicture);
    child("Image_buildBg").setSize({pictureWidth, picture});
    for (const char* middle : {"Image_build", "Node_flag"}) child(middle).setPosition({child(middle).position().x, -picture / 2});
    if (record_.bid) showBuilding();
}

void allianceBuildMainInfoView::showBuilding() {
    auto& picture = child<engine::Image>("Image_build");
    const engine::Rect stage = child("Image_buildBg").box();
    if (record_.bid == FLAG) {
        const float height = std::min(430.f, stage.h * 0.86f), margin = (stage.h - height) / 2;
        allianceDesRead::standOnTower(child("Node_flag"), picture, {stage.x + stage.w / 2, stage.y + margin}, height);
    } else {
        allianceBuildMainSingle::showPicture(picture, record_.bid, {560, std::min(400.f, stage.h * 0.82f)});
    }
    setBurning(picture, record_.status == BURNING);
}

void allianceBuildMainInfoView::open(const engine::Value& record) {
    initData(VeskDGetCtrl<allianceTerritoryAPI>().getMainBuilding(record.value("bid", int64_t{PALACE})));
}

void allianceBuildMainInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_CHANGE>(this, [this](auto& change) {
        if (change.bid == record_.bid) initData(AllianceBuilding(record_));
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_DESTROY>(this, [this](auto& gone) {
        if (gone.id && gone.id == record_.id) closePanel();
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {
        if (record_.status != NONE && record_.status != DESTROY) showRights();
    });
}

void allianceBuildMainInfoView::initData(const AllianceBuilding& record) {
    record_ = record;
    VeskDGetCtrl<allianceTerritoryAPI>().update(record_);
    for (engine::Node* part :
         std::initializer_list<engine::Node*>{&absent_, &coldTitle_, &coldTime_, &standing_, &change_, &fire_, &recovery_})
        part->setVisible(false);
    VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
    widget<commonFramTitle>("CCS_commonFramTitle_title").setTitle(allianceDesRead::getBuildName(record_.bid));
    child<engine::Text>("Text_des").setText(allianceDesRead::getBuildDes(record_.bid));
    showBuilding();
    engine::Node& flag = child("Node_flag");
    flag.removeChildren();
    flag.setVisible(record_.bid == FLAG);
    if (const auto alliance = VeskDGetCtrl<allianceMgr>().getAllianceInfo(); alliance && record_.bid == FLAG)
        allianceDesRead::getFlagWithParticle(alliance->flag, flag);
    child("Button_help").setVisible(record_.bid != PRIMARY_PALACE);
    writeDurability();
    if (record_.status == NONE || record_.status == DESTROY) showAbsent();
    else showStanding();
}

void allianceBuildMainInfoView::showAbsent() {
    const bool isDestroyed = record_.status == DESTROY;
    absent_.setVisible(true);
    std::string notice = i18n("common_text_2992");
    const bool showsDurability = isDestroyed && record_.bid != ALTAR;
    if (showsDurability) notice += " " + outOfFull(record_.currentHP, record_.HPMax);
    child<engine::Text>("Text_notice").setText(notice);
    recycle_.setVisible(showsDurability);
    setUsable(recycle_, false);
    if (!isDestroyed || !record_.remainCDTime) return;
    coldTitle_.setVisible(true);
    coldTime_.setVisible(true);
    watch();
}

void allianceBuildMainInfoView::showStanding() {
    standing_.setVisible(record_.bid != ALTAR);
    showRights();
    setUsable(recycle_, record_.bid != PALACE || record_.status != BURNING);
    if (record_.status != BURNING && record_.status != RECOVERING) return;

    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    change_.setVisible(true);
    fire_.setVisible(record_.status == BURNING);
    recovery_.setVisible(record_.status == RECOVERING);
    child<engine::Text>("Text_firePerTime").setText(perHourText(-record_.burningSpeed));
    recovery_.setText(perHourText(record_.recoverSpeed));
    child<engine::Text>("Text_point").setText(formatnumberthousands(territory.getRestoreBonus()));
    child<engine::Text>("Text_gold").setText(formatnumberthousands(territory.getRestoreGold()));
    watch();
}

/// What the player's rank lets him do with a building that stands.
void allianceBuildMainInfoView::showRights() {
    setUsable(child<engine::Button>("Button_point"), allianceDesRead::checkRank());
    recycle_.setVisible(record_.bid != ALTAR ||
                        allianceBuildingltCtrl::canRankMemberDestory(record_.bid, VeskDGetCtrl<memberMgr>().getOwnRank()));
}

void allianceBuildMainInfoView::writeDurability() { stamina_.setText(outOfFull(record_.currentHP, record_.HPMax)); }

void allianceBuildMainInfoView::watch() {
    timer_ = VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
    openTimeUp();
}

void allianceBuildMainInfoView::openTimeUp() {
    AllianceBuilding now = record_;
    VeskDGetCtrl<allianceTerritoryAPI>().update(now);
    if (now.status != record_.status || (now.status == DESTROY && !now.remainCDTime)) return initData(now);
    record_ = now;
    if (now.status == DESTROY) return coldTime_.setText(VeskDConvertSecondToString(double(now.remainCDTime)));
    if (now.status == BURNING) child<engine::Text>("Text_fireTime").setText(VeskDConvertSecondToString(double(now.remainBurningTime)));
    writeDurability();
}

void allianceBuildMainInfoView::restore(int costType) {
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    const bool paysGold = costType == gAllianceBuildingRestoreCostType::GOLD;
    const int64_t price = paysGold ? territory.getRestoreGold() : territory.getRestoreBonus();
    if (paysGold) {
        const auto member = VeskDGetCtrl<memberMgr>().getOwnMember();
        if (member && serviceFunctions::systemTime() - member->joinTime < TIME_LIMITED_24_HOURS * 3600)
            return VeskDShowMsgTip(i18n("common_text_3027", {{"h", TIME_LIMITED_24_HOURS}}));
    } else if (const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance(); !alliance || alliance->bonus < price) {
        return buildPlacement::tellOfMissingPoints();
    }
    BuyBoxData question{.msg = i18n(record_.status == RECOVERING ? "common_text_3029" : "common_text_3028",
                                    {{"name", i18n(paysGold ? "common_text_020" : "common_text_032")}, {"count", price}}),
                        .gold = price,
                        .title = i18n("common_text_204")};
    if (!paysGold) question.parameter = {.isNeedJudge = false, .icon = "icon_alliance_point.png", .width = 40};
    VeskDShowBuyBox(std::move(question),
                    [id = record_.id, bid = record_.bid, costType](int answer, bool) {
                        if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<allianceTerritoryAPI>().restoreAllianceBuilding(id, bid, costType);
                    })
        .onlyWhile(
            [screen = engine::WeakRef(this), status = record_.status] { return screen.get() && screen.get()->record_.status == status; },
            "notice_0026");
}

void allianceBuildMainInfoView::demolish() {
    const int64_t bid = record_.bid;
    if (!allianceBuildingltCtrl::canRankMemberDestory(bid, VeskDGetCtrl<memberMgr>().getOwnRank()))
        return VeskDShowMsgTip(
            bid == PALACE ? i18n("common_text_2997", {{"name", i18n("common_text_526")}, {"build", allianceDesRead::getBuildName(bid)}})
                          : i18n("notice_0073"));
    const bool isPalace = bid == PALACE || bid == PRIMARY_PALACE;
    std::string question = !allianceBuildingltCtrl::isMainBuilding(bid) ? i18n("common_text_3026")
                           : bid == ALTAR                               ? i18n("alliance_beast_notice_01")
                           : isPalace && record_.status == BUILDING     ? i18n("alliance_stronghold_text_091")
                                                                        : i18n("common_text_2998", {{"h", TIME_LIMITED_4_HOURS}});
    const bool holdsLand = isPalace || bid == FORT;
    if (holdsLand && record_.status != BUILDING) question += "\n" + i18n("alliance_stronghold_text_onItsLand");
    allianceManners::confirm(question, [self = engine::WeakRef<allianceBuildMainInfoView>(this)] {
        allianceBuildMainInfoView* screen = self.get();
        if (!screen) return;
        const AllianceBuilding& building = screen->record_;
        if (building.status == BURNING && building.bid == PALACE) return VeskDShowMsgTip(i18n("common_text_3106"));
        VeskDGetCtrl<allianceTerritoryAPI>().demolishAllianceBuilding(building.id, building.bid);
        screen->closePanel();
    });
}
