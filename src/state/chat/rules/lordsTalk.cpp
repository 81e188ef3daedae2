// Simulated lords talk with each other where the player reads it.
#include "state/chat/rules/lordsTalk.h"

#include <ranges>

#include "app/constdef/buildDef.h"
#include "app/core/calendar.h"
#include "engine/text/language.h"
#include "state/alliance/rules/recruiting.h"
#include "state/battle/fights.h"
#include "state/chat/rules/conversations.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/shares.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/speaking.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

using namespace gChatChannel;

std::vector<Uid> speakersIn(const Realm& realm, int64_t talk) {
    const int chatChannel = int(talk / groupsOfChannel);
    const int64_t group = talk % groupsOfChannel;
    std::vector<Uid> lords = chatChannel == KINGDOM    ? lordsOf(realm, group)
                             : chatChannel == ALLIANCE ? membersOf(realm, group)
                                                       : realm.read<ChatRoom>(group).members;
    std::erase_if(lords, [&](Uid lord) { return !isSimulated(lord) || awayFor(realm, lord) > span::day; });
    if (chatChannel == CHATROOM) return lords;  // they are few, and look in for each other
    const auto away = std::ranges::partition(lords, [&](Uid lord) { return isOnline(realm, lord); });
    if (away.begin() != lords.begin()) lords.erase(away.begin(), lords.end());
    return lords;
}

Uid someSpeaker(Realm& realm, const std::vector<Uid>& lords) {
    constexpr double inHisLanguage = 0.5;
    return realm.dice().pick(realm.dice().chance(inHisLanguage) ? whoSpeak(realm, lords, engine::language()) : lords);
}

void sayWords(Realm& realm, int64_t talk, Uid lord, const ChatWords& words) {
    const int chatChannel = int(talk / groupsOfChannel);
    const int64_t group = talk % groupsOfChannel;
    if (chatChannel == CHATROOM) speakInRoom(realm, lord, group, words);
    else if (chatChannel == KINGDOM || allianceIdOf(realm, lord) == group) speak(realm, lord, chatChannel, words);
}

