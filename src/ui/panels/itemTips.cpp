#include "ui/panels/itemTips.h"

#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonItemTips.h"

static constexpr std::string_view itemTips = "common_item_tips", migrateTips = "yulMigrateIconTips";

/// One for each scene, above everything wherever it stood last.
static commonItemTips& sharedTips(std::string_view name) {
    const engine::Node* there = engine::scene().find(name);
    const auto tips = there ? engine::Ref<commonItemTips>(there->attached<commonItemTips>()) : engine::create<commonItemTips>();
    tips->node().name = name;
    return engine::scene().add(tips, 999999);
}
static commonItemTips* showBeside(const engine::Node& target, commonItemTips& tips, engine::Vec2 offset) {
    tips.node().setVisible(true);
    tips.node().setPosition(tips.getRootShowPos(engine::lastTouch(target).start, offset));
    return &tips;
}
/// Over the finger; where the parent is too small for it, anywhere on the screen.
static void standInside(engine::Node& parent, engine::Vec2 finger, float edge, commonItemTips& tips) {
    const auto [w, h] = tips.getBgSize();
    const engine::Size room = parent.size();
    const engine::Vec2 at = parent.toLocal(finger);
    parent.add(engine::Ref<engine::Node>(&tips.node()), 99);
    if (room.w < w + 2 * edge || room.h < h) return tips.node().setPosition(tips.getRootShowPos(finger));
    const float left = std::clamp(at.x - w / 2, edge, room.w - w - edge);
    tips.node().setPosition({VeskDFIsRA() ? left + w : left, std::clamp(at.y + h, h, room.h)});
}
static void close(std::string_view name) {
    if (engine::Node* tips = engine::scene().find(name)) tips->remove();
}

commonItemTips* VeskDShowCommonTips(const engine::Node& target, ItemId id, const ItemTipOptions& options) {
    if (options.initFunc) VeskDCloseCommonTips();  // what it doesn't fill would tell of the item before
    commonItemTips& tips = sharedTips(itemTips);
    const bool isKnown = options.initFunc ? options.initFunc(tips, id) : tips.initData(id);
    tips.node().setVisible(false);
    if (!isKnown) return nullptr;
    showBeside(target, tips, options.tipsOffset);
    if (options.parent) standInside(*options.parent, engine::lastTouch(target).start, options.edge, tips);
    return &tips;
}
void VeskDCloseCommonTips() { close(itemTips); }

commonItemTips* VeskDShowYulMigrateIconTips(const engine::Node& target, int iconType, engine::Vec2 tipsOffset) {
    commonItemTips& tips = sharedTips(migrateTips);
    tips.customData(i18n("migrate_icon_" + std::to_string(iconType)), i18n("migrate_icon_des_" + std::to_string(iconType)));
    return showBeside(target, tips, tipsOffset);
}
void VeskDCloseYulMigrateIconTips() { close(migrateTips); }
