/*
 * Fills a row of the donation ranking from a member's record and keeps a copy of that record for
 * the tap. A tap on one's own row opens the lord's view, and a tap on another's opens a menu whose
 * actions depend on castle level, rank and permission. initData has to run before a tap means
 * anything, since the handler reads the stored copy.
 */
#include "screens/alliance/management/allianceDonateRankingsSingle.h"

#include "base/constants/chatConst.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/format.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceRank.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/ranks.h"
#include "state/player/gametop.h"
#include "ui/dialogs/chatPopupMenu.h"
#include "ui/panels/openers.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(allianceDonateRankingsSingle)

allianceDonateRankingsSingle::allianceDonateRankingsSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceDonateRankingsSingle")) {
    // The head gives up its own touch, which leaves the tap to Panel_touch.
    head_.setTouchEnabled(false);
    onRowTap(child("Panel_touch"), [this] { btnClickCallBack(); });
}

void allianceDonateRankingsSingle::initData(const AllianceMember& member, int position, int kind) {
    curMember_ = member;
    head_.setHeadSprite(member.card.iconID, member.card.avatar);
    rank_.setFrame(allianceDesRead::getIcon(member.rank));
    name_.setText(member.card.nickName);
    const AllianceMember::Donation& given = allianceRank::donationOf(member, kind);
    if (!given.sciPoint) position = 0;  // no medal for nothing
    // The medal and the plate both get the altered position: a member listed third with 0 points
    // passes 0 here, one with points passes 3.
    showRankMark(medal_, position_, position);
    plate_.setFrame(rankPlate(position, member.card.uid == gametop::getPlayerID()));
    donated_.setText(formatnumberthousands(given.sciPoint));
    honour_.setText(formatnumberthousands(given.honor));
}

void allianceDonateRankingsSingle::btnClickCallBack() const {
    const PlayerCard& player = curMember_.card;
    if (player.uid == gametop::getPlayerID()) VeskDOpenPanel("lordView");
    else
        VeskDShowPlayerOperatePanel(player.nickName, actions(),
                                    {.playerId = player.uid, .nickName = player.nickName, .allianceAbbr = player.allianceAbbr});
}

// Starts with three actions offered for any other player and adds flowers once the castle reaches
// CASTLE_LV10_LIMITED. Expelling needs three things at once: a rank that reaches R4, the
// EXPEL_MEMBER permission, and a rank that outranks the member in this row.
std::vector<int> allianceDonateRankingsSingle::actions() const {
    using namespace chatConst::OpId;
    std::vector<int> actions{OpSendEmail, OpViewInfo, OpShield};
    if (VeskDGetCastleLv() >= CASTLE_LV10_LIMITED) actions.push_back(OpSendFlower);
    const int ownRank = allianceDesRead::getOwnRank();
    const bool mayExpel =
        reachesRank(ownRank, gAllianceRank::R4) && VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::EXPEL_MEMBER);
    if (mayExpel && outranks(ownRank, curMember_.rank)) actions.push_back(OnKickOutAlliance);
    return actions;
}
