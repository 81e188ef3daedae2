#pragma once
#include "base/records/ids.h"
#include "engine/text/text.h"
#include "ui/chat/parser/serverWords.h"

// What a message says, in the player's language. The kinds come from the server; each names its own values.
namespace chatDataParser {
/// The words of a message of the kingdom, alliance, team or camp, by its content type.
engine::Markup parseChatContent(const engine::Value& dataItem);
/// The words of its content alone: a line, a notice, a system message, a red packet.
std::string parseChatContentText(const engine::Value& content);

// --- Its branches

std::string kingdomNotice(const ServerWords& words, int64_t kingdomMsgType);  // noticeTexts.cpp
std::string customNotice(const ServerWords& words, int64_t kingdomMsgType);
std::string monsterFeast(const ServerWords& words);
std::string systemMessage(const ServerWords& words, int64_t chatSysMsgType);  // systemTexts.cpp
std::string redPacketWords(const ServerWords& words);

// --- Shares, by what they hold (shareTexts.cpp). Without a content they say nothing.

/// `report`: the shared mail; `from`: who shares it.
std::string parseChatFightReport(const engine::Value& report, Uid from);
std::string parsePyramidShare(const engine::Value& dataItem);
std::string parseEliminateGameShare(const engine::Value& dataItem);
std::string parseRedPacket(const engine::Value& dataItem);
engine::Markup parseDevilValleyShare(const engine::Value& dataItem);
std::string parseKingOfGlory(const engine::Value& dataItem);
std::string parsePartyShare(const engine::Value& dataItem);
std::string parseChristmasTreeShare(const engine::Value& dataItem);
/// The line of a place on the map that somebody shares: {mapType, subMapType, mapId, x, y, markType, name}.
std::string playerchatRoomSharePosData(const engine::Value& position);
}  // namespace chatDataParser
