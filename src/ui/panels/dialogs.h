#pragma once
#include "ui/dialogs/dialogOptions.h"

class animationGainItem;
class animationMailGainItems;
class commonBuyBox;
class commonInputBox;
class commonPromptBox;
class commonSystemMsgBox;

// A returned dialog belongs to the scene: who needs it later keeps a Ref or a WeakRef to it.

/// Asks a question. The handler gets one of the MSGBOX_CALLBACK_ results; it outlives whoever asked, so it takes values.
/// Questions close with the panel that they were asked from, and so do explanations. One about something that can end by itself also says
/// so: onlyWhile().
commonPromptBox& VeskDShowMsgBox(const engine::Markup& msg, std::string yes = {}, std::string no = {},
                                 engine::Fn<int, commonPromptBox&> handle = {}, PromptOptions options = {}, bool noSound = false);

/// A text that floats past, after a picture if there is one: at the upper edge, or beside a node. None while gShowMsgTip is off.
void VeskDShowMsgTip(const engine::Markup& text, engine::Ref<engine::Sprite> icon = {}, engine::Node* target = nullptr,
                     TipOptions other = {});
/// The same with a picture's name.
void VeskDShowMsgTip(const engine::Markup& text, std::string_view icon, engine::Node* target = nullptr, TipOptions other = {});
/// Battles keep them back.
void VeskDSwitchMsgTipOff();
void VeskDSwitchMsgTipOn();  // when the battle is over

/// The same through the queue of pop-ups.
commonPromptBox& VeskDShowMsgBoxNew(const engine::Markup& msg, std::string yes = {}, std::string no = {},
                                    engine::Fn<int, commonPromptBox&> handle = {}, PromptOptions options = {});

/// Asks before gold is spent. `canBuy`: whether it can be bought at all; `handleTool` pays in another way, on a button of that name.
struct BuyBoxButtons {
    std::optional<bool> canBuy;
    engine::Fn<int> handleTool;
    std::string tool;
};
commonBuyBox& VeskDShowBuyBox(BuyBoxData data, BuyBoxHandler handle, const BuyBoxButtons& buttons = {});  // answers once, however it closes

void VeskDShowHelpMsgTip(const engine::Markup& text, const HelpOptions& other = {});  // explains something in a box
/// Explains something in paragraphs, whose numbers may have a colour of their own.
void VeskDShowHelpMsgTipEX(const std::vector<std::string>& texts, const std::vector<std::string>& numbers = {},
                           std::optional<engine::Colour> numberColour = {});
/// Paragraphs under a title.
void VeskDShowFixWindow(std::string_view title, const std::vector<engine::Markup>& texts, std::optional<engine::Colour> colour = {},
                        const FixWindowOptions& other = {});

/// Without a newer client the player gets no further: he may fetch it, or write to us.
struct SystemMessage {
    std::string content;
    engine::Fn<> handle_yes, handle_no;
};
commonSystemMsgBox& VeskDShowSystemMsg(SystemMessage data);  // takes the place of a notice of maintenance
commonInputBox& VeskDInputBox(InputBoxData data);            // asks for a line of text
/// A page of the web in the player's browser, or without an address the text of `html`.
void VeskDShowWebView(const std::string& url, const std::string& title = {}, std::string_view html = {});

void VeskDOpenGiftView(const std::vector<ItemStack>& itemList);                  // shows what the player was given
void VeskDShowCommonScoreView(ScoreBoxData data, const std::string& tips = {});  // a reward that is claimed for points
/// One gained item, large, which then flies away; `isShowFrameBg`: keeps its tile when the screen isn't dimmed.
animationGainItem& VeskDPopGainItem(ItemId itemID, int64_t itemCount, bool isHideBg = false, bool isShowFrameBg = false);
struct GainedItem {
    ItemId iid = 0;
    int64_t itemCount = 0;
    std::optional<int> quality;
    int rate = 1;  // multiplies what was gained
};
/// Gained items fly out of the middle, and down to `outpos`. Null when there are none.
animationMailGainItems* VeskDMailGainItems(std::vector<GainedItem> itemList, std::optional<engine::Vec2> outpos = {}, float zOrder = 1);
