#include "app/constdef/pyramidWarDef.h"
#include "app/game/buildView/pyramidBattleView/alliancePBLView/leaguePrizeRows.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonView/touchBaseView.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "engine/list/virtualList.h"

/// What a battle of the regular season brings, won or lost.
class allianceGroupPrizeView : public touchBaseView {
public:
    allianceGroupPrizeView()
        : touchBaseView("allianceGroupPrizeView"),
          rows_(*this, child<engine::VirtualList>("ScrollView_list"), child("Node_clone"), child("Node_heading")) {
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2078"));
        rows_.addBattles(gSeasonType::REGULAR_SEASON);
        rows_.show();
    }

private:
    LeaguePrizeRows rows_;
};

REGISTER_VIEW(allianceGroupPrizeView)
