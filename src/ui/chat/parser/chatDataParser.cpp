#include "ui/chat/parser/chatDataParser.h"

#include "base/calendar.h"
#include "base/constants/chatroomDef.h"
#include "base/text/format.h"
#include "base/text/textRules.h"
#include "engine/text/language.h"
#include "state/chat/chatSkinRead.h"
#include "state/chat/translateCtrl.h"
#include "state/descriptions/featureNames.h"
#include "state/descriptions/textParser.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/parser/recordSteps.h"
#include "ui/chat/parser/serverWords.h"

using engine::Markup;
using engine::Value;

ChatRecordRef chatDataParser::wrapChatData(int chatTypeUI, const Value& data, int64_t target) {
    switch (chatTypeUI) {
        case gChatTypeUI::kingdom:
        case gChatTypeUI::alliance:
        case gChatTypeUI::team:
        case gChatTypeUI::camp:
            return wrapServerData(data);
        case gChatTypeUI::mail:
            return wrapMailData(data);
        case gChatTypeUI::allianceMsg:
            return wrapAllianceMsgData(data, target);
        case gChatTypeUI::teamMsg:
            return wrapTeamMsg(data, target);
        case gChatTypeUI::djMsg:
            return wrapDJMsg(data);
        case gChatTypeUI::chatRoom:
            return wrapChatRoomData(data);
        case gChatTypeUI::escortKingdom:
        case gChatTypeUI::escortAlliance:
            return wrapEscortMsg(data);
        default:
            assert(!"wrapFunc should not be nil");
            return {};
    }
}

ChatRecordRef chatDataParser::wrapDateData(const ChatRecord& neighbour) {
    const auto row = std::make_shared<ChatRecord>();
    row->chatType = neighbour.chatType;
    row->chatId = neighbour.chatId;  // the next page of history begins there
    row->dataType = gChatDataType::dataType_date;
    row->nodeType = gChatNodeType::date;
    row->align = 0;
    row->content = VeskDConvertTimeToYear(neighbour.date ? neighbour.date : int64_t(VeskDGetSocketTime()));
    return row;
}

int chatDataParser::getNodeType(const ChatRecord& record) {
    const int own = gChatDataType2NodeType(record.dataType);
    return own ? own : record.isSysMsg ? gChatNodeType::group_sys_text : gChatNodeType::group_text;
}

std::string chatDataParser::getTranlsateInfo(const ChatTranslation& translation) {
    return translation.sl.empty() ? "" : i18n("common_text_1635", {{"language", langAbbrRead::getAbbrName(translation.sl)}});
}

// --- Steps

ChatRecordRef chatDataParser::newRecord(int chatTypeUI) {
    const auto record = std::make_shared<ChatRecord>();
    record->chatType = chatTypeUI;
    record->chatChannel = gChatTypeUI2ChatChannel(chatTypeUI);
    return record;
}

void chatDataParser::setTime(ChatRecord& record, int64_t date) {
    record.date = date;
    record.time = record.bottomText = dateText("%m-%d %H:%M", date ? date : int64_t(VeskDGetSocketTime()));
}

void chatDataParser::setSide(ChatRecord& record, bool isOwn) {
    record.align = isOwn != engine::readsRightToLeft();
    record.direction = record.align ? gChatDirection::right : gChatDirection::left;
}

void chatDataParser::setSender(ChatRecord& record, Uid playerId) {
    record.playerId = playerId;
    if (!chatFunctions::getSelfId()) return;
    record.isSelf = chatFunctions::getIsPlayerSelf(playerId);
    setSide(record, record.isSelf);
}

void chatDataParser::setTitles(ChatRecord& record, const Value& titles) {
    record.isKing = titles.value("isKing", false);
    record.isLegendKing = titles.value("isLegendKing", false);
    record.isLegendForSepKing = titles.value("isLegendForSepKing", false);
    record.isHegemon = titles.value("isHegemon", false);
}

void chatDataParser::setDresses(ChatRecord& record, const Value& dresses) {
    const int64_t bubble = dresses.value("bubbleId", int64_t{0}), headWear = dresses.value("headWearId", int64_t{0}),
                  frame = dresses.value("avatarFrameId", int64_t{0});
    record.customProperty = {bubble, headWear, frame};
    const auto lookOf = [](int64_t look, int64_t plain) { return look ? look : plain; };
    record.oriBubbleId = lookOf(chatSkinRead::getBubbleIDByCid(bubble), gBubbleId::BUBBLE_ID_NORMAL);
    record.headWearId = lookOf(chatSkinRead::getHeadWearIDByCid(headWear), gHeadWearId::HEAD_ID_NORMAL);
    record.avatarFrameId = lookOf(chatSkinRead::getHeadIDByCid(frame), gAvatarFrameId::AVATAR_FRAME_ID_NORMAL);
    if (record.isKing && record.headWearId == gHeadWearId::HEAD_ID_NORMAL) record.headWearId = gHeadWearId::HEAD_ID_KING;
}

void chatDataParser::setVoiceClip(ChatRecord& record, const Value& clip, int64_t status) {
    record.dataType = gChatDataType::dataType_audio;
    record.audioLen = int(numberIn(clip, "audioLen"));
    record.audioId = textParser::parseValue(clip["audioId"]);
    if (!record.isSelf && status == gMsgStatus::UNREAD) record.readStatus = gChatReadStatus::unread;
}

void chatDataParser::setEmoticon(ChatRecord& record, const std::string& emoticonId, const std::string& packetId) {
    record.dataType = gChatDataType::dataType_emotion;
    record.emoticonId = emoticonId;
    record.packetId = packetId.empty() ? std::string(gDefaultPackageId) : packetId;
}

static std::optional<ChatTranslation> translationOf(const Value& came) {
    if (came["tText"].fields().empty()) return {};
    ChatTranslation translation{.sl = came.value("sl", "")};
    for (const auto& [language, text] : came["tText"].fields()) translation.tText[language].text = text.value("text", "");
    return translation;
}

ChatRecordRef chatDataParser::finish(ChatRecordRef record, Markup words, const Value& translation) {
    record->content = words.plain();
    record->nodeType = getNodeType(*record);
    record->bubbleId = record->oriBubbleId;
    record->bubbleId = record->showBubbleId = chatFunctions::getShowBubbleId(record, false);
    if (record->name.empty()) record->name = chatFunctions::nameInChat(*record);
    record->text = record->htmlText = wrapHtmlRichText(*record, std::move(words));

    record->translation = translationOf(translation);
    if (!record->translation || record->isSelf || record->translation->sl.empty()) return record;
    const auto held = VeskDGetCtrl<translateCtrl>().needTranslate(*record->translation);
    if (held.needsTranslation || !held.text) return record;
    record->translation->translateInfo = getTranlsateInfo(*record->translation);
    record->isShowTranslate = true;
    record->text = wrapHtmlRichText(*record, *held.text);
    record->tHtmlText = record->text;
    return record;
}
