#include "ui/chat/chatDataMgr.h"

#include "base/constants/chatroomDef.h"
#include "base/constants/escortDef.h"
#include "base/constants/mailDef.h"
#include "base/records/liveRoom.h"
#include "base/settings.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/escortIntelCtrl.h"
#include "state/chat/mailCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatTranslateMgr.h"
#include "ui/chat/chatUnReadMgr.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/timers.h"

using engine::Value;

static constexpr Setting<int64_t> logView_channel{"Escort:logView:channel~integer"};

namespace {
/// A channel of many conversations, a list for each.
bool isKeyed(int channel) {
    using namespace gChatChannel;
    return channel == MAIL || channel == ALLIANCEMSG || channel == CHATROOM || channel == TEAMMSG || channel == DJ;
}
bool isEscortNews(int channel) { return channel == gChatChannel::ESCORTKINGDOM || channel == gChatChannel::ESCORTALLIANCE; }
bool showsInTicker(int channel) {
    using namespace gChatChannel;
    return channel == KINGDOM || channel == ALLIANCE || channel == MAIL || channel == CHATROOM || channel == TEAM || channel == CAMP;
}
ChatPlace cleared(ChatPlace place) {
    if (!isKeyed(place.chatChannel)) place.key.clear();
    return place;
}

/// The rows of what came, in the same order.
std::vector<ChatRecordRef> parsed(const ChatPlace& place, const std::vector<Value>& messages, int64_t target) {
    std::vector<ChatRecordRef> rows;
    for (const Value& message : messages)
        if (auto row = chatDataParser::wrapChatData(gChatChannel2ChatTypeUI(place.chatChannel), message, target))
            rows.push_back(std::move(row));
    return rows;
}

bool isMessage(const ChatRecordRef& record) { return !gFakeDataTypeMap(record->dataType); }
/// Those of a lord whom the player has blocked since stay in the list, but not in the server's.
bool isCounted(const ChatRecordRef& record) { return record->chatId && !chatFunctions::getIsShield(record->playerId); }

/// A page that was long on its way brings again what has come meanwhile.
bool isRepeated(const chatDataMgr::List& rows, const ChatRecord& message) {
    return message.chatId && std::ranges::any_of(rows, [&](const ChatRecordRef& row) {
               return row->chatId == message.chatId && row->dataType != gChatDataType::dataType_date;
           });
}

ChatRecordRef dateRow(const ChatRecord& neighbour, const ChatPlace& place) {
    const auto row = chatDataParser::wrapDateData(neighbour);
    static_cast<ChatPlace&>(*row) = place;
    return row;
}

bool isDateOf(const ChatRecord& row, const ChatRecord& message) {
    return row.dataType == gChatDataType::dataType_date && row.content == chatDataParser::wrapDateData(message)->content;
}

/// Whether the newest row is of that message's day. Its date may be all that is left of a day whose messages were deleted.
bool isDayBegun(const chatDataMgr::List& rows, const ChatRecord& message) {
    if (rows.empty()) return false;
    const ChatRecord& newest = *rows.front();
    return isDateOf(newest, message) || chatFunctions::getIsSameDay(newest.date, message.date);
}
}  // namespace

// --- Reading

chatDataMgr::Kept& chatDataMgr::at(const ChatPlace& place) {
    Kept& kept = lists_[cleared(place)];
    kept.isThere = true;
    return kept;
}
const chatDataMgr::Kept* chatDataMgr::find(const ChatPlace& place) const {
    const auto found = lists_.find(cleared(place));
    return found == lists_.end() || !found->second.isThere ? nullptr : &found->second;
}
bool chatDataMgr::hasData(const ChatPlace& place) const { return !isKeyed(place.chatChannel) || find(place); }

std::vector<std::string> chatDataMgr::getDataSet(int chatChannel, int chatSet) const {
    std::vector<std::string> keys;
    for (const auto& [place, kept] : lists_)
        if (place.chatChannel == chatChannel && place.chatSet == chatSet && kept.isThere) keys.push_back(place.key);
    return keys;
}

ChatRecordRef chatDataMgr::getExistDataByChatId(const ChatPlace& place, int64_t chatId) const {
    const Kept* kept = find(place);
    const auto known = kept ? kept->known.find(chatId) : decltype(kept->known.find(chatId)){};
    return kept && known != kept->known.end() ? known->second : nullptr;
}

