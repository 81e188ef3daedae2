// What a new player finds: two days of talk in his kingdom, and a neighbour's greeting. Others write to him once he has joined an alliance,
// which, too, has talked before.
#include "state/chat/rules/firstTalk.h"

#include "app/constdef/chatClientDef.h"
#include "engine/text/language.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/rules/conversations.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/periods.h"

using namespace gChatChannel;

void foundTalk(Realm& realm, const FirstTalk& talk) {
    constexpr int64_t quick = 10, slow = 60;  // s, until somebody answers
    const int64_t between = talk.days * span::day / talk.lines;
    std::vector<FirstTalk::Voice> voices = talk.voices;
    for (FirstTalk::Voice& voice : voices) std::erase_if(voice.lords, [&](Uid lord) { return awayFor(realm, lord) > span::day; });
    std::erase_if(voices, [](const FirstTalk::Voice& voice) { return voice.lords.empty(); });
    if (voices.empty()) return;
    int64_t date = 0;
    for (int i = 0;; ++i) {
        std::optional<Remark> remark = i ? nextAnswer(realm, talk.talk, voices.front().lords, date) : std::nullopt;
        if (remark) {
            date += realm.roll(quick, slow);
        } else if (i >= talk.lines) {
            return;
        } else {
            date = realm.now() - (talk.lines - i) * between + realm.roll(0, between / 2);
            const auto& [where, lords] = realm.dice().pick(voices);
            remark = beginTalk(realm, talk.talk, {.where = where, .lord = someSpeaker(realm, lords), .time = date});
        }
        if (!remark) continue;
        keepLine(realm, {.talk = talk.talk,
                         .chatType = talk.chatType,
                         .contentType = gChatTypeDef::chat_content_text,
                         .content = contentOf({.text = remark->text}),
                         .date = date,
                         .speaker = speakerOf(realm, remark->lord)});
    }
}

namespace {
constexpr size_t writers = 3, roomMates = 4;

/// Lords who speak his language, and to whom he is worth a letter; none where too few live.
std::vector<Uid> neighbours(const Realm& realm) {
    std::vector<Uid> lords = lordsNear(realm, realm.uid(), 60);
    std::erase_if(lords, [&](Uid lord) {
        return !isSimulated(lord) || awayFor(realm, lord) > span::day || languageOf(realm, lord) != engine::language();
    });
    return lords.size() < writers + roomMates ? std::vector<Uid>() : lords;
}

/// In his own language.
void writeLetter(Realm& realm, Uid lord, const SmallTalk& letter) {
    writeTo(realm, lord, realm.uid(), {.text = letter.in(engine::language())});
}

void greet(Realm& realm) {
    if (const auto lords = neighbours(realm); !lords.empty()) writeLetter(realm, lords.front(), *smallTalk("letter").front());
}

/// Four of them share a room, and have begun to talk there.
void openRoom(Realm& realm, std::vector<Uid> members) {
    int64_t crid = 0;
    const Uid owner = members.front();
    members.push_back(realm.uid());
    createRoom(realm, owner, members, smallTalk("roomName").front()->in(engine::language()), &crid);
    members.pop_back();
    const int64_t talk = talkIn(CHATROOM, crid);
    for (auto remark = beginTalk(realm, talk, {.where = "room", .lord = owner}); remark; remark = nextAnswer(realm, talk, members))
        speakInRoom(realm, remark->lord, crid, {.text = remark->text});
}

void meetNeighbours(Realm& realm) {
    const std::vector<Uid> lords = neighbours(realm);
    if (lords.empty()) return;
    std::vector<const SmallTalk*> letters = smallTalk("letter");
    std::erase_if(letters, [](const SmallTalk* row) { return !row->by.empty(); });
    for (size_t i = 1; i < letters.size(); ++i) writeLetter(realm, lords[(i + 1) / 2 % writers], *letters[i]);
    openRoom(realm, {lords.begin() + writers, lords.begin() + writers + roomMates});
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
