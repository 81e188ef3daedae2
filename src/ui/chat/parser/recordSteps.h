#pragma once
#include "base/constants/chatLineDef.h"
#include "base/records/chatRecord.h"

// What all rows have in common while they are made.
namespace chatDataParser {
/// A new row of that kind (gChatTypeUI), in its channel.
ChatRecordRef newRecord(int chatTypeUI);
void setTime(ChatRecord& record, int64_t date);
/// Own messages stand where lines end, others where they begin. Before anybody knows who the player is, nothing is settled.
void setSide(ChatRecord& record, bool isOwn);
/// By his id; also says whether it is the player's own.
void setSender(ChatRecord& record, Uid playerId);
void setTitles(ChatRecord& record, const engine::Value& titles);
/// His dresses, as the ids by which they are drawn.
void setDresses(ChatRecord& record, const engine::Value& dresses);
void setVoiceClip(ChatRecord& record, const engine::Value& clip, int64_t status);
void setEmoticon(ChatRecord& record, const std::string& emoticonId, const std::string& packetId);

/// The last step: what it says, how it is drawn, and a translation that came with it, if the player can read that one.
ChatRecordRef finish(ChatRecordRef record, engine::Markup words, const engine::Value& translation = {});

// Each channel's rows. Null for what makes none.
ChatRecordRef wrapServerData(const engine::Value& message);
ChatRecordRef wrapMailData(const engine::Value& mail);
ChatRecordRef wrapAllianceMsgData(const engine::Value& post, int64_t target);
ChatRecordRef wrapTeamMsg(const engine::Value& message, int64_t target);
ChatRecordRef wrapDJMsg(const engine::Value& line);
ChatRecordRef wrapChatRoomData(const engine::Value& message);
ChatRecordRef wrapEscortMsg(const engine::Value& message);
}  // namespace chatDataParser
