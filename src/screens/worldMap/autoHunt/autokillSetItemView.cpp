#include "screens/worldMap/autoHunt/autokillSetItemView.h"

#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/worldMap/autoHunt/autokillSetItemSingle.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/worldMap/autokillCtrl.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(autokillSetItemView)

static int64_t staminaOf(ItemId item) {
    const auto& gives = backpackltCtrl::getResult(item);
    return gives.empty() ? 0 : gives.front().count;
}

autokillSetItemView::autokillSetItemView() : touchBaseView("autokillSetItemView") {
    using Row = autokillSetItemSingle::Item;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("automatic_text_09"));
    const auto saved = VeskDGetCtrl<autokillCtrl>().getSetData().itemList;
    std::vector<Row> rows;
    for (const ItemId item : staminaItems) {
        const int64_t owned = std::max<int64_t>(0, VeskDGetCtrl<backpackCtrl>().getItemCount(item));
        counts_[item] = std::clamp<int64_t>(valueIn(saved, item), 0, owned);
        rows.push_back({item, owned, counts_[item]});
    }
    list_.setSingleCreate([] { return makeCell<autokillSetItemSingle>(); });
    list_.updateScrollView({560, 112}, rows, [this](engine::Node& node, const Row& row) {
        auto& single = node.attach<autokillSetItemSingle>();
        single.initData({row.resid, row.max, counts_[row.resid]});
        single.setSliderCallBack([this, &single, item = row.resid] {
            counts_[item] = single.finalWeight();
            showTotal();
        });
    });
    set_.onClick([this] {
        VeskDPlaySound();
        Counts chosen = counts_;
        std::erase_if(chosen, [](const auto& item) { return item.second <= 0; });
        const auto handle = handle_;
        closePanel();
        handle(chosen);
    });
    showTotal();
}

void autokillSetItemView::showTotal() {
    int64_t stamina = 0;
    for (const auto& [item, count] : counts_) stamina += count * staminaOf(item);
    child<engine::Text>("Text_tips").setText(i18n("automatic_text_23", {{"num", stamina}}));
    setUsable(set_, stamina > 0);
}
