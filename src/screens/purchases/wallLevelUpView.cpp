#include "app/common/helpers/autoPopups.h"
#include "app/constdef/buildDef.h"
#include "app/core/settings.h"
#include "app/game/buildView/castleView/levelUpGiftView.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/commonUIWidget/controls/outAppPurchaseButtons.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "engine/text/text.h"

class wallLevelUpView : public levelUpGiftView {
public:
    wallLevelUpView();

private:
    engine::Markup praise(int level) const override;
};

REGISTER_VIEW(wallLevelUpView)

wallLevelUpView::wallLevelUpView() : levelUpGiftView(BUILDID::WALLS, "common_text_4498", Config::WallLvUpView_wallLvList) {}
engine::Markup wallLevelUpView::praise(int) const { return i18n("rechare_activeexplain_56"); }
