/*
 * Shows the rankings by battle points: kingdoms, players, and players by title. Each list asks
 * atlantisWarCtrl and is filled when the answer arrives as a message. The kingdoms are redrawn
 * whole from what the controller holds, while players come in pages that add up in rankInfo_. The
 * titles reuse the list of players and differ in the title type of the query, which decides the
 * request that is sent.
 */
#include "app/game/seasonalWar/points/battlePointLists.h"

#include "app/common/helpers/loading.h"
#include "app/constdef/atlantisWarDef.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/commonUIWidget/lists/listRows.h"
#include "app/game/seasonalWar/points/atlantisBattlePointRankSingle.h"
#include "app/game/viewClass.h"
#include "app/records/scenes.h"
#include "app/text/i18n.h"
#include "engine/layout/styles.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"

REGISTER_VIEW(atlantisBattlePointKindom)
REGISTER_VIEW(atlantisBattlePointPersonal)
REGISTER_VIEW(atlantisBattlePointTitle)

namespace {
constexpr engine::Size pointRow{640, 120};
constexpr float aboveLists = 206;  // title, countdown and tabs of the screen
atlantisWarCtrl& pointsOfBattle() { return VeskDGetCtrl<atlantisWarCtrl>(); }
}  // namespace

// --- Kingdoms

atlantisBattlePointKindom::atlantisBattlePointKindom(engine::Body body)
    : baseView(furnished(std::move(body), "atlantisBattlePointKindom")) {}