int64_t chatDataMgr::getStartId(const ChatPlace& place) {
    const Kept& kept = at(place);
    return kept.isOld || kept.rows.empty() ? 0 : kept.rows.back()->chatId;
}
std::optional<int64_t> chatDataMgr::getReadChatId(const ChatPlace& place) {
    for (const auto& row : getData(place))
        if (row->chatId > 0) return row->chatId;
    return {};
}
std::optional<int64_t> chatDataMgr::getMailStartMid(const ChatPlace& place) {
    const Kept& kept = at(place);
    if (kept.isOld) return {};
    for (auto row = kept.rows.rbegin(); row != kept.rows.rend(); ++row)
        if ((*row)->mid) return (*row)->mid;
    return {};
}
int chatDataMgr::getExtraRealNum(const ChatPlace& place) {
    return int(std::ranges::count_if(getData(place), [](const auto& row) { return isCounted(row) && isMessage(row); }));
}
int chatDataMgr::getChatRoomStartId(const ChatPlace& place) {
    if (at(place).isOld) return 1;
    return 1 + int(std::ranges::count_if(getData(place),
                                         [](const auto& row) { return isCounted(row) && row->dataType != gChatDataType::dataType_date; }));
}

// --- Adding

void chatDataMgr::addChatData(const Delivery& delivery) {
    if (delivery.data.empty() || (isKeyed(delivery.chatChannel) && delivery.key.empty())) return;
    if (delivery.isHistory) addToEnd(delivery);
    else addToBegin(delivery);
}
void chatDataMgr::addEcho(const ChatRecordRef& record) { addChatData({{record->place()}, {record}, false, true}); }

/// The player's message has come back from the server: its echo stays in its place.
static ChatRecordRef updateIfExistSending(const chatDataMgr::List& rows, const ChatRecord& message) {
    if (!message.chatIndex || !chatFunctions::getIsPlayerSelf(message.playerId)) return nullptr;
    // Each login counts its messages from 1 again: one that has an id is another.
    const auto echo =
        std::ranges::find_if(rows, [&](const auto& row) { return row->isSelf && !row->chatId && row->chatIndex == message.chatIndex; });
    if (echo == rows.end()) return nullptr;
    ChatRecord& row = **echo;
    row.chatId = message.chatId;
    row.mid = message.mid;
    using namespace gChatNetStatus;
    if (row.netStatus != sending && row.netStatus != warn_sending && row.netStatus != warn_uploading) return nullptr;
    row.netStatus = normal;
    row.serverMsg = message.serverMsg;
    if (row.itemNode) row.itemNode->updateNetStatus();
    return *echo;
}

void chatDataMgr::addToBegin(const Delivery& delivery) {
    const ChatPlace place = cleared(delivery);
    const bool isEscort = isEscortNews(place.chatChannel), remembers = gNeedCountExist(place.chatChannel, place.chatSet);
    Kept& kept = at(place);
    ChatBatch batch;
    const auto put = [&](const ChatRecordRef& row) {
        kept.rows.push_front(row);
        batch.data.insert(batch.data.begin(), row);
    };
    for (const ChatRecordRef& message : delivery.data) {
        static_cast<ChatPlace&>(*message) = place;
        message->isHistoryMsg = false;
        ChatRecordRef row = isEscort ? nullptr : updateIfExistSending(kept.rows, *message);
        if (!row) {
            row = message;
            if (gNeedInsertDate(place.chatChannel) && !isDayBegun(kept.rows, *row)) put(dateRow(*row, place));
            put(row);
        }
        if (remembers && row->chatId && isMessage(row)) kept.known[row->chatId] = row;
    }
    if (batch.data.empty()) return;
    forgetOld(place);
    if (showsInTicker(place.chatChannel)) VeskDSendMessage(MESSAGE_CHAT_UPDATE_CHAT_BOX{{place}, kept.rows.front()});
    const int chatType = batch.data.front()->chatType;
    VeskDSendMessage(
        MESSAGE_CHAT_ADD_MESSAGE{{place}, std::move(batch), chatType, delivery.direction, delivery.more, delivery.isNeedScroll});
}

