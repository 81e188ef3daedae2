/*
 * Shows the donors of one kind of ranking at a time and counts down to the end of the day's or the
 * week's. Choosing a tab sets curType_, and updateData then rebuilds the list, the player's own
 * rank and the countdown from what allianceRank holds. When the time runs out the panel asks for
 * new rankings, and the message that answers leads back to updateData, which starts the next
 * countdown. HISTORY has no end, so it shows no countdown.
 */
#include "screens/alliance/management/allianceDonateRankingsView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/alliance/management/allianceDonateRankingsSingle.h"
#include "state/alliance/allianceRank.h"
#include "state/player/gametop.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/listRows.h"
#include "ui/widgets/lists/rowJump.h"

REGISTER_VIEW(allianceDonateRankingsView)

allianceDonateRankingsView::allianceDonateRankingsView() : basePanel("allianceDonateRankingsView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_239"));
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setEmblem("icon_alliance_point");
    onPress(info_, [] { VeskDShowMsgBox(i18n("common_text_1676"), i18n("common_text_054")); });
    listenToJump();
    list_.setSource({.count = [this] { return int(ranking_.size()); },
                     .measure = [](int) { return allianceDonateRankingsSingle::size; },
                     .make = makeCell<allianceDonateRankingsSingle>,
                     .fill =
                         [this](engine::Node& cell, int index) {
                             cell.attach<allianceDonateRankingsSingle>().initData(ranking_[size_t(index)], index + 1, curType_);
                         }});
}

void allianceDonateRankingsView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_DONATE_RANK_SUCCESS, MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) { updateData(); });
}

void allianceDonateRankingsView::onEnterPanel() {
    // Taken before the request, to tell VeskDAskForPage whether a ranking of this kind is already
    // held.
    const bool isFirst = !VeskDGetCtrl<allianceRank>().getDonateRank(curType_);
    VeskDAskForPage(
        list_, [] { VeskDGetCtrl<allianceRank>().reqDonateRank(); }, isFirst);
    const auto chosen = [this](int kind, const std::string&) { choose(kind); };
    widget<commonTabBtn>("Top_CCS_commonTabBtn_kinds")
        .initView({.tabsetArray = {{i18n("common_text_260"), gARankType::DAY, chosen},
                                   {i18n("common_text_261"), gARankType::WEEK, chosen},
                                   {i18n("common_text_262"), gARankType::HISTORY, chosen}}});
}

void allianceDonateRankingsView::choose(int kind) {
    curType_ = kind;
    info_.setVisible(kind == gARankType::WEEK);
    // If the old timer stayed, showQueue would find it and return, leaving the former kind's time
    // on show until the next tick. For HISTORY it would go on ticking behind a hidden countdown.
    stopCountdown();
    updateData();
    list_.showItem(0);
}

void allianceDonateRankingsView::updateData() {
    // A ranking that hasn't arrived counts as an empty one.
    ranking_ = VeskDGetCtrl<allianceRank>().getDonateRank(curType_).value_or(std::vector<AllianceMember>());
    const auto own = std::ranges::find(ranking_, gametop::getPlayerID(), [](const AllianceMember& each) { return each.card.uid; });
    // The test for the end comes first, so that a player who isn't listed is not dereferenced. At
    // index 6 he has rank 7, but with 0 points he gets 0, just as if he weren't listed.
    ownRank_ = own == ranking_.end() || !allianceRank::donationOf(*own, curType_).sciPoint ? 0 : int(own - ranking_.begin()) + 1;
    list_.refresh();
    updateRank();
    countdown_.setVisible(curType_ != gARankType::HISTORY);
    if (countdown_.visible()) showQueue();
}

void allianceDonateRankingsView::updateRank() {
    constexpr float alone = 320, besideCountdown = 490;
    // A rank of 0 means unranked once the list's content is known. Until then the line shows a
    // dash in place of the number.
    const bool isUnranked = !ownRank_ && !VeskDIsUnknown(list_);
    ownPlace_.setText(isUnranked ? i18n("common_text_827")
                                 : i18n("common_text_825", {{"rank", ownRank_ ? formatnumberthousands(ownRank_) : "–"}}));
    jump_.setPosition({VeskDFPosX(curType_ == gARankType::HISTORY ? alone : besideCountdown), jump_.position().y});
}

void allianceDonateRankingsView::showQueue() {
    if (timer_) return;
    // The timer has to exist before the first openTimeUp: that call may already find the time
    // over, and must then have a timer to stop.
    timer_ = VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
    openTimeUp();
}

void allianceDonateRankingsView::openTimeUp() {
    auto& rankings = VeskDGetCtrl<allianceRank>();
    const int64_t left = curType_ == gARankType::WEEK ? rankings.getWeekRankLeftTime() : rankings.getDayRankLeftTime();
    time_.setText(VeskDConvertSecondToString(double(left)));
    if (left > 0) return;
    // Stopped before the request, so that further ticks don't send it again. It also empties
    // timer_, without which showQueue would not start the next countdown.
    stopCountdown();
    rankings.reqDonateRank();
}

void allianceDonateRankingsView::stopCountdown() {
    // timer_ is emptied as its id is handed over, so a second call finds nothing to remove.
    if (timer_) VeskDManagerRemoveTimer(id(), *std::exchange(timer_, {}));
}

void allianceDonateRankingsView::listenToJump() {
    engine::observeTouch(jump_, [this](engine::Touch&, engine::Phase phase) {
        // Began enlarges the label and Moved leaves it as it is, so a finger sliding on the button
        // doesn't make it flicker. The other phases restore its size.
        if (phase != engine::Phase::Moved) ownPlace_.setScale(phase == engine::Phase::Began ? 1.1f : 1);
    });
    // The distance is counted in row heights: rank 3 gives 115 * 3 = 345, and a player without a
    // rank gives 0, the top.
    onPress(jump_, [this] { bringToMiddle(list_, allianceDonateRankingsSingle::size.h * float(ownRank_)); });
}
