#include "screens/league/legions/allianceGroupMemberSingle.h"

#include <algorithm>

#include "base/constants/chatConst.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/members/allianceMemberListSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/dialogs/chatPopupMenu.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonCastleLvStarLv.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(allianceGroupMemberListSingle)
REGISTER_VIEW(allianceGroupMemberSingle)

using engine::Text;

// --- The head

allianceGroupMemberListSingle::allianceGroupMemberListSingle(engine::Body body) : baseView(std::move(body)) {}

void allianceGroupMemberListSingle::initData(int rank, size_t members, size_t total, bool isOpen) {
    constexpr float gap = 20;
    auto &title = child<Text>("Text_title"), &count = child<Text>("Text_member");
    child<engine::Image>("Sprite_icon").setFrame(allianceDesRead::getIcon(rank));
    title.setText(titleOfRank(rank, VeskDGetCtrl<allianceMgr>().getOwnAid()));
    count.setText("(" + i18n("common_text_155", {{"member", members}, {"total", total}}) + ")");
    const float end = title.position().x - VeskDFSign(title.drawnSize().w + gap);
    count.setPosition({end, count.position().y});
    showFoldArrow(child("Sprite_arr"), isOpen);
}

void allianceGroupMemberListSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(child("Panel_touch"), std::move(tapped)); }

// --- A member

allianceGroupMemberSingle::allianceGroupMemberSingle(engine::Body body) : baseView(std::move(body)) {
    onPress(move_, [this] { move(); });
    onRowTap(touch_, [this] { openMenu(); });
}

void allianceGroupMemberSingle::initData(const AllianceMember& member, const std::vector<Legion>& legions, int legionIndex) {
    player_ = member.card;
    const Legion& shown = legions[size_t(legionIndex) - 1];
    legionId_ = shown.legionId;
    captain_ = shown.captainID;
    const auto holdsHim = [&](const Legion& legion) { return legion.memberList.contains(player_.uid); };
    const auto found = std::ranges::find_if(legions, holdsHim);
    const Legion* standsIn = found == legions.end() ? nullptr : &*found;
    belongs_ = standsIn && standsIn->legionId == legionId_;

    std::string name = player_.nickName;
    if (standsIn && !standsIn->lastRoundMember.contains(player_.uid)) name += "\n(" + i18n("common_text_665") + ")";
    child<Text>("Text_name").setText(name);
    child<Text>("Text_power").setText(formatnumberthousands(player_.totalFc));
    child("Image_captain").setVisible(player_.uid == captain_);
    widget<commonCastleLvStarLv>("CCS_commonCastleLvStarLv_castle").initData(player_.cityLevel, player_.starLv);
    auto& head = widget<commonHead>("CCS_commonHead_head");
    head.setHeadSprite(player_.iconID, player_.avatar);
    head.setTouchEnabled(false);

    const auto own = VeskDGetCtrl<memberMgr>().getOwnMember();
    const bool mayMove = (own && own->rank == gAllianceRank::R5) || VeskDGetCtrl<pyramidWarCtrl>().isGroupCaptain(legionIndex);
    showStanding(standsIn, belongs_, mayMove);
}

void allianceGroupMemberSingle::showStanding(const Legion* standsIn, bool isShown, bool mayMove) {
    const bool canMove = mayMove && (isShown || !standsIn);
    move_.setVisible(canMove);
    state_.setVisible(!canMove);
    node().setGrey(!isShown && !canMove, true);
    if (canMove) {
        move_.setTitle(i18n(isShown ? "common_text_184" : "common_text_3333"));
        move_.setFrames(isShown ? "btn_alliance_red.png" : "btn_alliance_green.png");
        move_.setBright(isShown || VeskDGetCtrl<pyramidWarCtrl>().mayJoinLegions(player_.uid));  // a tap says what he lacks
    } else if (isShown) {
        state_.setText(i18n("common_text_3333"));
        state_.setColour(colours::good);
    } else if (standsIn) {
        state_.setText(i18n("common_text_3333") + "\n(" + standsIn->legionName + ")");
        state_.setColour(colours::cream);
    } else {
        state_.setText(i18n("pyramid_btn_16"));
        state_.setColour(colours::missing);
    }
}

/// Whoever is taken out can be called again; but a captain has lost his post by then, so that is asked first.
void allianceGroupMemberSingle::move() {
    const auto send = [legion = legionId_, uid = player_.uid, leaves = belongs_] {
        auto& league = VeskDGetCtrl<pyramidWarCtrl>();
        if (leaves) league.newCancelAppointReq(legion, uid);
        else league.newAppointReq(legion, uid);
        VeskDShowLoading();
    };
    if (!belongs_ || player_.uid != captain_) return send();
    const bool isLeader = VeskDGetCtrl<pyramidWarCtrl>().getGroupManagerRank() == gLegionRights::LEADER;
    allianceManners::confirm(isLeader ? i18n("pyramid_text_captainOut", {{"name", player_.nickName}}) : i18n("pyramid_text_captainLeaves"),
                             send);
}

void allianceGroupMemberSingle::openMenu() {
    using namespace chatConst::OpId;
    std::vector<int> actions{OpViewInfo};
    if (belongs_ && VeskDGetCtrl<pyramidWarCtrl>().getGroupManagerRank() == gLegionRights::LEADER)
        actions.push_back(player_.uid == captain_ ? OpCancleCaptain : OpSetCaptain);
    VeskDShowPlayerOperatePanel(player_.nickName, actions, {.playerId = player_.uid, .nickName = player_.nickName},
                                [legion = legionId_, uid = player_.uid](int choice) {
                                    if (choice == OpSetCaptain) VeskDGetCtrl<pyramidWarCtrl>().newSetLegionCaptainReq(legion, uid);
                                    if (choice == OpCancleCaptain) VeskDGetCtrl<pyramidWarCtrl>().newCancleLegionCaptainReq(legion);
                                });
}
