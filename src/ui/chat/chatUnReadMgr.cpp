#include "ui/chat/chatUnReadMgr.h"

#include "base/constants/chatLineDef.h"
#include "base/lists.h"
#include "state/chat/chatDataModuleAPI.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"

void chatUnReadMgr::reset() {
    unReadInfos_.clear();
    plans_.clear();
}

void chatUnReadMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_CHAT_SERVER_UN_READ_BACK>([this](auto& answer) {
        unReadInfos_[answer.channel] = answer;
        VeskDSendMessage(MESSAGE_CHAT_UPDATE_TIP{answer.channel});
    });
}

void chatUnReadMgr::reqUnReadInfo(int chatChannel) { chatDataModuleAPI::reqPromptInfo(chatChannel); }
const chatUnReadMgr::UnRead* chatUnReadMgr::getUnReadInfo(int chatChannel) const {
    const auto found = unReadInfos_.find(chatChannel);
    return found == unReadInfos_.end() ? nullptr : &found->second;
}
void chatUnReadMgr::reqReadChatMsg(const ChatPlace& place) {
    if (const auto newest = gChatMgrs().getMgr<chatDataMgr>().getReadChatId(place))
        chatDataModuleAPI::readChatMsg(place.chatChannel, *newest);
}

// --- Loading all that is unread: a short page that the player sees soon, then long ones

void chatUnReadMgr::requestAllHistoryData(const ChatPlace& place, const UnRead& unRead) {
    constexpr int firstPageSize = 20, otherPageSize = 100;
    const auto [plan, isFirst] = plans_.try_emplace(place.chatChannel);
    if (!isFirst || unRead.num <= firstPageSize) return;
    plan->second.pages = {{unRead.chatId, firstPageSize}};
    for (int64_t rest = unRead.num - firstPageSize; rest > 0; rest -= otherPageSize)
        plan->second.pages.push_back({0, int(std::min<int64_t>(rest, otherPageSize))});
    plan->second.current = 1;
    requestHistoryPart(place, plan->second.pages.front());
}

void chatUnReadMgr::requestHistoryPart(const ChatPlace& place, const Page& page) {
    chatSendMgr::HistoryRequest wish{{place}};
    wish.startId = page.chatId;
    wish.direction = gDirection::BACKWARDS;
    wish.pageSize = page.pageSize;
    gChatMgrs().getMgr<chatSendMgr>().requestHistory(wish);
}

void chatUnReadMgr::requestHistoryPartRsp(const ChatPlace& place, int64_t chatId) {
    Plan& plan = plans_[place.chatChannel];
    if (plan.current >= plan.pages.size()) return;
    Page& next = plan.pages[plan.current++];
    next.chatId = chatId;
    requestHistoryPart(place, next);
}

int chatUnReadMgr::getCurRequestIndex(int chatChannel) const { return int(valueIn(plans_, chatChannel).current); }
int chatUnReadMgr::getMaxRequestIndex(int chatChannel) const { return int(valueIn(plans_, chatChannel).pages.size()); }

/// Behind the oldest row that was there when the first page came, and behind its date. So each page lands before the older one.
size_t chatUnReadMgr::getUnReadInsertIndex(const ChatPlace& place) {
    const auto& rows = gChatMgrs().getMgr<chatDataMgr>().getData(place);
    auto& anchor = plans_[place.chatChannel].insertChatId;
    if (rows.empty()) return 0;
    if (!anchor) {
        anchor = rows.back()->chatId;
        return rows.size();
    }
    const auto isMessage = [](const auto& row) { return !gFakeDataTypeMap(row->dataType); };
    const auto found = std::ranges::find(rows, *anchor, &ChatRecord::chatId);
    return found == rows.end() ? 1 : size_t(std::find_if(found + 1, rows.end(), isMessage) - rows.begin());
}
