// What a new player finds: two days of talk in his kingdom, and soon a neighbour's greeting. Others write to him once he has joined an
// alliance, which, too, has talked before.
#include "state/chat/rules/firstTalk.h"

#include "base/constants/chatClientDef.h"
#include "engine/text/language.h"
#include "state/alliance/enemies/enemies.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/rules/conversations.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/developer/cheats.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/periods.h"

using namespace gChatChannel;

/// How long nobody begins: they come together in the evening, or there is nobody for hours.
static int64_t pauseBetween(Realm& realm, const FirstTalk& talk) {
    constexpr int64_t linesOfEach = 3;  // about
    constexpr double crowded = 0.4;
    const int64_t between = linesOfEach * talk.days * span::day / talk.lines;
    return realm.dice().chance(crowded) ? realm.roll(20, 4 * span::minute) : realm.roll(between / 4, 3 * between / 2);
}

void foundTalk(Realm& realm, const FirstTalk& talk) {
    const auto whoTalk = [&](const std::vector<Uid>& lords, int64_t date) {
        return whoSaidLittle(realm, talk.talk, whoTalkAt(realm, lords, date), date);
    };
    const auto begin = [&](int64_t date) -> std::optional<Remark> {
        const auto& [where, voices] = realm.dice().pick(talk.voices);
        const std::vector<Uid> lords = whoTalk(voices, date);
        if (lords.empty() || !haveTimeAt(realm, date)) return {};
        return beginTalk(realm, {.where = where, .lord = someSpeaker(realm, lords), .time = date});
    };
    constexpr int64_t nothing = 0;
    std::multimap<int64_t, int64_t> next{{realm.now() - talk.days * span::day, nothing}};  // when somebody answers which line, or begins
    for (; next.begin()->first < realm.now(); next.erase(next.begin())) {
        const auto [date, line] = *next.begin();
        if (line == nothing) next.emplace(date + pauseBetween(realm, talk), nothing);
        const auto remark =
            line == nothing ? begin(date) : nextAnswer(realm, talk.talk, whoTalk(talk.voices.front().lords, date), date, line);
        if (!remark) continue;
        const int64_t id = keepLine(realm, {.talk = talk.talk,
                                            .chatType = talk.chatType,
                                            .contentType = gChatTypeDef::chat_content_text,
                                            .content = contentOf({.text = remark->text}),
                                            .date = date,
                                            .speaker = speakerOf(realm, remark->lord)});
        if (const auto pause = pauseAfter(realm, *remark)) next.emplace(date + *pause, id);
    }
}

