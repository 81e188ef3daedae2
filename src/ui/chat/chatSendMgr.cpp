/*
 * Turns what the player sends into a row in the chat and a request to the server. send numbers the
 * words, builds the row, shows it at once where the channel has an echo, and passes it to deliver,
 * which asks that channel's controller and starts a timer. The timer, a refusal and a tap on a
 * failed row all work on the same shared record, and its netStatus tells each whether there is
 * still something to do. The limits on sending and reporting and the loading of older messages
 * stand beside this path and keep their own state.
 */
#include "ui/chat/chatSendMgr.h"

#include "base/calendar.h"
#include "base/constants/mailDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/time/clock.h"
#include "state/alliance/allianceMsg.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/chatSkinRead.h"
#include "state/chat/djCtrl.h"
#include "state/chat/escortIntelCtrl.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/rules/talks.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/shieldedWordsltCtrl.h"
#include "state/realm/mishaps.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatTranslateMgr.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"

using namespace gChatChannel;

// Pending timers go too, as each holds a record and would mark it as failed later. The count
// starts over, so the next message is number 1 again and an index is unique only until the next
// reset.
void chatSendMgr::reset() {
    chatIndex_ = lastReport_ = 0;
    lastSent_.clear();
    reported_.clear();
    begun_.clear();
    engine::scheduler().cancelAll(owner());
}

// --- Sending

static bool isConversation(int chatChannel) { return chatChannel == MAIL || chatChannel == CHATROOM; }

/// In private and in rooms words show when they have arrived; clips at once, since they take longer.
static bool hasEcho(int chatChannel, int kind) {
    // A text to MAIL gives false and a clip to MAIL true; a text to KINGDOM gives true, but a
    // valley battle there false.
    return kind == gChatTypeDef::chat_content_audio ||
           (!isConversation(chatChannel) && kind != gChatTypeDef::chat_content_devil_valley_battle);
}

void chatSendMgr::send(const ChatChannelInfo& where, ChatWords words) {
    // The index is set before the row is built, since row, request and refusal are matched by it
    // later.
    words.chatIndex = getNewChatIndex();
    // Only typed words are filtered. An expression carries its id in `text`, and a changed id
    // would name another picture or none.
    if (words.kind == gChatTypeDef::chat_content_text || words.kind == gChatTypeDef::chat_content_dj_text)
        words.text = shieldedWordsltCtrl::replaceShieldedWords(std::move(words.text));
    const ChatRecordRef record = createSendingMessage(where, words);
    // The echo has to stand in the store before the request goes out: a refusal in the live room
    // looks for the row there and nowhere else.
    if (hasEcho(where.chatChannel, words.kind)) gChatMgrs().getMgr<chatDataMgr>().addEcho(record);
    deliver(record);
}

static ChatWords wordsOf(const ChatRecord& record) {
    // The words are read back from the row, so that a second try sends the same content under the
    // same chatIndex. What goes out is therefore the row's finished content: the filtered text,
    // for a gift the whole sentence, for a clip with audioLen 7 the text 7''.
    ChatWords words{.kind = record.messageType,
                    .text = record.emoticonId.empty() ? record.content : record.emoticonId,
                    .packetId = record.packetId,
                    .audioLen = record.audioLen,
                    .audioId = record.audioId,
                    .itemID = record.itemID,
                    .shopItemID = record.shopItemID,
                    .count = record.count,
                    .chatIndex = record.chatIndex};
    return words;
}

