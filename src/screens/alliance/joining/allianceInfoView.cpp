#include "screens/alliance/joining/allianceInfoView.h"

#include <fmt/format.h>

#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/joining/allianceListSingle.h"
#include "state/alliance/allianceBWList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/rules/recruiting.h"
#include "state/player/gametop.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceInfoView)

namespace {
/// An application can't be taken back at once. A clock that was set back locks nothing.
int64_t secondsOfApplyLock() {
    constexpr int64_t lockLasts = 30;
    const int64_t sent = VeskDConfigGet(Config::allianceInfoView_applyTime).value_or(0), passed = int64_t(engine::wallSeconds()) - sent;
    return sent > 0 && passed >= 0 ? std::max<int64_t>(0, lockLasts - passed) : 0;
}

std::string nameOfList(int listType) { return i18n(listType == gAllianceBWListType::BLACK ? "common_text_1679" : "common_text_1680"); }
}  // namespace

allianceInfoView::allianceInfoView() : basePanel("allianceInfoView"), joinType_(gAJoinBtnType::JOIN) {
    isHideCurrentSceneView = needCallBack2SDK = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_183"));
    onPress(members_, [this] { VeskDOpenPanel("allianceMemberList", {{"aid", alliance_.aid}}); });
    onPress(message_, [this] { VeskDCreateAllianceChatView(alliance_.aid); });
    onPress(leader_, [this] { leaderTapped(); });
    onPress(join_, [this] { join(); });
    onPress(blackList_, [this] { addToList(gAllianceBWListType::BLACK, blackList_); });
    onPress(whiteList_, [this] { addToList(gAllianceBWListType::WHITE, whiteList_); });
}

void allianceInfoView::open(const engine::Value& record) {
    constexpr int64_t example = 700001;
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance(record.value("aid", example));
    if (!alliance) return refuseRecord("there is no such alliance");
    initData(*alliance, record.value("kid", alliance->sourceKid));
}

void allianceInfoView::onMessageListener() {
    const auto applicationChanged = [this](auto&) { updateApplyBtn(); };
    VeskDAddMessage<MESSAGE_ALLIACNE_APPLY_JOIN, MESSAGE_ALLIANCE_APPLY_REJECT, MESSAGE_ALLIACNE_CANCEL_APPLY_JOIN>(this,
                                                                                                                    applicationChanged);
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {
        const auto own = VeskDGetCtrl<allianceMgr>().getAlliance();
        if (own && own->aid == alliance_.aid) initData(*own);
        else initApplyBtn();
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_ADD_BWLIST_SUCCESS>(this, [this](auto& added) {
        if (added.aid == alliance_.aid) initApplyBtn();
        VeskDCloseLoading(&blackList_);
        VeskDCloseLoading(&whiteList_);
    });
    if (joinType_ == gAJoinBtnType::CANCEL) updateApplyBtn();
}

void allianceInfoView::initData(const Alliance& alliance, std::optional<int64_t> kid) {
    alliance_ = alliance;
    kid_ = kid.value_or(alliance.sourceKid);
    initPublicView();
    initApplyBtn();
}

void allianceInfoView::initPublicView() {
    showAllianceSummary(node(), alliance_);
    engine::part<engine::Text>(node(), "Text_areaCount").setText(formatnumberthousands(alliance_.terrScore));
    allianceDesRead::showPyramidPlayoffsTop3(alliance_.aid, *this);

    std::string conditions;
    if (alliance_.joinLevel > 0) conditions += "\n" + i18n("common_text_1155", {{"value", alliance_.joinLevel}});
    if (alliance_.joinPower > 0) conditions += "\n" + i18n("common_text_1156", {{"value", alliance_.joinPower}});
    const bool asks = !conditions.empty() && !isInvited() && VeskDGetCtrl<allianceMgr>().getOwnAid() != alliance_.aid;
    notice_.setText(alliance_.manifesto + (asks ? "\n\n" + i18n("common_text_1160") + conditions : ""));
    noticeCard_.setVisible(!notice_.text().empty());
}

void allianceInfoView::initApplyBtn() {
    const int64_t ownAid = VeskDGetCtrl<allianceMgr>().getOwnAid();
    const bool isOwnKingdom = !kid_ || kid_ == gametop::getKingdomID();
    const bool mayJoin = isOwnKingdom && !ownAid, mayList = isOwnKingdom && ownAid && ownAid != alliance_.aid;
    bottom_.setVisible(mayJoin || mayList);
    join_.setVisible(mayJoin);
    listIcon_.setVisible(false);
    for (engine::Button* button : {&blackList_, &whiteList_}) {
        button->setVisible(mayList);
        button->setBright(!worldMapDefine::isInWarForbid(true));
    }
    if (mayJoin) updateApplyBtn();
    if (mayList) updateBWBtn();

    canApplyRelation_ = mayList && allianceDesRead::checkRank(gAllianceRank::R4);
    leader_.setTitle(i18n(canApplyRelation_ ? "common_text_3075" : "common_text_179"));
    setUsable(leader_, isOwnKingdom);
    setUsable(message_, isOwnKingdom);
    setUsable(members_, isOwnKingdom && !worldMapDefine::isInTeamWarForbid(true));
    updateBottomHeight();
}

void allianceInfoView::updateBottomHeight() {
    constexpr float aroundWithBar = 624, aroundWithoutBar = 530, cardRim = 12, fewWords = 100;
    const float room = engine::screenSize().h - (bottom_.visible() ? aroundWithBar : aroundWithoutBar);
    const float height = std::max(fewWords, VeskDGetAutoHeightLabel(notice_) + 16);
    const engine::Size view{600, std::min(room, height)};
    noticeCard_.setSize({noticeCard_.size().w, view.h + cardRim});
    noticeScroll_.setSize(view);
    noticeScroll_.setContentSize({view.w, height}, engine::ScrollView::Hold::Start);
    notice_.setPosition({view.w / 2, height - 8});
    child("Node_landscape").setPosition({0, bottom_.visible() ? bottom_.size().h : 0});
}

// --- Joining

bool allianceInfoView::isInvited() const { return alliance_.hasInvitation(gametop::getPlayerID()); }

bool allianceInfoView::wouldTakeHim() const {
    if (isInvited()) return true;
    const PlayerCard own = VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember()).card;
    return own.cityLevel >= alliance_.joinLevel && own.totalFc >= alliance_.joinPower;
}

