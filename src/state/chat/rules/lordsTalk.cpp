// Simulated lords talk with each other where the player reads it.
#include "state/chat/rules/lordsTalk.h"

#include <ranges>

#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "engine/text/language.h"
#include "state/alliance/rules/board.h"
#include "state/alliance/rules/recruiting.h"
#include "state/battle/fights.h"
#include "state/chat/liveRoom/liveRoom.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/shares.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/speaking.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/simulated.h"

using namespace gChatChannel;

/// All who hear what is said there.
static std::vector<Uid> circleOf(const Realm& realm, int chatChannel, int64_t group) {
    if (chatChannel == KINGDOM) return lordsOf(realm, group);
    if (chatChannel == CHATROOM) return realm.read<ChatRoom>(group).members;
    if (chatChannel != DJ) return membersOf(realm, group);
    const std::set<Uid>& listeners = realm.kingdom<LiveRoom>().listeners;
    return {listeners.begin(), listeners.end()};
}

LocalDate ownDate(const Realm& realm, Uid lord, int64_t time) {
    constexpr int64_t toKorea = 6 * span::hour, toAmerica = -8 * span::hour;
    constexpr int emigrants = 10;  // of so many who speak English one lives there
    const std::string_view tongue = tongueOf(realm, lord);
    const bool isAmerican = tongue == "en" && lord % emigrants == 0;
    return VeskDTimeToDate(time + (tongue == "ko" ? toKorea : isAmerican ? toAmerica : 0));
}

/// Each for seven hours.
bool isAsleep(Uid lord, int hour) {
    constexpr int asleep = 7, earliest = 22;
    const int bedtime = earliest + int(lord % 5);
    return (hour + 48 - bedtime) % 24 < asleep;
}
static bool isAsleepAt(const Realm& realm, Uid lord, int64_t time) { return isAsleep(lord, ownDate(realm, lord, time).hour); }

int64_t whenAwake(const Realm& realm, Uid lord, int64_t time) {
    while (isAsleepAt(realm, lord, time)) time += span::hour - time % span::hour;
    return time;
}

/// Who plays every day soon leaves the small castles behind. Beginners talk for two days, and then others do.
static bool hasAVoice(const Realm& realm, Uid lord, int64_t time) {
    constexpr int smallest = 3, small = 12, days = 2, cycle = 24;
    const auto simulated = SimulatedLord::find(realm, lord);
    if (!simulated || simulated->awayFor() > span::day) return false;
    const bool isHisTurn = (time / span::day + lord) % cycle < days;
    return simulated->castle() > (isHisTurn ? smallest : small);
}

/// By a number from 0 to below 1: the smaller, the more he talks.
static double reserveOf(const Realm& realm, Uid lord) { return Dice(realm.seed(), "reserve", lord).fraction(); }

std::vector<Uid> whoTalkAt(const Realm& realm, std::vector<Uid> lords, int64_t time) {
    std::erase_if(lords, [&](Uid lord) { return !hasAVoice(realm, lord, time) || isAsleepAt(realm, lord, time); });
    return lords;
}

std::vector<Uid> speakersIn(const Realm& realm, int64_t talk) {
    constexpr double regulars = 0.02;
    const int chatChannel = int(talk / groupsOfChannel);
    std::vector<Uid> lords = circleOf(realm, chatChannel, talk % groupsOfChannel);
    if (chatChannel == CHATROOM) {  // they are few, and look in for each other
        std::erase_if(lords, [&](Uid lord) {
            return !isSimulated(lord) || awayFor(realm, lord) > span::day || isAsleepAt(realm, lord, realm.now());
        });
        return lords;
    }
    lords = whoTalkAt(realm, std::move(lords), realm.now());
    const auto away = std::ranges::partition(lords, [&](Uid lord) { return isOnline(realm, lord) || reserveOf(realm, lord) < regulars; });
    if (away.begin() != lords.begin()) lords.erase(away.begin(), lords.end());
    return lords;
}