static void request(const ChatRecordRef& record, bool isAgain) {
    ChatWords words = wordsOf(*record);
    // `isAgain` belongs to this one request and is not kept in the row.
    words.isAgain = isAgain;
    // Only MAIL and CHATROOM need the row's target; the others go to wherever the player belongs.
    // A channel without a case sends nothing, and a row in state sending then runs into the
    // timeout.
    switch (record->chatChannel) {
        case KINGDOM:
            VeskDGetCtrl<chatCtrl>().sendKingDomMessage(words);
            break;
        case ALLIANCE:
            VeskDGetCtrl<chatCtrl>().sendAllianceMessage(words);
            break;
        case TEAM:
            VeskDGetCtrl<chatCtrl>().sendTeamMessage(words);
            break;
        case CAMP:
            VeskDGetCtrl<chatCtrl>().sendCampMessage(words);
            break;
        case MAIL:
            VeskDGetCtrl<mailCtrl>().sendChatMail(record->target, words);
            break;
        case CHATROOM:
            VeskDGetCtrl<chatroomCtrl>().reqChatRoomSendMsg(record->target, words);
            break;
        case DJ:
            VeskDGetCtrl<djCtrl>().sendMessage(words);
            break;
    }
}

void chatSendMgr::deliver(const ChatRecordRef& record, bool isAgain) {
    // The lambda borrows `record` and `isAgain`, so it has to run before deliver returns. The
    // timer below takes its own reference instead.
    requestPatiently([&] { request(record, isAgain); });
    sendMsgTimeOutManage(record);
}

/// Words that got lost on their way to a conversation stand there now, to be sent again.
static void showLostWords(const ChatRecordRef& record) {
    auto& data = gChatMgrs().getMgr<chatDataMgr>();
    // A conversation that has no rows in the store is left alone; the echo must not become its
    // first and only row.
    if (!isConversation(record->chatChannel) || !data.hasData(record->place())) return;
    // The message is there if the row itself is, or the copy that came from the server: his own,
    // with the same index and not older. The date is needed because indexes start over after a
    // reset. For a message 3 of time 1000, an own row 3 of time 900 is an earlier message, and one
    // of 1001 is this one.
    const bool isThere = std::ranges::any_of(data.getData(record->place()), [&](const auto& row) {
        return row == record || (row->isSelf && row->chatIndex == record->chatIndex && row->date >= record->date);
    });
    if (!isThere) data.addEcho(record);
}

/// It never came to the live room, which moves on: his words return to the field, where he may send them once more. False when the list has
/// let go of them already.
static bool takeFromLiveRoom(const ChatRecordRef& record) {
    if (!gChatMgrs().getMgr<chatDataMgr>().remove(record)) return false;
    // A gift goes without returning anything to the field, as its content is a sentence that he
    // never typed.
    if (record->messageType == gChatTypeDef::chat_content_dj_text) VeskDSendMessage(MESSAGE_CHAT_DJ_WORDS_RETURN{record->content});
    return true;
}

void chatSendMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_REQUEST_REFUSED>([](auto& refusal) {  // the main scene says why
        // The first argument is taken as the chatIndex, so a refusal without arguments can't be
        // matched and is left to the timeout.
        if (refusal.request != "sendMessage" || refusal.args.empty()) return;
        auto& data = gChatMgrs().getMgr<chatDataMgr>();
        // Only the index is taken from the refusal, not the list it belongs to, so both keys are
        // searched.
        for (const char* key : {"1", "2"}) {
            const auto& rows = data.getData({DJ, gChatSet::TOTAL, key});
            const auto* refused = findIf(rows, [&](const ChatRecordRef& row) {
                // The state counts as much as the index: a row that has already arrived may bear
                // the same number.
                return row->netStatus == gChatNetStatus::sending && row->chatIndex == refusal.args.front();
            });
            // `refused` points into the list that is about to lose this row. The copied reference
            // keeps the record alive meanwhile, and returning at once avoids reading the changed
            // list.
            if (refused) return (void)takeFromLiveRoom(ChatRecordRef(*refused));
        }
    });
}

