/*
 * Fits the alliance's member dialog to the war team by turning a CampPlayer into an AllianceMember
 * whose rank is his class. The base class draws from tableSingleData, and initMenu() picks the
 * actions by that rank and by the class of the player who looks. The icons carry the actions out:
 * help, chat, or a change of class after a question. A change comes back as a message, and
 * classChanged() then draws the dialog anew.
 */
#include "screens/seasonalWar/team/atlantisMemberSetting.h"

#include "base/constants/allianceDef.h"
#include "base/constants/atlantisWarDef.h"
#include "base/constants/errDef.h"
#include "base/records/worldmap.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/player/gametop.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/openers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisMemberSetting)
REGISTER_VIEW(atlantisMemberSettingIcon)

using namespace gAtlantisRankType;

namespace {
atlantisWarCtrl& campOfMember() { return VeskDGetCtrl<atlantisWarCtrl>(); }

/// With his class as the rank.
AllianceMember asMember(const CampPlayer& player) {
    return {.card = {.uid = player.uid, .nickName = player.nickName, .iconID = player.headid, .avatar = player.avatar},
            .rank = player.memberClass};
}
}  // namespace

atlantisMemberSetting::atlantisMemberSetting()
    : allianceMemberSetting([](engine::Node& slot) -> allianceSettingIcon& { return slot.attach<atlantisMemberSettingIcon>(); }) {}

void atlantisMemberSetting::initData(const CampPlayer& player) { allianceMemberSetting::initData(asMember(player), true); }

void atlantisMemberSetting::open(const engine::Value& record) {
    const auto uid = record["uid"].whole();
    const std::vector<CampPlayer> players = campOfMember().getCampPlayerList();
    // Without a uid the first player is taken. An unknown uid and an empty team both end at
    // players.end() and are refused.
    const auto player = uid ? std::ranges::find(players, *uid, &CampPlayer::uid) : players.begin();
    if (player != players.end()) initData(*player);
    else refuseRecord("nobody of the team");
}

void atlantisMemberSetting::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_MEMBERCLASS>(this, [this](auto& news) { classChanged(news); });
}

void atlantisMemberSetting::initView() {
    spriteTitle.setVisible(false);
    Node_officialName.setVisible(false);
    refreshLordSpine(tableSingleData.card.iconID);
    lableName.setText(tableSingleData.card.nickName);
    initMenu();
}

void atlantisMemberSetting::initMenu() {
    const int memberClass = tableSingleData.rank;
    const bool isOther = tableSingleData.card.uid != gametop::getPlayerID();
    MemberMenu menu;
    // There is no help or mail for oneself, nor for a player of class R0.
    if (isOther && memberClass != R0) menu.right = {{1, gAPermission::HELP_SOLDIERS}, {3, gAPermission::MAIL_ALL}};
    // Only a Manager moves others, one step at a time: R1 can go up, R3 can go down, R2 both ways.
    // R0 and Manager get neither button here.
    if (isOther && campOfMember().getSelfMemberClass() == Manager) {
        if (memberClass == R2 || memberClass == R3) menu.left[1] = gAPermission::DEMOTE_MEMBER;
        if (memberClass == R1 || memberClass == R2) menu.left[2] = gAPermission::PROMOTE_MEMBER;
    }
    refreshMenuBtn(menu);
}

void atlantisMemberSetting::classChanged(const MESSAGE_ATLANTISWAR_MEMBERCLASS& news) {
    if (news.uid != tableSingleData.card.uid) return;
    // The class was no longer the one the request started from, so the dialog closes instead of
    // showing an outdated one.
    if (news.err == gErrDef::Err_ATLANTIS_WAR_MEMBER_CLASS_HAS_CHANGED) {
        VeskDShowMsgTip(i18n("notice_0026"));
        return closePanel();
    }
    const auto player = campOfMember().getCampPlayerByUid(news.uid);
    // News that leaves the class as it was plays no effect.
    if (!player || player->memberClass == tableSingleData.rank) return;
    // The effect is chosen before initData(), because the old rank is still needed for the
    // comparison.
    if (player->memberClass > tableSingleData.rank) addUpRankEffect();
    else addDownRankEffect();
    initData(*player);
}

void atlantisMemberSettingIcon::btnClickCallBack() {
    switch (pID_) {
        case gAPermission::HELP_SOLDIERS:
            return help();
        case gAPermission::MAIL_ALL:
            VeskDCreateChatView(member_.card.uid, member_.card.nickName);
            return;
        case gAPermission::DEMOTE_MEMBER:
            return changeClass(-1);
        case gAPermission::PROMOTE_MEMBER:
            return changeClass(+1);
    }
}

void atlantisMemberSettingIcon::help() const {
    const Uid uid = member_.card.uid;
    const CampPlayer player = campOfMember().getCampPlayerByUid(uid).value_or(CampPlayer());
    // The check on joining is made only inside Atlantis; elsewhere the first condition is already
    // true and the troops can be sent at once. A player no longer in the list is checked with the
    // position of a default CampPlayer.
    if (!worldMapDefine::isInAtlantis() || atlantisWarUtil::checkCanJoinMass({.uid = uid, .x = player.x, .y = player.y}, true))
        sendTroops();
}

void atlantisMemberSettingIcon::changeClass(int by) {
    // A promotion from class 2 asks for 2 + 1 = 3, a demotion for 1.
    const int from = member_.rank, to = from + by;
    // The answer may come much later, so the lambda holds the icon weakly and copies the uid and
    // both classes as they were when the question was put.
    VeskDShowMsgBox(i18n("atlantiswar_text_0228", {{"name", member_.card.nickName}, {"fromLv", from}, {"toLv", to}}),
                    i18n("common_text_054"), {},
                    [self = engine::WeakRef<atlantisMemberSettingIcon>(this), uid = member_.card.uid, asked = pID_, from, to](
                        int answer, commonPromptBox&) {
                        atlantisMemberSettingIcon* slot = self.get();
                        if (!slot || answer != MSGBOX_CALLBACK_YES) return;
                        // The menu may have been rebuilt meanwhile. The request goes out only if
                        // the icon is still visible and still stands for the same action;
                        // otherwise the player gets a notice.
                        if (slot->node().visible() && slot->pID_ == asked)
                            slot->change_.ask([=] { campOfMember().reqSetMemberClass(uid, to, from); });
                        else VeskDShowMsgTip(i18n("notice_0026"));
                    });
}
