#include "app/constdef/chatTypeDef.h"
#include "app/records/chat.h"
#include "engine/store/table.h"
#include "state/chat/chatMessages.h"
#include "state/realm/realm.h"

namespace {
struct Line {
    Uid uid = 0;
    std::string text;
    void read(const engine::Cells& cells) { cells("uid", uid), cells("text", text); }
};
const engine::Table<Line> lines("neighbourTalk");

/// The neighbours take turns in the kingdom's chat. Of a long absence only the last turns are made up for.
const RealmRule talk([](Realm& realm, int64_t now) {
    constexpr int64_t secondsOfTurn = 45, mostMissed = 8;
    ChatMessages& chat = realm.kingdom<ChatMessages>();
    const int64_t turn = now / secondsOfTurn;
    if (turn == chat.lastTurn || lines.rows().empty()) return;
    MESSAGE_CHAT_SERVER_NEW_MESSAGE news;
    news.chatChannel = gChatChannel::KINGDOM;
    for (int64_t each = std::max(chat.lastTurn, turn - mostMissed) + 1; each <= turn; ++each) {
        const Line& line = lines.rows()[size_t(each) % lines.rows().size()];
        engine::Value& message = addMessage(realm, gChatChannel::KINGDOM, line.uid, gChatTypeDef::chat_kingDom_message,
                                            gChatTypeDef::chat_content_text, line.text);
        message.set("date", each * secondsOfTurn);
        news.data.push_back(message);
    }
    chat.lastTurn = turn;
    realm.post(std::move(news));
});
}  // namespace
