/*
 * Three point lists fed by the battle's controller: requests go out through it, and its messages
 * bring the answers. The kingdoms' list is redrawn whole from what the controller holds. The
 * players' list keeps its own rows and grows page by page, while a second chain of requests renews
 * the pages already there; the title list reuses all this with another titleType. Asked and
 * renewed pages are remembered apart, so that an answer is matched to its request.
 */
#include "screens/seasonalBattle/points/battlePointLists.h"

#include "base/constants/atlantisWarDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "screens/seasonalBattle/points/atlantisBattlePointRankSingle.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(atlantisBattlePointKindom)
REGISTER_VIEW(atlantisBattlePointPersonal)
REGISTER_VIEW(atlantisBattlePointTitle)

namespace {
constexpr engine::Size pointRow{640, 120};
// A page with fewer rows than this is taken for the last one.
constexpr int64_t pageSize = 20;
constexpr float aboveLists = 206;  // title, countdown and tabs of the screen
atlantisWarCtrl& pointsOfBattle() { return VeskDGetCtrl<atlantisWarCtrl>(); }
}  // namespace

// --- Kingdoms

atlantisBattlePointKindom::atlantisBattlePointKindom(engine::Body body)
    : baseView(furnished(std::move(body), "atlantisBattlePointKindom")) {}

void atlantisBattlePointKindom::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK>(this, [this](auto& answer) {
        // Only the answer about kingdoms counts here, and a hidden list is left as it is.
        if (answer.key != PointAnswer::reqWarPeopleNumRsp || !node().visible()) return;
        if (!answer.err) redraw();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH_WARDATA>(this, [this](auto&) {
        // Without a kid the rows follow the point rank message above instead.
        if (!kid_) return;
        redraw();
    });
}

void atlantisBattlePointKindom::requestMore() {
    list_.list().scrollTo(engine::ScrollView::Edge::Top);
    VeskDAskForPage(node(), [this] { renew(); });
}

// A kid of -1 is also a set value and therefore goes to reqWarData.
void atlantisBattlePointKindom::renew() const {
    if (kid_) pointsOfBattle().reqWarData(*kid_);
    else pointsOfBattle().reqWarPeopleNum();
}

void atlantisBattlePointKindom::redraw() {
    std::vector<PointRank> rows = pointsOfBattle().getKindomPointRank();
    list_.updateScrollView<atlantisBattlePointRankSingle>(pointRow, std::move(rows));
}

// On a screen 1136 high the node and its list both become 930 high.
void atlantisBattlePointKindom::fitToScreen() {
    const float height = engine::screenSize().h - aboveLists;
    node().setSize({node().size().w, height});
    list_.node().setSize({list_.node().size().w, height});
}

// --- Players

atlantisBattlePointPersonal::atlantisBattlePointPersonal(engine::Body body)
    : atlantisBattlePointPersonal(furnished(std::move(body), "atlantisBattlePointPersonal"), 0) {}

// A titleType of 0 means the plain player ranking, and any other value the ranking for that title.
atlantisBattlePointPersonal::atlantisBattlePointPersonal(engine::Body body, int titleType)
    : baseView(std::move(body)), query_{.titleType = titleType} {
    // The list reads rankInfo_ through these functions, so a change to the rows shows after
    // list_.refresh().
    list_.setSource({.count = [this] { return int(rankInfo_.size()); },
                     .measure = [](int) { return pointRow; },
                     .make = makeCell<atlantisBattlePointRankSingle>,
                     .fill =
                         [this](engine::Node& cell, int index) {
                             cell.attach<atlantisBattlePointRankSingle>().initData(rankInfo_[size_t(index)],
                                                                                   {.scoreWeight = pointsOfBattle().getScoreWeight()});
                         }});
    own_.setVisible(false);
}

// The own row keeps 120 at the foot: of 930, the list gets 810 less the height of the upper part.
void atlantisBattlePointPersonal::fitToScreen() {
    const float height = engine::screenSize().h - aboveLists, foot = pointRow.h;
    node().setSize({node().size().w, height});
    engine::Node& upper = child("Node_upper");
    upper.setPosition({upper.position().x, height});
    const float room = height - foot - upper.size().h;
    list_.setSize({list_.size().w, room});
}

void atlantisBattlePointPersonal::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK>(this, [this](auto& answer) {
        // Both are compared before either is reset, as one answer may serve both requests. An
        // empty optional matches no answer, so late pages of an earlier query are dropped.
        const bool isAsked = answer.query == asked_, isRenewed = answer.query == renewed_;
        if (answer.key != PointAnswer::reqRankDataRsp || !(isAsked || isRenewed)) return;
        if (isAsked) asked_.reset();
        if (isRenewed) renewed_.reset();
        const int64_t first = answer.query.index, next = first + pageSize;
        // A page must join the rows without a gap: with 20 rows, one that starts at 21 is taken
        // and one at 41 is not.
        const bool hasCome = !answer.err && answer.rspdata && first <= std::ssize(rankInfo_) + 1;
        if (hasCome) take(*answer.rspdata, size_t(first - 1));
        // Told after a failure too, and after take(), which may change hasMore_.
        pages_.answered(hasMore_);
        // Renewal goes on page by page: with 45 rows it asks from 1, 21 and 41 and ends there,
        // because 61 is past the end.
        if (hasCome && isRenewed && next <= std::ssize(rankInfo_)) renew(next);
    });
}

