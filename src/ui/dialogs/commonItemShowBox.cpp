#include "ui/dialogs/commonItemShowBox.h"

#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/itemLogic.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonItemShowBox)

void commonItemShowBox::open(const engine::Value& record) { initData(record.value("itemID", ItemId{710102})); }

void commonItemShowBox::initData(ItemId box) {
    box_.setTitleName(itemDesRead::getName(box));
    const bool isBoxOfSecrets = backpackltCtrl::getItemType(box) == gItemType::PANDORABOX;
    notice_.setText(i18n(isBoxOfSecrets ? "bag_text_threeOfThese" : "bag_text_oneOfThese"));
    std::vector<ItemStack> held;
    for (const Reward& each : itemLogic::getContents(box)) held.push_back({each.id, each.count});
    commonOpenGiftView::initData(held);
}
