#include "screens/league/legions/allianceGroupHistoryView.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/league/legions/legionSides.h"
#include "screens/league/legions/legionTabs.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceGroupHistoryView)

using engine::part, engine::Text;

static std::string roundOf(int matchType) {
    switch (matchType) {
        case gPinnacleMatchType::GROUP_MATCH:
            return i18n("pyramid_text_56");
        case gPinnacleMatchType::BREAKOUT_MATCH:
            return i18n("pyramid_btn_27");
        case gPinnacleMatchType::CHAMPION_MATCH:
            return i18n("pyramid_text_81");
        default:
            return {};
    }
}

allianceGroupHistoryView::allianceGroupHistoryView()
    : basePanel("allianceGroupHistoryView"), list_(child("Size_ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_3031"));
    template_.setVisible(false);
    legions_ = VeskDGetCtrl<pyramidWarCtrl>().getLegionInfoList();
    list_.setSingleCreate([this] { return shownCopy(template_); });
    showLegionTabs(widget<commonTabBtn>("CCS_commonTabBtn_tab"), legions_, 1, [this](int place) { showLegion(place); });
}

void allianceGroupHistoryView::fitToScreen() {
    constexpr float around = 140;
    list_.list().setSize({640, engine::screenSize().h - around});
}

void allianceGroupHistoryView::showLegion(int place) {
    constexpr float rowHeight = 304.5f, below = 60;
    std::vector<LeagueBattle> battles;
    if (place <= std::ssize(legions_)) battles = legions_[size_t(place) - 1].regularSeasonRecord;
    std::ranges::reverse(battles);
    std::ranges::stable_sort(battles, std::greater{}, &LeagueBattle::time);
    const float content = rowHeight * float(battles.size()) + below;
    list_.updateScrollView({640, rowHeight}, std::move(battles),
                           [this](engine::Node& row, const LeagueBattle& battle) { fill(row, battle); }, {.customHeight = content});
    list_.jumpIndexToTop();
}

void allianceGroupHistoryView::fill(engine::Node& row, const LeagueBattle& battle) const {
    constexpr float ownSide = 585, otherSide = 55;
    const auto& [time, matchType, own, other] = battle;
    engine::Node& win = part(row, "Image_win");
    win.setVisible(own.iswin || other.iswin);
    win.setPosition({VeskDFPosX(own.iswin ? ownSide : otherSide), win.position().y});

    constexpr float alone = 195, below = 185, above = 205;
    auto &name = part<Text>(row, "Text_group"), &round = part<Text>(row, "Text_round");
    name.setText(pyramidWarltCtrl::getGroupName(own.seasonType == gSeasonType::PINNACLE_SEASON ? own.group : 0));
    round.setText(roundOf(matchType));
    name.setPosition({name.position().x, matchType > 0 ? below : alone});
    round.setPosition({round.position().x, above});
    engine::Node& icon = part(row, "Image_game");
    const float aside = name.drawnSize().w / 2 + icon.size().w / 2 + 7;
    icon.setPosition({name.position().x + VeskDFSign(aside), name.position().y});
    part<Text>(row, "Text_time").setText(utcTimeText(time));
    for (const auto& [side, legion] : {std::pair("Node_own", &own), {"Node_foe", &other}})
        showLegionSide(part(row, side),
                       {.abbr = legion->abbr,
                        .name = legion->legionName,
                        .kid = legion->kid,
                        .flag = legion->flag,
                        .members = legion->memberNum,
                        .score = legion->ascore},
                       legion == &own);
}