std::vector<Uid> whoSaidLittle(const Realm& realm, int64_t talk, std::vector<Uid> lords, int64_t time) {
    constexpr int64_t enough = 8;
    std::map<Uid, int64_t> said;
    for (const ChatLine& line : newestIn(realm, talk)) {
        if (time - line.date > span::day) break;
        said[line.speaker.uid] += !line.text().empty();
    }
    std::erase_if(lords, [&](Uid lord) { return said[lord] >= enough; });
    return lords;
}

Uid whoSpeaksUp(Realm& realm, const std::vector<Uid>& lords) {
    constexpr size_t shyOnes = 15;  // of so many one more lets the others speak
    Uid speaker = realm.dice().pick(lords);
    for (size_t others = 1 + lords.size() / shyOnes; others > 0; --others)
        if (const Uid other = realm.dice().pick(lords); reserveOf(realm, other) < reserveOf(realm, speaker)) speaker = other;
    return speaker;
}

Uid someSpeaker(Realm& realm, const std::vector<Uid>& lords) {
    constexpr double inHisLanguage = 0.5;
    return whoSpeaksUp(realm, realm.dice().chance(inHisLanguage) ? whoSpeak(realm, lords, languageOfPlayer()) : lords);
}

bool haveTimeAt(Realm& realm, int64_t time) {
    const int hour = VeskDTimeToDate(time).hour;
    return realm.dice().chance(hour < 6 ? 0.25 : hour < 17 ? 0.5 : 1);
}

ErrCode sayWords(Realm& realm, int64_t talk, Uid lord, const ChatWords& words) {
    const int chatChannel = int(talk / groupsOfChannel);
    const int64_t group = talk % groupsOfChannel;
    if (chatChannel == CHATROOM) return speakInRoom(realm, lord, group, words);
    if (chatChannel == ALLIANCEMSG) return writeOnBoard(realm, lord, group, words);
    if (chatChannel == DJ) return sayInLiveRoom(realm, lord, {.kind = gChatTypeDef::chat_content_dj_text, .text = words.text});
    const bool isHere = chatChannel == KINGDOM || allianceIdOf(realm, lord) == group;
    return isHere ? speak(realm, lord, chatChannel, words) : gErrDef::ERR_NO_PERMISSION;
}

namespace {
void goOn(Realm& realm, int64_t line);
const Event talkGoesOn("talkGoesOn", goOn);  // by the line that somebody may answer

void goOnAfter(Realm& realm, int64_t talk, const Remark& remark) {
    const int64_t line = std::as_const(realm).read<Talk>(talk).lines.back();
    if (const auto pause = pauseAfter(realm, remark)) talkGoesOn.at(realm, realm.now() + *pause, line);
}
}  // namespace

void converse(Realm& realm, int64_t talk, const std::optional<Remark>& remark) {
    if (remark && !sayWords(realm, talk, remark->lord, {.text = remark->text})) goOnAfter(realm, talk, *remark);
}

