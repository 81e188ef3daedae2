#pragma once
#include "base/constants/chatClientDef.h"
#include "base/records/chat.h"
#include "engine/text/text.h"

/// What draws a record. Whoever changes the record tells its row, if there is one: `if (record->itemNode) record->itemNode->reInit();`
class ChatRow {
public:
    ChatRow() = default;
    ChatRow(const ChatRow&) = delete;
    ChatRow& operator=(const ChatRow&) = delete;
    virtual ~ChatRow() { bind(nullptr); }
    const ChatRecordRef& data() const { return data_; }

    /// The content changed, perhaps its size: forgets the measurements and draws all anew. Unless `ignoreUpdateScroll` the row asks its
    /// list to follow (MESSAGE_CHAT_UPDATE_SCROLLVIEW).
    virtual void reInit(bool ignoreUpdateScroll = false) = 0;
    virtual void updateNetStatus() {}
    virtual void updateReadStatus() {}
    virtual void updatePlayStatus() {}
    virtual void onThemeUpdate() {}
    /// A picture or a pack that it waited for has come; `fileType`: gChatFileType.
    virtual void onNotifyFileDownloaded(const std::string& file, int fileType) = 0;
    virtual void onNotifyKeyFileDownloaded(const std::string& key, int fileType) { onNotifyFileDownloaded(key, fileType); }

protected:
    /// From now on it draws that record, or none. A record has one row: the last that took it.
    void bind(ChatRecordRef record);

private:
    ChatRecordRef data_;
};

/// One row of a chat: a message, a notice, a share, a date. Parser and send manager make it; store, list, row and managers share it and
/// change it in place.
struct ChatRecord : ChatPlace {
    // --- Which message
    int64_t chatId = 0;     // the server's; 0 while it is on its way. A date row has that of its neighbour
    int64_t chatIndex = 0;  // this client's own number of a message that it sent
    int64_t mid = 0;        // of a private message
    int chatType = gChatTypeUI::kingdom;
    int64_t target = 0;     // partner or room of a conversation
    int64_t date = 0;       // s; 0 in a date row, whose `content` is the day
    std::string time;       // the same in words
    bool isHistoryMsg = false;

    // --- What kind
    int64_t dataType = 0;  // gChatDataType; a text
    int nodeType = gChatNodeType::group_text;
    int textType = gChatTextType::text_plain;
    bool isSysMsg = false;
    int sysType = 0;
    bool isKNotice = false;     // a horn was blown for it
    int messageType = 0;        // gChatTypeDef, in the live room
    bool checkSelfMap = false;  // its coordinates lead nowhere while the player is at war
    bool isRobbed = false;      // an escort of the player's alliance was robbed

    // --- Who sent it
    Uid playerId = 0;  // 0: nobody
    std::string nickName;
    std::string name;  // as it is shown
    int64_t imageId = 0;
    std::string avatarUrl;
    std::string imgPlayer;  // a frame in place of the portrait
    int64_t npcId = 0, kid = 0;
    std::string alliance;  // its abbreviation
    int64_t allianceId = 0, allianceFlag = 0;
    std::optional<int> alv;         // his rank there
    bool member = false;            // he belongs to the alliance whose board it is
    int64_t targetAllianceId = 0;   // that alliance
    bool isGM = false, isKing = false, isLegendKing = false, isLegendForSepKing = false, isHegemon = false;
    bool isVip = false;
    int vipLv = 0, castlelv = 0;
    bool isSelf = false, isSendToAll = false;

    // --- Where it stands, and in what
    int align = -1;  // 0 left, 1 right, -1: nobody knows yet
    int direction = gChatDirection::right;
    int64_t oriBubbleId = gBubbleId::BUBBLE_ID_NORMAL;  // as it came
    int64_t bubbleId = gBubbleId::BUBBLE_ID_NORMAL;     // in the day's or the night's look
    int64_t showBubbleId = gBubbleId::BUBBLE_ID_NORMAL;
    int64_t headWearId = gHeadWearId::HEAD_ID_NORMAL, avatarFrameId = gAvatarFrameId::AVATAR_FRAME_ID_NORMAL;
    struct Dresses { int64_t sysBubbleId = 0, sysHeadWearId = 0, sysAvatarFrameId = 0; };
    Dresses customProperty;  // the sender's dresses behind these ids

    // --- What it says
    std::string content;
    engine::Markup text;      // what is drawn: one of the next two
    engine::Markup htmlText;  // as it was written
    std::optional<engine::Markup> tHtmlText;
    std::optional<ChatTranslation> translation;
    bool isShowTranslate = false;
    std::string topText, bottomText;  // lines above and under the bubble
    engine::Value serverMsg;          // as it came
    engine::Value customData;         // what a share or notice is about
    std::optional<RedPacket> redPacketInfo;
    std::string packetId, emoticonId;
    int audioLen = 0;                   // s
    std::string audioId, localAudioId;  // of a clip: the service's id, and this device's once it is here
    int64_t itemID = 0, shopItemID = 0, count = 0;  // a gift in the live room

    // --- Its state
    int netStatus = gChatNetStatus::normal, readStatus = gChatReadStatus::normal, playStatus = gPlayStatus::normal;

    // --- Its row
    ChatRow* itemNode = nullptr;
    float itemWidth = 0, itemHeight = 0, itemPosY = 0;  // 0 x 0: still to be measured
    std::shared_ptr<struct ChatMeasures> measures;      // what its parts measured: the rows' own
    bool markDirty = false;                             // a row that is shown has to be drawn anew
    bool isCheckedEffect = false;                       // nobody looks for festive words in it any more

    std::shared_ptr<const struct ChatPreview> preview;  // of a row that a screen shows by itself

    void resetMetaInfo() { itemWidth = itemHeight = 0, measures = nullptr; }
};

inline void ChatRow::bind(ChatRecordRef record) {
    if (data_ && data_->itemNode == this) data_->itemNode = nullptr;
    data_ = std::move(record);
    if (data_) data_->itemNode = this;
}