void chatDataMgr::addToEnd(const Delivery& delivery) {
    const ChatPlace place = cleared(delivery);
    const bool remembers = gNeedCountExist(place.chatChannel, place.chatSet), needsDates = gNeedInsertDate(place.chatChannel);
    const bool isBackWard = delivery.direction == gDirection::BACKWARDS;
    auto& unread = gChatMgrs().getMgr<chatUnReadMgr>();
    Kept& kept = at(place);
    if (!isBackWard && std::exchange(kept.isOld, false)) {
        std::erase_if(kept.rows, [](const ChatRecordRef& row) { return row->chatId || !isMessage(row); });  // not what is being sent
        kept.known.clear();
        unread.forgetHistory(place.chatChannel);
    }
    size_t where = isBackWard ? unread.getUnReadInsertIndex(place) : kept.rows.size();
    ChatBatch batch{.isHistoryMsg = true};
    const auto put = [&](const ChatRecordRef& row) {
        kept.rows.insert(kept.rows.begin() + std::ptrdiff_t(where++), row);
        batch.data.push_back(row);
    };
    for (const ChatRecordRef& row : delivery.data) {
        const bool isRemembered = remembers && row->chatId && isMessage(row);
        if (isRemembered ? !kept.known.try_emplace(row->chatId, row).second : isRepeated(kept.rows, *row)) continue;
        static_cast<ChatPlace&>(*row) = place;
        row->isHistoryMsg = true;
        if (const auto newer = batch.data.empty() ? nullptr : batch.data.back();
            newer && needsDates && !chatFunctions::getIsSameDay(newer->date, row->date))
            put(dateRow(*newer, place));
        put(row);
    }
    if (needsDates && std::ranges::any_of(batch.data, isMessage)) {
        // A day that goes on in another page has one date, above its oldest message.
        if (const size_t begin = where - batch.data.size(); begin > 0 && isDateOf(*kept.rows[begin - 1], *batch.data.front())) {
            kept.rows.erase(kept.rows.begin() + std::ptrdiff_t(begin - 1));
            --where;
        }
        const ChatRecord& oldest = *batch.data.back();
        if (where == kept.rows.size() || !chatFunctions::getIsSameDay(kept.rows[where]->date, oldest.date)) put(dateRow(oldest, place));
    }
    if (!batch.data.empty() && showsInTicker(place.chatChannel)) VeskDSendMessage(MESSAGE_CHAT_UPDATE_CHAT_BOX{{place}, kept.rows.front()});
    const int chatType = gChatChannel2ChatTypeUI(place.chatChannel);
    VeskDSendMessage(MESSAGE_CHAT_ADD_MESSAGE{
        {place}, std::move(batch), chatType, delivery.direction, delivery.more, delivery.isNeedScroll, isBackWard});
    if (!isBackWard) return;
    if (unread.getCurRequestIndex(place.chatChannel) == 1) VeskDSendMessage(MESSAGE_CHAT_SCROLL_JUMPTO_TOP{{place}});
    unread.requestHistoryPartRsp(place, delivery.data.front()->chatId);
}

// --- What the server delivers

void chatDataMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_CHAT_SERVER_LOAD_SUCCESS>([this](auto& page) { onLoadSuccess(page); });
    hear<MESSAGE_CHAT_SERVER_NEW_MESSAGE>([this](auto& news) {
        addChatData({{news.place()}, parsed(news, news.data, news.target), false, news.isNeedScroll});
    });
    hear<MESSAGE_CHAT_DJ_NEW_BROADCAST>([this](auto&) {
        cleanDJData();
        VeskDSendMessage(MESSAGE_CHAT_DJ_SCROLL_RELOAD{});
    });
    hear<MESSAGE_CHAT_HEARS_MORE>([this](auto& change) {
        for (const auto& [place, kept] : lists_)
            if (!kept.rows.empty() && (!change.isPrivateOnly || place.chatChannel == gChatChannel::MAIL)) readAnew(place);
    });
    hear<MESSAGE_ALLIANCE_NEW_ALLIANCE_MSG>([this](auto& news) { boardMessageCame(news.allianceMsg); });
    hear<MESSAGE_ALLIANCE_HISTORY_ALLIANCE_MSG>([this](auto& page) { boardPageCame(page.retdata); });
    hear<MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG>([this](auto& gone) { boardMessageWent(gone); });
    hear<MESSAGE_SERVER_ESCORT_LOG_GET_MSG_SUCCESS>([this](auto& news) { escortNewsCame(news); });
    hear<MESSAGE_SERVER_ESCORT_LOG_NEW_MSG>([this](auto& news) {
        const ChatPlace place{news.chatChannel, news.chatSet};
        addChatData({{place}, parsed(place, news.data, 0)});
    });
}

void chatDataMgr::onLoadSuccess(const MESSAGE_CHAT_SERVER_LOAD_SUCCESS& page) {
    historyCame({{page.place()},
                 parsed(page, page.data, page.target),
                 true,
                 page.isNeedScroll,
                 page.direction ? page.direction : gDirection::FORWARD,
                 page.more},
                page.requestId, page.startId);
    if (page.isLogin) openChannelOfLastLogin();
}

