#include "state/chat/chatMessages.h"

#include "state/player/lord.h"

using engine::Value;

void ChatMessages::read(const Value& record) {
    lastId = record.value("lastId", lastId);
    lastTurn = record.value("lastTurn", lastTurn);
    for (const auto& [channel, list] : record["lists"].fields()) lists[std::atoi(channel.c_str())] = list.items();
}
Value ChatMessages::write() const {
    Value all;
    for (const auto& [channel, list] : lists) all.set(std::to_string(channel), Value::list(list));
    return {{"lastId", lastId}, {"lastTurn", lastTurn}, {"lists", all}};
}

Value& addMessage(Realm& realm, int channel, Uid speaker, int chatType, int kind, const Value& content) {
    constexpr size_t kept = 200;
    ChatMessages& chat = realm.kingdom<ChatMessages>();
    const PlayerCard sender = cardOf(realm, speaker);
    std::vector<Value>& list = chat.lists[channel];
    if (list.size() >= kept) list.erase(list.begin());
    list.push_back({{"msgID", ++chat.lastId},
                    {"chatType", chatType},
                    {"contentType", kind},
                    {"content", content},
                    {"from", sender.uid},
                    {"nickName", sender.nickName},
                    {"imageId", sender.iconID},
                    {"avatar", sender.avatar},
                    {"allianceName", sender.allianceAbbr},
                    {"kid", sender.kid},
                    {"castleLv", sender.cityLevel},
                    {"date", realm.now()}});
    return list.back();
}

void ChatReading::read(const Value& record) {
    channel = record.value("channel", channel);
    mutedUntil = record.value("mutedUntil", mutedUntil);
    upTo = readNumbers(record["upTo"]);
}
Value ChatReading::write() const { return {{"channel", channel}, {"mutedUntil", mutedUntil}, {"upTo", writeNumbers(upTo)}}; }
