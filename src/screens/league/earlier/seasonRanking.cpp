#include "screens/league/earlier/seasonRanking.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/league/earlier/leagueFigures.h"
#include "ui/nodes/ornaments.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/ctGridScroll.h"
#include "ui/widgets/lists/rankMarks.h"

using engine::Node, engine::part, engine::Text;

seasonRanking::seasonRanking(const char* layout, const Look& look)
    : basePanel(layout), list_(child(look.list).attach<ctGridScroll>()), look_(look) {
    widget<commonFramTitle>(look.titleBar).setTitle(i18n(look.title));
    widget<commonFramTitle>(look.titleBar).setEmblem("bg_jztzc_01.png");
    child<Text>("Text_integral").setText(i18n("common_text_3414"));
    child<Text>("Text_victory").setText(i18n("common_text_3403"));
    child<Text>("Text_name").setText(i18n("common_text_2037"));
    model_.setVisible(false);
}

void seasonRanking::onMessageListener() {
    openAllianceCardsAskedFor(*this, look_.tag);
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_SEARCHINFOERR>(this, [this](auto&) { refused(); });
}

void seasonRanking::refused() { VeskDCloseLoading(&node()); }

void seasonRanking::showList() {
    if (std::exchange(isListBuilt_, true)) {
        list_.setNewTable(myListData_);
    } else {
        list_.init<LeagueAlliance>(myListData_, model_, [this](Node& row, const LeagueAlliance& alliance) { createSingle(row, alliance); },
                                   {640, look_.rowHeight});
        list_.begin2Run();
    }
}

void seasonRanking::createSingle(Node& row, const LeagueAlliance& alliance) {
    fill(row, alliance);
    const bool isOwn = look_.marksOwn && alliance.rank == myRank_;
    auto& ground = part<engine::Image>(row, "Image_itemBg");
    ground.setVisible(isOwn || alliance.rank <= RANK_TOP_SPECIAL);
    ground.setFrame(rankPlate(isOwn ? 0 : alliance.rank, isOwn));
}

/// The own card's parts are called like a row's, with "my" in front.
void seasonRanking::fill(Node& row, const LeagueAlliance& alliance, bool isOwnCard) {
    const auto named = [&](const char* inRow, const char* inCard) { return isOwnCard ? inCard : inRow; };
    showRankMark(part<engine::Sprite>(row, named("Image_num", "Image_myNum")), part<Text>(row, named("Text_num", "Text_myNum")),
                 alliance.rank);
    part<Text>(row, named("Text_itemVictory", "Text_myItemVictory")).setText(leagueFigures::percent(alliance.winrate));
    part<Text>(row, named("Text_itemKing", "Text_myItemKing"))
        .setText(i18n(look_.kingdomKey, {{"name", std::to_string(alliance.kid)}, {"kid", std::to_string(alliance.kid)}}));
    part<Text>(row, named("Text_rankIntegral", "Text_myRankIntegral")).setText(formatnumberthousands(alliance.honor));
    part<Text>(row, named("Text_itemName", "Text_myItemName")).setText(leagueFigures::nameOf(alliance));

    constexpr float flagScale = 0.95f;
    auto& holder = part<engine::Image>(row, named("Image_alliance", "Image_myAlliance"));
    holder.setFrame("bg_transparent.png");
    holder.removeChildren();
    Node& flag = holder.add(VeskDGetAllianceFlagByFid(std::max<int64_t>(1, alliance.flag)));
    flag.setPosition({holder.size().w / 2, holder.size().h / 2});
    flag.setScale(flagScale);
    engine::onTap(holder, [this, aid = alliance.aid](engine::Touch&) {
        VeskDPlaySound();
        askForAllianceCard(*this, aid, look_.tag);
    });
    engine::setTouch(holder, engine::Touch::Pass);
}
