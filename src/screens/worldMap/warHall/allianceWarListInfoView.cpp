/*
 * Shows the single marches towards one goal: a header for the goal, a countdown, and a virtual
 * list with a row for each march. Both open() and a caller holding the marches go through
 * initData(), which stores the index and the queue root, hands the marches to dataSort() and
 * starts the timer. From then on the timer keeps the countdown going and, when the throttle says
 * so, has sortAnew() fetch the marches again from the queue root. Messages do the same or close
 * the view. The queue root is held as a plain pointer, so it must outlive the view.
 */
#include "screens/worldMap/warHall/allianceWarListInfoView.h"

#include "base/constants/allianceDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/worldMap/marchLists/allianceWarCard.h"
#include "screens/worldMap/marchLists/rallyRole.h"
#include "screens/worldMap/warHall/allianceWarListInfoSingle.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceWarListInfoView)

static constexpr engine::Size marchRow{530, 115};

using namespace gAWarViewMemberType;

allianceWarListInfoView::allianceWarListInfoView() : touchBaseView("allianceWarListInfoView") {
    scaleActTarget = &child("Center_Node");
    time_.setVisible(false);
    // The list's callbacks look into marches_ by index whenever a row is needed, so marches_ may
    // change only together with a refresh of the list, as dataSort() does it.
    list_.setSource(
        {.count = [this] { return int(marches_.size()); },
         .id = [this](int index) { return uint64_t(marches_[size_t(index)].id); },
         .measure = [](int) { return marchRow; },
         .make = makeCell<allianceWarListInfoSingle>,
         .fill = [this](engine::Node& cell,
                        int index) { cell.attach<allianceWarListInfoSingle>().initData(marches_[size_t(index)], ATTACKER, *queueRoot_); },
         .release = [](engine::Node& cell) { cell.attach<allianceWarListInfoSingle>().resetData(); }});
}

/// Without an indexID the alliance's first single marches, or else an example.
void allianceWarListInfoView::open(const engine::Value& record) {
    const QueueRoot& hall = mapCtrl().getQueueRootByWar();
    // A record without an indexID falls back to the line's own, so the first line that isn't a
    // mass and has marches is taken. With an indexID that matches no such line the loop runs out,
    // no example is sought, and the record is refused.
    for (const auto& [indexID, line] : hall.getAllWarHallQueue())
        if (record.value("indexID", indexID) == indexID && !line.isMass && initData(indexID, line.queues, hall)) return;
    const auto example = record["indexID"].isNothing() ? rallyToOpen(0) : std::nullopt;
    if (!example || !initData(example->indexID, {example->leader}, hall)) refuseRecord("no such marches");
}

bool allianceWarListInfoView::initData(int64_t indexID, const std::vector<March>& marches, const QueueRoot& queueRoot) {
    indexID_ = indexID;
    queueRoot_ = &queueRoot;
    // The index and queue root are set before dataSort(), because the header and the rows
    // dereference queueRoot_. With no marches it returns here, before a timer exists.
    if (marches.empty()) return false;
    dataSort(marches);
    VeskdCreateTimer(id(), [this](float dt) { openTimeUp(dt); });
    time_.setVisible(true);
    // Fills in the countdown at once, or the node just made visible would keep its former text
    // until the first tick.
    openTimeUp(0);
    return true;
}

// Doesn't sort: the marches stay in the order given, and the first one feeds the header and the
// countdown. The list is sized for them before it is refreshed, so three marches ask for 3 * 115 =
// 345. When none are left the header keeps what it showed, as there is no front() to read.
void allianceWarListInfoView::dataSort(std::vector<March> marches) {
    marches_ = std::move(marches);
    throttle_.refreshed();
    if (!marches_.empty()) showHeader();
    fitList(list_, marchRow.h * float(marches_.size()));
    list_.refresh();
}
void allianceWarListInfoView::sortAnew() { dataSort(queueRoot_->getSortWarHallQueues(indexID_)); }

void allianceWarListInfoView::showHeader() {
    const March& march = marches_.front();
    const int relation = sidesOf(*queueRoot_, march).relation;
    const bool helps = relation == HELPER;
    // Without a relation the frame keeps its title and background, while the rest of the header is
    // still filled.
    if (relation != NONE) {
        auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
        frame.setTitleName(i18n(helps                  ? "common_text_483"
                                : relation == ATTACKER ? "common_text_008"
                                                       : "common_text_306"),
                           wordColourOfRelation(relation));
        frame.setTitleBg(relation == DEFENDER ? "title_battle_lan" : "title_activity_lord");
    }
    widget<allianceWarListInfoSingle>("CCS_allianceWarListInfoSingle_def").initData(march, DEFENDER, *queueRoot_);
    child<engine::Text>("Text_atk").setText(i18n(helps ? "common_text_010" : "common_text_008"));
    child<engine::Text>("Text_atkCount").setText(std::to_string(marches_.size()));
    child<engine::Text>("Text_def").setText(i18n("common_text_306"));
    auto& defenders = child<engine::Text>("Text_defCount");
    // The goal counts as one defender even with no helpers, so a helpCount of 0 shows 1 and a
    // helpCount of 3 shows 3.
    defenders.setText(std::to_string(std::max(1, march.to.helpCount)));
    const bool countsDefenders = march.to.objType != gMapObjTypeDef::mapObjTypeBattlefieldSite;
    defenders.setVisible(countsDefenders);
    child("Image_defMember").setVisible(countsDefenders);
}

void allianceWarListInfoView::openTimeUp(float dt) {
    if (!marches_.empty()) {
        const int64_t left = queueTimeUtil::getRemainTime(marches_.front());
        child<engine::Text>("Text_quickTime")
            .setText(left > 0 ? i18n("common_text_295", {{"time", VeskDConvertSecondToString(double(left))}})
                              : i18n("endless_treasures_text_14"));
        // The width of the words changes with the time left, so the node is centred anew on each
        // tick.
        VeskDToCenter(time_, 10, VeskDFIsRA());
    }
    if (throttle_.isDue(dt)) sortAnew();
}

/// What may close it tells of marches that went. A message about the whole list has no line.
template <class M>
void allianceWarListInfoView::hear(bool mayClose) {
    VeskDAddMessage<M>(this, [this, mayClose](auto& news) {
        // News that names a queue root concerns this view only if it is the same one. News without
        // a root goes on to the check of the line.
        if (news.queueRoot && news.queueRoot != queueRoot_) return;
        const std::optional<int64_t> line = news.indexID;
        constexpr bool isOfAll = std::is_same_v<M, MESSAGE_ALLIACNE_WAR_MAIN_REFRESH>;
        if (line != indexID_ && !isOfAll) return;
        if (line != indexID_ || (mayClose && !queueRoot_->isHasWarHallQueues(indexID_))) return close();
        // If the throttle declines now, openTimeUp() still asks it on later ticks.
        if (throttle_.needRefresh()) sortAnew();
    });
}

void allianceWarListInfoView::onMessageListener() {
    hear<MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW>(false);
    hear<MESSAGE_ALLIACNE_WAR_UPDATE_STATUS_NEW>(false);
    hear<MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW>(true);
    hear<MESSAGE_ALLIACNE_WAR_MAIN_REFRESH>(true);
}
