#include "screens/alliance/members/allianceSettingIcon.h"

#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/members/allianceMemberList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/city/cityCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/wars/KWKingdomCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/panels/asking.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/openers.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceSettingIcon)
REGISTER_VIEW(allianceKingSettingIcon)

namespace {
bool forbidInWar(int operation) {
    using namespace gAPermission;
    constexpr int forbidden[] = {APPOINT_KING, QUIT, DEMISE, EXPEL_MEMBER, DEMOTE_MEMBER, PROMOTE_MEMBER, ALLIANCE_OFFICIAL_FIRE};
    return std::ranges::count(forbidden, operation) != 0;
}
allianceMgr& membership() { return VeskDGetCtrl<allianceMgr>(); }
void closeSettingView(Uid uid) { VeskDSendMessage(MESSAGE_ALLIACNE_MEMBER_SETTING_CLOSE{uid}); }
}  // namespace

allianceSettingIcon::allianceSettingIcon(engine::Body body) : baseView(furnished(std::move(body), "allianceSettingIcon")) {
    onPress(button_, [this] { btnClickCallBack(); });
}

void allianceSettingIcon::initData(int pID, const AllianceMember& member) {
    constexpr engine::Colour dimmed{123, 123, 123};
    pID_ = pID;
    member_ = member;
    const bool fires = pID == gAPermission::ALLIANCE_OFFICIAL_FIRE && member.rank == gAllianceRank::OFFICIAL;
    title_.setText(fires ? i18n("alliance_office_btn_03") : allianceDesRead::getPermissionName(pID));
    icon_.setFrame(allianceDesRead::getPermissionIcon(pID));
    node().setColour(looksForbidden() ? dimmed : COLOR3::WHITE);
}

bool allianceSettingIcon::looksForbidden() const {
    if (pID_ == gAPermission::INVITE_MOVE_CITY) return worldMapDefine::isInNewTrial();
    return forbidInWar(pID_) && worldMapDefine::isInWarForbid(true);
}

bool allianceSettingIcon::passesGates() const {
    const bool despiteLeague = pID_ == gAPermission::MAIL_ALL || pID_ == gAPermission::HELP_SOLDIERS;
    if (!despiteLeague && !pyramidWarltCtrl::checkPwXianXiaSai()) return false;
    if (forbidInWar(pID_) && worldMapDefine::isInWarForbid()) return false;
    if (pID_ != gAPermission::INVITE_MOVE_CITY || !worldMapDefine::isInNewTrial()) return true;
    VeskDShowMsgTip(i18n("devilvalley_text_50"));
    return false;
}

void allianceSettingIcon::btnClickCallBack() {
    if (!passesGates()) return;
    const PlayerCard& player = member_.card;
    switch (pID_) {
        case gAPermission::DEMISE:
            return handOver();
        case gAPermission::REPLACE_LEADER:
            return replaceLeader();
        case gAPermission::EXPEL_MEMBER:
            return expel();
        case gAPermission::RECRUIT:
            return membership().reqAgreeApplication(player.uid);
        case gAPermission::REJECT:
            membership().reqRejectApplication(player.uid);
            return closeSettingView(player.uid);
        case gAPermission::DEMOTE_MEMBER:
            return changeRank(-1);
        case gAPermission::PROMOTE_MEMBER:
            return changeRank(+1);
        case gAPermission::INVITE_MOVE_CITY:
            return inviteToMove();
        case gAPermission::HELP_RESOURCE:
            return sendResources();
        case gAPermission::HELP_SOLDIERS:
            return reinforce();
        case gAPermission::MAIL_ALL:
            VeskDCreateChatView(player.uid, player.nickName, player.allianceAbbr);
            return;
        case gAPermission::ALLIANCE_OFFICIAL_FIRE:
            if (member_.rank == gAllianceRank::OFFICIAL) membership().reqFireAllianceOfficial(member_.official, player.uid);
            return;
        case gAPermission::APPOINT_KING:
            return appointKing();
    }
}

void allianceSettingIcon::handOver() {
    const Uid uid = member_.card.uid;
    if (const Refusal no = membership().whyNot(gAPermission::DEMISE, uid)) return allianceManners::refuse(no.words());
    confirm(i18n("common_text_667", {{"name", member_.card.nickName}}), [uid] { membership().reqDemiseAlliance(uid); });
}

