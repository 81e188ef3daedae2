#include "app/common/dialogs.h"

#include "app/game/commonUIWidget/commonItemTips.h"

engine::Ref<commonPromptBox> VeskDShowMsgBox(const engine::Markup& msg, std::string yes, std::string no, engine::Fn<int, commonPromptBox&> handle, PromptOptions options,
                                             bool noSound) {
    auto box = engine::create<commonPromptBox>();
    engine::Node* parent = options.parent;
    const float zOrder = options.zOrder;
    box->initData({msg, std::move(yes), std::move(no), std::move(handle), std::move(options), noSound});
    box->show(parent, zOrder);
    return box;
}

void VeskDShowMsgTip(const engine::Markup& text, engine::Ref<engine::Sprite> icon, engine::Node* target, TipOptions other) {
    if (gShowMsgTip) engine::create<commonPromptTip>()->showTip(text, std::move(icon), target, other);
}
void VeskDShowMsgTip(const engine::Markup& text, std::string_view icon, engine::Node* target, TipOptions other) {
    VeskDShowMsgTip(text, icon.empty() ? nullptr : engine::create<engine::Sprite>(icon), target, other);
}

static commonItemTips& sharedTips() {
    constexpr std::string_view name = "common_item_tips";
    if (const engine::Node* there = engine::scene().find(name, true)) return *there->attached<commonItemTips>();
    const auto tips = engine::create<commonItemTips>();
    tips->node().name = name;
    tips->node().setVisible(false);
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
    if (engine::Node* tips = engine::scene().find("common_item_tips", true)) tips->remove();
}
