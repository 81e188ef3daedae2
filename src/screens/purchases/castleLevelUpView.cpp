#include "base/constants/buildDef.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/richText.h"
#include "engine/text/text.h"
#include "screens/purchases/levelUpGiftView.h"
#include "state/city/buildFacts.h"
#include "ui/panels/autoPopups.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/controls/outAppPurchaseButtons.h"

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
