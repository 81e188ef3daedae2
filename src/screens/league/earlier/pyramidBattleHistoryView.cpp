#include "screens/league/earlier/pyramidBattleHistoryView.h"

#include <algorithm>

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/league/earlier/leagueFigures.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/player/gametop.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/ctGridScroll.h"

REGISTER_VIEW(pyramidBattleHistoryView)

using engine::Node, engine::part, engine::Text;

namespace {
void showSideOfBattle(Node& row, const std::string& side, const LeagueSide& alliance) {
    const std::string name = leagueFigures::nameOf(alliance);
    const bool isNeighbour = alliance.kid == gametop::getKingdomID();
    part<Text>(row, "Text_" + side + "Name").setText(isNeighbour ? name : serviceFunctions::getKingdomFormatName(name, alliance.kid));
    part<Text>(row, "Text_" + side + "Rank").setText(i18n("common_text_3409", {{"rank", leagueFigures::place(alliance.rank)}}));
    part<Text>(row, "Text_" + side + "Gailv").setText(i18n("common_text_3340", {{"gailv", leagueFigures::percent(alliance.winrate)}}));
    part<Text>(row, "Text_" + side + "Int").setText(i18n("common_text_3347", {{"point", alliance.ascore}}));
}
}  // namespace

pyramidBattleHistoryView::pyramidBattleHistoryView()
    : basePanel("pyramidBattleHistoryView"), list_(child("Top_Size_ScrollView_content").attach<ctGridScroll>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramidBattleHistory").setTitle(i18n("common_text_3032"));
    model_.setVisible(false);
    req4Info();
}

void pyramidBattleHistoryView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_HISTORYLISTBACK>(this, [this](auto& answer) { initView(answer.log, answer.gailv); });
}

void pyramidBattleHistoryView::req4Info() {
    mySeasonCount_ = VeskDGetCtrl<pyramidWarCtrl>().applyRegularSeasonCount();
    VeskDAskForPage(node(), [] { VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetBattleRecordReq(); });
}

void pyramidBattleHistoryView::initView(std::vector<LeagueBattle> battles, double share) {
    child<Text>("Text_joint").setText(i18n("common_text_3346", {{"gailv", leagueFigures::percent(share)}}));
    child<Text>("Text_times").setText(i18n("common_text_3345", {{"num", mySeasonCount_}}));
    std::ranges::stable_sort(battles, std::greater{}, &LeagueBattle::time);
    list_.init<LeagueBattle>(
        std::move(battles), model_, [this](Node& row, const LeagueBattle& battle) { fillRow(row, battle); }, model_.size());
    list_.begin2Run();
}

/// The winner's half bears the mark; the model has it on the own one.
void pyramidBattleHistoryView::fillRow(Node& row, const LeagueBattle& battle) const {
    constexpr float foesHalf = 520;
    part<Text>(row, "Text_time").setText(VeskDConvertTimeToYear(battle.time));
    showSideOfBattle(row, "left", battle.selfinfo);
    showSideOfBattle(row, "right", battle.otherinfo);
    const engine::Vec2 ownHalf = part(model_, "Image_state").position();
    part(row, "Image_state").setPosition({battle.otherinfo.iswin ? VeskDFPosX(foesHalf) : ownHalf.x, ownHalf.y});
    part(row, "Image_vs").setGrey(battle.otherinfo.iswin);
}
