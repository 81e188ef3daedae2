// What a new player finds: two days of talk in his kingdom, and soon a neighbour's greeting. Others write to him once he has joined an
// alliance, which, too, has talked before.
#include "state/chat/rules/firstTalk.h"

#include "app/constdef/chatClientDef.h"
#include "engine/text/language.h"
#include "state/alliance/enemies/enemies.h"
#include "state/alliance/rules/recruiting.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/rules/conversations.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cheats.h"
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

bool hasAttackedPlayer(const Realm& realm, Uid lord) { return realm.player<OwnEnemies>().enemies.contains(lord); }

/// Lords who speak his language, to whom he is worth a letter, and who haven't attacked him; none where too few live. First those who
/// know more than he does, and last his allies.
std::vector<Uid> neighbours(const Realm& realm) {
    std::vector<Uid> lords = lordsNear(realm, realm.uid(), 60);
    std::erase_if(lords, [&](Uid lord) {
        return !isSimulated(lord) || awayFor(realm, lord) > span::day || languageOf(realm, lord) != engine::language() ||
               hasAttackedPlayer(realm, lord);
    });
    if (lords.size() < writers + inRoom) return {};
    constexpr int experienced = 8;
    const int castle = std::max(experienced, castleLevelOf(realm, realm.uid()));
    std::ranges::stable_partition(lords, [&](Uid lord) { return castleLevelOf(realm, lord) >= castle; });
    std::ranges::stable_partition(lords, [&](Uid lord) { return !areAllies(realm, lord, realm.uid()); });
    return lords;
}

/// So many of his letters, from that one on; in his own language.
void writeLetters(Realm& realm, Uid lord, size_t first, size_t count) {
    std::vector<const SmallTalk*> letters = smallTalk("letter");
    std::erase_if(letters, [](const SmallTalk* row) { return !row->by.empty(); });
    const KnownWords::Values forms = formsBetween(realm, lord, realm.uid());
    for (size_t i = first; i < first + count; ++i)
        writeTo(realm, lord, realm.uid(), {.text = withValues(letters.at(i)->in(engine::language()), forms)});
}

/// Allies and enemies don't write as strangers do, nobody advises a greater lord, and who knows him has introduced himself.
void introduce(Realm& realm, Uid lord, size_t first, size_t count) {
    const bool isGreater = castleLevelOf(realm, lord) >= castleLevelOf(realm, realm.uid());
    const bool knowsHim = areAllies(realm, lord, realm.uid()) || std::ranges::count(partnersOf(realm, realm.uid()), lord);
    if (isGreater && !knowsHim && !hasAttackedPlayer(realm, lord)) writeLetters(realm, lord, first, count);
}

const Event neighbourGreets("neighbourGreets", [](Realm& realm, int64_t) {
    if (!partnersOf(realm, realm.uid()).empty()) return;
    if (const auto lords = neighbours(realm); !lords.empty()) introduce(realm, lords.front(), 0, 1);
});
const Event secondNeighbourWrites("secondNeighbourWrites", [](Realm& realm, int64_t lord) { introduce(realm, lord, 1, 2); });
const Event thirdNeighbourWrites("thirdNeighbourWrites", [](Realm& realm, int64_t lord) { introduce(realm, lord, 3, 2); });

/// Four of them share a room, and begin to talk there.
void openRoom(Realm& realm, std::vector<Uid> members) {
    int64_t crid = 0;
    const Uid owner = members.front();
    members.push_back(realm.uid());
    createRoom(realm, owner, members, smallTalk("roomName").front()->in(engine::language()), &crid);
    converse(realm, talkIn(CHATROOM, crid), beginTalk(realm, {.where = "room", .lord = owner}));
}

/// In the room are those with more than a beginner's castle, if enough of them live near.
void openNeighboursRoom(Realm& realm, int64_t) {
    constexpr int small = 12;
    std::vector<Uid> lords = neighbours(realm);
    if (lords.empty() || !roomsOf(realm, realm.uid()).empty()) return;
    std::stable_partition(lords.begin() + writers, lords.end(), [&](Uid lord) { return castleLevelOf(realm, lord) > small; });
    openRoom(realm, {lords.begin() + writers, lords.begin() + writers + inRoom});
}
const Event neighboursOpenRoom("neighboursOpenRoom", openNeighboursRoom);

