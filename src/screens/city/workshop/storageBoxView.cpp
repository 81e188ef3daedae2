#include "app/game/buildView/materialFactoryView/storageBoxView.h"

#include "app/common/helpers/panels.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/core/gameMessageManager.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "app/records/items.h"
#include "app/text/i18n.h"
#include "engine/object/value.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"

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