namespace {
/// Who has something else to say waits a moment.
bool isTalkedIn(const Realm& realm, int64_t talk) {
    const std::vector<int64_t>& lines = realm.read<Talk>(talk).lines;
    return !lines.empty() && realm.now() - realm.read<ChatLine>(lines.back()).date < span::minute;
}

/// Friends answer when they wake up. A conversation may end with an emoticon, among friends also with a clip.
void goOn(Realm& realm, int64_t line) {
    constexpr int emoticons = 15, clips = 8;  // of a hundred
    const ChatLine* said = std::as_const(realm).find<ChatLine>(line);
    if (!said) return;  // its room or alliance has gone
    const int64_t talk = said->talk;
    const int chatChannel = int(talk / groupsOfChannel);
    std::vector<Uid> lords = whoSaidLittle(realm, talk, speakersIn(realm, talk), realm.now());
    if (const auto answer = nextAnswer(realm, talk, lords, 0, line)) return converse(realm, talk, answer);
    if (chatChannel == CHATROOM && isUnanswered(*said) && realm.now() - said->date < span::day)
        return talkGoesOn.at(realm, realm.now() + span::hour, line);
    std::erase(lords, said->speaker.uid);
    if (lords.empty() || std::as_const(realm).read<Talk>(talk).lines.back() != line) return;
    const int64_t chance = realm.roll(1, 100);
    if (chance <= emoticons) sayWords(realm, talk, realm.dice().pick(lords), emoticonOf(realm));
    else if (chance <= emoticons + clips && chatChannel != KINGDOM) sayWords(realm, talk, realm.dice().pick(lords), clipOf(realm));
}

/// Sometimes somebody shares something instead.
void beginSomething(Realm& realm, int chatChannel) {
    constexpr int sharesInHundred = 8;
    const int64_t talk = talkOfPlayer(realm, chatChannel);
    if ((chatChannel != KINGDOM && isTalkedIn(realm, talk)) || !haveTimeAt(realm, realm.now())) return;
    const std::vector<Uid> lords = whoSaidLittle(realm, talk, speakersIn(realm, talk), realm.now());
    if (lords.empty()) return;
    const Uid lord = someSpeaker(realm, lords);
    if (realm.roll(1, 100) <= sharesInHundred) return shareSomething(realm, lord, chatChannel);
    converse(realm, talk, beginTalk(realm, {.where = chatChannel == ALLIANCE ? "alliance" : "kingdom", .lord = lord}));
}

/// There two or three talks often run across each other.
void talkInKingdom(Realm& realm, int64_t);
const Event othersTalkToo("othersTalkToo", talkInKingdom);
void talkInKingdom(Realm& realm, int64_t) {
    constexpr double crowded = 0.55;
    beginSomething(realm, KINGDOM);
    if (realm.dice().chance(crowded)) othersTalkToo.at(realm, realm.now() + realm.roll(20, 4 * span::minute));
}
const Habit talkToKingdom("talkToKingdom", {.who = Circle::Kingdom, .every = 50min}, [](Realm& realm, Uid) { talkInKingdom(realm, 0); });
const Habit talkToAllies("talkToAllies", {.who = Circle::Allies, .every = 40min},
                         [](Realm& realm, Uid) { beginSomething(realm, ALLIANCE); });

std::vector<Uid> speakersInKingdom(const Realm& realm) { return speakersIn(realm, talkIn(KINGDOM, homeKingdom)); }
/// With a horn, which he can afford now and then.
const Habit blowHorn("blowHorn", {.who = speakersInKingdom, .every = 5h}, [](Realm& realm, Uid lord) {
    const int64_t talk = talkIn(KINGDOM, homeKingdom);
    if (isTalkedIn(realm, talk)) return;
    const auto call = beginTalk(realm, {.where = "horn", .lord = lord});
    if (call && !proclaim(realm, lord, call->text, true)) goOnAfter(realm, talk, *call);
});

// --- What happens to an ally

/// His allies talk of it soon, in his language: always to the player, seldom of each other. In scripts and tests their habit rests.
class TalkOfTheDay {
public:
    TalkOfTheDay(std::string_view where, std::string_view toPlayer)
        : where_(where), toPlayer_(toPlayer), begins_("talkOf " + where_, [this](Realm& realm, int64_t lord) { begin(realm, lord); }) {}
    void follows(Realm& realm, Uid lord, int64_t soon = 20, int64_t later = 150) const {
        constexpr double seldom = 0.07;
        if (!areAllies(realm, lord, realm.uid()) || !talkToAllies.isAwake(realm)) return;
        if (!isSimulated(lord) || realm.dice().chance(seldom)) begins_.at(realm, realm.now() + realm.roll(soon, later), lord);
    }

private:
    void begin(Realm& realm, Uid lord) const {
        const int64_t aid = allianceIdOf(realm, lord), talk = talkIn(ALLIANCE, aid);
        if (isTalkedIn(realm, talk)) return begins_.at(realm, realm.now() + span::minute, lord);
        std::vector<Uid> allies = whoSaidLittle(realm, talk, speakersIn(realm, talk), realm.now());
        const std::string name = cardOf(realm, lord).nickName;
        std::erase(allies, lord);
        for (const ChatLine& line : newestIn(realm, talk))  // who has spoken of him today leaves it to others
            if (realm.now() - line.date < span::day && line.words().find(name) != std::string::npos) std::erase(allies, line.speaker.uid);
        if (allies.empty()) return;
        allies = whoSpeak(realm, allies, isSimulated(lord) ? languageOf(realm, lord) : languageOfPlayer());
        converse(realm, talk,
                 beginTalk(realm, {.where = isSimulated(lord) ? where_ : toPlayer_, .lord = realm.dice().pick(allies), .name = name}));
    }

