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
    constexpr int64_t linesOfEach = 3;  // about
    const int64_t between = linesOfEach * talk.days * span::day / talk.lines;
    const auto whoTalk = [&](const std::vector<Uid>& lords, int64_t date) {
        return whoSaidLittle(realm, talk.talk, whoTalkAt(realm, lords, date), date);
    };
    std::optional<Remark> remark;
    for (int64_t date = realm.now() - talk.days * span::day; date < realm.now();) {
        if (remark) remark = nextAnswer(realm, talk.talk, whoTalk(talk.voices.front().lords, date), date);
        if (!remark) {
            date += realm.roll(between / 4, between);
            const auto& [where, voices] = realm.dice().pick(talk.voices);
            const std::vector<Uid> lords = whoTalk(voices, date);
            if (lords.empty() || date >= realm.now() || !haveTimeAt(realm, date)) continue;
            remark = beginTalk(realm, {.where = where, .lord = someSpeaker(realm, lords), .time = date, .rest = 0});
            if (!remark) continue;
        }
        keepLine(realm, {.talk = talk.talk,
                         .chatType = talk.chatType,
                         .contentType = gChatTypeDef::chat_content_text,
                         .content = contentOf({.text = remark->text}),
                         .date = date,
                         .speaker = speakerOf(realm, remark->lord)});
        const auto pause = pauseAfter(realm, *remark);
        if (pause) date += *pause;
        else remark.reset();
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

/// So many of his letters, from that one on; in his own language.
void writeLetters(Realm& realm, Uid lord, size_t first, size_t count) {
    std::vector<const SmallTalk*> letters = smallTalk("letter");
    std::erase_if(letters, [](const SmallTalk* row) { return !row->by.empty(); });
    for (size_t i = first; i < first + count; ++i) writeTo(realm, lord, realm.uid(), {.text = letters.at(i)->in(engine::language())});
}

void greet(Realm& realm) {
    if (const auto lords = neighbours(realm); !lords.empty()) writeLetters(realm, lords.front(), 0, 1);
}
const Event thirdNeighbourWrites("thirdNeighbourWrites", [](Realm& realm, int64_t lord) { writeLetters(realm, lord, 3, 2); });

/// Four of them share a room, and have begun to talk there.
void openRoom(Realm& realm, std::vector<Uid> members) {
    int64_t crid = 0;
    const Uid owner = members.front();
    members.push_back(realm.uid());
    createRoom(realm, owner, members, smallTalk("roomName").front()->in(engine::language()), &crid);
    members.pop_back();
    const int64_t talk = talkIn(CHATROOM, crid);
    for (auto remark = beginTalk(realm, {.where = "room", .lord = owner}); remark; remark = nextAnswer(realm, talk, members))
        speakInRoom(realm, remark->lord, crid, {.text = remark->text});
}

/// In the room are those with more than a beginner's castle, if enough of them live near.
void meetNeighbours(Realm& realm) {
    constexpr int small = 12;
    std::vector<Uid> lords = neighbours(realm);
    if (lords.empty()) return;
    std::stable_partition(lords.begin() + writers, lords.end(), [&](Uid lord) { return castleLevelOf(realm, lord) > small; });
    writeLetters(realm, lords[1], 1, 2);
    thirdNeighbourWrites.at(realm, realm.now() + 2 * span::day, lords[2]);
    openRoom(realm, {lords.begin() + writers, lords.begin() + writers + roomMates});
}

/// The newest rows are there before the player asks for them.
const AtLogin chatAtLogin("chatAtLogin", [](Realm& realm) {
    const int64_t kingdom = talkIn(KINGDOM, homeKingdom);
    if (!realm.has<Talk>(kingdom))
        foundTalk(realm, {kingdom, gChatTypeDef::chat_kingDom_message, {{"kingdom", Circle::Kingdom(realm)}}, 180});
    if (const auto& lines = realm.read<Talk>(kingdom).lines; !lines.empty())
        realm.player<ChatReading>().upTo.try_emplace(KINGDOM, lines.back());  // nothing is new to a newcomer
    if (partnersOf(realm, realm.uid()).empty()) greet(realm);
    chatDataModuleAPI::answerPage(realm, {.chatChannel = KINGDOM}, true);
    chatDataModuleAPI::answerPage(realm, {.chatChannel = ALLIANCE});
    answerCovers(realm);
});

const MembershipListener showAllianceTalk([](Realm& realm, const MembershipListener::Change& change) {
    constexpr int lines = 80;
    if (change.lord != realm.uid() || !change.joined) return;
    const int64_t talk = talkIn(ALLIANCE, change.aid);
    if (!realm.has<Talk>(talk)) foundTalk(realm, {talk, gChatTypeDef::chat_alliance_message, {{"alliance", Circle::Allies(realm)}}, lines});
    chatDataModuleAPI::answerPage(realm, {.chatChannel = ALLIANCE});
    if (roomsOf(realm, change.lord).empty()) meetNeighbours(realm);
});
}  // namespace
