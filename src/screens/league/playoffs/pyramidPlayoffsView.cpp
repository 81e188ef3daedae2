/*
 * Shows one group of the playoffs at a time and slides to a neighbour on a sideways swipe. A touch
 * goes through touchPanelClick to turnPage, which gets the next page from getGroupNode and moves
 * both pages together. curGroupNode_ and nextGroupNode_ differ only while a turn runs, and
 * isTurnning_ is false for that time. Group nodes are made when first needed and then kept, so a
 * change of state has to be passed on to those already made.
 */
#include "screens/league/playoffs/pyramidPlayoffsView.h"

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "screens/league/playoffs/playoffScreens.h"
#include "screens/league/playoffs/pyramidPlayoffsGroupNode.h"
#include "state/alliance/allianceMgr.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonScrollIndicatorNumber.h"

REGISTER_VIEW(pyramidPlayoffsView)

static constexpr int groups = 4;
// Page 1 is "A" and page 4 is "D".
static std::string groupAt(int page) { return std::string(1, char('A' + page - 1)); }
/// The pages turn alike in all languages, and the dots with them.
static int dotOf(int page) { return VeskDFIsRA() ? groups + 1 - page : page; }

pyramidPlayoffsView::pyramidPlayoffsView()
    : basePanel("pyramidPlayoffsView"), pagePoint_(widget<commonScrollIndicatorNumber>("CCS_commonScrollIndicatorNumber_pages")) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramidSearch").setTitle(i18n("common_text_3301"));
    playoffScreens::bindRules(child<engine::Button>("Button_rule"));
    playoffScreens::bindPrizes(child<engine::Button>("Button_price"));
    playoffScreens::follow(*this);
    engine::onTouch(touchArea_, [this](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Ended) touchPanelClick(touch.start, touch.point);
        return true;
    });
    engine::setTouch(touchArea_, engine::Touch::Watch);

    const std::string own = VeskDGetCtrl<pyramidWarCtrl>().findPostSeasonKnockoutGroup(VeskDGetCtrl<allianceMgr>().getOwnAid());
    // An alliance that is in none of the groups matches no letter, and the view opens on page 1.
    for (int page = 1; page <= groups; ++page)
        if (groupAt(page) == own) curPageNum_ = page;
    // fitToScreen places nextGroupNode_, so it has to be set by then. Both pointers being equal
    // means that no turn is under way.
    curGroupNode_ = nextGroupNode_ = &getGroupNode(curPageNum_);
    constexpr float betweenDots = 34;
    pagePoint_.initData({.count = groups, .intervalWidth = betweenDots, .begin = dotOf(curPageNum_)});
}

void pyramidPlayoffsView::fitToScreen() {
    constexpr float leastHeight = 900;
    scrollHeigh_ = std::max(scroll_.size().h, leastHeight);
    scroll_.setContentSize({scroll_.size().w, scrollHeigh_}, engine::ScrollView::Hold::Start);
    touchArea_.setSize(scroll_.size());
    touchArea_.setAnchor({0, 0});
    touchArea_.setPosition({scroll_.box().x, scroll_.box().y});
    // The page in view is placed here. Another one gets its height from turnPage when it comes in.
    nextGroupNode_->node().setPosition({scroll_.size().w / 2, scrollHeigh_ / 2});
}

void pyramidPlayoffsView::onMessageListener() {
    playoffScreens::showCards(*this);
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this, [this](auto&) {
        for (const auto& [page, group] : groupNodes_) group->updateView();
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL>(this, [this](auto&) { VeskDCloseLoading(&node()); });
}

pyramidPlayoffsGroupNode& pyramidPlayoffsView::getGroupNode(int page) {
    constexpr float outOfSight = -960;
    // The first request for a page leaves an empty entry here, which is filled below. Later
    // requests return the same node.
    auto& group = groupNodes_[page];
    if (group) return *group;
    group = engine::create<pyramidPlayoffsGroupNode>();
    group->node().setAnchor({0.5f, 0.5f});
    group->node().setPosition({outOfSight, 0});
    scroll_.content().add(group);
    group->fillBlockInfo(VeskDGetCtrl<pyramidWarCtrl>().getPostSeasonKnockoutMatchInfo(groupAt(page)), groupAt(page));
    return *group;
}

void pyramidPlayoffsView::turnPage(int direction) {
    constexpr float seconds = 0.2f, middle = 320, left = -320, right = 960;
    // A swipe during a turn is dropped, since the running turn still needs both pointers.
    if (!isTurnning_) return;
    curPageNum_ = std::clamp(curPageNum_ + direction, 1, groups);
    pagePoint_.setCurLight(dotOf(curPageNum_));
    nextGroupNode_ = &getGroupNode(curPageNum_);
    // Beyond the first or last page the clamp gives the same node again. This must return before
    // isTurnning_ is cleared, because no action would follow to set it again.
    if (nextGroupNode_ == curGroupNode_) return;
    isTurnning_ = false;
    const float height = scrollHeigh_ / 2;
    engine::Node &comes = nextGroupNode_->node(), &goes = curGroupNode_->node();
    comes.setVisible(true);
    comes.setPosition({direction > 0 ? right : left, height});
    comes.run(engine::moveTo(seconds, {middle, height}));
    // Going forward, the new page moves from x 960 to 320 while the old one moves from 320 to
    // -320. The old page is hidden and the pointers are made equal only after its move.
    goes.run(engine::sequence({engine::moveTo(seconds, {direction > 0 ? left : right, height}), engine::call([this] {
                                   curGroupNode_->node().setVisible(false);
                                   curGroupNode_ = nextGroupNode_;
                                   isTurnning_ = true;
                               })}));
}

void pyramidPlayoffsView::touchPanelClick(engine::Vec2 from, engine::Vec2 to) {
    constexpr float leastWay = 30, mostSlant = 100;
    const float way = from.x - to.x;
    // A finger going from x 400 to 300 has a way of 100 and brings the next page; the reverse
    // brings the one before. A way of 30 or less, or a height difference of 100 or more, turns
    // nothing.
    if (std::abs(from.y - to.y) < mostSlant && std::abs(way) > leastWay) turnPage(way > 0 ? 1 : -1);
}
