#include "base/constants/chatroomDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/text/textRules.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/parser/chatTexts.h"
#include "ui/chat/parser/recordSteps.h"

using engine::Value;

// Rows of the kingdom, the alliance, the team and the camp.

namespace {
struct Share {
    int64_t kind, dataType;
};
int64_t dataTypeIn(const std::vector<Share>& shares, int64_t kind) {
    const auto* found = findIn(shares, kind, &Share::kind);
    return found ? found->dataType : gChatDataType::dataType_text;
}

/// Shares with a content type of their own.
int64_t dataTypeOfContent(int64_t contentType) {
    using namespace gChatTypeDef;
    using namespace gChatDataType;
    static const std::vector<Share> shares{{chat_content_fightReport, dataType_fightReport},
                                           {chat_content_equip_create, dataType_equip_create},
                                           {chat_content_equip_share, dataType_equip_share},
                                           {chat_content_pyramid_share, dataType_pyramid_share},
                                           {chat_content_red_packet, dataType_red_packet},
                                           {chat_content_eliminateGame_share, dataType_eliminateGame_share},
                                           {chat_content_party_share, dataType_party_share},
                                           {chat_content_devil_valley_team, dataType_devil_valley_team},
                                           {chat_content_devil_valley_battle, dataType_devil_valley_battle},
                                           {chat_king_of_glory, dataType_king_of_glory}};
    return dataTypeIn(shares, contentType);
}

/// System messages that open something.
int64_t dataTypeOfSystemMessage(int64_t chatSysMsgType) {
    using namespace gChatSysMsgType;
    using namespace gChatDataType;
    static const std::vector<Share> shares{{boss_rally, dataType_rally},
                                           {player_rally, dataType_rally},
                                           {build_rally, dataType_rally},
                                           {wrath_beast_rally, dataType_rally},
                                           {groupbuy_good, dataType_groupbuy_good},
                                           {pet_upgrade_rank, dataType_pet},
                                           {pet_reach_max_level, dataType_pet},
                                           {pet_share, dataType_pet},
                                           {hero_share, dataType_hero_share},
                                           {alliance_feast_share, dataType_feast_share},
                                           {arms_share, dataType_arms_share},
                                           {share_voice_room, dataType_share_voice_room},
                                           {legendking_enter_battle, dataType_lengendWar},
                                           {legendking_war_begin, dataType_lengendWar},
                                           {hegemon_enter_battle, dataType_hegemonWar},
                                           {hegemon_war_begin, dataType_hegemonWar},
                                           {starking_enter_battle, dataType_starking},
                                           {starking_war_begin, dataType_starking},
                                           {alliance_treasure, dataType_allianceTreasure},
                                           {alliance_official_appoint, dataType_allianceOfficial},
                                           {alliance_beast_rally, dataType_alliance_beast_rally},
                                           {alliance_beast_call, dataType_alliance_beast_call},
                                           {alliance_beast_trial, dataType_alliance_beast_trial},
                                           {ancient_treasure_building, dataType_ancient_treasure},
                                           {ancient_treasure_build_rally, dataType_ancient_treasure_rally},
                                           {remains_war_team_invite, dataType_remains_war_team_invite},
                                           {remains_war_share_settle_info, dataType_remains_war_share_settle_info},
                                           {remains_war_share_season_info, dataType_remains_war_share_season_info},
                                           {solomonKey_reward, dataType_solomonKey_reward},
                                           {collect_torch_require, dataType_collect_torch_require},
                                           {alliance_counter_sys, dataType_alliance_counter_sys},
                                           {alliance_own_counter_sys, dataType_alliance_own_counter_sys},
                                           {hero_prison_share, dataType_hero_prison_share},
                                           {pos_share, dataType_pos_share}};
    return dataTypeIn(shares, chatSysMsgType);
}

/// What the row is, and what it is about.
void setKind(ChatRecord& record, const Value& message) {
    using namespace gChatTypeDef;
    const Value& content = message["content"];
    const auto system = content["chatSysMsgType"].whole();
    switch (const int64_t type = message.value("contentType", int64_t{0})) {
        case chat_content_expression:
            return chatDataParser::setEmoticon(record, content.text() ? *content.text() : content.value("text", ""),
                                               content.value("packetId", ""));
        case chat_content_audio:
            record.customData = content;
            return chatDataParser::setVoiceClip(record, content, message.value("status", int64_t{gMsgStatus::UNREAD}));
        case chat_content_postion:
        case chat_content_text:
            if (!system || (type == chat_content_postion && *system != gChatSysMsgType::pos_share)) break;
            record.dataType = dataTypeOfSystemMessage(*system);
            record.checkSelfMap = *system == gChatSysMsgType::ann_campfire_position;
            if (!record.checkSelfMap) record.customData = content;
            break;
        default:
            record.dataType = dataTypeOfContent(type);
            if (record.dataType != gChatDataType::dataType_text) record.customData = content;
    }
    if (content["kingdomMsgType"] == Value(gSystemNoticeKingdomMsgTypeDef::open_escort_buff_alliance))
        record.dataType = gChatDataType::dataType_open_escort_buff_alliance;
}

void setRedPacket(ChatRecord& record) {
    const Value& packet = record.customData["redPacketInfo"];
    if (packet.isNothing()) return;
    record.redPacketInfo = RedPacket{.RID = packet.value("RID", int64_t{0}),
                                     .type = packet.value("type", 0),
                                     .getStatus = packet.value("getStatus", 0),
                                     .redEnvelopesType = packet.value("redEnvelopesType", 0),
                                     .left = packet.value("left", 0),
                                     .begintime = packet.value("begintime", int64_t{0}),
                                     .isExpired = packet.value("isExpired", false)};
    record.redPacketInfo->sender.uid = packet.value("sender", Uid{0});
}

/// What the message is decides about its bubble, whatever its sender wears.
void setBubble(ChatRecord& record) {
    using namespace gBubbleId;
    if (record.isSysMsg) record.oriBubbleId = BUBBLE_ID_SYSTEM;
    if (record.dataType == gChatDataType::dataType_red_packet) {
        const int kind = record.redPacketInfo ? record.redPacketInfo->redEnvelopesType : 0;
        record.oriBubbleId = kind == gRedEnvelopesType::RECHARGE_GOLD_GIFT  ? BUBBLE_ID_SUPER_PACKET
                             : kind == gRedEnvelopesType::DROP_BOX_ACTIVITY ? BUBBLE_ID_DROP_BOX
                                                                            : BUBBLE_ID_RED_PACKET;
    }
    if (record.dataType == gChatDataType::dataType_collect_torch_require) {
        record.oriBubbleId = BUBBLE_ID_COLLECT_SALARY;
        record.topText = i18n(record.chatType == gChatTypeUI::kingdom ? "treasuremap_text_callKingdom" : "treasuremap_text_11");
    }
    if (record.isKNotice) record.oriBubbleId = BUBBLE_ID_HORN;
}

int chatTypeOf(int64_t serverType) {
    using namespace gChatTypeDef;
    switch (serverType) {
        case chat_alliance_message:
        case chat_alliance_type:
            return gChatTypeUI::alliance;
        case chat_team_message:
        case chat_team_type:
            return gChatTypeUI::team;
        case chat_camp_type:
            return gChatTypeUI::camp;
        default:
            return gChatTypeUI::kingdom;
    }
}
}  // namespace

