/*
 * Fills the sixteen fixed places of a season's bracket from the remembered ranking. Given initData
 * alone, the screen draws once; opened by a record, it also asks for the ranking and draws again
 * when an answer comes. isAlone_ tells the two apart. The constructor hides the places, and
 * showPlace brings out those that have a legion.
 */
#include "screens/league/honours/alliancePBLHonorTopRankView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/honours/alliancePBLHonorGroupInfoView.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(alliancePBLHonorTopRankView)

using engine::part, engine::Text;
using gGloryRankTypeDef::ADVANCE_16_LEGION;

namespace {
constexpr int bracketPlaces = 16;
constexpr std::array bestOf{4, 8, 16};  // what the three headings say
}  // namespace

alliancePBLHonorTopRankView::alliancePBLHonorTopRankView() : honourScreen("alliancePBLHonorTopRankView", i18n("pyramid_title_08")) {
    for (size_t i = 0; i < bestOf.size(); ++i)
        child<Text>("Text_round_" + std::to_string(i + 1)).setText(i18n("pyramid_title_10", {{"num", bestOf[i]}}));
    for (int place = 1; place <= bracketPlaces; ++place) child("Node_group_" + std::to_string(place)).setVisible(false);
}

void alliancePBLHonorTopRankView::open(const engine::Value& record) {
    const int season = record.value("season", honour::finishedSeasons());
    // Has to be set before onMessageListener runs, which registers for the answer only in this
    // case.
    isAlone_ = true;
    initData(season);
    VeskDAskForPage(node(), [season] { honour::league().newGloryRankReq(ADVANCE_16_LEGION, season); });
}

void alliancePBLHonorTopRankView::onMessageListener() {
    if (isAlone_) VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK>(this, [this](auto&) { initData(season_); });
}

void alliancePBLHonorTopRankView::fitToScreen() {
    honourScreen::fitToScreen();
    constexpr float listHeight = 1080;
    auto& scroll = child<engine::ScrollView>("Top_Size_ScrollView_scroll");
    // The content is at least 1080 high: a view of 900 scrolls by 180, while one of 1300 has
    // nothing to scroll. Node_list takes the same height as its y, which keeps it at the top of
    // the content.
    const float height = std::max(scroll.size().h, listHeight);
    scroll.setContentSize({scroll.size().w, height}, engine::ScrollView::Hold::Start);
    engine::Node& places = child("Node_list");
    places.setPosition({places.position().x, height});
}

void alliancePBLHonorTopRankView::initData(int season) {
    season_ = season;
    setTitle(i18n("pyramid_title_09", {{"num", season}}));
    for (size_t i = 0; i < bestOf.size(); ++i) honour::showStillSeason(child("Node_round_" + std::to_string(i + 1)), season);
    const auto* legions = honour::league().getPBLHistoryTop16Group(season);
    if (!legions) return;
    // A shorter list leaves the remaining places hidden, and legions after the sixteenth are
    // ignored. Place 1 is index 0.
    for (int place = 1; place <= std::min<int>(bracketPlaces, int(legions->size())); ++place)
        showPlace(place, (*legions)[size_t(place) - 1]);
}

void alliancePBLHonorTopRankView::showPlace(int place, const GloryLegion& legion) {
    engine::Node& holder = child("Node_group_" + std::to_string(place));
    holder.setVisible(true);
    allianceDesRead::getFlagWithParticle(legion.flag, part(holder, "Node_flag"));
    part<Text>(holder, "Text_kingname").setText(legion.kingname);
    part<Text>(holder, "Text_name").setText(leagueEntry::nameOfLegion(legion.abbr, legion.legionName));
    auto& emblem = part<engine::Button>(holder, "Button_emblem");
    emblem.tag = place;
    onPress(emblem, [this, legion, place] {
        const auto card = engine::create<alliancePBLHonorGroupInfoView>();
        // Here the place in the list is also the place in the bracket, so it is passed for both.
        card->initData(legion, place, season_, ADVANCE_16_LEGION, place);
        card->show();
    });
}
