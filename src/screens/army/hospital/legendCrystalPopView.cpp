#include "screens/army/hospital/legendCrystalPopView.h"

#include "base/constants/gameIDDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/items/possessions.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(legendCrystalPopView)

legendCrystalPopView::legendCrystalPopView() : touchBaseView("legendCrystalPopView") {
    constexpr int crystalPacks = 22;  // their tab of the recharge centre
    constexpr int64_t crystalPack = 14577;
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("item_name_1639"));
    frame.showCard();
    child<engine::Text>("Text_own")
        .setText(i18n("common_text_531", {{"num", VeskDConvertNumberWithUnit(double(ownCount(gIDDef::LEGEND_CRYSTAL)))}}));
    child<engine::Text>("Text_des").setText(i18n("item_des_1639"));

    auto &buy = child<engine::Button>("Button_buy"), &shop = child<engine::Button>("Button_shop");
    const auto lead = [](engine::Button& button, std::string_view title, std::string screen, engine::Value record) {
        button.setTitle(i18n(title));
        button.onClick([screen = std::move(screen), record = std::move(record)] {
            VeskDPlaySound();
            VeskDOpenPanel(screen, record);
        });
    };
    lead(buy, "sheepFeed_text_13", "rechargeView", {{"category", crystalPacks}, {"gift", crystalPack}});
    lead(shop, "worldshop_text_09", "legendaryShopView", {{"page", "crystal"}});
    shop.setVisible(worldMapDefine::isInLegendLord());
    if (!shop.visible()) buy.setPosition({(buy.position().x + shop.position().x) / 2, buy.position().y});
}