ChatRecordRef chatDataParser::wrapServerData(const Value& message) {
    const int64_t serverType = message.value("chatType", int64_t{0});
    const auto made = newRecord(chatTypeOf(serverType));
    ChatRecord& record = *made;
    const Value& content = message["content"];
    record.isKNotice = serverType == gChatTypeDef::chat_send_message_prop || serverType == gChatTypeDef::chat_send_message_gold;
    record.chatId = message.value("msgID", int64_t{0});
    record.chatIndex = content.value("chatIndex", int64_t{0});
    record.textType = content.value("textType", gChatTextType::text_plain);
    record.sysType = message.value("sysType", 0);
    record.isSysMsg = record.sysType != 0;
    record.serverMsg = message;
    setTime(record, message.value("date", int64_t{0}));

    setSender(record, message.value("from", Uid{0}));
    setKind(record, message);
    setRedPacket(record);

    record.alliance = message.value("allianceName", "");
    record.allianceId = message.value("allianceId", int64_t{0});
    record.avatarUrl = message.value("avatar", "");
    record.castlelv = message.value("castleLv", 0);
    record.vipLv = message.value("vip", 0);
    record.isVip = record.vipLv > 0;
    record.isGM = message.value("isGM", false);
    if (record.chatType == gChatTypeUI::kingdom) record.kid = message.value("kid", int64_t{0});
    if (record.chatType == gChatTypeUI::alliance && !message["alv"].isNothing() && !worldMapDefine::isInTeamStatus())
        record.alv = message.value("alv", 0);
    record.npcId = message.value("npcId", int64_t{0});
    if (record.npcId) {
        record.nickName = chatFunctions::getNpcName();
        record.imgPlayer = chatFunctions::getNpcHead();
    } else {
        constexpr int64_t unknownLord = 1503;
        record.nickName = message.value("nickName", chatFunctions::getNpcName());
        record.imageId = message.value("imageId", int64_t{0});
        if (!record.imageId) record.imageId = unknownLord;
    }

    setTitles(record, message);
    setDresses(record, message);
    setBubble(record);
    return finish(made, parseChatContent(message));
}
