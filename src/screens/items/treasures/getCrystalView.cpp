#include "screens/items/treasures/getCrystalView.h"

#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "screens/items/treasures/treasureCrystalView.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/timeLimitedItemCtrl.h"
#include "state/items/treasures/treasureCrystalRead.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(getCrystalView)

getCrystalView::getCrystalView() : touchBaseView("getCrystalView") {
    isNews = true;
    child<engine::Text>("Text_Get").setText(i18n("Lucky_treasure_text_05"));
    engine::Button& gain = child<engine::Button>("Button_gain");
    gain.setTitle(i18n("common_text_204"));
    gain.onClick([this] {
        VeskDPlaySound();
        const auto crystal = engine::create<treasureCrystalView>();
        crystal->setItemData(id_, {.isLimitedItem = limitedTime_});
        crystal->show();
        closePanel();
    });
}

void getCrystalView::open(const engine::Value& record) { initData(record.value("id", treasureCrystalRead::firstOf(1))); }

void getCrystalView::initData(ItemId id) {
    id_ = id;
    limitedTime_ = VeskDGetCtrl<timeLimitedItemCtrl>().getNewLimitedTime(id).value_or(0);
    if (limitedTime_) onlyWhile([ends = limitedTime_] { return serverTime() < ends; }, "treasure_crystal_text_over");
    const bool isPlain = treasureCrystalRead::getCrystalConfig(id).quality == 1;
    child<engine::Text>("Text_Tip").setText(i18n(isPlain ? "item_des_819101" : "item_des_819601"));
    engine::Text& name = child<engine::Text>("Text_ItemName");
    name.setText(i18n(itemDesRead::getName(id)));
    name.setColour(itemDesRead::getCardColor(id));
    child<engine::Image>("Image_Icon").setFrame(itemDesRead::getIcon(id));
}
