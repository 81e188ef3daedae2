#pragma once
#include <deque>
#include <map>
#include <unordered_map>

#include "base/records/chatRecord.h"
#include "ui/chat/chatBaseMgr.h"

/// The rows of the chats that came or were sent since the login, by channel, set and conversation, as many of each as the server keeps.
/// Lists, ticker and managers read them here; messages say what changed.
class chatDataMgr : public chatBaseMgr {
public:
    using List = std::deque<ChatRecordRef>;  // the newest row first

    chatDataMgr() : chatBaseMgr("chatDataMgr") {}
    void reset() override;
    void registerMessageListener() override;

    // --- Reading. For channels without conversations a place's key doesn't count.

    /// A list stays where it is for the whole run: clearing empties it.
    const List& getData(const ChatPlace& place) { return at(place).rows; }
    bool hasData(const ChatPlace& place) const;                               // somebody asked for it or wrote there
    std::vector<std::string> getDataSet(int chatChannel, int chatSet) const;  // the keys of its conversations
    /// Only kingdom, alliance, team and camp remember their messages' ids; null for an unknown one.
    ChatRecordRef getExistDataByChatId(const ChatPlace& place, int64_t chatId) const;
    int64_t getStartId(const ChatPlace& place);  // of the oldest message; 0 without one, or where the newest have to come anew
    std::optional<int64_t> getReadChatId(const ChatPlace& place);  // of the newest that the server knows
    std::optional<int64_t> getMailStartMid(const ChatPlace& place);
    // Messages that the server has: an echo counts once it has arrived.
    int getExtraRealNum(const ChatPlace& place);     // without dates and events
    int getChatRoomStartId(const ChatPlace& place);  // the place of the next older one, from the newest, which is 1

    // --- Adding

    /// Rows in the order in which they go in: new ones from the oldest to the newest, a page of history from the newest to the oldest.
    struct Delivery : ChatPlace {
        std::vector<ChatRecordRef> data;
        bool isHistory = false, isNeedScroll = false;
        int direction = gDirection::FORWARD;
        std::optional<bool> more;
    };
    void addChatData(const Delivery& delivery);
    /// The echo of the player's own message, to which the list scrolls.
    void addEcho(const ChatRecordRef& record);

    // --- Clearing

    void cleanData(const ChatPlace& place);  // without a key all conversations of the set
    void cleanAllianceData();                // all that was said in the alliance
    void cleanTeamData();
    void cleanDJData();
    bool remove(const ChatRecordRef& record);  // it was never said: MESSAGE_CHAT_UPDATE_SCROLLVIEW. False: it was gone already
    static void redraw(ChatRecord& record);    // its words have changed
    /// The oldest rows of a list, whose nodes have let go of them.
    void trim(const ChatPlace& place, size_t count);

    // --- The message boards

    struct SetParam {
        std::optional<int64_t> nextIndex;  // of the next page; nothing: there is none
        int64_t allianceId = 0;
    };
    const SetParam& getSetParam(const ChatPlace& place) { return at(place).param; }
    static std::string getAllianceMsgChatKey(int64_t allianceId);
    static ChatPlace placeOfBoard(int64_t allianceId);
    /// Its rows are kept from the first screen that opens it to the last one that closes it.
    void openBoard(int64_t allianceId);
    void closeBoard(int64_t allianceId);
    bool isBoardOpen(int64_t allianceId) const;

    // --- What the chat window shows

    const std::optional<ChatChannelInfo>& getChatChannelInfo() const { return current_; }
    void setChatChannelInfo(std::optional<ChatChannelInfo> info) { current_ = std::move(info); }
    void pushChatChannelInfo();  // keeps it while another screen has one of its own
    std::optional<ChatChannelInfo> popChatChannelInfo();
    /// The channel on which window and ticker open.
    int getGChatChannel() const { return mChatChannel_; }
    void setGChatChannel(int channel) { mChatChannel_ = channel; }
    void saveGChatChannel() const;  // the server remembers it

    /// The news of escorts: gEscortIntelChannel, and the kind of list (gChatTypeUI).
    int getEscortChannel();
    void setEscortChannel(int channel) { escortChannel_ = channel; }
    void saveEscortChannel() const;
    int getCurrentEscortType() const { return escortType_; }
    void setCurrentEscortType(int type) { escortType_ = type; }

    /// The player reads another language now.
    void refreshLanguage();

private:
    struct Kept {
        bool isThere = false, isOld = false;  // old: the newest page begins it anew
        List rows;
        std::unordered_map<int64_t, ChatRecordRef> known;  // messages by chatId
        SetParam param;
        int boards = 0;  // screens that show it
    };
    Kept& at(const ChatPlace& place);
    const Kept* find(const ChatPlace& place) const;
    void addToBegin(const Delivery& delivery);
    void addToEnd(const Delivery& delivery);
    void onLoadSuccess(const MESSAGE_CHAT_SERVER_LOAD_SUCCESS& page);
    void historyCame(Delivery page, int64_t requestId, int64_t startId);
    void boardMessageCame(const engine::Value& message);
    void boardPageCame(const AllianceMsgPage& page);
    void boardMessageWent(const MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG& gone);
    void escortNewsCame(const MESSAGE_SERVER_ESCORT_LOG_GET_MSG_SUCCESS& news);
    void openChannelOfLastLogin();
    void readAnew(const ChatPlace& place);
    void forgetOld(const ChatPlace& place);
    void letGo();

    std::map<ChatPlace, Kept> lists_;
    std::vector<ChatRecordRef> trimmed_;  // freed a few at a time, so that no frame is late
    std::optional<ChatChannelInfo> current_;
    std::vector<ChatChannelInfo> stack_;
    int mChatChannel_ = gChatChannel::KINGDOM;
    int escortChannel_ = 0, escortType_ = gChatTypeUI::escortKingdom;
};
