#include "state/chat/escortIntelCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/escortDef.h"
#include "state/chat/rules/posting.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"

static const std::vector<int64_t>& newsIn(const Realm& realm, int chatChannel) {
    const bool isKingdom = chatChannel == gChatChannel::ESCORTKINGDOM;
    return realm.read<Talk>(isKingdom ? talkIn(chatChannel, homeKingdom) : talkIn(chatChannel, allianceIdOf(realm, realm.uid()))).lines;
}
static ErrCode answerNews(Realm& realm, int chatChannel, int begin, int count) {
    realm.post(MESSAGE_SERVER_ESCORT_LOG_GET_MSG_SUCCESS{begin, count, chatChannel});
    return gErrDef::Err_None;
}

void escortIntelCtrl::getKingdomMsgs(int begin, int count) {
    request("getKingdomMsgs", {begin, count}, [=](Realm& realm) { return answerNews(realm, gChatChannel::ESCORTKINGDOM, begin, count); });
}
void escortIntelCtrl::getAllianceMsgs(int begin, int count) {
    request("getAllianceMsgs", {begin, count}, [=](Realm& realm) { return answerNews(realm, gChatChannel::ESCORTALLIANCE, begin, count); });
}

std::vector<engine::Value> escortIntelCtrl::getMsgs(int chatChannel, int begin, int count) const {
    const std::vector<int64_t>& lines = newsIn(realm(), chatChannel);
    std::vector<engine::Value> news;
    const int end = std::min({begin + count - 1, int(lines.size()), gEscortIntel::MSG_MAX});
    for (int place = std::max(begin, 1); place <= end; ++place) {
        const ChatLine& line = read<ChatLine>(lines[lines.size() - size_t(place)]);
        if (line.date + gEscortIntel::MSG_TIMEOUT > realm().now()) news.push_back(escortNews(line));
    }
    return news;
}