void atlantisBattlePointPersonal::requestMore(bool fromStart) {
    if (fromStart) {
        rankInfo_.clear();
        // A renewal still under way must not write into the emptied list.
        renewed_.reset();
        hasMore_ = true;
        engine::setEmptyNotice(list_, "");
        list_.refresh(engine::ScrollView::Hold::Start);
        if (ownTitle_ != query_.titleType) own_.setVisible(false);  // until his points are known
    }
    if (!hasMore_) return;
    // Places count from 1, so 40 rows ask for the page from 41.
    query_.index = std::ssize(rankInfo_) + 1;
    asked_ = query_;
    // The page is copied into the function, since query_ may change before it runs.
    VeskDAskForPage(
        node(), [page = query_] { ask(page); }, rankInfo_.empty());
}

void atlantisBattlePointPersonal::renew(int64_t from) {
    renewed_ = query_;
    renewed_->index = from;
    ask(*renewed_);
}

void atlantisBattlePointPersonal::ask(const PointRankQuery& page) {
    if (page.titleType) pointsOfBattle().reqTitleRankData(page.titleType, page.index, page.kid);
    else pointsOfBattle().reqPlayerRankData(page.index, page.kid);
}

/// In place of the rows that stand there.
void atlantisBattlePointPersonal::take(const PointRanking& page, size_t from) {
    // from counts from 0, unlike the index in the query.
    const bool isFirst = from == 0, wasEmpty = rankInfo_.empty(), isFull = std::ssize(page.rankList) >= pageSize;
    const size_t end = from + page.rankList.size();
    // Renewing rows 21 to 40 of 60 with a full page keeps the rest and hasMore_. If only 5 come,
    // the list is cut to 25 and ends. With exactly 40 players, the third page is empty and ends
    // the list. The resize must precede the copy, which writes over existing elements.
    if (end >= rankInfo_.size() || !isFull) hasMore_ = isFull, rankInfo_.resize(end);
    std::ranges::copy(page.rankList, rankInfo_.begin() + std::ptrdiff_t(from));
    // Later pages leave the own place as the first one told it.
    if (isFirst) self_ = page.myInfo.value_or(PointRank());
    showOwnRow();
    engine::setEmptyNotice(list_, i18n("common_text_927"));
    list_.refresh(wasEmpty ? engine::ScrollView::Hold::Start : engine::ScrollView::Hold::Top);
}

/// He stands there also without points.
void atlantisBattlePointPersonal::showOwnRow() {
    // Name and picture come from the player's own data, and rank and points from self_.
    const OwnLord lord = VeskDGetCtrl<lordInfoCtrl>().getLordInfo();
    PointRank own = self_;
    own.rank = self_.rank.value_or(0);
    own.uid = lord.uid;
    own.headid = lord.imageId;
    own.avatar = lord.avatar;
    own.abbr = lord.abbr;
    own.nickName = lord.nickName;
    own.kingdom.kid = gametop::getKingdomID();
    // For a title, missing points become 0; in the plain ranking the score stays as it came.
    if (query_.titleType) own.score = self_.score.value_or(0);
    own_.setVisible(true);
    // Lets requestMore() keep the row visible when the same title starts over.
    ownTitle_ = query_.titleType;
    ownRow_.initData(own, {.scoreWeight = pointsOfBattle().getScoreWeight()});
}

// --- Titles

atlantisBattlePointTitle::atlantisBattlePointTitle(engine::Body body)
    : atlantisBattlePointPersonal(furnished(std::move(body), "atlantisBattlePointTitle"), gAtlantisTitleType::killer) {}

// The title must be set first, because requestMore() copies the query and compares its title with
// that of the own row.
void atlantisBattlePointTitle::chooseTitle(int titleType) {
    query_.titleType = titleType;
    counted_.setText(i18n(titleType == gAtlantisTitleType::judger ? "common_text_148" : "common_text_1764"));
    requestMore(true);
}
