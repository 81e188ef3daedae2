/*
 * Lists the personal point rewards of regular season battles behind two tabs, one for won and one
 * for lost battles. choose marks the tab, replaces tiers_ and refreshes the list, which reads
 * tiers_ by index through the callbacks set in the constructor. Rows are clones of a hidden
 * template, drawn by PyramidBattlePriceSingle.
 */
#include "app/game/buildView/pyramidBattleView/prizes/pyramidBattlePriceView.h"

#include "app/common/helpers/press.h"
#include "app/common/nodes/nodeSets.h"
#include "app/common/text/i18n.h"
#include "app/constdef/pyramidWarDef.h"
#include "app/game/allianceView/allianceManners.h"
#include "app/game/buildView/pyramidBattleView/prizes/PyramidBattlePriceSingle.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/viewClass.h"
#include "engine/list/virtualList.h"

REGISTER_VIEW(pyramidBattlePriceView)

pyramidBattlePriceView::pyramidBattlePriceView()
    : basePanel("pyramidBattlePriceView"),
      win_(child<engine::Button>("Button_win")),
      lose_(child<engine::Button>("Button_lose")),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_price")) {
    constexpr engine::Size tabText{300, 70};
    constexpr float gap = 10;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("CCS_commonFramTitle_price").setTitle(i18n("common_text_2078"));
    win_.setTitle(i18n("common_text_3343"));
    lose_.setTitle(i18n("common_text_3344"));
    // Fitted only after the titles are set, as the fit depends on the text.
    for (engine::Button* tab : {&win_, &lose_}) VeskDAutoSizeButtonText(*tab, tabText);
    onPress(win_, [this] { choose(gPersonalRewardType::WIN); });
    onPress(lose_, [this] { choose(gPersonalRewardType::LOSE); });

    template_.setVisible(false);
    list_.setSource(
        {.count = [this] { return int(tiers_.size()); },
         .measure =
             [this](int index) {
                 // Tiers differ in height, so it is worked out from the data before a row exists;
                 // the extra 10 keeps neighbouring rows apart.
                 return engine::Size{template_.size().w, PyramidBattlePriceSingle::heightOf(tiers_[size_t(index)]) + gap};
             },
         .make =
             [this](int) {
                 const auto row = template_.clone();
                 row->setVisible(true);
                 return row;
             },
         .fill = [this](engine::Node& row, int index) { row.attach<PyramidBattlePriceSingle>().initData(tiers_[size_t(index)]); }});
    // Comes last because it refreshes the list, which needs its source by then.
    choose(gPersonalRewardType::WIN);
}

void pyramidBattlePriceView::choose(int kind) {
    allianceManners::markTab(win_, kind == gPersonalRewardType::WIN);
    allianceManners::markTab(lose_, kind == gPersonalRewardType::LOSE);
    tiers_ = PyramidBattlePriceSingle::tiersOf(kind, gSeasonType::REGULAR_SEASON);
    // Needed after each change of tiers_, or the list would go on with the former tab's count and
    // heights.
    list_.refresh(engine::ScrollView::Hold::Start);
}
