#include "screens/league/legions/allianceGroupRankView.h"

#include <algorithm>

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/lordDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/rankingsCtrl.h"
#include "state/player/gametop.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/rankMarks.h"
#include "ui/widgets/lists/rowJump.h"

REGISTER_VIEW(allianceGroupRankView)

using engine::part, engine::Text;

static constexpr float legionRowHeight = 125;

allianceGroupRankView::allianceGroupRankView()
    : basePanel("allianceGroupRankView"), list_(child("Size_ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("pyramid_title_04"));
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setEmblem("league_legion");
    template_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(template_); });
    list_.setScrollBottomFun([this] {
        if (tab_ == World && hasMore_) askForPage();
    });
    onPress(child<engine::Button>("Button_jump"), [this] { jumpToOwn(); });
    const auto choose = [this](int tag, const std::string&) { this->choose(Tab(tag)); };
    widget<commonTabBtn>("CCS_commonTabBtn_tab")
        .initView({.tabsetArray = {{.title = i18n("pyramid_btn_21"), .tag = Power, .handle = choose},
                                   {.title = i18n("pyramid_btn_22"), .tag = World, .handle = choose}}});
}

void allianceGroupRankView::fitToScreen() {
    constexpr float around = 366;
    list_.list().setSize({640, engine::screenSize().h - around});
}

void allianceGroupRankView::onMessageListener() {
    VeskDAddMessage<MESSAGE_RANKINGS_SUCCESS>(this, [this](auto& answer) {
        if (answer.kind != lordRankingsDef::allianceLegionPower) return;
        power_ = answer.rank;
        hasPower_ = true;
        redraw();
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_TOTTAL_RANK_BACK>(this, [this](auto& answer) {
        if (answer.retdata) takePage(*answer.retdata);
    });
}

void allianceGroupRankView::choose(Tab tab) {
    tab_ = tab;
    redraw();
    list_.jumpIndexToTop();
    if (tab == Power && !hasPower_) askForPower();
    if (tab == World && (!hasWorld_ || (world_.league <= 0 && hasMore_))) askForPage();
}

void allianceGroupRankView::askForPower() {
    VeskDAskForPage(node(), [] { VeskDGetCtrl<rankingsCtrl>().getRankings(lordRankingsDef::allianceLegionPower); });
}

void allianceGroupRankView::askForPage() {
    constexpr int pageSize = 100;
    hasMore_ = false;
    const auto request = [this] { VeskDGetCtrl<pyramidWarCtrl>().newQueryLegionTotalRankReq(int(world_.data.size()) + 1, pageSize); };
    const auto refused = [this] { hasMore_ = true, seeksOwn_ = false; };  // it can be asked for again
    VeskDAskForPage(
        node(), [=, this] { askOr(request, refused); }, !hasWorld_);
}

/// The first page brings the own place; later ones go where their ranks say.
void allianceGroupRankView::takePage(const LegionRanking& page) {
    if (!std::exchange(hasWorld_, true)) world_ = page;
    else
        for (const LegionRank& legion : page.data) {
            world_.data.resize(std::max(world_.data.size(), size_t(legion.rank)));
            world_.data[size_t(legion.rank) - 1] = legion;
        }
    hasMore_ = page.hasMore;
    redraw();
    if (std::exchange(seeksOwn_, false)) jumpToOwn();
}

void allianceGroupRankView::redraw() {
    const LegionRanking& ranking = shown();
    const bool isKnown = tab_ == Power ? hasPower_ : hasWorld_;
    engine::setEmptyNotice(list_.list(), isKnown ? i18n("common_text_927") : "");
    showOwn(ranking);
    if (!isKnown) child<Text>("Text_own").setText("");
    std::vector<std::pair<int, LegionRank>> rows;
    for (const LegionRank& legion : ranking.data) rows.emplace_back(int(rows.size()) + 1, legion);
    list_.updateScrollView({640, legionRowHeight}, std::move(rows), [this](engine::Node& row, const std::pair<int, LegionRank>& legion) {
        fill(row, legion.second, legion.first, legion.first == shown().league);
    });
}

void allianceGroupRankView::showOwn(const LegionRanking& ranking) {
    const auto own = VeskDGetCtrl<pyramidWarCtrl>().getOwnLegion();
    const bool isRanked = ranking.league > 0;
    own_.setVisible(isRanked);
    child<Text>("Text_own").setText(isRanked ? "" : i18n(own ? "common_text_827" : "pyramid_text_12"));
    if (!isRanked) return;
    LegionRank row = ranking.userInfoData.value_or(power_.userInfoData.value_or(LegionRank()));
    if (own) row.allianceAbbr = own->abbr, row.legionName = own->legionName, row.flag = own->flag;
    row.ranking = ranking.ranking;
    row.kid = gametop::getKingdomID();
    fill(own_, row, ranking.league, true);
}

void allianceGroupRankView::fill(engine::Node& row, const LegionRank& legion, int place, bool isOwn) const {
    showRankMark(part<engine::Sprite>(row, "Sprite_rank"), part<Text>(row, "Text_rank"), place);
    auto& ground = part<engine::Image>(row, "Image_light");
    ground.setVisible(isOwn || place <= RANK_TOP_SPECIAL);
    ground.setFrame(rankPlate(place, isOwn));
    allianceDesRead::getFlagWithParticle(legion.flag, part(row, "Node_flag"));
    const bool namesKingdom = tab_ == World && legion.kid;
    part<Text>(row, "Text_name")
        .setText(
            leagueEntry::nameOfLegion(legion.allianceAbbr, legion.legionName, namesKingdom ? std::optional(legion.kid) : std::nullopt));
    part<Text>(row, "Text_value").setText(formatnumberthousands(legion.ranking));
}

void allianceGroupRankView::jumpToOwn() {
    constexpr int farthest = 150;
    const int place = shown().league;
    if (tab_ == World && hasMore_ && place <= farthest && place > std::ssize(world_.data)) {
        seeksOwn_ = true;
        return askForPage();
    }
    const int own = std::min(shown().league, int(shown().data.size()));  // or as far as the pages reach
    const bool isNear = list_.getChildByIndex(own - 1);
    if (own > 0 && (own <= farthest || isNear)) bringToMiddle(list_.list(), legionRowHeight * float(own));
}
