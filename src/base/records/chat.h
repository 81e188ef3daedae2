#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/constants/chatTypeDef.h"
#include "base/records/ids.h"
#include "engine/object/value.h"

namespace engine { class Node; }

// What the server delivers stays a Value until the chat's parser has made a row of it.

/// A row of a chat (chatRecord.h). Store, list and the node that draws it share it.
struct ChatRecord;
using ChatRecordRef = std::shared_ptr<ChatRecord>;

/// Which messages are meant: the channel, the kind of list, and the conversation where a channel has several.
struct ChatPlace {
    int chatChannel = 0;  // gChatChannel
    int chatSet = 1;      // gChatSet
    std::string key;
    auto operator<=>(const ChatPlace&) const = default;
    const ChatPlace& place() const { return *this; }  // of what stands there: messages, records
};

/// A conversation or channel that a screen shows, and what its requests need.
struct ChatChannelInfo : ChatPlace {
    int64_t target = 0;      // partner or room
    int64_t allianceId = 0;  // whose board it is
    std::string titleName;
    int tab = 0;
};

/// What a player says, in any channel.
struct ChatWords {
    int kind = gChatTypeDef::chat_content_text;  // or _expression, _audio, _devil_valley_battle
    std::string text;                            // of an emoticon its id, of a quick message its number
    std::string packetId;                        // the emoticon's pack
    int audioLen = 0;                            // s, of a voice clip
    std::string audioId;
    int64_t itemID = 0, shopItemID = 0, count = 0;  // a gift in the live room
    int64_t chatIndex = 0;                       // by which the client knows its message again
    bool isAgain = false;                        // sent once more: the answer was slow
};

/// Messages of a conversation: how many there are, and how many the player hasn't read.
struct ChatCounts { int newNum = 0, num = 0; };

/// A room of several players, as one of them knows it.
struct ChatRoomInfo {
    int64_t crid = 0;
    std::string crName;
    int state = 0;  // gChatRoomState
    std::optional<int64_t> setTopTime;  // when he pinned it
    int unReadCount = 0;
    Uid owner = 0;
    std::vector<Uid> members;
};

/// A message in other languages.
struct ChatTranslation {
    struct Text { std::string text; };

    int64_t chatId = 0;
    std::string sl;                     // the language it was written in
    std::map<std::string, Text> tText;  // by language
    std::string translateInfo;          // the line that names it
};

/// For which list a translation was asked, and whether the player did so himself. It comes back with the answer.
struct TranslateOptions {
    ChatPlace place;
    bool isAutoTranslate = false;
};

/// A gift to all who are quick enough.
struct RedPacket {
    struct Claim { Uid uid = 0; std::string nickName; int64_t count = 0, time = 0; };

    int64_t RID = 0;
    int type = 0;                       // kind of chat that it was sent to
    int getStatus = 0;                  // gUserRedEnvelopesStatus
    int redEnvelopesType = 0;           // gRedEnvelopesType
    int left = 0;
    int64_t begintime = 0;
    bool isExpired = false;
    ItemId item = 0;                    // what it holds
    std::vector<Claim> log;
    Claim sender;                       // with all that he put in
};

/// Somebody to write to.
struct ChatPartner { Uid playerId = 0; std::string abbr, nickName; };

// --- From the server ---

