/*
 * Shows the warframes in stock in the same grid and info box that items use. held_ is the one
 * source: initData fetches it, and the grid's callbacks read it by index for the count, the cells
 * and the description. Messages about forging, wearing or a changed stock fetch the list anew.
 */
#include "screens/army/braveStatue/warframeStoreroom.h"

#include "base/records/army.h"
#include "base/text/i18n.h"
#include "screens/army/camp/warframeWearing.h"
#include "screens/items/itemSingleInfo.h"
#include "screens/items/itemSingleView.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(warframeStoreroom)

static BagItem asItem(const armorSystemCtrl::Held& held) { return {.id = held.armorId, .count = held.count}; }

warframeStoreroom::warframeStoreroom()
    : basePanel("warframeStoreroom"),
      info_(widget<itemSingleInfo>("CCS_itemSingleInfo_info")),
      grid_(child<engine::VirtualList>("Top_Size_ScrollView"), info_,
            {.count = [this] { return int(held_.size()); },
             .fill =
                 [this](itemSingleView& cell, int index) {
                     // The grid may ask for cells past the end of the list; those get no item and
                     // stay empty.
                     const bool filled = index < int(held_.size());
                     cell.initData({.itemData = filled ? std::optional(asItem(held_[size_t(index)])) : std::nullopt,
                                    .itemPos = index % itemGrid::columns,
                                    .isWarframe = true});
                 },
             .describe = [this](int index) { info_.initWarframeData(asItem(held_[size_t(index)]), index % itemGrid::columns); }}) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_bag").setTitle(i18n("Soldiers_armor_text_4"));
    onPress(forge_, warframeWearing::leadToForge);
    initData();
}

void warframeStoreroom::onMessageListener() {
    const auto again = [this](auto&) { initData(); };
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK, MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY, MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK>(
        this, again);
}

void warframeStoreroom::initData() {
    held_ = VeskDGetCtrl<armorSystemCtrl>().getArmorBagList();
    // The way to the forge is offered just while the list is empty.
    forge_.setVisible(held_.empty());
    // Comes after held_ is replaced, because the callbacks read the new list during the refresh.
    grid_.refresh();
}
