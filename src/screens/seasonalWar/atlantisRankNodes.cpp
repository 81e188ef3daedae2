/*
 * One base class runs the season's rankings of kingdoms, players and titles, and the query tells
 * them apart. requestMore() asks for a page and remembers it in asked_; the answering message is
 * matched against that, split by take() into the top places and the list, and drawn by redraw(). A
 * change of scope or title alters the query and then calls startOver(), which drops all rows and
 * asks for the first page.
 */
#include "screens/seasonalWar/atlantisRankNodes.h"

#include "base/constants/atlantisWarDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/layout/styles.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/seasonalWar/seasonRows.h"
#include "state/descriptions/textParser.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/heads.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonDropDownBox.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(atlantisKindomRankNode)
REGISTER_VIEW(atlantisPersonalRankNode)
REGISTER_VIEW(atlantisTitleRankNode)

using engine::Node;
using engine::part;
using engine::Text;
using List = SeasonRankQuery::List;

namespace {
constexpr const char* rankRow = "CCS_commonRankingSingle_row";

// A refusal names its request by these words, so they must agree with the calls in request().
std::string_view requestOf(List list) {
    return list == List::Kingdoms ? "reqKindomRank" : list == List::Players ? "reqPersonRank" : "reqTitleRank";
}
}  // namespace

atlantisKindomRankNode::atlantisKindomRankNode(engine::Body body)
    : atlantisKindomRankNode(furnished(std::move(body), "atlantisKindomRankNode"), {}, 100) {}

// rankTop is the last place shown as a number in the own row: 100 for the kingdoms, 150 for
// players and titles.
atlantisKindomRankNode::atlantisKindomRankNode(engine::Body body, const SeasonRankQuery& query, int rankTop)
    : baseView(std::move(body)), query_(query), rankTop_(rankTop) {
    const bool ofKingdoms = query.list == List::Kingdoms;
    child<Text>("Text_Name").setText(i18n(ofKingdoms ? "common_text_479" : "common_text_264"));
    child<Text>("Text_Rank").setText(i18n("common_text_2193"));
    pointTitle_.setText(i18n("common_text_1764"));
    makeList();
    makeScopes();
    atlantisWarUtil::playFireAnimation(child("Node_fire"));
    top_.runTopAction();
}

void atlantisKindomRankNode::makeList() {
    // The template itself stays hidden and serves for copies and for the height of the rows.
    single_.setVisible(false);
    list_.setSource({.count = [this] { return int(rankInfo_.size()); },
                     .measure = [this](int) { return single_.size(); },
                     .make = [this](int) { return shownCopy(single_); },
                     .fill = [this](Node& cell, int index) { fill(cell, index); },
                     .enter = [this](Node& cell, int index) { enter(cell, index); }});
}

/// Players are ranked among all, or within their kingdom.
void atlantisKindomRankNode::makeScopes() {
    // A body without the box has no choice of scope, so look before asking for the widget.
    if (!node().find("CCS_commonDropDownBox")) return;
    auto& scopes = widget<commonDropDownBox>("CCS_commonDropDownBox");
    scopes.setSelectSingleTarget("Image_select");
    scopes.initData(
        {.maxHeight = 180, .childSize = {184, 55}, .childData = {{i18n("atlantiswar_text_0042"), 1}, {i18n("atlantiswar_text_0041"), 2}}});
    scopes.addEventListener([this](int scope) {
        // Set before starting over, since the request copies the query.
        query_.rankType = scope;
        startOver();
    });
}

void atlantisKindomRankNode::showOwnProfileOnTap() {
    onPress(child<engine::Button>("Button_Jump_Player"), [] { VeskDOpenPanel("lordView"); });
}

