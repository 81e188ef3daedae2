#include "state/chat/chatMessages.h"

using engine::Value;

void ChatMessages::read(const Value& record) {
    lastId = record.value("lastId", lastId);
    for (const auto& [channel, list] : record["lists"].fields()) lists[std::atoi(channel.c_str())] = list.items();
}
Value ChatMessages::write() const {
    Value all;
    for (const auto& [channel, list] : lists) all.set(std::to_string(channel), Value::list(list));
    return {{"lastId", lastId}, {"lists", all}};
}

void ChatReading::read(const Value& record) {
    channel = record.value("channel", channel);
    mutedUntil = record.value("mutedUntil", mutedUntil);
    for (const auto& [each, id] : record["upTo"].fields()) upTo[std::atoi(each.c_str())] = id.whole().value_or(0);
}
Value ChatReading::write() const {
    Value all;
    for (const auto& [each, id] : upTo) all.set(std::to_string(each), id);
    return {{"channel", channel}, {"mutedUntil", mutedUntil}, {"upTo", all}};
}
