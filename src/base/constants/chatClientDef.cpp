/*
 * Small lookups that turn one chat number into another: a row's data type into the node that draws
 * it or the content it is sent again with, and a channel into its send interval or red packet
 * kind. They keep no state, and unlisted input falls to a default.
 */
#include "base/constants/chatClientDef.h"

#include "base/constants/chatLineDef.h"
#include "base/constants/chatTypeDef.h"

int gChatDataType2NodeType(int64_t dataType) {
    switch (dataType) {
        case gChatDataType::dataType_emotion: return gChatNodeType::group_emoticon;
        case gChatDataType::dataType_audio: return gChatNodeType::group_audio;
        case gChatDataType::dataType_red_packet:
        case gChatDataType::dataType_drop_box: return gChatNodeType::group_red_packet;
        case gChatDataType::dataType_chatroom_sys_op: return gChatNodeType::systip;
        case gChatDataType::dataType_date: return gChatNodeType::date;
        case gChatDataType::dataType_dj: return gChatNodeType::dj_text;
        // An EditionValue, so it is compared here and not listed as a case.
        default: return gChatDataType::dataType_op_tip == dataType ? gChatNodeType::systip : 0;
    }
}

int gChatDataType2MessageType(int64_t dataType) {
    switch (dataType) {
        case gChatDataType::dataType_emotion: return gChatTypeDef::chat_content_expression;
        case gChatDataType::dataType_audio: return gChatTypeDef::chat_content_audio;
        default: return gChatTypeDef::chat_content_text;
    }
}

// Only picks the kind; gChatSendInterval gives the seconds: 5 for boardMsg through its default, 2
// for textMsg.
int gChatChannel2MsgInterval(int channel) {
    const bool board = channel == gChatChannel::ALLIANCEMSG || channel == gChatChannel::TEAMMSG;
    return board ? gChatSendIntervalType::boardMsg : gChatSendIntervalType::textMsg;
}

bool gChatAutoTranslate(int channel) {
    return channel != gChatChannel::ESCORTKINGDOM && channel != gChatChannel::ESCORTALLIANCE;     // these are worded by the client
}

int gChatChannel2RPChatType(int channel) {
    return channel == gChatChannel::ALLIANCE ? gChatTypeDef::chat_alliance_type : gChatTypeDef::chat_kingDom_type;
}

// Undoes gChatChannel2RPChatType only for ALLIANCE and KINGDOM; other channels were folded into
// the kingdom kind and come back as KINGDOM.
int gRPChatType2ChatChannel(int64_t chatType) {
    return chatType == gChatTypeDef::chat_alliance_type ? gChatChannel::ALLIANCE : gChatChannel::KINGDOM;
}