namespace {
void goOn(Realm& realm, int64_t talk);
const Event talkGoesOn("talkGoesOn", goOn);

void goOnSoon(Realm& realm, int64_t talk) {
    constexpr int64_t quick = 8, slow = 55;  // s, until somebody answers
    talkGoesOn.at(realm, realm.now() + realm.roll(quick, slow), talk);
}
void say(Realm& realm, int64_t talk, const std::optional<Remark>& remark) {
    if (!remark) return;
    sayWords(realm, talk, remark->lord, {.text = remark->text});
    goOnSoon(realm, talk);
}

/// A conversation may end with an emoticon, among friends also with a clip.
void goOn(Realm& realm, int64_t talk) {
    constexpr int emoticons = 15, clips = 8;  // of a hundred
    const int chatChannel = int(talk / groupsOfChannel);
    const std::vector<int64_t>& lines = realm.read<Talk>(talk).lines;
    if (lines.empty()) return;  // its room or alliance has gone
    std::vector<Uid> lords = speakersIn(realm, talk);
    if (const auto answer = nextAnswer(realm, talk, lords)) return say(realm, talk, answer);
    std::erase(lords, realm.read<ChatLine>(lines.back()).speaker.uid);
    if (lords.empty()) return;
    const int64_t chance = realm.roll(1, 100);
    if (chance <= emoticons) sayWords(realm, talk, realm.dice().pick(lords), emoticonOf(realm));
    else if (chance <= emoticons + clips && chatChannel != KINGDOM) sayWords(realm, talk, realm.dice().pick(lords), clipOf(realm));
}

/// Most of the night.
bool areAsleep(Realm& realm) {
    constexpr double awake = 0.33;
    return VeskDTimeToDate(realm.now()).hour < 6 && !realm.dice().chance(awake);
}

/// Sometimes somebody shares something instead.
void beginSomething(Realm& realm, int chatChannel) {
    constexpr int sharesInHundred = 8;
    const int64_t talk = talkOfPlayer(realm, chatChannel);
    if (talkGoesOn.when(realm, talk) || areAsleep(realm)) return;
    const std::vector<Uid> lords = speakersIn(realm, talk);
    if (lords.empty()) return;
    const Uid lord = someSpeaker(realm, lords);
    if (realm.roll(1, 100) <= sharesInHundred) return shareSomething(realm, lord, chatChannel);
    say(realm, talk, beginTalk(realm, talk, {.where = chatChannel == ALLIANCE ? "alliance" : "kingdom", .lord = lord}));
}

const Habit talkToKingdom("talkToKingdom", {.who = Circle::Kingdom, .every = 24min},
                          [](Realm& realm, Uid) { beginSomething(realm, KINGDOM); });
const Habit talkToAllies("talkToAllies", {.who = Circle::Allies, .every = 40min},
                         [](Realm& realm, Uid) { beginSomething(realm, ALLIANCE); });

/// With a horn, which he can afford now and then.
const Habit blowHorn("blowHorn", {.who = Circle::Kingdom, .every = 5h}, [](Realm& realm, Uid lord) {
    const int64_t talk = talkIn(KINGDOM, homeKingdom);
    if (talkGoesOn.when(realm, talk)) return;
    const auto call = beginTalk(realm, talk, {.where = "horn", .lord = lord});
    if (call && !proclaim(realm, lord, call->text, true)) goOnSoon(realm, talk);
});

// --- What happens to an ally

/// His allies talk of it soon: always of the player's affairs, seldom of each other's. In scripts and tests their habit rests.
class TalkOfTheDay {
public:
    explicit TalkOfTheDay(std::string_view where)
        : where_(where), begins_("talkOf " + where_, [this](Realm& realm, int64_t lord) { begin(realm, lord); }) {}
    void follows(Realm& realm, Uid lord) const {
        constexpr int64_t soon = 20, later = 150;
        constexpr double seldom = 0.1;
        if (!areAllies(realm, lord, realm.uid()) || !talkToAllies.isAwake(realm)) return;
        if (!isSimulated(lord) || realm.dice().chance(seldom)) begins_.at(realm, realm.now() + realm.roll(soon, later), lord);
    }

private:
    void begin(Realm& realm, Uid lord) const {
        const int64_t aid = allianceIdOf(realm, lord), talk = talkIn(ALLIANCE, aid);
        std::vector<Uid> allies = speakersIn(realm, talk);
        std::erase(allies, lord);
        if (!allies.empty())
            say(realm, talk,
                beginTalk(realm, talk, {.where = where_, .lord = someSpeaker(realm, allies), .name = cardOf(realm, lord).nickName}));
    }

    std::string where_;
    Event begins_;
};
const TalkOfTheDay welcome("welcome"), cityFell("cityFell"), cityHeld("cityHeld"), castleGrew("castleGrew");

/// Who comes back is no stranger.
const MembershipListener welcomeHim([](Realm& realm, const MembershipListener::Change& change) {
    const bool isNew = !std::ranges::count(realm.read<AllianceSeeker>(change.lord).left, change.aid);
    if (change.joined && isNew) welcome.follows(realm, change.lord);
});
const FightListener talkOfRaid([](Realm& realm, const Fought& fought) {
    if (fought.occasion.kind == "city") (fought.result.attackersWon ? cityFell : cityHeld).follows(realm, fought.occasion.subject);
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
const Habit stirInRooms("stirInRooms", {.who = roomMates, .every = 3h}, [](Realm& realm, Uid lord) {
    constexpr size_t fewest = 3, most = 12;
    constexpr int64_t month = 30 * span::day;
    for (const int64_t crid : roomsOf(realm, realm.uid())) {
        const ChatRoom& room = realm.read<ChatRoom>(crid);
        if (!room.has(lord)) continue;
        const int64_t chance = realm.roll(1, 40), talk = talkIn(CHATROOM, crid);
        if (areAsleep(realm)) return;
        if (chance == 1 && room.members.size() < most)
            addToRoom(realm, lord, crid,
                      {realm.dice().pick(whoSpeak(realm, speakersIn(realm, talkIn(KINGDOM, homeKingdom)), languageOf(realm, lord)))});
        else if (chance == 2 && room.members.size() > fewest) leaveRoom(realm, lord, crid);
        else if (chance < 6 && isSimulated(room.owner) && realm.now() - room.namedSince > month)
            renameRoom(realm, lord, crid, pickTalk(realm, "roomName").in(engine::language()));
        else say(realm, talk, beginTalk(realm, talk, {.where = "room", .lord = lord}));
        return;
    }
});
}  // namespace
