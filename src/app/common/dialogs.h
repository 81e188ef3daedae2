#pragma once
#include "app/constdef/wholeDefineInterface.h"
#include "app/game/commonView/commonPromptBox.h"

/// Asks a question. The handler gets one of the MSGBOX_CALLBACK_ results; it outlives whoever asked, so it takes values.
engine::Ref<commonPromptBox> VeskDShowMsgBox(const engine::Markup& msg, std::string yes = {}, std::string no = {}, engine::Fn<int, commonPromptBox&> handle = {},
                                             PromptOptions options = {}, bool noSound = false);

/// A text that floats past, after a picture if one is named. None while gShowMsgTip is off.
void VeskDShowMsgTip(std::string_view text, std::string_view icon = {});
/// Battles keep them back.
inline void VeskDSwitchMsgTipOff() { gShowMsgTip = false; }
inline void VeskDSwitchMsgTipOn() { gShowMsgTip = true; }