void chatSendMgr::sendMsgTimeOutManage(const ChatRecordRef& record) {
    constexpr float patience = 5;
    // The timer holds a reference, so the record outlives its removal from the list. It runs under
    // owner(), which is how reset cancels it.
    engine::scheduler().once(owner(), patience, [record] {
        // Any other state means that the row was answered or belongs to another step, such as the
        // upload of a clip.
        if (record->netStatus != gChatNetStatus::sending) return;
        if (record->chatChannel == DJ) {
            // A refusal removes the row but leaves its state at sending, so the timer still gets
            // here. Removing it a second time fails, and the tip is left out.
            if (takeFromLiveRoom(record)) VeskDShowMsgTip(i18n("Anchor_text_notSent"));
            return;
        }
        showLostWords(record);
        record->netStatus = gChatNetStatus::warn_sending;
        if (record->itemNode) record->itemNode->updateNetStatus();
    });
}

/// A gift in the live room reads like the lines of those who are there.
static std::string giftText(const ChatWords& words) {
    // Two texts are nested: name and count make the gift, and the gift is then put into the
    // sentence around it.
    const std::string gift = i18n("common_text_1460", {{"name", itemDesRead::getName(words.itemID)}, {"count", words.count}});
    return i18n("Anchor_text_54", {{"gift", gift}});
}

ChatRecordRef chatSendMgr::createSendingMessage(const ChatChannelInfo& where, const ChatWords& words) const {
    using namespace gChatTypeDef;
    // His own rows stand on the right, and either condition alone moves them to the left; both
    // together cancel out. With VeskDFIsRA() false, KINGDOM gives right and DJ left; with it true,
    // KINGDOM gives left and DJ right.
    const bool isLiveRoom = where.chatChannel == DJ, ownSideIsLeft = VeskDFIsRA() != isLiveRoom;
    const ChatSpeaker self = speakerOf(Realm::seen(), chatFunctions::getSelfId());
    const auto record = std::make_shared<ChatRecord>();
    ChatRecord& it = *record;
    // The cast copies only the place, so `target` has to follow separately.
    static_cast<ChatPlace&>(it) = where;
    it.target = where.target;
    it.chatType = gChatChannel2ChatTypeUI(where.chatChannel);
    it.chatIndex = words.chatIndex;
    it.messageType = words.kind;
    it.isSelf = true;
    it.netStatus = gChatNetStatus::sending;

    it.playerId = self.uid;
    it.nickName = self.nickName;
    it.imageId = self.imageId;
    it.avatarUrl = self.avatar;
    it.alliance = self.allianceAbbr;
    it.allianceId = self.aid;
    // nameInChat reads the unfinished row, so names and alliance must be filled in above it.
    it.name = chatFunctions::nameInChat(it);
    if (where.chatChannel == ALLIANCE && !worldMapDefine::isInTeamStatus()) it.alv = self.rank;
    if (where.chatChannel == KINGDOM || isLiveRoom) it.kid = self.kid;
    if (isLiveRoom) it.castlelv = self.castleLevel;
    it.vipLv = self.vipLevel, it.isVip = self.isVip;
    it.isGM = self.isGM, it.isKing = self.isKing, it.isLegendKing = self.isLegendKing;
    it.isLegendForSepKing = self.isLegendForSepKing, it.isHegemon = self.isHegemon;

    it.align = ownSideIsLeft ? 0 : 1;
    it.direction = ownSideIsLeft ? gChatDirection::left : gChatDirection::right;
    // These are the speaker's own ids as they come; the looks below are looked up from them and
    // may fall back to a plain one.
    it.customProperty = {self.bubbleId, self.headWearId, self.avatarFrameId};
    // 0 stands for no look. A king whose head wear yields 0 gets HEAD_ID_KING, anyone else
    // HEAD_ID_NORMAL.
    const auto orPlain = [](int64_t look, int64_t plain) { return look ? look : plain; };
    it.headWearId =
        orPlain(chatSkinRead::getHeadWearIDByCid(self.headWearId), self.isKing ? gHeadWearId::HEAD_ID_KING : gHeadWearId::HEAD_ID_NORMAL);
    it.avatarFrameId = orPlain(chatSkinRead::getHeadIDByCid(self.avatarFrameId), gAvatarFrameId::AVATAR_FRAME_ID_NORMAL);
    // The live room ignores the bubble he has chosen. `oriBubbleId` keeps the look before any
    // theme is applied, and chatThemeMgr starts from it at each change.
    it.oriBubbleId =
        isLiveRoom ? gBubbleId::BUBBLE_ID_NORMAL : orPlain(chatSkinRead::getBubbleIDByCid(self.bubbleId), gBubbleId::BUBBLE_ID_NORMAL);
    it.bubbleId = it.oriBubbleId;

    it.content = words.text;
    // For an expression `text` is the id of the picture. wordsOf relies on `emoticonId` being
    // filled only here.
    if (words.kind == chat_content_expression) {
        it.dataType = gChatDataType::dataType_emotion;
        it.emoticonId = words.text;
        it.packetId = words.packetId.empty() ? gDefaultPackageId : words.packetId;
    } else if (words.kind == chat_content_audio) {
        it.dataType = gChatDataType::dataType_audio;
        it.audioLen = words.audioLen;
        it.audioId = words.audioId;
        it.content = std::to_string(words.audioLen) + "''";
        // A clip must be uploaded first, and the send timeout passes over a row in this state.
        it.netStatus = gChatNetStatus::uploading;
    } else if (words.kind == chat_content_dj_text || words.kind == chat_content_dj_gift) {
        it.dataType = gChatDataType::dataType_dj;
        it.itemID = words.itemID, it.shopItemID = words.shopItemID, it.count = words.count;
        // Only a gift gets a new content. Typed words stay as they are, since takeFromLiveRoom may
        // have to give them back.
        if (words.kind == chat_content_dj_gift) it.content = giftText(words);
    }
    // Server time, because showLostWords compares it with the dates of rows that came from the
    // server.
    it.date = serverTime();
    it.time = it.bottomText = dateText("%m-%d %H:%M", it.date);
    // The parser reads content and data type, so this follows the branches above. `htmlText` stays
    // the original, from which chatTranslateMgr restores `text` after a translation.
    it.htmlText = it.text = chatDataParser::wrapHtmlRichText(it, it.content);
    it.nodeType = chatDataParser::getNodeType(it);
    // Comes last, as it judges the finished row.
    it.bubbleId = it.showBubbleId = chatFunctions::getShowBubbleId(record, false);
    return record;
}