/// The list hears of the end before its last page.
void chatDataMgr::historyCame(Delivery page, int64_t requestId, int64_t startId) {
    if (page.direction == gDirection::FORWARD && (!page.more.value_or(true) || page.data.empty()))
        VeskDSendMessage(MESSAGE_CHAT_HISTORY_END{{cleared(page)}, page.direction, page.more, requestId, startId});
    page.isHistory = true;
    addChatData(page);
}

/// From the newest on, as far back as before. The page takes the place of what is there.
void chatDataMgr::readAnew(const ChatPlace& place) {
    using namespace gChatChannel;
    static constexpr int heardByAll[] = {KINGDOM, ALLIANCE, TEAM, CAMP};
    const int channel = place.chatChannel;
    if (!std::ranges::count(heardByAll, channel) && channel != MAIL && channel != CHATROOM) return;
    Kept& kept = at(place);
    const int count = std::max(gChatPageSize, getExtraRealNum(place));
    const int64_t target = (*std::ranges::max_element(kept.rows, {}, [](const auto& row) { return row->target; }))->target;
    kept.isOld = true;
    if (channel == MAIL) VeskDGetCtrl<mailCtrl>().reqMoreMail(gMailSetType::CHAT, {}, place.key);
    else if (channel == CHATROOM) VeskDGetCtrl<chatroomCtrl>().getChatRoomMsgs(target, 1, count);
    else chatDataModuleAPI::load({.chatChannel = channel, .chatSet = place.chatSet, .pageSize = count});
}

void chatDataMgr::openChannelOfLastLogin() {
    if (const int remembered = VeskDGetCtrl<chatCtrl>().getChatChannel()) mChatChannel_ = remembered;
    else saveGChatChannel();
    VeskDSendMessage(MESSAGE_CHAT_GO_TO_CHANNEL{mChatChannel_});
}

// --- Message boards

ChatPlace chatDataMgr::placeOfBoard(int64_t allianceId) {
    return {gChatChannel::ALLIANCEMSG, gChatSet::TOTAL, getAllianceMsgChatKey(allianceId)};
}
void chatDataMgr::openBoard(int64_t allianceId) {
    constexpr int64_t firstPage = 1;
    Kept& kept = at(placeOfBoard(allianceId));
    if (++kept.boards == 1) kept.param = {firstPage, allianceId};
}
void chatDataMgr::closeBoard(int64_t allianceId) {
    if (Kept& kept = at(placeOfBoard(allianceId)); --kept.boards <= 0) kept = {};
}
bool chatDataMgr::isBoardOpen(int64_t allianceId) const {
    const Kept* kept = find(placeOfBoard(allianceId));
    return kept && kept->boards > 0;
}

void chatDataMgr::boardMessageCame(const Value& message) {
    const int64_t board = message.value("board", int64_t{0});
    if (!isBoardOpen(board)) return;
    const ChatPlace place = placeOfBoard(board);
    const bool isOwn = chatFunctions::getIsPlayerSelf(message.value("uid", Uid{0}));
    addChatData({{place}, parsed(place, {message}, board), false, isOwn});
}
void chatDataMgr::boardPageCame(const AllianceMsgPage& page) {
    if (!isBoardOpen(page.aid)) return;
    const ChatPlace place = placeOfBoard(page.aid);
    at(place).param.nextIndex = page.nextindex;
    Delivery delivery{{place}, parsed(place, page.msglist, page.aid)};
    delivery.more = page.nextindex.has_value();
    historyCame(std::move(delivery), 0, 0);
}
void chatDataMgr::boardMessageWent(const MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG& gone) {
    if (!isBoardOpen(gone.aid)) return;
    const ChatPlace place = placeOfBoard(gone.aid);
    std::erase_if(at(place).rows, [&](const auto& row) { return row->chatId == gone.msgID && isMessage(row); });
    VeskDSendMessage(MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG_REFRESH{{place}});
}

void chatDataMgr::escortNewsCame(const MESSAGE_SERVER_ESCORT_LOG_GET_MSG_SUCCESS& news) {
    const ChatPlace place{news.chatChannel, news.chatSet};
    const int next = int(getData(place).size()) + 1;  // more may have happened since it was asked for
    const auto messages = VeskDGetCtrl<escortIntelCtrl>().getMsgs(news.chatChannel, next, news.nCount);
    historyCame({{place}, parsed(place, messages, 0)}, 0, 0);
}

// --- Clearing

