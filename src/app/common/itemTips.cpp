#include "app/common/itemTips.h"

#include "app/game/commonUIWidget/commonItemTips.h"

static constexpr std::string_view nodeName = "common_item_tips";

static commonItemTips& sharedTips() {
    if (const engine::Node* there = engine::scene().find(nodeName, true)) return *there->attached<commonItemTips>();
    const auto tips = engine::create<commonItemTips>();
    tips->node().name = nodeName;
    return engine::scene().add(tips, 999999);
}

commonItemTips* VeskDShowCommonTips(const engine::Node& target, ItemId id, const ItemTipOptions& options) {
    commonItemTips& tips = sharedTips();
    const bool isKnown = options.initFunc ? options.initFunc(tips, id) : tips.initData(id);
    tips.node().setVisible(isKnown);
    if (!isKnown) return nullptr;
    tips.node().setPosition(tips.getRootShowPos(engine::lastTouch(target).start, options.tipsOffset));
    return &tips;
}
void VeskDCloseCommonTips() {
    if (engine::Node* tips = engine::scene().find(nodeName, true)) tips->remove();
}
