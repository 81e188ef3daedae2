#include "app/common/helpers/autoPopups.h"
#include "app/common/helpers/playerFacts.h"
#include "app/constdef/buildDef.h"
#include "app/core/settings.h"
#include "app/game/buildView/castleView/levelUpGiftView.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/commonUIWidget/controls/outAppPurchaseButtons.h"
#include "app/game/viewClass.h"
#include "app/text/colours.h"
#include "app/text/richText.h"
#include "engine/text/text.h"
#include "state/city/buildFacts.h"

class castleLevelUpView : public levelUpGiftView {
public:
    castleLevelUpView();

private:
    engine::Markup praise(int level) const override;
};

REGISTER_VIEW(castleLevelUpView)

castleLevelUpView::castleLevelUpView() : levelUpGiftView(BUILDID::CASTLE, "common_text_530", Config::CastleLvUpView_castleLvList) {}

engine::Markup castleLevelUpView::praise(int level) const {
    const engine::SpanStyle marked{.colour = colours::cardGood};
    const int stars = VeskDGetBuildStarLv();
    if (stars > 0) return i18n_html("privilege_text_159", {{"lv", stars, marked}});
    const ShownLevel shown = VeskDGetBuildWarLv(level);
    return i18n_html(shown.isShowWarLv ? "common_text_3994" : "common_text_3988", {{"lv", shown.des, marked}});
}
