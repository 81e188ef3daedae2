/*
 * Ranks the legions of a season under three tabs and opens a legion's card from its emblem. A
 * tab's handler stores the kind, asks for that ranking if need be and draws what there is; the
 * ranking message draws again. Drawing goes by kind_ and season_ and ignores what the message
 * carries, so an answer for another tab just refreshes the current one. A row's place is its
 * position in the list, while pinnacleRank tells how far the legion came in the bracket.
 */
#include "screens/league/honours/alliancePBLHonorRankView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/honours/alliancePBLHonorGroupInfoView.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(alliancePBLHonorRankView)

using engine::part, engine::Text;
using namespace gGloryRankTypeDef;

namespace {
/// How far a legion came in the bracket; nothing for one that wasn't in it.
std::string getRankStr(int place) {
    if (place < 1 || place > 16) return {};
    if (place == 1) return i18n("pyramid_text_94");
    if (place == 2) return i18n("pyramid_text_95");
    // Goes up to the size of the round: places 3 and 4 give 4, place 6 gives 8 and place 12 gives
    // 16.
    return i18n("pyramid_text_96", {{"num", place <= 4 ? 4 : place <= 8 ? 8 : 16}});
}

engine::Markup aboutLegion(const GloryLegion& legion, int kind, int season, int place) {
    constexpr engine::Colour rest{200, 155, 100};
    const engine::SpanStyle whole{.colour = rest};
    const MarkupParameter num{"num", season}, power{"power", legion.power, {.colour = COLOR3::GREEN}};
    const std::string reached = getRankStr(legion.pinnacleRank);
    // Only the first text uses the place in this list. The second sets joinRank beside the bracket
    // result, and the default, which serves NEWBIE_LEGION, gives the bracket result alone.
    switch (kind) {
        case POWER_TOP_4_LEGION:
            return i18n_html("pyramid_text_92", {num, power, {"rank", place, {.colour = COLOR3::YELLOW}}}, whole);
        case DARK_HORSE_RANK:
            return i18n_html(
                "pyramid_text_93",
                {num, power, {"rank1", legion.joinRank, {.colour = COLOR3::WHITE}}, {"rank2", reached, {.colour = COLOR3::YELLOW}}}, whole);
        default:
            return i18n_html("pyramid_text_97", {num, power, {"rank", reached, {.colour = COLOR3::YELLOW}}}, whole);
    }
}
}  // namespace

alliancePBLHonorRankView::alliancePBLHonorRankView()
    : honourScreen("alliancePBLHonorRankView", i18n("pyramid_title_13")),
      kind_(POWER_TOP_4_LEGION),
      list_(child("Top_Size_ScrollView_scroll").attach<commonAutoScrollList>()) {
    template_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(template_); });
}

void alliancePBLHonorRankView::open(const engine::Value& record) { initData(record.value("season", honour::finishedSeasons())); }

void alliancePBLHonorRankView::initData(int season) {
    season_ = season;
    // Nothing else calls askForRanking, so the first request too depends on the default tab's
    // handler. season_ has to be set before the tabs are, since the handler uses it.
    const auto choose = [this](int kind, const std::string&) {
        kind_ = kind;
        askForRanking();
        showRanking();
    };
    widget<commonTabBtn>("Top_CCS_commonTabBtn_tab")
        .initView({.defaultClick = POWER_TOP_4_LEGION,
                   .tabsetArray = {{.title = i18n("pyramid_btn_37"), .tag = POWER_TOP_4_LEGION, .handle = choose},
                                   {.title = i18n("pyramid_btn_38"), .tag = DARK_HORSE_RANK, .handle = choose},
                                   {.title = i18n("pyramid_btn_39"), .tag = NEWBIE_LEGION, .handle = choose}}});
}

void alliancePBLHonorRankView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK>(this, [this](auto&) { showRanking(); });
}

/// What is known isn't asked for again.
void alliancePBLHonorRankView::askForRanking() {
    // Kind and season are captured by value, so the request stays with the tab it was made for
    // even if another is chosen meanwhile.
    VeskDAskForPage(node(), [kind = kind_, season = season_] {
        const auto* known = honour::league().getPBLHistoryRank(kind, season);
        if (!known) honour::league().newGloryRankReq(kind, season);
    });
}

void alliancePBLHonorRankView::showRanking() {
    const auto* known = honour::league().getPBLHistoryRank(kind_, season_);
    const std::vector<GloryLegion> legions = known ? *known : std::vector<GloryLegion>{};
    // The notice stays blank while the page is unknown, so that waiting for an answer doesn't look
    // like an empty ranking.
    engine::setEmptyNotice(list_.list(), VeskDIsUnknown(node()) ? "" : i18n("herobattle_text_05"));
    std::vector<std::pair<int, GloryLegion>> rows;  // with their places
    // The fill callback gets an entry without its index, so the place travels with the legion. The
    // size before adding is 0 for the first one, which gives place 1.
    for (const GloryLegion& legion : legions) rows.emplace_back(int(rows.size()) + 1, legion);
    list_.updateScrollView({640, 160}, std::move(rows), [this](engine::Node& row, const std::pair<int, GloryLegion>& entry) {
        fillLegion(row, entry.second, entry.first);
    });
}

void alliancePBLHonorRankView::fillLegion(engine::Node& row, const GloryLegion& legion, int place) {
    allianceDesRead::getFlagWithParticle(legion.flag, part(row, "Node_flag"));
    showMedal(part<engine::Sprite>(row, "Sprite_medal"), place);
    part<Text>(row, "Text_name").setText(leagueEntry::nameOfLegion(legion.abbr, legion.legionName, legion.kid));
    part<Text>(row, "Text_about").setMarkup(aboutLegion(legion, kind_, season_, place));
    onPress(part<engine::Button>(row, "Button_emblem"), [this, legion, place] {
        const auto card = engine::create<alliancePBLHonorGroupInfoView>();
        // Two places go to the card, the one in the bracket and the one in this list: a legion
        // listed second may have a pinnacleRank of 5.
        card->initData(legion, legion.pinnacleRank, season_, kind_, place);
        card->show();
    });
}