void atlantisBattlePointKindom::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK>(this, [this](auto& answer) {
        // An answer that arrives while the list is hidden, or with an error, leaves the rows as
        // they are.
        if (answer.key != PointAnswer::reqWarPeopleNumRsp || !node().visible()) return;
        if (!answer.err) redraw();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH_WARDATA>(this, [this](auto&) {
        // War data matter only when a kingdom is set, the same case in which requestMore() asks
        // for them.
        if (!kid_) return;
        redraw();
    });
}

void atlantisBattlePointKindom::requestMore() {
    VeskDAskForPage(node(), [kid = kid_] {
        if (kid) pointsOfBattle().reqWarData(*kid);
        else pointsOfBattle().reqWarPeopleNum();
    });
}

void atlantisBattlePointKindom::redraw() {
    std::vector<PointRank> rows = pointsOfBattle().getKindomPointRank();
    list_.updateScrollView<atlantisBattlePointRankSingle>(pointRow, std::move(rows));
    // The rows are all new, so an old scroll position would mean nothing.
    list_.list().scrollTo(engine::ScrollView::Edge::Top);
}

void atlantisBattlePointKindom::fitToScreen() {
    const float height = engine::screenSize().h - aboveLists;
    node().setSize({node().size().w, height});
    list_.node().setSize({list_.node().size().w, height});
}

// --- Players

atlantisBattlePointPersonal::atlantisBattlePointPersonal(engine::Body body)
    : atlantisBattlePointPersonal(furnished(std::move(body), "atlantisBattlePointPersonal"), 0) {}

atlantisBattlePointPersonal::atlantisBattlePointPersonal(engine::Body body, int titleType)
    : baseView(std::move(body)), query_{.titleType = titleType} {
    // The list reads rankInfo_ afresh through these functions, so each change of it must be
    // followed by refresh().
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

void atlantisBattlePointPersonal::fitToScreen() {
    const float height = engine::screenSize().h - aboveLists, foot = pointRow.h;
    node().setSize({node().size().w, height});
    engine::Node& upper = child("Node_upper");
    upper.setPosition({upper.position().x, height});
    // What remains between the upper part and the own row at the foot. On a screen 1136 high, 930
    // are left; less 120 and an upper part of 100, the list gets 710.
    const float room = height - foot - upper.size().h;
    list_.setSize({list_.size().w, room});
}

void atlantisBattlePointPersonal::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK>(this, [this](auto& answer) {
        // Only the answer to the latest request counts. If the title was changed meanwhile, the
        // late page of the old one is dropped here and can't mix with the new rows.
        if (answer.key != PointAnswer::reqRankDataRsp || answer.query != asked_) return;
        // Has to be read before the reset, which forgets the page asked for.
        const bool isFirst = asked_->index == 1;
        asked_.reset();
        const bool hasCome = !answer.err && answer.rspdata;
        if (hasCome) take(*answer.rspdata, isFirst);
        // Told after a failure too. hasMore_ and the rows are then unchanged, so the next request
        // asks for the same page again.
        pages_.answered(hasMore_);
    });
}

void atlantisBattlePointPersonal::requestMore(bool fromStart) {
    if (fromStart) {
        rankInfo_.clear();
        // An earlier ranking may have ended with false, which would stop the new one below.
        hasMore_ = true;
        engine::setEmptyNotice(list_, "");
        list_.refresh(engine::ScrollView::Hold::Start);
        if (ownTitle_ != query_.titleType) own_.setVisible(false);  // until his points are known
    }
    if (!hasMore_) return;
    // Places count from 1: with 40 rows held, the next page starts at 41. The rows must therefore
    // be cleared before this when starting anew.
    query_.index = std::ssize(rankInfo_) + 1;
    asked_ = query_;
    // Works on a copy of the query, so a later change of title can't alter this request.
    const auto request = [page = query_] {
        if (page.titleType) pointsOfBattle().reqTitleRankData(page.titleType, page.index, page.kid);
        else pointsOfBattle().reqPlayerRankData(page.index, page.kid);
    };
    VeskDAskForPage(node(), request, rankInfo_.empty());
}

void atlantisBattlePointPersonal::take(const PointRanking& page, bool isFirst) {
    constexpr size_t pageSize = 20;
    // A full page is taken as a sign of more. With exactly 40 players the third answer comes
    // empty, and only that ends the asking.
    hasMore_ = page.rankList.size() >= pageSize;
    rankInfo_.insert(rankInfo_.end(), page.rankList.begin(), page.rankList.end());
    // The player's own points are taken from the first page alone; later pages leave them
    // untouched. If they are missing, an empty record takes their place.
    if (isFirst) self_ = page.myInfo.value_or(PointRank());
    showOwnRow();
    engine::setEmptyNotice(list_, i18n("common_text_927"));
    // The first page starts at the top, later ones keep the place the reader has scrolled to.
    list_.refresh(isFirst ? engine::ScrollView::Hold::Start : engine::ScrollView::Hold::Top);
}

/// He stands there also without points.
void atlantisBattlePointPersonal::showOwnRow() {
    const OwnLord lord = VeskDGetCtrl<lordInfoCtrl>().getLordInfo();
    // Rank and points come from the answer, name and picture from the lord's own data, so the row
    // is complete even for a player who isn't ranked. A missing rank becomes 0; a missing score
    // becomes 0 only in the lists by title.
    PointRank own = self_;
    own.rank = self_.rank.value_or(0);
    own.uid = lord.uid;
    own.headid = lord.imageId;
    own.avatar = lord.avatar;
    own.abbr = lord.abbr;
    own.nickName = lord.nickName;
    own.kingdom.kid = gametop::getKingdomID();
    if (query_.titleType) own.score = self_.score.value_or(0);
    own_.setVisible(true);
    // Remembered so that a restart with the same title can leave the row standing, while another
    // title hides it.
    ownTitle_ = query_.titleType;
    ownRow_.initData(own, {.scoreWeight = pointsOfBattle().getScoreWeight()});
}

// --- Titles

atlantisBattlePointTitle::atlantisBattlePointTitle(engine::Body body)
    : atlantisBattlePointPersonal(furnished(std::move(body), "atlantisBattlePointTitle"), gAtlantisTitleType::killer) {}

void atlantisBattlePointTitle::chooseTitle(int titleType) {
    // Set before the request, which copies the query and compares its title with that of the own
    // row.
    query_.titleType = titleType;
    counted_.setText(i18n(titleType == gAtlantisTitleType::judger ? "common_text_148" : "common_text_1764"));
    requestMore(true);
}
