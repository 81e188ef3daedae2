#pragma once
#include <cstdint>
#include <string_view>

#include "base/constants/edition.h"

// clang-format off

// What chat speaks of: channels, lists, kinds of messages. The numbers travel in chat records and requests.
// How the client draws and sends them is in chatClientDef.h.

/// Where a row belongs.
namespace gChatChannel {
inline constexpr int
    KINGDOM = 1,
    ALLIANCE = 2,
    MAIL = 3,               // private conversations, a key for each partner
    ALLIANCEMSG = 4,        // the alliance's message board
    CHATROOM = 5,           // rooms of several players, a key for each
    ESCORTKINGDOM = 6,      // news of carts, kingdom and alliance
    ESCORTALLIANCE = 7,
    TEAMMSG = 8,            // the team's message board
    DJ = 9,                 // live broadcast room
    TEAM = 10,              // while the map is in a team channel
    CAMP = 11;              // in the nebula war
}

/// The same channels as the parser and the phone's chat kit number them: from 0.
namespace gChatTypeUI {
inline constexpr int
    kingdom = 0,         alliance = 1,  mail = 2,   allianceMsg = 3,  chatRoom = 4,  escortKingdom = 5,
    escortAlliance = 6,  teamMsg = 7,   djMsg = 8,  team = 9,         camp = 10;
inline constexpr EditionValue newTrial{.wib = 7};
}
constexpr int gChatChannel2ChatTypeUI(int channel) { return channel - 1; }
constexpr int gChatTypeUI2ChatChannel(int chatTypeUI) { return chatTypeUI + 1; }

/// Lists that are kept of each channel; only the kingdom has drop boxes.
namespace gChatSet { inline constexpr int TOTAL = 1, NOTICE = 2, RED_PACKET = 3, DROP_BOX = 4; }
namespace gCannelContentType { inline constexpr int TOTAL = 1, NOTICE = 2, RED_PACKET = 3; }

/// Whether a date row is put before the first message of a day.
bool gNeedInsertDate(int channel);
/// Whether the real messages of a channel are counted.
bool gNeedCountRealNum(int channel);
/// Whether a list remembers chat ids, so that a row delivered twice is added once.
bool gNeedCountExist(int channel, int chatSet);

/// Kinds of the server's records and of what is sent. The channel kinds stand in chatType, the others in contentType and messageType.
namespace gChatTypeDef {
inline constexpr int
    // channels
    chat_alliance_type = 1,
    chat_kingDom_type = 2,
    chat_send_message_prop = 5,                             // a kingdom notice, paid with an item
    chat_send_message_gold = 6,                             // the same, paid with gold
    chat_alliance_message = 7,
    chat_kingDom_message = 8,
    chat_gm_message = 9,
    chat_mod_message = 10,
    chat_smod_message = 11,
    chat_alliance_sys_message = 12,
    chat_kingDom_sys_message = 13,
    chat_team_type = 35,
    chat_team_message = 36,
    chat_camp_type = 39,
    // contents
    chat_content_expression = 3,                            // emoticon
    chat_content_text = 4,                                  // text; with a gChatSysMsgType a system message
    chat_content_system_notice = 15,
    chat_content_system_announcement = 16,
    chat_content_system_announcement_scroll = 17,
    chat_content_system_announcement_with_scroll = 18,
    chat_content_fightReport = 19,
    chat_content_system_new_king = 20,
    chat_content_system_control_king_castle = 21,
    chat_content_system_king_msg = 22,
    chat_content_equip_create = 23,
    chat_content_equip_share = 24,
    chat_content_pyramid_share = 25,
    chat_content_red_packet = 26,
    chat_content_audio = 27,
    chat_content_eliminateGame_share = 28,
    chat_content_devil_valley_team = 30,
    chat_content_dj_text = 33,
    chat_content_dj_gift = 34,
    chat_content_postion = 37,                              // a place on the map
    chat_king_of_glory = 38;
inline constexpr EditionValue
    chat_content_party_share{.wib = 29},
    chat_content_christmas_tree_share{.wib = 31},
    chat_content_devil_valley_battle{.yul = 31, .wib = 32};
}

/// Whether a kind of content is left out of the chat's history.
bool gChatTypeNotSaveInHistory(int64_t contentType);
/// Whether a player may send this channel kind, this kind of content.
bool gChatTypeUserAllow(int64_t chatType);
bool gChatContentTypeUserAllow(int64_t contentType);
/// The live room's list that a content belongs to: 1 messages, 2 gifts, 0 none.
int gChatDjMTypeToKey(int64_t contentType);

namespace gSystemNoticeTypeDef {
inline constexpr int
    sys_notice_kingdom_all = 1,  sys_notice_server = 2,  sys_notice_kingdom_msg = 3,  sys_notice_other = 4;
}

/// Which chat runs: none, the client's own, or the phone's chat kit.
namespace gChatVersion { inline constexpr int NONE = 0, NATIVE = 1, SDK = 2; }
namespace gChatSkinType { inline constexpr int CHAT_FRAME = 1, HEAD_FRAME = 2; }
namespace gChatShareType { inline constexpr int VOICE_CHAT_ROOM = 1; }
/// Where a part of the live room is shown.
namespace gChatDJShowType { inline constexpr int CHAT_VIEW = 1, DJ_VIEW = 2, OTHER = 3; }
namespace gChatEffectType { inline constexpr int attack = 0; }
// clang-format on
