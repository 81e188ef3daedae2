/*
 * Holds the table that says how each kind of chat row is framed, and the elements that its head
 * and tail types stand for. Small helpers fill in rows that share a pattern, and gChatDataTypeCfg
 * gathers them once and looks them up by data type. The head and tail types of the row found can
 * then be passed to gChatHeadTypeCfg and gChatTailTypeCfg for what to draw.
 */
#include "base/constants/chatLineDef.h"

#include <algorithm>
#include <vector>

#include "base/lists.h"

// The three types that gChatDataType2NodeType gives to the date and systip nodes.
bool gFakeDataTypeMap(int64_t dataType) {
    using namespace gChatDataType;
    return dataType == dataType_date || dataType == dataType_chatroom_sys_op || dataType_op_tip == dataType;
}

// Shared by the mail head and the mail tail, so both look the same and answer a touch under one
// name.
static constexpr ChatRichElement mailIcon{gChatRichType::icon, "", "#icon_mail_report.png", "iconMail", 50, 32, 6};

ChatRichElement gChatHeadTypeCfg(int headType) {
    switch (headType) {
        case gChatHeadType::system: return {gChatRichType::icon, "", "#icon_chat_sys.png", gChatReplaceName::iconSys, 53, 31, 6};
        case gChatHeadType::mail: return mailIcon;
        // Custom heads end here too: richType 0 draws nothing.
        default: return {};
    }
}

// Sees only the type, not the row: a row's own tailDes and underline have to be applied by whoever
// holds the row.
ChatRichElement gChatTailTypeCfg(int tailType) {
    switch (tailType) {
        case gChatTailType::default_:
        case gChatTailType::common: return {gChatRichType::text, "common_text_477"};
        case gChatTailType::mail: return mailIcon;
        default: return {};
    }
}

// What a row can be. Only those that open something have a tail to touch.
static ChatDataTypeCfg words(int64_t type, std::string_view name) { return {type, name}; }
// Fields that are not named keep the struct's defaults, here the system head and no tail.
static ChatDataTypeCfg noWords(int64_t type, std::string_view name) { return {.dataType = type, .name = name, .noMenuCopy = true}; }
// The base of the three helpers below, which change single fields of its result and so keep
// noMenuCopy and needCommonView set.
static ChatDataTypeCfg opens(int64_t type, std::string_view name, int tail = gChatTailType::default_) {
    return {.dataType = type, .name = name, .tailType = tail, .noMenuCopy = true, .needCommonView = true};
}
// The row keeps only a view of tailDes, so the text must outlive the table; a literal does.
static ChatDataTypeCfg invites(int64_t type, std::string_view name, std::string_view tailDes) {   // a touch accepts
    auto row = opens(type, name, gChatTailType::common);
    row.tailDes = tailDes;
    return row;
}
static ChatDataTypeCfg leadsToMap(int64_t type, std::string_view name) {    // underlined like coordinates
    auto row = opens(type, name, gChatTailType::common);
    row.underline = true;
    return row;
}
static ChatDataTypeCfg endsInMailIcon(int64_t type, std::string_view name) {
    auto row = opens(type, name, gChatTailType::mail);
    row.headType = gChatHeadType::custom;       // no second icon before the words
    return row;
}

// For example, 3 (dataType_fightReport) finds a row with a custom head and a mail tail, for which
// the two functions above give an empty element and mailIcon.
const ChatDataTypeCfg* gChatDataTypeCfg(int64_t dataType) {
// Expands to two arguments, the number and its spelling, so a row's name cannot drift from its
// constant.
#define KIND(name) gChatDataType::name, #name
    using gChatTailType::custom;
    // Built on the first call and const from then on, so its rows stay where they are for the rest
    // of the run.
    static const std::vector<ChatDataTypeCfg> rows = [] {
        std::vector<ChatDataTypeCfg> all{
            words(KIND(dataType_text)),
            words(KIND(dataType_devil_valley_battle)),
            words(KIND(dataType_dj)),

            noWords(KIND(dataType_emotion)),
            noWords(KIND(dataType_date)),
            noWords(KIND(dataType_equip_share)),
            noWords(KIND(dataType_red_packet)),
            noWords(KIND(dataType_audio)),
            noWords(KIND(dataType_chatroom_sys_op)),
            noWords(KIND(dataType_worldcup_puzzle)),
            noWords(KIND(dataType_allianceOfficial)),
            noWords(KIND(dataType_beast_call)),
            noWords(KIND(dataType_beast_trial_begin)),
            noWords(KIND(dataType_beast_mass)),
            noWords(KIND(dataType_op_tip)),
            noWords(KIND(dataType_collect_torch_require)),
            noWords(KIND(dataType_drop_box)),
            noWords(KIND(dataType_christmas_tree_share)),

            opens(KIND(dataType_pyramid_share)),
            opens(KIND(dataType_rally)),
            opens(KIND(dataType_eliminateGame_share)),
            opens(KIND(dataType_groupbuy_good)),
            opens(KIND(dataType_share_voice_room)),
            opens(KIND(dataType_allianceTreasure)),
            opens(KIND(dataType_alliance_beast_rally)),
            invites(KIND(dataType_remains_war_team_invite), "remains_btn_05"),
            opens(KIND(dataType_remains_war_share_settle_info)),
            opens(KIND(dataType_remains_war_share_season_info)),
            opens(KIND(dataType_solomonKey_reward)),
            opens(KIND(dataType_devil_valley_team)),
            opens(KIND(dataType_alliance_counter_sys)),
            opens(KIND(dataType_alliance_own_counter_sys)),
            opens(KIND(dataType_king_of_glory)),
            opens(KIND(dataType_party_share)),

            opens(KIND(dataType_pet), custom),
            opens(KIND(dataType_equip_create), custom),
            opens(KIND(dataType_hero_share), custom),
            opens(KIND(dataType_hero_prison_share), custom),
            opens(KIND(dataType_arms_share), custom),
            opens(KIND(dataType_pos_share), custom),
            endsInMailIcon(KIND(dataType_fightReport)),

            leadsToMap(KIND(dataType_lengendWar)),
            leadsToMap(KIND(dataType_hegemonWar)),
            leadsToMap(KIND(dataType_starking)),
            leadsToMap(KIND(dataType_open_escort_buff_alliance)),
            leadsToMap(KIND(dataType_alliance_beast_call)),
            leadsToMap(KIND(dataType_alliance_beast_trial)),
            leadsToMap(KIND(dataType_ancient_treasure)),
            leadsToMap(KIND(dataType_ancient_treasure_rally)),
            leadsToMap(KIND(dataType_feast_share)),
        };
        // Editions reuse numbers: 24 is dataType_beast_mass in yul and dataType_party_share in
        // wib. Kinds without a number in this edition all carry the absent value; left in, they
        // would be found under it as if it were a data type.
        std::erase_if(all, [](auto& row) { return row.dataType == EditionValue::absent; });
        return all;
    }();
    return findIn(rows, dataType, &ChatDataTypeCfg::dataType);
}
