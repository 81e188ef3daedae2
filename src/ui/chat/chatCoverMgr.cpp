#include "ui/chat/chatCoverMgr.h"

#include "base/constants/mailDef.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/mailCtrl.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/parser/chatDataParser.h"

using engine::Value;

void chatCoverMgr::reset() {
    setCover_.clear();
    numInfo_.clear();
    numInfoRoom_.clear();
    setTopList_.clear();
    totalNum_ = 0;
}

void chatCoverMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_SERVER_MAIL_REQ_COVER_LIST_BACK>([this](auto& answer) { coversCame(answer.list); });
    hear<MESSAGE_CHAT_UI_REFRESH_COVER>([this](auto&) {
        setTopList_ = VeskDGetCtrl<mailCtrl>().getTopInfo();
        reloadCovers();  // one that is pinned no longer leaves its place to another
    });
    hear<MESSAGE_CHAT_HEARS_MORE>([this](auto&) { reloadCovers(); });
    hear<MESSAGE_CHAT_SERVER_NEW_COVER_MESSAGE>([this](auto& news) { messageCame(news); });
    hear<MESSAGE_SERVER_MAIL_REQ_DEL_SUCCESS>([this](auto& gone) { conversationsWent(gone.keys, gone.mailSetType, gone.chatChannel); });
    hear<CHATROOM_DEL_COVER_SUCCESS>([this](auto& gone) { conversationsWent(gone.keys, gone.mailSetType, gone.chatChannel); });
}

// --- Reading

void chatCoverMgr::reqChatCoverList(int index, int num) {
    const int held = int(setCover_.size());
    // Again from the first: one that was pinned may be held before later ones.
    if (num > std::min(maxNum, held) - (index - 1) && totalNum_ > held) return VeskDGetCtrl<mailCtrl>().reqCoverList(1, held + num);
    VeskDSendMessage(MESSAGE_MAIL_UI_GET_COVER_BACK{});
    if (index == 1) reloadCovers();  // others change their names and alliances
}

void chatCoverMgr::reloadCovers() { VeskDGetCtrl<mailCtrl>().reqCoverList(1, std::max(gChatPageSize, int(setCover_.size()))); }

std::vector<ChatRecordRef> chatCoverMgr::getChatCoverList(int index, int num) {
    std::ranges::stable_sort(setCover_, [this](const auto& one, const auto& other) {
        return std::pair(isSetTop(one->key), one->date) > std::pair(isSetTop(other->key), other->date);
    });
    const int end = std::min({maxNum, index + num - 1, int(setCover_.size())});
    return index <= end ? std::vector(setCover_.begin() + index - 1, setCover_.begin() + end) : std::vector<ChatRecordRef>();
}

ChatCounts chatCoverMgr::getNumInfoByKey(const std::string& key) const {
    for (const auto* counts : {&numInfo_, &numInfoRoom_})
        if (const auto found = counts->find(key); found != counts->end()) return found->second;
    return {};
}
int chatCoverMgr::getTotalNewNum() const {
    int sum = VeskDGetCtrl<chatroomCtrl>().getAllChatRoomUnReadMsgSum();
    for (const auto& [key, counts] : numInfo_) sum += counts.newNum;
    return sum;
}

void chatCoverMgr::setTopInfoByKey(const std::string& key, std::optional<int64_t> time) {
    if (time) setTopList_[key] = *time;
    else setTopList_.erase(key);
}

bool chatCoverMgr::viewMailList(const std::string& key) {
    if (getNumInfoByKey(key).newNum == 0) return false;
    const bool isMail = numInfo_.contains(key);
    (isMail ? numInfo_ : numInfoRoom_)[key].newNum = 0;
    if (isMail) VeskDSendMessage(MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS{key});
    return true;
}

// --- What the server delivers

/// A conversation's latest message as its cover; null for an entry that is neither a private message nor a room's.
ChatRecordRef chatCoverMgr::wrapNewCover(const Value& entry) {
    const Value& room = entry["chatroom"];
    const bool isMail = entry.value("mailType", 0) == gMailType::CHAT;
    if (!isMail && (room.isNothing() || !entry["mid"].isNothing())) return nullptr;
    const auto cover = chatDataParser::wrapChatData(isMail ? gChatTypeUI::mail : gChatTypeUI::chatRoom, entry);
    if (!cover) return nullptr;
    cover->key = chatFunctions::getChatMailKey(cover->target, isMail ? gChatChannel::MAIL : gChatChannel::CHATROOM);
    if (isMail) return cover;
    const Value& pinned = room["setTopTime"];
    setTopInfoByKey(cover->key, pinned.whole());
    numInfoRoom_[cover->key].newNum = room.value("unReadCount", 0);
    return cover;
}

/// A conversation has one cover.
bool chatCoverMgr::put(ChatRecordRef cover) {
    const auto held = std::ranges::find(setCover_, cover->key, &ChatRecord::key);
    const bool isNew = held == setCover_.end();
    if (isNew) setCover_.push_back(std::move(cover));
    else *held = std::move(cover);
    return isNew;
}

void chatCoverMgr::coversCame(const std::vector<Value>& entries) {
    const auto& mails = VeskDGetCtrl<mailCtrl>();
    numInfo_ = mails.getCoverInfo();
    setTopList_ = mails.getTopInfo();
    totalNum_ = std::min(maxNum, VeskDGetCtrl<chatroomCtrl>().getChatRoomLatestMsgListSize() + int(numInfo_.size()));
    for (const Value& entry : entries)
        if (auto cover = wrapNewCover(entry); cover && std::ssize(setCover_) < maxNum) put(std::move(cover));
    VeskDSendMessage(MESSAGE_MAIL_UI_GET_COVER_BACK{});
}

void chatCoverMgr::messageCame(const MESSAGE_CHAT_SERVER_NEW_COVER_MESSAGE& news) {
    const bool isMail = news.chatChannel == gChatChannel::MAIL;
    if ((!isMail && news.chatChannel != gChatChannel::CHATROOM) || news.data.empty()) return;
    if (auto cover = wrapNewCover(news.data.front())) {
        if (isMail) numInfo_[news.key] = news.counts;
        if (put(std::move(cover))) totalNum_ = std::min(maxNum, totalNum_ + 1);
    }
    VeskDSendMessage(MESSAGE_MAIL_UI_GET_COVER_BACK{});
}

void chatCoverMgr::conversationsWent(const std::vector<std::string>& keys, int mailSetType, int chatChannel) {
    if (mailSetType != gMailSetType::CHAT) return;
    for (const std::string& key : keys) {
        std::erase_if(setCover_, [&](const auto& cover) { return cover->key == key; });
        totalNum_ = std::max(int(setCover_.size()), totalNum_ - 1);  // also when its page hasn't been asked for yet
        numInfo_.erase(key);
        numInfoRoom_.erase(key);
        setTopList_.erase(key);
        VeskDSendMessage(MESSAGE_CHAT_UI_DELETE_PERSONAL{key});
        gChatMgrs().getMgr<chatDataMgr>().cleanData({chatChannel, gChatSet::TOTAL, key});
    }
    VeskDSendMessage(MESSAGE_MAIL_UI_GET_COVER_BACK{});
}
