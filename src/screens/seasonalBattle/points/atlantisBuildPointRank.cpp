/*
 * The panel is opened for one building: open() or initData() stores its id, and entering the panel
 * asks for the command posts' data. The answer comes back as a message, from which the entry of
 * that building is picked and handed to show(), which sorts it, finds the own kingdom's place and
 * fills the list. A message about new points only sends the request again, so fresh rows arrive by
 * the same path.
 */
#include "screens/seasonalBattle/points/atlantisBuildPointRank.h"

#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/player/lordInfoCtrl.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/commonRankingSingle.h"

REGISTER_VIEW(atlantisBuildPointRank)

atlantisBuildPointRank::atlantisBuildPointRank() : touchBaseView("atlantisBuildPointRank") {
    scaleActTarget = &child("Center_Node");
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2719"));
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
}

// A record without buildID shows post 902.
void atlantisBuildPointRank::open(const engine::Value& record) {
    constexpr int64_t firstPost = 902;
    initData(record.value("buildID", firstPost));
}

void atlantisBuildPointRank::onEnterPanel() {
    VeskDAskForPage(node(), [] { VeskDGetCtrl<atlantisWarCtrl>().reqFortCmdPostData(); });
}

void atlantisBuildPointRank::onMessageListener() {
    // buildID_ is read when the answer arrives, so it must be set by then.
    VeskDAddMessage<MESSAGE_ATLANTISWAR_FORTCMDPOSTDATA>(this, [this](auto& answer) { show(valueIn(answer.rspdata, buildID_).campScore); });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_POINTS>(this, [](auto&) { VeskDGetCtrl<atlantisWarCtrl>().reqFortCmdPostData(); });
}

void atlantisBuildPointRank::show(std::vector<CommandPost::CampScore> kingdoms) {
    // The negated score puts the highest first, and equal scores go by the lower camp: 80 for camp
    // 3 and 50 for camps 2 and 1 give 3, 1, 2.
    std::ranges::sort(kingdoms, {}, [](const CommandPost::CampScore& entry) { return std::pair(-entry.score, entry.camp); });
    const int64_t own = VeskDGetCtrl<lordInfoCtrl>().getMapSourceKid();
    const auto self = std::ranges::find(kingdoms, own, [](const CommandPost::CampScore& entry) { return entry.kingdom.kid; });
    // One-based; 0 if the own kingdom is not among them.
    const int selfRank = self == kingdoms.end() ? 0 : int(self - kingdoms.begin()) + 1;

    std::vector<RankingRow> rows;
    // The rank is the number of rows so far plus one, so equal scores still get places of their
    // own.
    for (const auto& [camp, kingdom, score, scored] : kingdoms)
        rows.push_back({.rank = int(rows.size()) + 1,
                        .model = RankingRow::Kingdom,
                        .flag = int(kingdom.flag),
                        .lineOneName = serviceFunctions::getKingdomFormatName(kingdom.kingdomName, kingdom.kid),
                        .score = formatnumberthousands(score),
                        .selfRank = selfRank,
                        .hasPoints = score > 0});
    list_.updateScrollView({544, 102}, std::move(rows), [](engine::Node& row, const RankingRow& kingdom) {
        engine::part(row, "CCS_commonRankingSingle_row").attach<commonRankingSingle>().initData(kingdom);
    });
}