void atlantisKindomRankNode::fitToScreen() {
    constexpr float aboveLists = 152, foot = 108;
    const float height = engine::screenSize().h - aboveLists;
    node().setSize({node().size().w, height});
    upper_.setPosition({upper_.position().x, height});
    // On a screen 1136 high the node gets 984, and the list 876 less the upper part. The ground
    // behind it takes the same height.
    const float listHeight = height - foot - upper_.size().h;
    ground_.setSize({ground_.size().w, listHeight});
    list_.setSize({list_.size().w, listHeight});
}

// --- Its pages

void atlantisKindomRankNode::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH>(this, [this](auto& answer) {
        // After a change of scope or title, an answer to the earlier query no longer equals asked_
        // and is dropped.
        if (answer.key != SeasonAnswer::reqRankRsp || !asked_ || answer.query != asked_) return;
        // Must be read before asked_ is reset.
        const bool isFirst = asked_->index == 1;
        asked_.reset();
        // Null on an error, and also when the answer holds some other kind of data.
        const auto* page = answer.err ? nullptr : std::get_if<SeasonRanking>(&answer.rspdata);
        if (page) take(*page, isFirst);
        // Told for failures too, but after take(), which sets hasMore_ anew.
        pages_.answered(hasMore_);
        if (page) redraw(isFirst);
    });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) {
        // A refusal carries no page, so the name of the list's request has to do.
        if (!asked_ || refusal.request != requestOf(query_.list)) return;
        asked_.reset();  // that page may be asked for again
        pages_.answered(hasMore_);
    });
}

// Without beginIndex it continues at next_ and stops at the end of the ranking; a given index is
// asked for regardless of hasMore_.
void atlantisKindomRankNode::requestMore(std::optional<int64_t> beginIndex) {
    SeasonRankQuery page = query_;
    page.index = beginIndex.value_or(next_);
    // A page already awaited is not asked for twice.
    if ((!beginIndex && !hasMore_) || page == asked_) return;
    asked_ = page;
    VeskDAskForPage(
        node(), [this, page] { request(page); }, page.index == 1);
    // Draws at once, so that rows cleared by startOver() vanish before the answer comes.
    if (page.index == 1) redraw(true);
}

void atlantisKindomRankNode::request(const SeasonRankQuery& page) {
    auto& season = VeskDGetCtrl<atlantisActivityCtrl>();
    if (page.list == List::Kingdoms) season.reqKindomRank(page.index);
    else if (page.list == List::Players) season.reqPersonRank(page.index, page.rankType);
    else season.reqTitleRank(page.index, page.rankType, page.titleType);
}

void atlantisKindomRankNode::startOver() {
    next_ = 1;
    hasMore_ = true;
    rankInfo_.clear();
    rankTop3_.clear();
    self_.reset();
    requestMore(1);
}

void atlantisKindomRankNode::take(const SeasonRanking& page, bool isFirst) {
    // The first page replaces the rows, and later ones are added behind them.
    if (isFirst) rankInfo_.clear(), rankTop3_.clear();
    // idx is the last place reached: 20 of 50 continues at 21, and 50 of 50 ends the list.
    next_ = page.idx + 1;
    hasMore_ = page.idx < page.nTotal;
    self_ = page.selfKingdomInfo ? page.selfKingdomInfo : page.selfInfo;
    // Places up to RANK_TOP_SPECIAL stand in the top part and are left out of the list, whose
    // index 0 is therefore not place 1.
    for (const SeasonRank& rank : page.rankingList) (rank.rank <= RANK_TOP_SPECIAL ? rankTop3_ : rankInfo_).push_back(rank);
}

// --- What it shows

void atlantisKindomRankNode::redraw(bool isFirst) {
    showOwnRow();
    top_.initData(rankingRowsOf(rankTop3_));
    // No notice of an empty list while the answer is still unknown.
    engine::setEmptyNotice(list_, VeskDIsUnknown(node()) ? "" : i18n("common_text_927"));
    list_.refresh(isFirst ? engine::ScrollView::Hold::Start : engine::ScrollView::Hold::Top, isFirst);
}

