#pragma once

// Chat rooms of several players.

/// The player's state in a room; who was kicked cannot send.
namespace gChatRoomState { inline constexpr int NORMAL = 0, HIDE = 1, KICKED = 2; }

/// Kinds of records, and what a CHAT and a SYSTEM record tell.
namespace gChatRoomMsgType { inline constexpr int CHAT = 1, SYSTEM = 2, NOTIFY_CLEAR = 3; }
namespace gChatRoomChatType { inline constexpr int TEXT = 1, EMOJI = 2, VOICE = 3, VIDEO = 4, IMAGE = 5, CUSTOM = 6; }
namespace gChatRoomSystemType {
inline constexpr int
    CREATE = 1,  ADD_MEMBER = 2,  DEL_MEMBER = 3,  QUIT_MEMBER = 4,  MODIFY_NAME = 5,  DISMISS = 6;
}

/// State of a voice message. One of another player without a state counts as unread.
namespace gMsgStatus { inline constexpr int WAIT_DOWNLOAD = 1, DOWNLOADING = 2, DOWNLOAD_FAIL = 3, UNREAD = 4, READ = 5; }

// Times in seconds.
inline constexpr int
    CHATROOM_DATA_MAX_NUM = 500,                    // records kept of a room
    CHATROOM_INACTIVE_CHECK_INTERVAL = 86400,
    CHATROOM_INACTIVE_CLEAR_INTERVAL = 2592000,     // a room without a message for so long is cleared
    CHATROOM_MAP_IDLE_CHECK_INTERVAL = 43200,
    CHATROOM_MAP_IDLE_CLEAR_INTERVAL = 43200,       // an entry of the room index unused for so long is dropped
    CHATROOM_SEND_TEXT_INTERVAL = 2,
    CHATROOM_SEND_EMOJI_INTERVAL = 5;
