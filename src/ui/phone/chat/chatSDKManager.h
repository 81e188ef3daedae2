#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/settings.h"
#include "engine/object/fn.h"
#include "engine/object/value.h"

namespace Config {
inline constexpr Setting<int64_t> chat_version{"Game:chat:version~integer", engine::Scope::Player};
}  // namespace Config

/// The phone's own chat, drawn over the game in place of the game's. This build has it switched off; what the phone calls is answered
/// anyway.
namespace chatSDKManager {
inline bool isBuiltIn = false;   // nothing but a test changes it
inline int currentChatType = 0;  // gChatTypeUI, the channel that it shows

constexpr bool IsSDKOpened() { return false; }
bool isSDKVersion();  // it is used instead of the game's chat

// --- To the phone

void OpenChat(const engine::Value& data);  // chatType, restoreState
void reopen();                             // as it was
void reopenAfter(std::string_view view);   // when that screen closes
void Dismiss(const engine::Value& data = {});
void openLBS(const engine::Value& data = {});  // rankings of the neighbourhood
void DismissLBS(const engine::Value& data = {});
void cleanMessages(const engine::Value& data = {});
void cleanSystemNotice(engine::Value data = {});
void QuitAlliance(engine::Value data = {});
void SendNotice(engine::Value data);
void AddMessage(engine::Value data);
void addTagMessage(const engine::Value& data);
void ShowMsgTip(std::string_view text);
struct SDKDialog {
    std::string showMsg, yesBtnTitle, noBtnTitle;
};
void ShowSDKDialog(const SDKDialog& dialog, engine::Fn<const engine::Value&> answered);
void dialogAnswered(const engine::Value& button);
void addEffects(int effectType = 0);  // gChatEffectType
void clearEffects();
void setPlayer();
void setAutoTranslationInfo();
/// The answer to what the phone asked under that id; below, what belongs into some of them.
void respond(const engine::Value& requestId, const engine::Value& answer);
void setPlayerInfo(const engine::Value& requestId);
void setHornCountAndPrice(const engine::Value& requestId);
void setPopupItems(const engine::Value& requestId, const std::vector<int>& operations);  // chatConst::OpId
void setUnReadInfo(const engine::Value& requestId, const engine::Value& unread);         // chatType, num, chatId of the first
void setLuckyPackInfo(const engine::Value& requestId, const engine::Value& redPacketInfo);

constexpr bool isNeedRefreshGame() { return true; }
void resetGameRefreshStatus();
void registCallBackFunc();
void clean();  // the language is told anew
void RemoveAll();

/// Who the player is, for the phone's chat.
engine::Value playerRecord();
}  // namespace chatSDKManager

// --- From the phone: the whole request, and its parameter

using ChatSDKCall = void (*)(const engine::Value& request, const engine::Value& parameter);
ChatSDKCall findChatSDKCall(std::string_view name);  // null for an unknown one
/// The player tapped the link in a message.
void chatSDKManager_MessageActionCallBack(const engine::Value& request, const engine::Value& parameter);
bool hasMessageAction(int dataType);  // such a message has a link