void chatDataMgr::reset() {
    for (auto& [place, kept] : lists_) kept = {};
    current_.reset();
    stack_.clear();
    mChatChannel_ = gChatChannel::KINGDOM;  // until the server says where this player was
    escortChannel_ = 0;
    escortType_ = gChatTypeUI::escortKingdom;
}

void chatDataMgr::cleanData(const ChatPlace& place) {
    if (place.chatSet == gChatSet::TOTAL) gChatMgrs().getMgr<chatUnReadMgr>().forgetHistory(place.chatChannel);
    for (auto& [each, kept] : lists_)
        if (each.chatChannel == place.chatChannel && each.chatSet == place.chatSet && (place.key.empty() || each.key == place.key))
            kept.rows.clear(), kept.known.clear(), kept.isThere = !isKeyed(place.chatChannel);
}
void chatDataMgr::cleanAllianceData() {
    for (const int set : {gChatSet::TOTAL, gChatSet::NOTICE, gChatSet::RED_PACKET}) cleanData({gChatChannel::ALLIANCE, set});
}
void chatDataMgr::cleanTeamData() {
    for (const int set : {gChatSet::TOTAL, gChatSet::NOTICE, gChatSet::RED_PACKET}) cleanData({gChatChannel::TEAM, set});
}
void chatDataMgr::cleanDJData() { cleanData({gChatChannel::DJ}); }

bool chatDataMgr::remove(const ChatRecordRef& record) {
    const ChatPlace place = record->place();
    if (!std::erase(at(place).rows, record)) return false;
    VeskDSendMessage(MESSAGE_CHAT_UPDATE_SCROLLVIEW{{place}});
    return true;
}

void chatDataMgr::redraw(ChatRecord& record) {
    if (record.itemNode) record.itemNode->reInit();
    else record.measures = nullptr;
}

void chatDataMgr::trim(const ChatPlace& place, size_t count) {
    Kept& kept = at(place);
    for (; count > 0 && !kept.rows.empty(); --count) {
        kept.known.erase(kept.rows.back()->chatId);
        trimmed_.push_back(std::move(kept.rows.back()));
        kept.rows.pop_back();
    }
    letGo();
}

/// What the server keeps no longer goes here too; with some to spare for dates, and so that it happens seldom. The live room's lists trim
/// themselves.
void chatDataMgr::forgetOld(const ChatPlace& place) {
    constexpr size_t most = CHATROOM_DATA_MAX_NUM + 200, left = CHATROOM_DATA_MAX_NUM + 100;
    const size_t rows = getData(place).size();
    if (place.chatChannel != gChatChannel::DJ && rows > most) trim(place, rows - left);
}

void chatDataMgr::letGo() {
    constexpr size_t inAFrame = 40;
    trimmed_.resize(trimmed_.size() - std::min(trimmed_.size(), inAFrame));
    if (!trimmed_.empty()) VeskDDelayCallOnce(owner(), "letGo", [this] { letGo(); });
}

std::string chatDataMgr::getAllianceMsgChatKey(int64_t allianceId) {
    return std::to_string(gChatChannel::ALLIANCEMSG) + "_" + std::to_string(gChatSet::TOTAL) + "_" + std::to_string(allianceId);
}

// --- What the chat window shows

void chatDataMgr::pushChatChannelInfo() {
    if (current_) stack_.push_back(*current_);
}
std::optional<ChatChannelInfo> chatDataMgr::popChatChannelInfo() {
    if (stack_.empty()) return {};
    auto last = std::move(stack_.back());
    stack_.pop_back();
    return last;
}
void chatDataMgr::saveGChatChannel() const { VeskDGetCtrl<chatCtrl>().setChatChannel(mChatChannel_); }

int chatDataMgr::getEscortChannel() {
    if (!escortChannel_) escortChannel_ = int(VeskDConfigGet(logView_channel).value_or(gEscortIntelChannel::KINGDOM));
    return escortChannel_;
}
void chatDataMgr::saveEscortChannel() const {
    if (escortChannel_) VeskDConfigSet(logView_channel, escortChannel_);
}

void chatDataMgr::refreshLanguage() {
    auto& translate = gChatMgrs().getMgr<chatTranslateMgr>();
    for (const int channel : {gChatChannel::ALLIANCE, gChatChannel::KINGDOM, gChatChannel::TEAM})
        for (const auto& row : getData({channel})) {
            translate.showOrigin(row, true);
            row->tHtmlText.reset();
            if (!row->isSelf && row->translation) translate.refreshTranslation(row, true, true);
        }
}
