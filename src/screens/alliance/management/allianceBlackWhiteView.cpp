/*
 * Shows the black or the white list of an alliance, with the points it has and what another entry
 * costs. Entering the panel asks for the lists; the reply sets hasLists_ and fills the rows from a
 * copy in entries_. A tab change switches curType_ and shows the other list from the same state
 * without a new request. Adding and removing are only started here: the success messages then
 * bring the list and the points up to date.
 */
#include "screens/alliance/management/allianceBlackWhiteView.h"

#include "base/records/territory.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "screens/alliance/allianceManners.h"
#include "state/alliance/allianceBWList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "ui/nodes/ornaments.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceBlackWhiteView)
REGISTER_VIEW(allianceBlackWhiteSingle)

namespace {
using gAllianceBWListType::BLACK, gAllianceBWListType::WHITE;
// Passed both when a card is asked for and when the answers are awaited, so the two places have to
// use the same word.
constexpr const char* listAsker = "bwlist";

std::string nameOfList(int listType) { return i18n(listType == WHITE ? "common_text_1680" : "common_text_1679"); }
// Without an alliance this is the bonus of a default record.
int64_t alliancePoints() { return VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).bonus; }
void goToScience() { VeskDOpenPanel("allianceScienceView"); }
}  // namespace

allianceBlackWhiteView::allianceBlackWhiteView() : basePanel("allianceBlackWhiteView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_1678"));
    onPress(add_, [this] { btnAddClickCallBack(); });
    onPress(child<engine::Button>("Top_Button_help"), [] { VeskDOpenPanel("allianceBlackWhiteHelpView"); });
    onPress(child<engine::Button>("Button_jump"), [] { goToScience(); });
    // The callbacks read entries_ at the moment of drawing, so a change to it has to be followed
    // by a refresh.
    list_.setSource({.count = [this] { return int(entries_.size()); },
                     .measure = [](int) { return allianceBlackWhiteSingle::size; },
                     .make = makeCell<allianceBlackWhiteSingle>,
                     .fill = [this](engine::Node& row, int index) { fill(row, entries_[size_t(index)]); }});
    const auto chosen = [this](int listType, const std::string&) { changeState(listType); };
    widget<commonTabBtn>("Top_CCS_commonTabBtn_lists")
        .initView({.tabsetArray = {{nameOfList(BLACK), BLACK, chosen}, {nameOfList(WHITE), WHITE, chosen}}});
}

void allianceBlackWhiteView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_BWLIST_SUCCESS>(this, [this](auto&) {
        // Until this first reply a tab change doesn't fill the list, which would otherwise say
        // that it is empty before anything is known.
        hasLists_ = true;
        updateScrollWithData();
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_ADD_BWLIST_SUCCESS>(this, [this](auto& added) { updateData(added.bwtype); });
    VeskDAddMessage<MESSAGE_ALLIACNE_DEL_BWLIST_SUCCESS>(this, [this](auto& removed) { updateData(removed.bwtype); });
    VeskDAddMessage<MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, [this](auto&) { updatePoint(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {  // his rank, and with it the buttons
        if (hasLists_) list_.refresh();
    });
    openAllianceCardsAskedFor(*this, listAsker);
}

void allianceBlackWhiteView::onEnterPanel() {
    VeskDAskForPage(list_, [] { VeskDGetCtrl<allianceBWList>().getAllianceBWDetailList(); });
}

void allianceBlackWhiteView::changeState(int listType) {
    // Has to run before curType_ changes, or the position would be stored under the list he is
    // going to.
    if (hasLists_) offsets_[curType_] = list_.offset();
    curType_ = listType;
    add_.setFrames(listType == WHITE ? buttonFrames::doIt : buttonFrames::pay);
    addTitle_.setText(i18n("common_text_1687", {{"list", nameOfList(listType)}}));
    updatePoint();
    if (hasLists_) updateScrollWithData();
}

void allianceBlackWhiteView::updateData(int changedList) {
    // The details are asked for again only if the list on screen changed; the points are renewed
    // either way.
    if (changedList == curType_) VeskDGetCtrl<allianceBWList>().getAllianceBWDetailList();
    updatePoint();
}

void allianceBlackWhiteView::updatePoint() {
    price_.setText(formatnumberthousands(VeskDGetCtrl<allianceBWList>().getScoreCost(curType_)));
    points_.setText(formatnumberthousands(alliancePoints()));
}

void allianceBlackWhiteView::updateScrollWithData() {
    const BlackWhiteLists lists = VeskDGetCtrl<allianceBWList>().bwDetailList();
    entries_ = curType_ == WHITE ? lists.whiteList : lists.blackList;
    engine::setEmptyNotice(list_, i18n(curType_ == WHITE ? "common_text_1682" : "common_text_1681"));
    list_.refresh();
    // A list he hasn't left yet has no stored position and starts at the top. The refresh comes
    // first, so that the position applies to the new rows.
    if (offsets_.contains(curType_)) list_.setOffset(offsets_[curType_]);
    else list_.scrollTo(engine::ScrollView::Edge::Top);
    updatePoint();
}

void allianceBlackWhiteView::fill(engine::Node& row, const ListedAlliance& entry) {
    auto& view = row.attach<allianceBlackWhiteSingle>();
    view.initData(entry, curType_);
    view.setClickCallBack([this, aid = entry.aid] { askForAllianceCard(*this, aid, listAsker); });
}

void allianceBlackWhiteView::btnAddClickCallBack() const {
    // Having exactly the price is enough: 100 points pay a cost of 100. With fewer, a prompt
    // offers the way to the science panel instead.
    if (alliancePoints() >= VeskDGetCtrl<allianceBWList>().getScoreCost(curType_)) uiManager::show("AllianceJoinView");
    else
        allianceManners::confirm(
            i18n("common_text_273"), [] { goToScience(); }, "common_text_1684");
}

allianceBlackWhiteSingle::allianceBlackWhiteSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceBlackWhiteSingle")) {
    onPress(delete_, [this] { btnClickCallBack(); });
}

void allianceBlackWhiteSingle::initData(const ListedAlliance& listData, int listType) {
    singleData_ = listData;
    listType_ = listType;
    // The same row is filled again on a refresh or for another alliance, so the old flag has to go
    // or the flags would pile up.
    flag_.removeChildren();
    flag_.add(VeskDGetAllianceFlagByFid(listData.flag));
    name_.setText(formatPlayerName(listData.abbr, listData.name));
    // Decided at each fill, which is why a change of rank has to refresh the list.
    delete_.setVisible(allianceDesRead::checkRank(gAllianceRank::R4));
}

void allianceBlackWhiteSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(touch_, std::move(tapped)); }

void allianceBlackWhiteSingle::btnClickCallBack() const {
    // The id and the list are copied into the callback, so the answer concerns the alliance named
    // in the question even if the row has been refilled by then.
    allianceManners::confirm(i18n("common_text_1683", {{"alliance", singleData_.name}, {"list", nameOfList(listType_)}}),
                             [aid = singleData_.aid, list = listType_] { VeskDGetCtrl<allianceBWList>().delAllianceBWList(aid, list); });
}
