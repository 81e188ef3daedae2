#include "state/chat/chatMessages.h"

#include "state/player/lord.h"

using engine::Value;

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
