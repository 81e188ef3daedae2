// The neighbours take turns in the kingdom's chat, line after line of res/tables/neighbourTalk.csv.
#include "app/constdef/chatTypeDef.h"
#include "app/records/chat.h"
#include "engine/store/table.h"
#include "state/chat/chatMessages.h"
#include "state/kingdom/habits.h"

namespace {
constexpr std::chrono::seconds betweenLines = 45s;

struct Line {
    Uid uid = 0;
    std::string text;
    void read(const engine::Cells& cells) { cells("uid", uid), cells("text", text); }
};
const engine::Table<Line> lines("neighbourTalk");

const Line& nextLine(const Realm& realm) { return lines.rows()[size_t(realm.kingdom<ChatMessages>().lastTurn) % lines.rows().size()]; }
std::vector<Uid> nextSpeaker(const Realm& realm) { return {nextLine(realm).uid}; }

void sayNextLine(Realm& realm, Uid speaker, int64_t time) {
    engine::Value& message = addMessage(realm, gChatChannel::KINGDOM, speaker, gChatTypeDef::chat_kingDom_message,
                                        gChatTypeDef::chat_content_text, nextLine(realm).text);
    message.set("date", time);
    MESSAGE_CHAT_SERVER_NEW_MESSAGE news;
    news.chatChannel = gChatChannel::KINGDOM;
    news.data.push_back(message);
    ++realm.kingdom<ChatMessages>().lastTurn;
    realm.post(std::move(news));
}

const Habit talking("talk", {.who = nextSpeaker, .every = betweenLines},
                    [](Realm& realm, Uid lord) { sayNextLine(realm, lord, realm.now()); });

/// The first player finds them in the middle of it.
const AtLogin talkBefore("talkBefore", [](Realm& realm) {
    constexpr int saidBefore = 8;
    if (realm.read<ChatMessages>(Realm::wholeKingdom).lastTurn) return;
    for (int ago = saidBefore; ago > 0; --ago) sayNextLine(realm, nextLine(realm).uid, realm.now() - ago * betweenLines.count());
});
}  // namespace
