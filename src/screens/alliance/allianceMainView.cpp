#include "screens/alliance/allianceMainView.h"

#include "base/constants/guideDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/scenes.h"
#include "base/records/territory.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/phone/phone.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/allianceMainScroll.h"
#include "screens/alliance/allianceMenuSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceRelationCtrl.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/rules/recruiting.h"
#include "state/guide/guideCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/player/gametop.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonRedPoint.h"

REGISTER_VIEW(allianceMainView)

namespace {
void openMemberList(engine::Button&) { VeskDOpenPanel("allianceMemberList", {{"aid", VeskDGetCtrl<allianceMgr>().getOwnAid()}}); }

void openInvitations(engine::Button&) {
    if (pyramidWarltCtrl::checkPwXianXiaSai() && !worldMapDefine::isInWarForbid()) VeskDOpenPanel("allianceInviteView");
}

void openManagement(engine::Button&) {
    if (!worldMapDefine::isInWarForbid()) VeskDOpenPanel("allianceManageView");
}

void openGroupMail(engine::Button& button) {
    if (VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::MAIL_ALL)) VeskDOpenPanel("allianceGroupMailView");
    else VeskDShowMsgTip(i18n("common_text_2371", {{"des", i18n("common_text_2372")}}), engine::Ref<engine::Sprite>(), &button);
}

void openAllianceFaq(engine::Button&) {
    if (engine::platform() == engine::Platform::Desktop) VeskDShowHelpMsgTip(i18n("alliance_society_guideText"));
    else if (IsArClient()) userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_WAREHOUSE);
    else userSDKManager::showFAQSection(gSDKDef::FAQSectionType::ALLIANCE.forChannel(userSDKManager::getChannel()));
}
}  // namespace

allianceMainView::allianceMainView() : basePanel("allianceMainView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_069"));
    scrollMain_.setHandle([this](bool isMenu) { bottom_.setVisible(isMenu); });
    bindButton("Button_member", openMemberList);
    bindButton("Button_invite", openInvitations);
    bindButton("Button_manage", openManagement);
    bindButton("Button_mailAll", openGroupMail);
    bindButton("Button_help", openAllianceFaq);
}

void allianceMainView::bindButton(std::string_view name, void (*act)(engine::Button&)) {
    auto& button = child<engine::Button>(name);
    onPress(button, [act, &button] {
        userSDKManager::report2firebase("reportAlliance");
        act(button);
    });
}

void allianceMainView::onMessageListener() {
    const auto refresh = [this](auto&) { initData(); };
    VeskDAddMessage<MESSAGE_ALLIACNE_SETTINGS_SUCCESS, MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE, MESSAGE_ALLIACNE_MEMBER_UPDATE,
                    MESSAGE_ALLIANCE_BUILDING_CHANGE>(this, refresh);
    VeskDAddMessage<MESSAGE_ALLIACNE_CHANGE_FLAG_SUCCESS>(this, [this](auto&) { updateFlag(); });
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto&) { updateGreen(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_BE_KICKED>(this, [](auto&) { VeskDRemoveAllPanelFromManager(); });
}

void allianceMainView::endShow() { initData(); }

/// Its members' power changes without a message, and the list that he comes from has shown the new one.
void allianceMainView::onIntoPanel() {
    if (VeskDGetCtrl<allianceMgr>().getAlliance()) initData();
}

bool allianceMainView::takesBack() { return scrollMain_.takesBack(); }
void allianceMainView::mainScrollMenuCall(int menuType) { scrollMain_.menuCallBack(menuType); }

void allianceMainView::initData() {
    const std::optional<Alliance> alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    if (!alliance) return closePanel();
    const auto show = [this](std::string_view name, const std::string& text) { engine::part<engine::Text>(node(), name).setText(text); };
    show("Text_alliance", formatPlayerName(alliance->abbr, alliance->name));
    show("Text_power", formatnumberthousands(alliance->totalBattle));
    show("Text_memberCount", std::to_string(alliance->getMemberCount()) + "/" + std::to_string(alliance->limitCount));
    show("Text_language", allianceDesRead::getLanguageName(alliance->language));
    show("Text_areaCount", formatnumberthousands(alliance->terrScore));

    constexpr float afterColon = 6;
    leaderLabel_.setText(i18n("common_text_526") + ":");
    leaderName_.setText(alliance->leaderName);
    leaderName_.setPosition(leaderLabel_.position() - engine::Vec2(VeskDFSign(leaderLabel_.drawnSize().w + afterColon), 0));
    child<engine::Button>("Button_mailAll").setBright(VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::MAIL_ALL));
    updateFlag();
    updateGreen();
}

void allianceMainView::updateFlag() {
    const std::optional<Alliance> alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    if (!alliance) return;
    allianceDesRead::getFlagWithParticle(alliance->flag, flag_);
    allianceDesRead::showPyramidPlayoffsTop3(alliance->aid, *this);
}

void allianceMainView::updateGreen() {
    const bool mayAnswer = !worldMapDefine::isInWarForbid(true) && allianceDesRead::checkRank();
    const auto show = [](engine::Node& button, int count) {
        engine::Node& badge = engine::part(button, "Sprite_green");
        auto& number = engine::part<engine::Text>(badge, "Text_num");
        badge.setVisible(count > 0);
        number.setText(std::to_string(count));
        widenBadge(badge, number);
    };
    show(manage_, mayAnswer ? VeskDGetCtrl<allianceRelationCtrl>().getAllyInviteNum() : 0);
    show(child("Button_member"), applicantsAwaiting(Realm::seen(), gametop::getPlayerID()));
}

void allianceMainView::click2View() { VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::ALLIANCE, true); }

engine::Node* allianceMainView::gameGuide_getTarget(std::string_view itemName) {
    if (constexpr std::string_view entry = "allianceMenuSingle#"; itemName.starts_with(entry)) {
        const auto index = size_t(wholeNumber(itemName.substr(entry.size())).value_or(0) - 1);
        return index < scrollMain_.tableMainSingle.size() ? &scrollMain_.tableMainSingle[index]->nodeTouch : nullptr;
    }
    if (itemName == "CCS_allianceMainScroll_scroll") return node().find("ScrollView_alliance");
    return itemName == "Image_1" ? bottom_.find("Image_1") : node().find(itemName);
}
