#include "ui/panels/dialogs.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "ui/animations/animationCollectItems.h"
#include "ui/animations/animationGainItem.h"
#include "ui/animations/animationMailGainItems.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/dialogs/commonFixPopWindow.h"
#include "ui/dialogs/commonHelpMsgBox.h"
#include "ui/dialogs/commonInputBox.h"
#include "ui/dialogs/commonOpenGiftView.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/dialogs/commonPromptBoxNew.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/dialogs/commonScoreBoxView.h"
#include "ui/dialogs/commonSystemMsgBox.h"
#include "ui/dialogs/gameWebView.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/userSDKManager.h"

static void ask(commonPromptBox& box, PromptData data) {
    engine::Node* parent = data.data.parent;
    const float zOrder = data.data.zOrder;
    const bool isQuestion = data.handle && !data.data.canNotBtnClose;
    box.isNews = !isQuestion;
    box.initData(std::move(data));
    box.show(parent, zOrder);
    if (isQuestion) box.closeWithAsker();
}

commonPromptBox& VeskDShowMsgBox(const engine::Markup& msg, std::string yes, std::string no, engine::Fn<int, commonPromptBox&> handle,
                                 PromptOptions options, bool noSound) {
    auto box = engine::create<commonPromptBox>();
    ask(*box, {msg, std::move(yes), std::move(no), std::move(handle), std::move(options), noSound});
    return *box;
}

commonPromptBox& VeskDShowMsgBoxNew(const engine::Markup& msg, std::string yes, std::string no, engine::Fn<int, commonPromptBox&> handle,
                                    PromptOptions options) {
    auto box = engine::create<commonPromptBoxNew>();
    ask(*box, {msg, std::move(yes), std::move(no), std::move(handle), std::move(options)});
    return *box;
}

commonBuyBox& VeskDShowBuyBox(BuyBoxData data, BuyBoxHandler handle, const BuyBoxButtons& buttons) {
    auto box = engine::create<commonBuyBox>();
    box->setHandle(std::move(handle));
    box->initData(std::move(data));
    if (buttons.canBuy) box->setBtnBuy(*buttons.canBuy);
    if (buttons.handleTool) box->setUseToolStyle(buttons.handleTool, buttons.tool);
    box->show();
    box->closeWithAsker();
    return *box;
}

static void explain(basePanel& box) {
    box.show();
    box.closeWithAsker();
}
void VeskDShowHelpMsgTip(const engine::Markup& text, const HelpOptions& other) {
    auto box = engine::create<commonHelpMsgBox>();
    box->setMsg(text, other);
    explain(*box);
}
void VeskDShowHelpMsgTipEX(const std::vector<std::string>& texts, const std::vector<std::string>& numbers,
                           std::optional<engine::Colour> numberColour) {
    auto box = engine::create<commonHelpMsgBox>();
    box->initData(texts, numbers, numberColour);
    explain(*box);
}
void VeskDShowFixWindow(std::string_view title, const std::vector<engine::Markup>& texts, std::optional<engine::Colour> colour,
                        const FixWindowOptions& other) {
    auto window = engine::create<commonFixPopWindow>();
    window->initData(title, texts, colour, other);
    explain(*window);
}

void VeskDSwitchMsgTipOff() { gShowMsgTip = false; }
void VeskDSwitchMsgTipOn() { gShowMsgTip = true; }
void VeskDShowMsgTip(const engine::Markup& text, engine::Ref<engine::Sprite> icon, engine::Node* target, TipOptions other) {
    if (gShowMsgTip) engine::create<commonPromptTip>()->showTip(text, std::move(icon), target, other);
}
void VeskDShowMsgTip(const engine::Markup& text, std::string_view icon, engine::Node* target, TipOptions other) {
    VeskDShowMsgTip(text, icon.empty() ? nullptr : engine::create<engine::Sprite>(icon), target, other);
}

commonSystemMsgBox& VeskDShowSystemMsg(SystemMessage data) {
    if (basePanel* notice = VeskDSearchPanelFromManagerByName("commonMaintainView")) notice->node().remove();
    auto box = engine::create<commonSystemMsgBox>();
    const auto answered = [yes = std::move(data.handle_yes), no = std::move(data.handle_no)](int answer, commonPromptBox&) {
        (answer == MSGBOX_CALLBACK_YES ? yes : no)();
    };
    ask(*box, {data.content,
               i18n("common_text_900"),
               i18n("common_text_1029"),
               answered,
               {.zOrder = 2, .canNotClose = true, .canNotBtnClose = true}});
    return *box;
}

commonInputBox& VeskDInputBox(InputBoxData data) {
    auto box = engine::create<commonInputBox>();
    box->initData(std::move(data));
    box->show();
    box->closeWithAsker();
    return *box;
}

void VeskDShowWebView(const std::string& url, const std::string& title, std::string_view html) {
    if (!url.empty()) return engine::openLink(url);
    auto view = engine::create<gameWebView>();
    view->initData(title, html);
    explain(*view);
}

static void reportGift() { userSDKManager::report2firebase("reportGetGift"); }

// What these three show doesn't fly to the bag as well, as it does for whoever has left the screen that would have shown it.

animationGainItem& VeskDPopGainItem(ItemId itemID, int64_t itemCount, bool isHideBg, bool isShowFrameBg) {
    animationCollectItems::keepDown(itemID);
    auto shown = engine::create<animationGainItem>();
    shown->initData({itemID, itemCount}, isHideBg, isShowFrameBg);
    shown->show();
    reportGift();
    return *shown;
}

void VeskDOpenGiftView(const std::vector<ItemStack>& itemList) {
    for (const ItemStack& each : itemList) animationCollectItems::keepDown(each.id);
    auto view = engine::create<commonOpenGiftView>();
    view->isNews = true;
    view->initData(itemList);
    view->show();
    reportGift();
}

void VeskDShowCommonScoreView(ScoreBoxData data, const std::string& tips) {
    auto box = engine::create<commonScoreBoxView>();
    box->initWithData(std::move(data));
    box->createTips(tips);
    box->show();
}

animationMailGainItems* VeskDMailGainItems(std::vector<GainedItem> itemList, std::optional<engine::Vec2> outpos, float zOrder) {
    if (itemList.empty()) return nullptr;
    for (const GainedItem& each : itemList) animationCollectItems::keepDown(each.iid);
    auto shown = engine::create<animationMailGainItems>();
    shown->show(nullptr, zOrder);
    shown->initView(std::move(itemList), outpos);
    reportGift();
    return shown.get();
}