/// A page of older messages, or of the unread ones (`direction`, gDirection). Without messages: the end.
struct MESSAGE_CHAT_SERVER_LOAD_SUCCESS : ChatPlace {
    std::vector<engine::Value> data;
    int64_t target = 0;                 // room, team or alliance
    int direction = 0;
    std::optional<bool> more;
    int64_t requestId = 0, startId = 0;
    bool isLogin = false, isNeedScroll = false;
};
struct MESSAGE_CHAT_SERVER_NEW_MESSAGE : ChatPlace {
    std::vector<engine::Value> data;
    int64_t target = 0;
    bool isNeedScroll = false;
};
/// The same for a conversation that stands in the list of conversations.
struct MESSAGE_CHAT_SERVER_NEW_COVER_MESSAGE {
    int chatChannel = 0;
    std::string key;
    std::vector<engine::Value> data;
    ChatCounts counts;  // of a conversation of two, by now
};
/// What he wrote to several lords at once reached them all.
struct MESSAGE_CHAT_SERVER_MAILS_SENT {};
/// The player's message arrived.
struct MESSAGE_CHAT_SERVER_SEND_ONE_MESSAGE_BACK {};
/// From which message on a channel is unread, how many are, and the newest one with a red packet or drop box that he may open.
struct MESSAGE_CHAT_SERVER_UN_READ_BACK {
    int channel = 0;
    int64_t chatId = 0, num = 0, redPacket = 0;
    int redEnvelopesType = 0;
};
struct MESSAGE_CHAT_SERVER_TRANSLATE_BACK { std::vector<ChatTranslation> translation; TranslateOptions target; };
/// The message board of an alliance: a new message, a page of old ones (`nextindex` asks for the next), one was deleted.
struct MESSAGE_ALLIANCE_NEW_ALLIANCE_MSG { engine::Value allianceMsg; };
struct AllianceMsgPage { std::vector<engine::Value> msglist; std::optional<int64_t> nextindex; int64_t aid = 0; };  // whose board it is
struct MESSAGE_ALLIANCE_HISTORY_ALLIANCE_MSG { AllianceMsgPage retdata; };
struct MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG { int64_t msgID = 0, aid = 0; };
/// News of escorts: a page is there, from iBegin on; new ones.
struct MESSAGE_SERVER_ESCORT_LOG_GET_MSG_SUCCESS { int iBegin = 0, nCount = 0, chatChannel = 0, chatSet = 1; };
struct MESSAGE_SERVER_ESCORT_LOG_NEW_MSG { std::vector<engine::Value> data; int chatChannel = 0, chatSet = 1; };
/// Red packets and drop boxes: one that was looked at; one that the player claimed.
struct MESSAGE_CHAT_SERVER_GET_RED_PACKET { std::optional<RedPacket> redPacketInfo; };
struct MESSAGE_CHAT_SERVER_GET_DROP_BOX { std::optional<RedPacket> redPacketInfo; };
struct MESSAGE_CHAT_SERVER_CLAIM_RED_PACKET { std::optional<RedPacket> redPacketInfo; };
struct MESSAGE_CHAT_SERVER_CLAIM_DROP_BOX { std::optional<RedPacket> redPacketInfo; };
/// Others have emptied one, or its day has ended.
struct MESSAGE_CHAT_SERVER_RED_PACKET_OVER { RedPacket redPacketInfo; };
/// Somebody gave what another one had asked for there, by the wish's number.
struct MESSAGE_CHAT_WISH_GRANTED { int64_t wish = 0; };
/// The player blocked somebody in the chat, or no longer.
struct MESSAGE_CHAT_SHIELD_USER { std::string nickName; };
struct MESSAGE_CHAT_UNSHIELD_USER { std::string nickName; };
/// He hears more of the others than before, in all chats or in private ones only: what was kept of them lacks lines.
struct MESSAGE_CHAT_HEARS_MORE { bool isPrivateOnly = false; };

// --- Conversations: private ones by mail, rooms ---

/// A page of them; some were deleted, by mail or as rooms.
struct MESSAGE_SERVER_MAIL_REQ_COVER_LIST_BACK { std::vector<engine::Value> list; };
struct MESSAGE_SERVER_MAIL_REQ_DEL_SUCCESS { std::vector<std::string> keys; int mailSetType = 0, chatChannel = 0; };
struct CHATROOM_DEL_COVER_SUCCESS { std::vector<std::string> keys; int mailSetType = 0, chatChannel = 0; };
/// One was read, renamed.
struct MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS { std::string key; };
struct MESSAGE_CHAT_ROOM_SERVER_MODIFY_NAME_SUCCESS { int64_t crid = 0; std::string newName; };
/// For the list of conversations: their number changed; only what they show did; one is gone.
struct MESSAGE_MAIL_UI_GET_COVER_BACK {};
struct MESSAGE_CHAT_UI_REFRESH_COVER {};
struct MESSAGE_CHAT_UI_DELETE_PERSONAL { std::string key; };
/// Players were chosen to write to.
struct MESSAGE_CHAT_ROOM_SEL_PLAYERS_CONFIRM { std::vector<ChatPartner> selItems; };

// --- What the store holds changed ---

/// Rows were added: new ones, newest first, or a page of old ones.
struct ChatBatch { std::vector<ChatRecordRef> data; bool isHistoryMsg = false; };
struct MESSAGE_CHAT_ADD_MESSAGE : ChatPlace {
    ChatBatch chatData;
    int chatType = 0, direction = 0;    // gChatTypeUI, gDirection
    std::optional<bool> more;
    bool isNeedScroll = false, isBackWard = false;
};
/// There are no older messages.
struct MESSAGE_CHAT_HISTORY_END : ChatPlace { int direction = 0; std::optional<bool> more; int64_t requestId = 0, startId = 0; };
/// The newest row of a channel, for the lines on the main screen; none: the channel was emptied.
struct MESSAGE_CHAT_UPDATE_CHAT_BOX : ChatPlace { ChatRecordRef content; };
/// Rows of a list changed their size.
struct MESSAGE_CHAT_UPDATE_SCROLLVIEW : ChatPlace { std::optional<int> chatType; };
struct MESSAGE_CHAT_TRANSLATION_CHANGED : ChatPlace {
    std::vector<ChatTranslation> translationList;
    bool isAutoTranslate = false, isShowTranslate = false;
    std::optional<int> chatType;
};
/// A message of a board was deleted.
struct MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG_REFRESH : ChatPlace {};
/// Unread messages of a channel are known.
struct MESSAGE_CHAT_UPDATE_TIP { int chatChannel = 0; };
/// Day or night colours; the castle level from which on senders are shown.
struct MESSAGE_CHAT_THEME_CHANGED {};
struct MESSAGE_CHAT_SET_SHIELD_MESSAGE {};