    std::string where_, toPlayer_;
    Event begins_;
};
const TalkOfTheDay welcome("welcome", "welcome"), lateWelcome("lateWelcome", "lateWelcome"), cityFell("cityFell", "yourCityFell"),
    cityHeld("cityHeld", "yourCityHeld"), castleGrew("castleGrew", "yourCastleGrew");

/// Somebody else looks in later. Who comes back is no stranger.
const MembershipListener welcomeHim([](Realm& realm, const MembershipListener::Change& change) {
    const bool isNew = !std::ranges::count(realm.read<AllianceSeeker>(change.lord).left, change.aid);
    if (!change.joined || !isNew) return;
    welcome.follows(realm, change.lord);
    lateWelcome.follows(realm, change.lord, 10 * span::minute, 2 * span::hour);
});
const FightListener talkOfRaid([](Realm& realm, const Fought& fought) {
    if (isRaid(realm, fought)) (fought.result.attackersWon ? cityFell : cityHeld).follows(realm, fought.occasion.subject);
});
const DeedListener praiseCastle(gDeed::BUILD, [](Realm& realm, const DoneDeed& done) {
    constexpr int worthAWord = 5;
    if (done.about == BUILDID::CASTLE && castleLevelOf(realm, done.lord) % worthAWord == 0) castleGrew.follows(realm, done.lord);
});

// --- Rooms

std::vector<Uid> roomMates(const Realm& realm) {
    std::vector<Uid> all;
    for (const int64_t crid : roomsOf(realm, realm.uid()))
        if (const ChatRoom& room = realm.read<ChatRoom>(crid); room.has(realm.uid()))
            std::ranges::copy_if(room.members, std::back_inserter(all), isSimulated);
    return all;
}

/// Mostly somebody says something. Once in a few days he brings a friend along or goes, and once in a month he finds a better name, if the
/// room isn't the player's.
const Habit stirInRooms("stirInRooms", {.who = roomMates, .every = 4h}, [](Realm& realm, Uid lord) {
    constexpr size_t fewest = 4, most = 12;
    constexpr int64_t month = 30 * span::day;
    for (const int64_t crid : roomsOf(realm, realm.uid())) {
        const ChatRoom& room = realm.read<ChatRoom>(crid);
        if (!room.has(lord)) continue;
        const int64_t chance = realm.roll(1, 40), talk = talkIn(CHATROOM, crid);
        if (isAsleepAt(realm, lord, realm.now())) return;
        if (chance == 1 && room.members.size() < most)
            addToRoom(realm, lord, crid,
                      {realm.dice().pick(whoSpeak(realm, speakersIn(realm, talkIn(KINGDOM, homeKingdom)), languageOf(realm, lord)))});
        else if (chance == 2 && room.members.size() > fewest) leaveRoom(realm, lord, crid);
        else if (chance < 6 && isSimulated(room.owner) && realm.now() - room.namedSince > month)
            renameRoom(realm, lord, crid, pickTalk(realm, "roomName").in(engine::language()));
        else converse(realm, talk, beginTalk(realm, {.where = "room", .lord = lord}));
        return;
    }
});
}  // namespace
