#include "app/common/itemTips.h"

#include "app/game/commonUIWidget/commonItemTips.h"
#include "engine/input/touch.h"

static constexpr const char* tipName = "common_item_tips";

commonItemTips* VeskDShowCommonTips(const engine::Node& target, ItemId itemId, const ItemTipOptions& otherData) {
    constexpr float aboveAll = 999999;
    engine::Node* standing = engine::scene().find(tipName, true);
    if (!standing) {
        standing = &engine::scene().add(engine::create<commonItemTips>(), aboveAll).node();
        standing->name = tipName;
    }
    auto& tip = *standing->attached<commonItemTips>();
    const bool known = otherData.initFunc ? otherData.initFunc(tip, itemId) : tip.initData(itemId);
    standing->setVisible(known);
    if (!known) return nullptr;
    standing->setPosition(tip.getRootShowPos(engine::lastTouch(target).start, otherData.tipsOffset));
    return &tip;
}

void VeskDCloseCommonTips() {
    if (engine::Node* tip = engine::scene().find(tipName, true)) tip->remove();
}
