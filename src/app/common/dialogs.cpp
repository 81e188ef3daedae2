#include "app/common/dialogs.h"

#include "app/common/panels.h"

engine::Ref<commonPromptBox> VeskDShowMsgBox(const engine::Markup& msg, std::string yes, std::string no, engine::Fn<int, commonPromptBox&> handle, PromptOptions options,
                                             bool noSound) {
    auto box = engine::create<commonPromptBox>();
    engine::Node* parent = options.parent;
    const float zOrder = options.zOrder;
    box->initData({msg, std::move(yes), std::move(no), std::move(handle), std::move(options), noSound});
    box->show(parent, zOrder);
    return box;
}

void VeskDShowMsgTip(std::string_view text, std::string_view icon) {
    if (gShowMsgTip) VeskDOpenPanel("commonPromptTip", {{"message", text}, {"icon", icon}});
}
