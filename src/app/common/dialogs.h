#pragma once
#include "app/constdef/wholeDefineInterface.h"
#include "app/game/commonView/commonPromptBox.h"
#include "app/game/commonView/commonPromptTip.h"
#include "app/records/ids.h"

class commonItemTips;

/// Asks a question. The handler gets one of the MSGBOX_CALLBACK_ results; it outlives whoever asked, so it takes values.
engine::Ref<commonPromptBox> VeskDShowMsgBox(const engine::Markup& msg, std::string yes = {}, std::string no = {}, engine::Fn<int, commonPromptBox&> handle = {},
                                             PromptOptions options = {}, bool noSound = false);

/// A text that floats past, after a picture if there is one: in the middle, or beside a node. None while gShowMsgTip is off.
void VeskDShowMsgTip(const engine::Markup& text, engine::Ref<engine::Sprite> icon = {}, engine::Node* target = nullptr, TipOptions other = {});
void VeskDShowMsgTip(const engine::Markup& text, std::string_view icon, engine::Node* target = nullptr, TipOptions other = {});
/// What an item is, beside the finger that holds `target`. Null when nothing is known of it.
struct ItemTipOptions {
    std::function<bool(commonItemTips& tips, ItemId id)> initFunc;  // fills it in another way; false: nothing to show
    engine::Vec2 tipsOffset{0};
};
commonItemTips* VeskDShowCommonTips(const engine::Node& target, ItemId id, const ItemTipOptions& options = {});
void VeskDCloseCommonTips();

/// Battles keep them back.
inline void VeskDSwitchMsgTipOff() { gShowMsgTip = false; }
inline void VeskDSwitchMsgTipOn() { gShowMsgTip = true; }