void allianceInfoView::updateApplyBtn() {
    if (const auto timer = std::exchange(leftTimer_, {})) VeskDManagerRemoveTimer(id(), *timer);
    if (VeskDGetCtrl<allianceMgr>().getAppliedAid() == alliance_.aid) {
        joinType_ = gAJoinBtnType::CANCEL;
        leftTime_ = secondsOfApplyLock();
        if (leftTime_ > 0) leftTimer_ = VeskdCreateTimer(id(), [this](float) { tickLock(); });
        return showLock();
    }
    const bool mustApply = alliance_.recruitType == std::string_view(gARecruit::private_) && !isInvited();
    joinType_ = mustApply ? gAJoinBtnType::APPLY : gAJoinBtnType::JOIN;
    leftTime_ = 0;
    showJoinButton("yellow", mustApply ? "common_text_182" : "common_text_068");
}

void allianceInfoView::showJoinButton(std::string_view colour, std::string_view titleKey) {
    const bool isLocked = leftTime_ > 0, leadsOn = !isLocked && (joinType_ == gAJoinBtnType::CANCEL || wouldTakeHim());
    join_.setFrames(fmt::format("btn_{}", colour));
    join_.setTitle(isLocked ? "" : i18n(titleKey));
    setUsable(join_, !isLocked);
    join_.setBright(leadsOn);
    sparkle_.setVisible(leadsOn);
    lock_.setVisible(isLocked);
}

void allianceInfoView::showLock() {
    lockTime_.setText(VeskDConverSecondToDate(leftTime_, {.isEnglishStyle = true}));
    showJoinButton("red", "common_text_184");
}

void allianceInfoView::tickLock() {
    leftTime_ = secondsOfApplyLock();
    if (leftTime_ <= 0) VeskDManagerRemoveTimer(id(), *std::exchange(leftTimer_, {}));
    showLock();
}

void allianceInfoView::join() {
    auto& alliances = VeskDGetCtrl<allianceMgr>();
    if (alliance_.isMigration) allianceManners::refuse(i18n("common_text_2168"));
    else if (joinType_ == gAJoinBtnType::CANCEL) alliances.reqCancelApplyJoin(alliance_.aid);
    else if (!wouldTakeHim()) VeskDShowMsgTip(i18n("common_text_1159"), "icon_alliance_no", &join_);
    else if (joinType_ == gAJoinBtnType::APPLY) alliances.reqApplyJion(alliance_.aid);
    else alliances.reqJoinAlliance(alliance_.aid);
}

// --- As a member of another

void allianceInfoView::updateBWBtn() {
    const auto& lists = VeskDGetCtrl<allianceBWList>();
    const std::optional<int> listed = lists.isInBWList(alliance_.aid);
    listIcon_.setVisible(listed.has_value());
    bottom_.setVisible(!listed);
    if (listed) return listIcon_.setFrame(listIconOf(*listed));

    const auto offer = [&](int listType, std::string_view label, std::string_view cost) {
        engine::part<engine::Text>(bottom_, label).setText(i18n("common_text_1687", {{"list", nameOfList(listType)}}));
        engine::part<engine::Text>(bottom_, cost).setText(formatnumberthousands(lists.getScoreCost(listType)));
    };
    offer(gAllianceBWListType::BLACK, "Text_bList", "Text_bPoint");
    offer(gAllianceBWListType::WHITE, "Text_wList", "Text_wPoint");
}

void allianceInfoView::addToList(int listType, engine::Button& button) {
    if (worldMapDefine::isInWarForbid()) return;
    if (!allianceDesRead::checkRank(gAllianceRank::R4)) return VeskDShowMsgTip(i18n("common_text_203"), listIconOf(listType), &button);
    if (VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).bonus < VeskDGetCtrl<allianceBWList>().getScoreCost(listType))
        return allianceManners::confirm(
            i18n("common_text_273"), [] { VeskDOpenPanel("allianceScienceView"); }, "common_text_1684");

    const std::string question =
        i18n("common_text_1855", {{"alliance", formatPlayerName(alliance_.abbr, alliance_.name)}, {"list", nameOfList(listType)}}) + "\n" +
        i18n(listType == gAllianceBWListType::BLACK ? "common_text_1685" : "common_text_1686");
    allianceManners::confirm(question, [card = engine::WeakRef<allianceInfoView>(this), aid = alliance_.aid, listType] {
        VeskDGetCtrl<allianceBWList>().addAllianceBWList(aid, listType);
        if (!card.get()) return;
        for (engine::Button* each : {&card.get()->blackList_, &card.get()->whiteList_})
            VeskDShowLoading(each, {.size = engine::Size{40, 40}});
    });
}

void allianceInfoView::leaderTapped() {
    if (canApplyRelation_) VeskDOpenPanel("allianceRelationApplyView", {{"aid", alliance_.aid}});
    else if (alliance_.leader == gametop::getPlayerID()) VeskDShowMsgTip(i18n("common_text_4265"));
    else VeskDCreateChatView(alliance_.leader, alliance_.leaderName, alliance_.abbr);
}
