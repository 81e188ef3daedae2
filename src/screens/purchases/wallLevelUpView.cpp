#include "base/constants/buildDef.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/text/text.h"
#include "screens/purchases/levelUpGiftView.h"
#include "ui/panels/autoPopups.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/controls/outAppPurchaseButtons.h"

class wallLevelUpView : public levelUpGiftView {
public:
    wallLevelUpView();

private:
    engine::Markup praise(int level) const override;
};

REGISTER_VIEW(wallLevelUpView)

wallLevelUpView::wallLevelUpView() : levelUpGiftView(BUILDID::WALLS, "common_text_4498", Config::WallLvUpView_wallLvList) {}
engine::Markup wallLevelUpView::praise(int) const { return i18n("rechare_activeexplain_56"); }
