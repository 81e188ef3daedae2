/*
 * Sorts chat channels and record kinds by comparing their numbers with the header's constants. The
 * functions keep no state, so they can be called in any order. A number that none of the constants
 * names gets false, or key 0.
 */
#include "base/constants/chatTypeDef.h"

bool gNeedInsertDate(int channel) {
    using namespace gChatChannel;
    // The bounds are inclusive and 6, 7 and 9 are taken out: 8 gives true, 12 false. A channel
    // numbered inside the range gets dates unless it is excluded here.
    return KINGDOM <= channel && channel <= CAMP && channel != ESCORTKINGDOM && channel != ESCORTALLIANCE && channel != DJ;
}

bool gNeedCountRealNum(int channel) {
    using namespace gChatChannel;
    return channel == KINGDOM || channel == ALLIANCE || channel == TEAM || channel == CAMP;
}

bool gNeedCountExist(int channel, int chatSet) { return gNeedCountRealNum(channel) && chatSet == gChatSet::TOTAL; }

bool gChatTypeNotSaveInHistory(int64_t contentType) {
    using namespace gChatTypeDef;
    // Of the announcement kinds 16, 17 and 18 only 17 is listed; the other two give false.
    return contentType == chat_content_system_notice || contentType == chat_content_system_announcement_scroll ||
           contentType == chat_content_system_new_king || contentType == chat_content_system_control_king_castle ||
           contentType == chat_content_system_king_msg;
}

bool gChatTypeUserAllow(int64_t chatType) {
    using namespace gChatTypeDef;
    return chatType == chat_alliance_type || chatType == chat_kingDom_type || chatType == chat_send_message_prop ||
           chatType == chat_send_message_gold || chatType == chat_alliance_message || chatType == chat_kingDom_message;
}

bool gChatContentTypeUserAllow(int64_t contentType) {
    return contentType == gChatTypeDef::chat_content_expression || contentType == gChatTypeDef::chat_content_text;
}

int gChatDjMTypeToKey(int64_t contentType) {
    return contentType == gChatTypeDef::chat_content_dj_text ? 1 : contentType == gChatTypeDef::chat_content_dj_gift ? 2 : 0;
}
