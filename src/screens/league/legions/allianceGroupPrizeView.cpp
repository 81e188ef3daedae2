#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/league/pinnacle/leaguePrizeRows.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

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