namespace {
constexpr size_t writers = 3, inRoom = 4;

/// Lords who speak his language, to whom he is worth a letter, and who haven't attacked him; none where too few live. First those who
/// know more than he does, and last his allies.
std::vector<Uid> neighbours(const Realm& realm) {
    std::vector<Uid> lords = lordsNear(realm, realm.uid(), 60);
    std::erase_if(lords, [&](Uid lord) {
        return !isSimulated(lord) || awayFor(realm, lord) > span::day || languageOf(realm, lord) != languageOfPlayer() ||
               realm.player<OwnEnemies>().enemies.contains(lord);
    });
    if (lords.size() < writers + inRoom) return {};
    constexpr int experienced = 8;
    const int castle = std::max(experienced, castleLevelOf(realm, realm.uid()));
    std::ranges::stable_partition(lords, [&](Uid lord) { return castleLevelOf(realm, lord) >= castle; });
    std::ranges::stable_partition(lords, [&](Uid lord) { return !areAllies(realm, lord, realm.uid()); });
    return lords;
}

/// In the player's language.
void writeLetter(Realm& realm, Uid lord, const SmallTalk& letter) {
    writeTo(realm, lord, realm.uid(), {.text = withValues(letter.in(engine::language()), formsBetween(realm, lord, realm.uid()))});
}
/// The first neighbour greets him with a letter, each other one writes two. The last one's don't take him for a newcomer.
void writeLetters(Realm& realm, Uid lord, size_t neighbour) {
    std::vector<const SmallTalk*> letters = smallTalk("letter");
    std::erase_if(letters, [](const SmallTalk* row) { return !row->by.empty(); });
    for (size_t i = neighbour ? 2 * neighbour - 1 : 0; i <= 2 * neighbour; ++i) writeLetter(realm, lord, *letters.at(i));
}

/// Allies don't write as strangers do, nobody advises a greater lord, and who knows him has introduced himself. The second neighbour is
/// glad that he has found an alliance.
const Event neighbourWrites("neighbourWrites", [](Realm& realm, int64_t neighbour) {
    const std::vector<Uid> lords = neighbours(realm);
    if (lords.empty()) return;
    const Uid lord = lords[size_t(neighbour)];
    const bool isGreater = castleLevelOf(realm, lord) >= castleLevelOf(realm, realm.uid());
    const bool knowsHim = areAllies(realm, lord, realm.uid()) || std::ranges::count(partnersOf(realm, realm.uid()), lord);
    const bool isOutdated = neighbour == 1 && !allianceIdOf(realm, realm.uid());
    if (isGreater && !knowsHim && !isOutdated) writeLetters(realm, lord, size_t(neighbour));
});

/// Four of them share a room, and begin to talk there: those with more than a beginner's castle, if enough of them live near.
void openNeighboursRoom(Realm& realm, int64_t) {
    constexpr int small = 12;
    std::vector<Uid> lords = neighbours(realm);
    if (lords.empty() || !roomsOf(realm, realm.uid()).empty()) return;
    std::stable_partition(lords.begin() + writers, lords.end(), [&](Uid lord) { return castleLevelOf(realm, lord) > small; });
    std::vector<Uid> members(lords.begin() + writers, lords.begin() + writers + inRoom);
    const Uid owner = members.front();
    members.push_back(realm.uid());
    int64_t crid = 0;
    createRoom(realm, owner, members, smallTalk("roomName").front()->in(engine::language()), &crid);
    converse(realm, talkIn(CHATROOM, crid), beginTalk(realm, {.where = "room", .lord = owner}));
}
const Event neighboursOpenRoom("neighboursOpenRoom", openNeighboursRoom);

const Cheat knownToNeighbours("neighbours", "", "two who live near have written to him, and four share a room with him", [](Realm& realm) {
    if (const auto lords = neighbours(realm); !lords.empty()) {
        writeLetter(realm, lords[0], *smallTalk("neighbourLetter").front());
        writeLetters(realm, lords[1], 2);
        openNeighboursRoom(realm, 0);
    }
    return Cheat::done;
});

/// What was said before he came isn't new to him.
void beginReading(Realm& realm, int chatChannel) {
    const std::vector<int64_t>& lines = realm.read<Talk>(talkOfPlayer(realm, chatChannel)).lines;
    if (!lines.empty()) realm.player<ChatReading>().upTo[chatChannel] = lines.back();
}

/// The newest rows are there before the player asks for them.
const AtLogin chatAtLogin("chatAtLogin", [](Realm& realm) {
    const int64_t kingdom = talkIn(KINGDOM, homeKingdom);
    if (!realm.has<Talk>(kingdom))
        foundTalk(realm, {kingdom, gChatTypeDef::chat_kingDom_message, {{"kingdom", Circle::Kingdom(realm)}}, 180});
    if (!realm.read<ChatReading>(realm.uid()).upTo.contains(KINGDOM)) beginReading(realm, KINGDOM);
    if (partnersOf(realm, realm.uid()).empty()) neighbourWrites.at(realm, realm.now() + realm.roll(3, 9) * span::minute);
    chatDataModuleAPI::answerPage(realm, {.chatChannel = KINGDOM}, true);
    chatDataModuleAPI::answerPage(realm, {.chatChannel = ALLIANCE});
    answerCovers(realm);
});

const MembershipListener showAllianceTalk([](Realm& realm, const MembershipListener::Change& change) {
    constexpr int lines = 80;
    if (change.lord != realm.uid() || !change.joined) return;
    const int64_t talk = talkIn(ALLIANCE, change.aid);
    if (!realm.has<Talk>(talk)) foundTalk(realm, {talk, gChatTypeDef::chat_alliance_message, {{"alliance", Circle::Allies(realm)}}, lines});
    beginReading(realm, ALLIANCE);
    chatDataModuleAPI::answerPage(realm, {.chatChannel = ALLIANCE});
    if (!roomsOf(realm, change.lord).empty()) return;
    neighboursOpenRoom.at(realm, realm.now() + realm.roll(7, 12) * span::minute);  // it takes them a while to hear of him
    neighbourWrites.at(realm, realm.now() + realm.roll(2 * span::hour, 5 * span::hour), 1);
    neighbourWrites.at(realm, realm.now() + 2 * span::day, 2);
});
}  // namespace
