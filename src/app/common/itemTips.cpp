#include "app/common/itemTips.h"

#include "app/common/i18n.h"
#include "app/game/commonUIWidget/commonItemTips.h"
#include "engine/input/touch.h"

static constexpr std::string_view itemTips = "common_item_tips", migrateTips = "yulMigrateIconTips";

/// One for each scene, kept hidden until somebody needs it.
static commonItemTips& sharedTips(std::string_view name) {
    if (const engine::Node* there = engine::scene().find(name, true)) return *there->attached<commonItemTips>();
    const auto tips = engine::create<commonItemTips>();
    tips->node().name = name;
    tips->node().setVisible(false);
    return engine::scene().add(tips, 999999);
}
static commonItemTips* showBeside(const engine::Node& target, commonItemTips& tips, engine::Vec2 offset) {
    tips.node().setVisible(true);
    tips.node().setPosition(tips.getRootShowPos(engine::lastTouch(target).start, offset));
    return &tips;
}
static void close(std::string_view name) {
    if (engine::Node* tips = engine::scene().find(name, true)) tips->remove();
}

commonItemTips* VeskDShowCommonTips(const engine::Node& target, ItemId id, const ItemTipOptions& options) {
    commonItemTips& tips = sharedTips(itemTips);
    const bool isKnown = options.initFunc ? options.initFunc(tips, id) : tips.initData(id);
    tips.node().setVisible(false);
    return isKnown ? showBeside(target, tips, options.tipsOffset) : nullptr;
}
void VeskDCloseCommonTips() { close(itemTips); }

commonItemTips* VeskDShowYulMigrateIconTips(const engine::Node& target, int iconType, engine::Vec2 tipsOffset) {
    commonItemTips& tips = sharedTips(migrateTips);
    tips.customData(i18n("migrate_icon_" + std::to_string(iconType)), i18n("migrate_icon_des_" + std::to_string(iconType)));
    return showBeside(target, tips, tipsOffset);
}
void VeskDCloseYulMigrateIconTips() { close(migrateTips); }