void atlantisKindomRankNode::fill(Node& cell, int index) {
    Node& row = part(cell, rankRow);
    // enter() may have left this row moving, faint or too low, so its action is stopped and its
    // look restored before it is filled.
    row.stopActions();
    row.setOpacity(255);
    row.setPosition(rowPlace_);
    row.attach<commonRankingSingle>().initData(rankingRowOf(rankInfo_[size_t(index)], self_ ? self_->rank : 0));
}

/// The rows rise one after the other.
void atlantisKindomRankNode::enter(Node& cell, int index) {
    // Row 0 waits 5 frames, about 0.08 s, and row 3 waits 17, about 0.28 s. Each then rises 12
    // points and fades in within 0.1 s.
    constexpr float frame = 1 / 60.f, below = 12, rises = 0.1f;
    Node& row = part(cell, rankRow);
    // Hidden and lowered at once, otherwise the row would stand in full view during its delay.
    row.setOpacity(0);
    row.setPosition(rowPlace_ - engine::Vec2(0, below));
    row.run(engine::sequence(
        {engine::delay(float(5 + 4 * index) * frame), engine::together({engine::fadeTo(rises, 255), engine::moveTo(rises, rowPlace_)})}));
}

void atlantisKindomRankNode::showOwnRow() {
    const SeasonRank self = self_.value_or(SeasonRank());
    // Place 120 counts as unranked with a limit of 100, but is shown with 150.
    const bool isRanked = self.rank > 0 && self.rank <= rankTop_;
    const bool isUnknown = VeskDIsUnknown(node());
    showRankMark(myBadge_, myRank_, isRanked ? self.rank : 0, isUnknown ? "–" : i18n("common_text_827"));
    // The flag is added only once, when the own entry is known; the check for children keeps later
    // redraws from stacking more.
    if (self_ && myFlag_ && myFlag_->children().empty()) {
        allianceDesRead::getFlagWithParticle(self.kingdom.flag, *myFlag_);
        myName_.setText(serviceFunctions::getKingdomFormatName(self.kingdom.kingdomName, gametop::getKingdomID()));
    }
    // The own head and name need no ranking entry, so they are shown even before the answer.
    if (myHead_) {
        const OwnLord lord = VeskDGetCtrl<lordInfoCtrl>().getLordInfo();
        VeskDGetHeadFromManager(*myHead_, lord.imageId, lord.avatar);
        myName_.setText(textParser::formatPlayerName(lord.abbr, lord.nickName, gametop::getKingdomID()));
    }
    myPoints_.setText(isUnknown ? "–" : formatnumberthousands(self.score));
}

// --- Players

atlantisPersonalRankNode::atlantisPersonalRankNode(engine::Body body)
    : atlantisKindomRankNode(furnished(std::move(body), "atlantisPersonalRankNode"), {.list = List::Players, .rankType = 1}, 150) {
    showOwnProfileOnTap();
}

atlantisTitleRankNode::atlantisTitleRankNode(engine::Body body)
    : atlantisKindomRankNode(furnished(std::move(body), "atlantisTitleRankNode"),
                             {.list = List::Titles, .rankType = 1, .titleType = gAtlantisTitleType::killer}, 150) {
    showOwnProfileOnTap();
    // The title is read when the button is pressed, so the rules opened are those of the tab
    // chosen last.
    onPress(child<engine::Button>("Button_Question"), [this] { VeskDOpenPanel("atlantisTitleRuleView", {{"index", query_.titleType}}); });
}

// Setting the title first makes startOver() ask for it.
void atlantisTitleRankNode::chooseTitle(int titleType) {
    query_.titleType = titleType;
    const char* counted = titleType == gAtlantisTitleType::judger ? "common_text_148" : "common_text_1764";
    pointTitle_.setText(i18n(counted));
    // Takes the key of the text, whereas the line above sets the finished text.
    top_.setScoreTitle(counted);
    startOver();
}