// --- Limits

bool chatSendMgr::checkIntervalTime(int kind) {
    using namespace gChatSendIntervalType;
    const auto last = lastSent_.find(kind);
    // Each kind has its own clock. With an interval of 3, a message at 100 passes, one at 102 is
    // refused and one at 103 passes: a refusal doesn't prolong the wait.
    if (last != lastSent_.end() && serverTime() - last->second < gChatSendInterval(kind)) {
        VeskDShowMsgTip(i18n(kind == kingdomEmotion || kind == allianceEmotion ? "common_text_509" : "common_text_508"),
                        "#icon_mail_lock.png");
        return false;
    }
    // Passing the check already counts as sending, so ask once for each message and only when it
    // will really go out.
    lastSent_[kind] = serverTime();
    return true;
}

bool chatSendMgr::checkReportMsg(const std::string& chatId) {
    const bool isKnown = reported_.contains(chatId);
    // A message can be reported once, and two reports need a pause between them. A `lastReport_`
    // of 0 means that there is no pause to keep. If both reasons apply, the tip names the
    // repetition.
    if (isKnown || (lastReport_ && serverTime() - lastReport_ < gChatSendInterval(gChatSendIntervalType::reportMsg))) {
        VeskDShowMsgTip(i18n(isKnown ? "common_text_1454" : "common_text_1455"));
        return false;
    }
    // The report is booked before the server has answered; forgetReport takes it back.
    reported_.insert(chatId);
    lastReport_ = serverTime();
    return true;
}

void chatSendMgr::forgetReport(const std::string& chatId) {
    reported_.erase(chatId);
    // Ends the pause as well, so that he can try again at once.
    lastReport_ = 0;
}

