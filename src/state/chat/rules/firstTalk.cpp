// What a new player finds: two days of talk in his kingdom, and a neighbour's greeting. Others write to him once he has joined an alliance,
// which, too, has talked before.
#include "state/chat/rules/firstTalk.h"

#include "app/constdef/chatClientDef.h"
#include "engine/text/language.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/periods.h"

using namespace gChatChannel;

void foundTalk(Realm& realm, const FirstTalk& talk) {
    const int64_t between = talk.days * span::day / talk.lines;
    for (int i = 0; i < talk.lines; ++i) {
        const auto& [where, lords] = talk.voices[size_t(i) % talk.voices.size()];
        const std::vector<const SmallTalk*> words = smallTalk(where);
        if (lords.empty() || words.empty()) continue;
        const Uid lord = realm.dice().pick(lords);
        const int64_t date = realm.now() - (talk.lines - i) * between + realm.roll(0, between - 1);
        keepLine(realm, {.talk = talk.talk,
                         .chatType = talk.chatType,
                         .contentType = gChatTypeDef::chat_content_text,
                         .content = contentOf({.text = words[size_t(i) / talk.voices.size() % words.size()]->in(languageOf(realm, lord))}),
                         .date = date,
                         .speaker = speakerOf(realm, lord)});
    }
}

namespace {
constexpr size_t writers = 3, roomMates = 4;

/// Those to whom he is worth a letter; none where too few live.
std::vector<Uid> neighbours(const Realm& realm) {
    std::vector<Uid> lords = lordsNear(realm, realm.uid(), 60);
    std::erase_if(lords, std::not_fn(isSimulated));
    return lords.size() < writers + roomMates ? std::vector<Uid>() : lords;
}

/// In his own language.
void writeLetter(Realm& realm, Uid lord, const SmallTalk& letter) {
    writeTo(realm, lord, realm.uid(), {.text = letter.in(engine::language())});
}

void greet(Realm& realm) {
    if (const auto lords = neighbours(realm); !lords.empty()) writeLetter(realm, lords.front(), *smallTalk("letter").front());
}

void meetNeighbours(Realm& realm) {
    const std::vector<Uid> lords = neighbours(realm);
    if (lords.empty()) return;
    const std::vector<const SmallTalk*> letters = smallTalk("letter");
    for (size_t i = 1; i < letters.size(); ++i) writeLetter(realm, lords[(i + 1) / 2 % writers], *letters[i]);
    int64_t crid = 0;
    std::vector<Uid> members(lords.begin() + writers, lords.begin() + writers + roomMates);
    const Uid owner = members.front();
    members.push_back(realm.uid());
    createRoom(realm, owner, members, smallTalk("roomName").front()->in(languageOf(realm, owner)), &crid);
    for (size_t i = 1; i < roomMates; ++i)
        speakInRoom(realm, members[i], crid, {.text = smallTalk("room")[i - 1]->in(languageOf(realm, members[i]))});
}

/// The newest rows are there before the player asks for them.
const AtLogin chatAtLogin("chatAtLogin", [](Realm& realm) {
    const int64_t kingdom = talkIn(KINGDOM, homeKingdom);
    if (!realm.has<Talk>(kingdom))
        foundTalk(realm, {kingdom, gChatTypeDef::chat_kingDom_message, {{"kingdom", Circle::Kingdom(realm)}}, 100});
    if (const auto& lines = realm.read<Talk>(kingdom).lines; !lines.empty())
        realm.player<ChatReading>().upTo.try_emplace(KINGDOM, lines.back());  // nothing is new to a newcomer
    if (partnersOf(realm, realm.uid()).empty()) greet(realm);
    chatDataModuleAPI::answerPage(realm, {.chatChannel = KINGDOM}, true);
    chatDataModuleAPI::answerPage(realm, {.chatChannel = ALLIANCE});
    answerCovers(realm);
});

const MembershipListener showAllianceTalk([](Realm& realm, const MembershipListener::Change& change) {
    constexpr int lines = 40;
    if (change.lord != realm.uid() || !change.joined) return;
    const int64_t talk = talkIn(ALLIANCE, change.aid);
    if (!realm.has<Talk>(talk)) foundTalk(realm, {talk, gChatTypeDef::chat_alliance_message, {{"alliance", Circle::Allies(realm)}}, lines});
    chatDataModuleAPI::answerPage(realm, {.chatChannel = ALLIANCE});
    if (roomsOf(realm, change.lord).empty()) meetNeighbours(realm);
});
}  // namespace
