#include "screens/city/workshop/storageBoxView.h"

#include "base/constants/wholeDefineItem.h"
#include "base/gameMessageManager.h"
#include "base/records/items.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(storageBoxView)

storageBoxView::storageBoxView() { box_.setTitleName(i18n("common_text_040")); }

void storageBoxView::open(const engine::Value&) { refresh(); }

void storageBoxView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { refresh(); });
}

void storageBoxView::refresh() {
    std::vector<ItemStack> materials;
    for (const BagItem& item : VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::MATERIAL).getList())
        materials.push_back({item.id, item.count});
    notice_.setText(i18n(materials.empty() ? "materials_workshop_text_04" : "materials_workshop_text_03"));
    initData(materials, [](ItemId material) {
        if (backpackltCtrl::getItemIDByMaterial(material)) VeskDOpenPanel("itemCompoundView", {{"id", material}});
    });
}