// --- Once more

void chatSendMgr::handleNodeStatusClick(const ChatRecordRef& record) {
    using namespace gChatNetStatus;
    // The state is remembered because the box stays open for a while. If the row has changed by
    // the time he answers, for instance because it arrived after all, the answer is dropped.
    const int status = record->netStatus;
    if (status == warn_translating) return gChatMgrs().getMgr<chatTranslateMgr>().reqTranslate({record}, false);
    if (status != warn_sending && status != warn_uploading && status != warn_downloading) return;
    VeskDShowMsgBox(i18n(status == warn_downloading ? "common_text_2090" : "common_text_896"), i18n("common_text_054"), {},
                    [this, record, status](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES || record->netStatus != status) return;
                        auto& audio = gChatMgrs().getMgr<chatAudioMgr>();
                        if (status == warn_uploading) return audio.uploadAudio(record);
                        if (status == warn_downloading) return audio.download(record);
                        // Set before the request, since the timer that deliver starts acts only on
                        // rows in this state.
                        record->netStatus = sending;
                        if (record->itemNode) record->itemNode->updateNetStatus();
                        deliver(record, true);
                    });
}

// --- History

static void showChatLoading() { VeskDShowLoading(nullptr, {.mark = gShowLoadingMark::chat}); }

void chatSendMgr::requestHistory(const HistoryRequest& wish) {
    auto& data = gChatMgrs().getMgr<chatDataMgr>();
    const ChatPlace& place = wish;
    // Used by the four channels below and by TEAMMSG; the other cases work out from the store
    // where to go on.
    const int64_t startId = wish.startId.value_or(data.getStartId(place));
    switch (wish.chatChannel) {
        case KINGDOM:
        case ALLIANCE:
        case TEAM:
        case CAMP:
            return chatDataModuleAPI::load({.chatChannel = wish.chatChannel,
                                            .chatSet = wish.chatSet,
                                            .startId = startId,
                                            .pageSize = wish.pageSize,
                                            .direction = wish.direction});
        case ALLIANCEMSG: {
            const auto& param = data.getSetParam(place);
            // Without a next index there is no further page, and the end is announced without
            // asking the server.
            if (!param.nextIndex) return VeskDSendMessage(MESSAGE_CHAT_HISTORY_END{{place}});
            showChatLoading();
            return VeskDGetCtrl<allianceMsg>().reqAllianceMsgList(param.allianceId, *param.nextIndex);
        }
        case TEAMMSG:
            showChatLoading();
            return VeskDGetCtrl<chatCtrl>().reqTeamMsgList(startId, wish.pageSize, wish.chatChannel, wish.teamId);
        case MAIL: {
            // The cover knows how many messages the conversation has. If it says 40 and the store
            // holds 40, nothing is missing, and success is reported without a request.
            const int known = gChatMgrs().getMgr<chatCoverMgr>().getNumInfoByKey(wish.key).num;
            if (data.getExtraRealNum(place) >= known) return VeskDSendMessage(MESSAGE_CHAT_SERVER_LOAD_SUCCESS{{place}});
            showChatLoading();
            return VeskDGetCtrl<mailCtrl>().reqMoreMail(gMailSetType::CHAT, data.getMailStartMid(place), wish.key);
        }
        case CHATROOM:
            showChatLoading();
            return VeskDGetCtrl<chatroomCtrl>().getChatRoomMsgs(wish.target, data.getChatRoomStartId(place), wish.pageSize);
        case ESCORTKINGDOM:
            showChatLoading();
            // The position counts from 1: with 20 rows in the store the next page starts at 21.
            return VeskDGetCtrl<escortIntelCtrl>().getKingdomMsgs(int(data.getData(place).size()) + 1, wish.pageSize);
        case ESCORTALLIANCE:
            showChatLoading();
            return VeskDGetCtrl<escortIntelCtrl>().getAllianceMsgs(int(data.getData(place).size()) + 1, wish.pageSize);
    }
}
