#pragma once
#include <cstdint>
#include <string_view>

#include "base/constants/edition.h"

// clang-format off

// What a line of a chat can be, and how it is drawn. A new kind of line begins here.

/// System messages that come as text (chatSysMsgType).
namespace gChatSysMsgType {
inline constexpr EditionValue
    hegemon_enter_battle{.yul = 22, .wib = 25},  hegemon_war_begin{.yul = 23, .wib = 26},     hero_prison_execute{.yul = 24, .wib = 27},
    hero_share{.yul = 25, .wib = 28},            alliance_beast_rally{.yul = 26, .wib = 22},  alliance_beast_call{.yul = 27, .wib = 23},
    alliance_beast_trial{.yul = 28, .wib = 24};

// Our own numbers, clear of the server's.
inline constexpr int
    alliance_counter_sys = 1001,          alliance_feast_share = 1002,           alliance_official_appoint = 1003,
    alliance_own_counter_sys = 1004,      alliance_player_gift = 1005,           alliance_treasure = 1006,
    ancient_treasure_build_rally = 1007,  ancient_treasure_building = 1008,      ann_campfire_position = 1009,
    arms_share = 1010,                    boss_rally = 1011,                     build_rally = 1012,
    collect_torch_require = 1013,         groupbuy_good = 1014,                  hero_prison_share = 1015,
    legendking_enter_battle = 1016,       legendking_war_begin = 1017,           monsterfiesta_refresh = 1018,
    pet_reach_max_level = 1019,           pet_share = 1020,                      pet_upgrade_rank = 1021,
    player_rally = 1022,                  pos_share = 1023,                      pyramid_post_season_time = 1024,
    pyramid_register_success = 1025,      remains_war_share_season_info = 1026,  remains_war_share_settle_info = 1027,
    remains_war_team_invite = 1028,       res_complete = 1029,                   res_placement = 1030,
    share_mail = 1031,                    share_voice_room = 1032,               solomonKey_reward = 1033,
    starking_enter_battle = 1034,         starking_war_begin = 1035,             worldcup_puzzle = 1036,
    wrath_beast_rally = 1037;
}

/// Notices to a whole kingdom (kingdomMsgType). Our own numbers.
namespace gSystemNoticeKingdomMsgTypeDef {
inline constexpr int
    world_new_treasure_box = 2001,           world_new_treasure_bowl = 2002,         castle_occupy = 2003,
    plunder_necklace = 2004,                 get_necklace = 2005,                    castle_occupy_with_7 = 2006,
    castle_occupy_with_7_50 = 2007,          atlantis_war_boss_will_end = 2008,      atlantis_war_own_fort_cmd_post = 2009,
    adjust_res = 2010,                       new_officer = 2011,                     world_treasure_box_end = 2012,
    world_treasure_bowl_end = 2013,          big_red_gift = 2014,                    cash_red_gift = 2015,
    conquest_war_invade = 2016,              radiance_war_gate = 2017,               radiance_war_end_fail = 2018,
    flower_large_gift = 2019,                marshal_online = 2020,                  marshal_offline = 2021,
    open_escort_buff_kingdom = 2022,         open_escort_buff_alliance = 2023,       open_group_buy_good = 2024,
    monsterfiesta_refresh = 2025,            war_conquer_atk = 2026,                 war_conquer_def = 2027,
    auction_good_item_begin = 2028,          auction_good_item_will_end = 2029,      monsterpalce_superaward_normal = 2030,
    monsterpalce_superaward_elite = 2031,    pyramid_occupy_build = 2032,            pyramid_attack_build = 2033,
    pyramid_occupy_all_build = 2034,         legendking_attack_build = 2035,         legendking_first_kill = 2036,
    legendking_new_king = 2037,              legendking_will_end_early = 2038,       starking_attack_build = 2039,
    starking_first_kill = 2040,              starking_new_king = 2041,               starking_will_end_early = 2042,
    hegemon_attack_build = 2043,             hegemon_first_kill = 2044,              hegemon_new_king = 2045,
    hegemon_will_end_early = 2046,           hegemon_build_will_begin = 2047,        remains_war_occupation = 2048,
    nafu_luky_number = 2049,                 nafu_gold_pool_reach = 2050,            yul_migrate_spec_invited_player_move_in = 2051,
    parliament_king_publish_policy = 2052,   parliament_king_publish_decree = 2053,  parliament_trick_fail = 2054,
    parliament_king_recall_official = 2055,  parliament_king_monitor = 2056,         parliament_king_allocate = 2057,
    parliament_tax_from_kingdom = 2058,      parliament_tax_to_kingdom = 2059,       nebula_war_finish_occupy_build = 2060,
    nebula_war_occupy_palace = 2061,         remains_war_score = 2062;
}

