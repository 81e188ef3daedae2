#include "app/common/dialogs.h"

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