void allianceSettingIcon::replaceLeader() {
    const bool isLongGone = member_.online > gConstValue::ALLIANCE_LEADER_LOGOUT_DAY_TO_SECOND;
    const bool mayReplace = isLongGone && allianceDesRead::checkRank(gAllianceRank::R3);
    if (const Refusal no = mayReplace ? membership().whyNot(gAPermission::REPLACE_LEADER, member_.card.uid) : Refusal())
        return allianceManners::refuse(no.words());
    const engine::Fn<> replace = makeSure([uid = member_.card.uid] { membership().reqReplaceLeader(uid); });
    VeskDShowBuyBox({.msg = i18n(isLongGone ? "common_text_668" : "common_text_669", {{"gold", ALLIANCE_BE_NEW_LORD_GOLD}}),
                     .gold = ALLIANCE_BE_NEW_LORD_GOLD,
                     .title = i18n("common_text_229")},
                    [replace](int result, bool) {
                        if (result == MSGBOX_CALLBACK_YES) replace();
                    },
                    {.canBuy = mayReplace});
}

void allianceSettingIcon::expel() {
    const Uid uid = member_.card.uid;
    if (const Refusal no = membership().whyNot(gAPermission::EXPEL_MEMBER, uid)) return allianceManners::refuse(no.words());
    confirm(i18n("common_text_671", {{"name", member_.card.nickName}}), [uid] {
        membership().reqExpelMember(uid);
        closeSettingView(uid);
    });
}

void allianceSettingIcon::changeRank(int by) {
    confirm(i18n("common_text_672", {{"name", member_.card.nickName}, {"fromRank", member_.rank}, {"toRank", member_.rank + by}}),
            [uid = member_.card.uid, from = member_.rank, by] {
                by > 0 ? membership().reqPromoteMember(uid, from) : membership().reqDemoteMember(uid, from);
            });
}

void allianceSettingIcon::inviteToMove() {
    if (!isOnSameMap()) return;
    confirm(i18n("common_text_673"), [uid = member_.card.uid, pos = allianceMemberList::getParam().inviteMoveCityPos] {
        VeskDTellWhenAccepted(
            [&] { membership().reqInviteMoveCity(uid, pos, pos ? gInviteMoveCityType::EXACT : gInviteMoveCityType::BLUR); },
            "alliance_society_invited");
    });
}

void allianceSettingIcon::sendResources() {
    if (!isOnSameMap()) return;
    if (!VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::MARKET, 0))
        return VeskDShowMsgTip(i18n("common_text_498"), std::string_view(), &button_);
    if (VeskDEnoughTroops()) VeskDOpenPanel("marketView", {{"uid", member_.card.uid}});
}

void allianceSettingIcon::reinforce() const {
    if (isOnSameMap()) sendTroops();
}

void allianceSettingIcon::sendTroops() const {
    const Uid uid = member_.card.uid;
    if (mapCtrl().hasArmyHelpQueue2Player(uid)) return VeskDShowMsgTip(i18n("common_text_704"));
    VeskDOpenPanel("reinforcementsMsgBox", {{"uid", uid}, {"dispatchType", worldMapDefine::worldMapTipButtonType_shibingYuabzhu}});
}

void allianceSettingIcon::appointKing() const {
    const auto crown = [uid = member_.card.uid] {
        VeskDGetCtrl<KWKingdomCtrl>().appiontKing(uid);
        closeSettingView(uid);
    };
    allianceManners::confirm(i18n("common_text_1186", {{"name", member_.card.nickName}}),
                             [crown] { allianceManners::confirm(i18n("common_text_1185"), crown); });
}

/// If not, the player is told.
bool allianceSettingIcon::isOnSameMap() const {
    const auto own = VeskDGetCtrl<memberMgr>().getOwnMember();
    if (own && own->mapId == member_.mapId) return true;
    VeskDShowMsgTip(i18n("common_text_3302"));
    return false;
}

engine::Fn<> allianceSettingIcon::makeSure(engine::Fn<> send) {
    return [self = engine::WeakRef<allianceSettingIcon>(this), curID = pID_, send = std::move(send)] {
        const allianceSettingIcon* button = self.get();
        if (button && button->node().visible() && button->pID_ == curID) send();
        else allianceManners::refuse(i18n("common_text_203"));
    };
}

void allianceSettingIcon::confirm(const std::string& question, engine::Fn<> send) {
    allianceManners::confirm(question, makeSure(std::move(send)));
}
