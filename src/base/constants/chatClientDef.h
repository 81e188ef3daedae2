#pragma once
#include <cstdint>
#include <string_view>

// clang-format off

// How the client draws, sends and keeps chat. Client and realm are the only ones that read these numbers.

/// What the content of a server record holds.
namespace gChatTextType {
inline constexpr int
    text_auto = 1,              // typed parameters for the text of the message's kind
    text_plain = 2,             // the words themselves; what a record without a type has
    text_id = 3,                // a text key
    text_custom = 4;            // made from the message's kind
}
namespace gChatMailContentType { inline constexpr int content_text = 1, content_emo = 2, content_audio = 3; }
namespace gAllianceChatMsgType { inline constexpr int text = 1, emoticon = 2; }
namespace gChatMsgContentFormatType { inline constexpr int PLAIN_TEXT = 1, EMOTICON = 2; }

/// Day and night.
namespace gChatTheme { inline constexpr int normal = 1, dark = 2; }

/// The side a row stands on.
namespace gChatDirection { inline constexpr int left = 0, right = 1; }

/// Which way history is read: older messages, or on from the first unread one.
namespace gDirection { inline constexpr int FORWARD = 1, BACKWARDS = 2; }

/// Where the content of a bubble stands, and on which side of a point its menu opens.
enum class gChatContentAlign { left, right, center };
enum class gMenuAlignVType { top, bottom };

/// State of a row on its way to or from the server.
namespace gChatNetStatus {
inline constexpr int
    normal = 0,        sending = 1,         uploading = 2,         downloading = 3,       translating = 4,
    warn_sending = 5,  warn_uploading = 6,  warn_downloading = 7,  warn_translating = 8;
}
/// How that looks beside the row.
namespace gChatNodeStatus { inline constexpr int normal = 0, loading = 1, warning = 2, translating = 3, unread = 4; }
constexpr int gChatNetStatus2NodeStatus(int netStatus) {
    if (netStatus >= gChatNetStatus::warn_sending) return gChatNodeStatus::warning;
    if (netStatus == gChatNetStatus::translating) return gChatNodeStatus::translating;
    return netStatus == gChatNetStatus::normal ? gChatNodeStatus::normal : gChatNodeStatus::loading;
}
namespace gChatReadStatus { inline constexpr int normal = 0, unread = 1; }
namespace gPlayStatus { inline constexpr int normal = 0, playing_audio = 1; }

/// Rows, and the parts inside them.
namespace gChatNodeType {
inline constexpr int
    // parts
    text = 1,  emoticon = 2,  audio = 3,   redpacket = 4,  goldredpacket = 5,
    head = 6,  name = 7,      status = 8,  vip = 9,
    // rows
    date = 11,            systip = 12,       group_text = 13,        group_sys_text = 14,
    group_emoticon = 15,  group_audio = 16,  group_red_packet = 17,  dj_text = 18;
}
/// The row that draws a data type, 0 for those that are drawn as text.
int gChatDataType2NodeType(int64_t dataType);

/// The gChatTypeDef content that a row is sent with again.
int gChatDataType2MessageType(int64_t dataType);

/// Bubbles that are no dress; the skin table has rows for them. The default ones have a look for the day and one for the night.
namespace gBubbleId {
inline constexpr int
    BUBBLE_ID_NORMAL = 1,           // drawn as one of the next four
    BUBBLE_ID_SELF = 31,
    BUBBLE_ID_SELF_NIGHT = 32,
    BUBBLE_ID_OTHER = 33,
    BUBBLE_ID_OTHER_NIGHT = 34,
    BUBBLE_ID_SYSTEM = 1001,
    BUBBLE_ID_SYSTEM_NIGHT = 1002,
    BUBBLE_ID_KING = 1003,
    BUBBLE_ID_LEGEND_KING = 1004,
    BUBBLE_ID_RED_PACKET = 1005,
    BUBBLE_ID_SUPER_PACKET = 1006,
    BUBBLE_ID_DROP_BOX = 1007,
    BUBBLE_ID_HORN = 1008,          // notices to the kingdom
    BUBBLE_ID_COLLECT_SALARY = 1009;
}
constexpr bool gBubbleIsNoraml(int id) {
    return id == gBubbleId::BUBBLE_ID_NORMAL || (gBubbleId::BUBBLE_ID_SELF <= id && id <= gBubbleId::BUBBLE_ID_OTHER_NIGHT);
}
constexpr bool gBubbleIsSystem(int id) { return id == gBubbleId::BUBBLE_ID_SYSTEM || id == gBubbleId::BUBBLE_ID_SYSTEM_NIGHT; }
/// Whether a bubble is drawn as it is: its picture comes with the client.
constexpr bool gBubbleIdNoCheck(int id) { return gBubbleId::BUBBLE_ID_KING <= id && id <= gBubbleId::BUBBLE_ID_COLLECT_SALARY; }

