#include "ui/chat/parser/chatTexts.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/chatTypeDef.h"
#include "state/chat/chatDesRead.h"
#include "state/descriptions/textParser.h"

using engine::Value;

engine::Markup chatDataParser::parseChatContent(const Value& dataItem) {
    using namespace gChatTypeDef;
    const Value& content = dataItem["content"];
    const int64_t type = dataItem.value("contentType", int64_t{0});
    switch (type) {
        case chat_content_fightReport:
            return parseChatFightReport(content, dataItem.value("from", Uid{0}));
        case chat_content_equip_create:
            return i18n("common_text_1284");
        case chat_content_equip_share:
            return "i share a equip!";
        case chat_content_pyramid_share:
            return parsePyramidShare(dataItem);
        case chat_content_audio: {
            const auto seconds = numberOf(content["audioLen"]);
            return seconds ? std::to_string(*seconds) + "''" : ServerWords::unknown();
        }
        case chat_content_eliminateGame_share:
            return parseEliminateGameShare(dataItem);
        case chat_content_devil_valley_team:
            return parseDevilValleyShare(dataItem);
        case chat_king_of_glory:
            return parseKingOfGlory(dataItem);
    }
    if (chat_content_party_share == type) return parsePartyShare(dataItem);
    if (chat_content_devil_valley_battle == type) {
        const auto number = numberOf(content["message"]);
        const auto& messages = chatDesRead::getQuickMessages();
        const bool isKnown = number && 0 < *number && *number <= std::ssize(messages);
        return isKnown ? i18n(messages[size_t(*number) - 1].message) : ServerWords::unknown();
    }
    return parseChatContentText(content);
}

std::string chatDataParser::parseChatContentText(const Value& content) {
    if (content.isNothing()) return {};
    if (content.text()) return *content.text();
    const ServerWords words(content);
    const auto notice = content["kingdomMsgType"].whole(), system = content["chatSysMsgType"].whole();
    switch (content.value("textType", 0)) {
        case gChatTextType::text_auto: {
            const auto wording = notice   ? chatDesRead::getChatNoticeCfg(*notice)
                                 : system ? chatDesRead::getChatSysCfg(*system)
                                          : std::nullopt;
            return wording ? i18n(wording->des, textParser::parseValues(content["values"])) : ServerWords::unknown();
        }
        case gChatTextType::text_plain:
            return content.value("text", "");
        case gChatTextType::text_id:
            return kingdomNotice(words, notice.value_or(0));
        case gChatTextType::text_custom:
            return notice ? customNotice(words, *notice) : system ? systemMessage(words, *system) : redPacketWords(words);
        default:
            return ServerWords::unknown();
    }
}