// --- Window, list, input ---

/// Shows a channel; a conversation of the ticker's box was deleted.
struct MESSAGE_CHAT_GO_TO_CHANNEL { int channel = 0; };
struct MESSAGE_CHAT_CHANGE_CHAT_CHANEL { int chatChannel = 0; };
/// Jumps to the newest row, to the oldest.
struct MESSAGE_CHAT_SCROLL_JUMPTO_BOTTOM { int chatChannel = 0; };
struct MESSAGE_CHAT_SCROLL_JUMPTO_TOP : ChatPlace {};
/// A list was scrolled: the mark of unread messages follows.
struct MESSAGE_UPDATE_UNREAD_WHEN_SCROLL { int chatChannel = 0; };
/// Opens the menu of a row, at the touched node; closes those of a channel.
struct MESSAGE_CHAT_SHOW_CHAT_MENU { ChatRecordRef itemData; engine::Node* sender = nullptr; };
struct MESSAGE_CHAT_CLOSE_MENU { int chatChannel = 0; };
/// Closes the keyboard of that view.
struct MESSAGE_CHAT_CLOSE_IME { std::string viewType; };

// --- Asked for by rows, heads and menus ---

/// Shows a player's profile.
struct MESSAGE_CHAT_REQUEST_LORD_INFO { Uid playerID = 0; std::optional<int64_t> kid; bool isFromChatSDK = false; std::string SDKSource; };
/// Blocks a player in the chat, after a question; or no longer.
struct MESSAGE_CHAT_REQUEST_SHIELD_USER { Uid playerId = 0; std::string nickName; };
struct MESSAGE_CHAT_REQUEST_UNSHIELD_USER { Uid playerId = 0; std::string nickName; };
/// Blocks a player or an alliance on the message board, or no longer; or deletes a message there (opId OpDeleteMsg).
enum class gAShieldListOperate { add = 1, del };
struct ShieldTarget { Uid uid = 0; int64_t aid = 0; };
struct MESSAGE_ALLIANCE_OPERATE_SHIELD_LIST {
    std::optional<gAShieldListOperate> opType;
    ShieldTarget opList;
    std::string nickName, abbr;
    int opId = 0;
    int64_t msgID = 0;
};
struct MESSAGE_CHAT_FORBID_LORD { gAShieldListOperate opType = gAShieldListOperate::add; ShieldTarget opList; std::string nickName, abbr; };

// --- Live room ---

/// Room, speaker, topic or points changed; the player listens, or no longer; follows a speaker, or no longer; rankings are known.
struct MESSAGE_CHAT_DJ_INFO_UPDATE {};
struct MESSAGE_CHAT_DJ_LISTEN_UPDATE {};
struct MESSAGE_CHAT_DJ_ATTENTION_UPDATE {};
struct MESSAGE_CHAT_DJ_RANK_UPDATE {};
/// What he wrote there didn't arrive: the field takes it back.
struct MESSAGE_CHAT_DJ_WORDS_RETURN { std::string text; };
/// Plays for a player's new privilege.
struct MESSAGE_CHAT_DJ_SHOW_EFFECT {};
/// The header got another height; the lines were replaced; the voice connection was made or ended.
struct MESSAGE_CHAT_DJ_HEAD_UPDATE {};
struct MESSAGE_CHAT_DJ_SCROLL_RELOAD {};
struct MESSAGE_CHAT_DJ_ROOM_BACK {};

// --- Voice rooms ---

/// An invitation, from the server and for the screens.
struct MESSAGE_CHAT_SERVER_SDK_VOICE_INVITATION { engine::Value data; };
struct MESSAGE_VOICECHAT_SERVER_NOTICE_INVITEMSG { engine::Value redata; };
/// A room was joined; is about to be left; was left; could not be joined.
struct MESSAGE_VOICECHAT_ONJOINCHANNELSUCCESS {};
struct MESSAGE_VOICECHAT_PRELEAVECHANNEL {};
struct MESSAGE_VOICECHAT_ONLEAVECHANNEL {};
struct MESSAGE_VOICECHAT_SERVER_NORMALERRCALLBACK {};
/// How the player speaks changed; whether he is muted.
struct MESSAGE_VOICECHAT_SPEAKSTYLE_REFRESH {};
struct MESSAGE_VOICECHAT_ISMUTE_REFRESH {};
/// Who speaks how loud, as the voice service says it.
struct MESSAGE_VOICECHAT_ONSOMEONESPEAK { engine::Value speakData; };