namespace gAvatarFrameId { inline constexpr int AVATAR_FRAME_ID_NORMAL = 1, AVATAR_FRAME_ID_KING = 1001; }
namespace gHeadWearId { inline constexpr int HEAD_ID_NORMAL = 1, HEAD_ID_KING = 1001; }

/// Pictures that ship with the client, in the skin table's column.
namespace gChatResType { inline constexpr int localType = 1; }
/// What a row waits for while a picture is downloaded.
namespace gChatFileType { inline constexpr int bubble = 1, avatarframe = 2, headwear = 3, emo_animation = 4; }

/// Emoticon packages: still pictures, or animations that are downloaded.
namespace gChatEmoticonType { inline constexpr int normal = 1, animation = 2; }
inline constexpr std::string_view gDefaultPackageId = "chat_face";

/// Kinds of messages that may not follow each other at once, and the seconds between two of a kind.
namespace gChatSendIntervalType {
inline constexpr int
    kingdomEmotion = 1,  allianceEmotion = 2,  teamEmotion = 3,  mailPrivateMsg = 4,  chatRoomMsg = 5,
    djGiftMsg = 6,       reportMsg = 7,        textMsg = 8,      boardMsg = 9;
}
constexpr int gChatSendInterval(int type) {
    switch (type) {
        case gChatSendIntervalType::textMsg: return 2;
        case gChatSendIntervalType::djGiftMsg: return 1;
        case gChatSendIntervalType::reportMsg: return 60;
        default: return 5;
    }
}
/// The kind of a text in a channel.
int gChatChannel2MsgInterval(int channel);

/// Messages in one page of history.
inline constexpr int gChatPageSize = 20;
/// Conversations that the list has room for.
inline constexpr int gMostConversations = 120;

/// Whether messages of a channel are translated without being asked to.
bool gChatAutoTranslate(int channel);

/// The kind that a red packet is sent with (gChatTypeDef), and the channel that it came to.
int gChatChannel2RPChatType(int channel);
int gRPChatType2ChatChannel(int64_t chatType);

/// Longest texts, in characters.
namespace gChatMaxLength {
inline constexpr int normalChatLength = 200, kongdomNoticeChatLength = 100, allianceChatLength = 200, redPacketContent = 60;
}

// Seconds.
namespace gChatExpired { inline constexpr int redPacket = 86400; }
namespace gChatCheckOutTime { inline constexpr int chatAudioUpLoading = 20, chatAudioDownLoading = 20, chatAudioDelayShowLoading = 1; }

/// Pictures that rain over the chat at a festive word.
namespace gChatKeyWordEffectType {
inline constexpr int
    coloured_lantern_1 = 1,  coloured_lantern_2 = 2,  moon = 3,   flower = 4,   cake = 5,     braciola = 6,
    beefsteak = 7,           chicken_wing = 8,        heart = 9,  sheep = 10,   thumb = 11,   clap = 12,
    fireworks = 13,          cheerup = 14,            bye = 15,   coffee = 16,  please = 17,  charismas_tree = 18,
    sword = 19,              shit = 20,               pumpkin_lamp = 21;
}

/// Reasons of a complaint, in the order in which they are offered.
namespace gChatReportType {
inline constexpr int
    ABUSE = 1,                 ATTACK_FAMILY = 2,      RELIGIOUS_VIOLATION = 3,  DISCLOSE_ONES_PRIVACY = 4,
    ATTACK_STATE_LEADERS = 5,  RESOURCE_QUOTIENT = 6,  OTHER = 7;
}
// clang-format on