/// It takes them a while to hear of him.
void meetNeighbours(Realm& realm) {
    const std::vector<Uid> lords = neighbours(realm);
    if (lords.empty()) return;
    secondNeighbourWrites.at(realm, realm.now() + realm.roll(2 * span::hour, 5 * span::hour), lords[1]);
    neighboursOpenRoom.at(realm, realm.now() + realm.roll(7, 12) * span::minute);
    thirdNeighbourWrites.at(realm, realm.now() + 2 * span::day, lords[2]);
}

const Cheat knownToNeighbours("neighbours", "", "two who live near have written to him, and four share a room with him", [](Realm& realm) {
    if (const auto lords = neighbours(realm); !lords.empty()) {
        writeLetters(realm, lords[0], 0, 1);
        writeLetters(realm, lords[1], 1, 2);
        openNeighboursRoom(realm, 0);
    }
    return Cheat::done;
});

/// The newest rows are there before the player asks for them.
const AtLogin chatAtLogin("chatAtLogin", [](Realm& realm) {
    const int64_t kingdom = talkIn(KINGDOM, homeKingdom);
    if (!realm.has<Talk>(kingdom))
        foundTalk(realm, {kingdom, gChatTypeDef::chat_kingDom_message, {{"kingdom", Circle::Kingdom(realm)}}, 180});
    if (const auto& lines = realm.read<Talk>(kingdom).lines; !lines.empty())
        realm.player<ChatReading>().upTo.try_emplace(KINGDOM, lines.back());  // nothing is new to a newcomer
    if (partnersOf(realm, realm.uid()).empty()) neighbourGreets.at(realm, realm.now() + realm.roll(3, 9) * span::minute);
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

/// Who looks in later greets a newcomer, too: the player a few times in his first hours. Where nobody talks, nobody does.
void greetNewcomer(Realm& realm, int64_t newcomer);
const Event newcomerIsSeen("newcomerIsSeen", greetNewcomer);
void greetNewcomer(Realm& realm, int64_t newcomer) {
    constexpr double onceMore = 0.6;
    if (!areAllies(realm, newcomer, realm.uid()) || !Habit::all().at("talkToAllies")->isAwake(realm)) return;
    const bool isPlayer = newcomer == realm.uid();
    const int64_t talk = talkOfPlayer(realm, ALLIANCE);
    const std::string_view language = isPlayer ? engine::language() : languageOf(realm, newcomer);
    std::vector<Uid> allies = whoSaidLittle(realm, talk, speakersIn(realm, talk), realm.now());
    const std::string name = cardOf(realm, newcomer).nickName;
    const auto hasGreeted = [&](Uid lord) {
        return std::ranges::any_of(newestIn(realm, talk), [&](const ChatLine& line) {
            return line.speaker.uid == lord && line.words().find(name) != std::string::npos;
        });
    };
    std::erase_if(allies, [&](Uid lord) { return lord == newcomer || languageOf(realm, lord) != language || hasGreeted(lord); });
    if (!allies.empty()) {
        const Uid ally = realm.dice().pick(allies);
        const auto greeting = beginTalk(realm, {.where = "lateWelcome", .lord = ally, .name = name, .rest = span::day});
        if (greeting) sayWords(realm, talk, ally, {.text = greeting->text});
    }
    if (isPlayer && realm.dice().chance(onceMore))
        newcomerIsSeen.at(realm, realm.now() + realm.roll(15 * span::minute, 2 * span::hour), newcomer);
}
const MembershipListener greetLater([](Realm& realm, const MembershipListener::Change& change) {
    constexpr double others = 0.4;
    const bool isNew = !std::ranges::count(realm.read<AllianceSeeker>(change.lord).left, change.aid);
    if (!change.joined || !isNew || !areAllies(realm, change.lord, realm.uid())) return;
    Dice dice(realm.seed(), "greetLater", change.lord, realm.now());  // his own: it is thrown in scripts, too
    if (change.lord == realm.uid() || dice.chance(others))
        newcomerIsSeen.at(realm, realm.now() + dice.roll(10 * span::minute, span::hour), change.lord);
});
}  // namespace