/// What a row is for the client: chooses the node that draws it, its menu and what frames its text.
namespace gChatDataType {
inline constexpr int
    dataType_text = 0,                       dataType_emotion = 1,                         dataType_date = 2,
    dataType_fightReport = 3,                dataType_equip_create = 4,                    dataType_equip_share = 5,
    dataType_pyramid_share = 6,              dataType_red_packet = 7,                      dataType_audio = 8,
    dataType_chatroom_sys_op = 9,            dataType_rally = 10,                          dataType_eliminateGame_share = 11,
    dataType_groupbuy_good = 12,             dataType_pet = 13,                            dataType_share_voice_room = 14,
    dataType_lengendWar = 15,                dataType_allianceTreasure = 16,               dataType_worldcup_puzzle = 17,
    dataType_solomonKey_reward = 30,         dataType_remains_war_share_settle_info = 33,  dataType_remains_war_share_season_info = 34,
    dataType_arms_share = 35,                dataType_dj = 36,                             dataType_ancient_treasure = 37,
    dataType_ancient_treasure_rally = 38,    dataType_collect_torch_require = 39,          dataType_alliance_counter_sys = 40,
    dataType_alliance_own_counter_sys = 41,  dataType_feast_share = 42,                    dataType_drop_box = 43,
    dataType_pos_share = 44,                 dataType_king_of_glory = 45,                  dataType_hero_prison_share = 46,
    dataType_starking = 47;
inline constexpr EditionValue
    dataType_allianceOfficial{.yul = 18, .wib = 22},         dataType_open_escort_buff_alliance{.yul = 19, .wib = 18},
    dataType_hegemonWar{.yul = 20, .wib = 28},               dataType_hero_share{.yul = 21, .wib = 23},
    dataType_beast_call{.yul = 22},                          dataType_beast_trial_begin{.yul = 23},
    dataType_beast_mass{.yul = 24},                          dataType_alliance_beast_rally{.yul = 25, .wib = 19},
    dataType_alliance_beast_call{.yul = 26, .wib = 20},      dataType_alliance_beast_trial{.yul = 27, .wib = 21},
    dataType_remains_war_team_invite{.yul = 28, .wib = 31},  dataType_op_tip{.yul = 29},
    dataType_devil_valley_team{.yul = 32, .wib = 25},        dataType_party_share{.wib = 24},
    dataType_devil_valley_battle{.wib = 26},                 dataType_christmas_tree_share{.wib = 27};
}

/// Whether a row is made by the client and no message: dates, events of rooms, tips.
bool gFakeDataTypeMap(int64_t dataType);

namespace gChatOpType { inline constexpr int op_shield = 1, op_unshield = 2; }

// A system row is rich text: a head, the message, a tail.

namespace gChatRichType { inline constexpr int text = 1, icon = 2, text_icon = 3, icon_text = 4, custom = 5; }
inline constexpr std::string_view gChatRichType2Str[] = {"", "text", "icon", "text_icon", "icon_text", "custom"};

/// Tells a touched link of coordinates, and the system icon.
namespace gChatLinkName { inline constexpr std::string_view coordinate = "coordinate"; }
namespace gChatReplaceName { inline constexpr std::string_view iconSys = "iconSys"; }

namespace gChatHeadType { inline constexpr int system = 1, mail = 2, custom = 3; }
namespace gChatTailType { inline constexpr int none = 0, default_ = 1, common = 2, custom = 3, mail = 4; }

/// A text link or an icon before or after a message.
struct ChatRichElement {
    int richType = 0;                       // gChatRichType, 0: draws nothing
    std::string_view des = "";              // text key
    std::string_view icon = "", name = "";  // "#" and the sprite frame; what a touch is told by
    int width = 0, height = 0, offsety = 0;
};
/// The elements of heads and tails. Custom ones are made by the parser, for each data type its own.
ChatRichElement gChatHeadTypeCfg(int headType);
ChatRichElement gChatTailTypeCfg(int tailType);

/// How the rows of a data type are framed and what their menu offers.
struct ChatDataTypeCfg {
    int64_t dataType;
    std::string_view name;                  // the data type's own
    int headType = gChatHeadType::system;
    int tailType = gChatTailType::none;
    std::string_view tailDes = "";          // text key of a common tail; without one it says "Go"
    bool underline = false;                 // of a common tail
    bool noMenuCopy = false;                // holds no words to copy
    bool needCommonView = false;            // opens something
};
/// Null for a number that is no data type of this edition.
const ChatDataTypeCfg* gChatDataTypeCfg(int64_t dataType);
// clang-format on
