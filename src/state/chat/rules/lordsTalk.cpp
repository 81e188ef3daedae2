#include "state/chat/rules/lordsTalk.h"

#include <ranges>

#include "app/constdef/errDef.h"
#include "app/constdef/mailDef.h"
#include "app/constdef/mapDef.h"
#include "app/constdef/wholeDefineItem.h"
#include "state/activities/timetable.h"
#include "state/chat/chatDesRead.h"
#include "state/chat/rules/packets.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/speaking.h"
#include "state/heroes/heroltCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"

using namespace gChatChannel;

// --- What they say

namespace {
/// The voice service makes up what it never heard, and takes the length from the name.
ChatWords clipOf(Realm& realm) {
    const std::string name = "lord" + std::string(size_t(realm.roll(1, 4)), '0') + std::to_string(realm.roll(100'000, 999'999));
    return {.kind = gChatTypeDef::chat_content_audio, .audioLen = 2 + int(name.size() % 4), .audioId = name};
}
ChatWords emoticonOf(Realm& realm) {
    const chatDesRead::EmoticonPackage& pack = realm.dice().pick(chatDesRead::getEmotionList());
    const auto emoticons = chatDesRead::getEmotionData(pack.packageid);
    return {.kind = gChatTypeDef::chat_content_expression,
            .text = std::to_string(realm.dice().pick(emoticons).id),
            .packetId = pack.packagename};
}
ChatWords wordsFor(Realm& realm, Uid lord, std::string_view where) { return {.text = pickTalk(realm, where).in(languageOf(realm, lord))}; }

/// Mostly words; now and then an emoticon, where it is usual a clip.
ChatWords sayingFor(Realm& realm, Uid lord, std::string_view where, bool withClips) {
    const int64_t chance = realm.roll(1, 100);
    if (chance <= 12) return emoticonOf(realm);
    return withClips && chance <= 20 ? clipOf(realm) : wordsFor(realm, lord, where);
}

/// How he fared against a neighbour, or whom he has scouted.
engine::Value reportOf(Realm& realm, Uid lord) {
    constexpr int near = 60;
    std::vector<Uid> neighbours = lordsNear(realm, lord, near);
    std::erase_if(neighbours, [&](Uid other) { return !isSimulated(other) || areAllies(realm, lord, other); });
    if (neighbours.empty()) return {};
    const PlayerCard other = cardOf(realm, realm.dice().pick(neighbours));
    engine::Value about = {{"uinfo", engine::Value{{"nickName", other.nickName}}}};
    if (other.aid) about.set("allianceInfo", {{"abbr", other.allianceAbbr}});
    if (realm.roll(0, 2) == 0)
        return {{"mailType", gMailType::SCOUT_REPORT}, {"source", gMailSource::SCOUT_CITY_SUCCESS}, {"brief", about}};
    const int64_t isLost = realm.roll(0, 3) == 0;
    return {{"mailType", gMailType::BATTLE_REPORT},
            {"source", isLost ? gMailSource::ATTACT_CITY_LOSE : gMailSource::ATTACT_CITY_VICTORY},
            {"brief", engine::Value{{"isSelfInAttack", true}, {"result", isLost}, {"playerInfo2", about}}}};
}

/// Where he lives, whom he leads, or a report.
void shareSomething(Realm& realm, Uid lord, int chatChannel) {
    ChatPost post{.chatChannel = chatChannel, .group = chatChannel == ALLIANCE ? allianceIdOf(realm, lord) : 0, .from = lord};
    const int64_t what = realm.roll(0, 2);
    if (what == 0) {
        post.content = noticeOf(gChatSysMsgType::hero_share, {{"heroID", realm.dice().pick(heroltCtrl::heroes()).id}});
    } else if (what == 1) {
        const Tile home = tileOf(realm, lord);
        post.contentType = gChatTypeDef::chat_content_postion;
        post.content = noticeOf(gChatSysMsgType::pos_share, {{"mapType", gMapObjTypeDef::mapObjTypePlayer},
                                                             {"mapId", homeKingdom},
                                                             {"x", home.x},
                                                             {"y", home.y},
                                                             {"name", cardOf(realm, lord).nickName}});
    } else {
        post.contentType = gChatTypeDef::chat_content_fightReport;
        post.content = reportOf(realm, lord);
        if (post.content.isNothing()) return;
    }
    postToChat(realm, post);
}

void sayAnything(Realm& realm, Uid lord, int chatChannel) {
    constexpr int sharesInHundred = 4;
    if (realm.roll(1, 100) <= sharesInHundred) return shareSomething(realm, lord, chatChannel);
    const bool isAlliance = chatChannel == ALLIANCE;
    speak(realm, lord, chatChannel, sayingFor(realm, lord, isAlliance ? "alliance" : "kingdom", isAlliance));
}

const Habit talkToKingdom("talkToKingdom", {.who = Circle::Kingdom, .every = 60s},
                          [](Realm& realm, Uid lord) { sayAnything(realm, lord, KINGDOM); });
const Habit talkToAllies("talkToAllies", {.who = Circle::Allies, .every = 60s},
                         [](Realm& realm, Uid lord) { sayAnything(realm, lord, ALLIANCE); });

/// With a horn, which he can afford now and then.
const Habit blowHorn("blowHorn", {.who = Circle::Kingdom, .every = 3h},
                     [](Realm& realm, Uid lord) { proclaim(realm, lord, wordsFor(realm, lord, "horn").text, true); });

// --- Answers

const LordEvent answers("chatAnswer", [](Realm& realm, Uid player, int64_t partner) {
    writeTo(realm, partner, player, sayingFor(realm, partner, "answer", true));
});
void speakUpInRoom(Realm& realm, int64_t crid) {
    std::vector<Uid> lords = realm.read<ChatRoom>(crid).members;
    std::erase_if(lords, std::not_fn(isSimulated));
    if (lords.empty()) return;
    const Uid lord = realm.dice().pick(lords);
    speakInRoom(realm, lord, crid, sayingFor(realm, lord, "room", true));
}
const LordEvent roomAnswers("chatRoomAnswer", [](Realm& realm, Uid, int64_t crid) { speakUpInRoom(realm, crid); });

// --- Rooms

std::vector<Uid> roomMates(const Realm& realm) {
    std::vector<Uid> all;
    for (const int64_t crid : roomsOf(realm, realm.uid()))
        if (const ChatRoom& room = realm.read<ChatRoom>(crid); room.has(realm.uid()))
            std::ranges::copy_if(room.members, std::back_inserter(all), isSimulated);
    return all;
}

/// Mostly somebody says something; now and then he brings a friend along, goes, or gives the room another name.
const Habit stirInRooms("stirInRooms", {.who = roomMates, .every = 15min}, [](Realm& realm, Uid lord) {
    constexpr size_t fewest = 3, most = 12;
    for (const int64_t crid : roomsOf(realm, realm.uid())) {
        const ChatRoom& room = realm.read<ChatRoom>(crid);
        if (!room.has(lord)) continue;
        const int64_t chance = realm.roll(1, 12);
        if (chance == 1 && room.members.size() < most) addToRoom(realm, lord, crid, {realm.dice().pick(Circle::Kingdom(realm))});
        else if (chance == 2 && room.members.size() > fewest) leaveRoom(realm, lord, crid);
        else if (chance == 3) renameRoom(realm, lord, crid, wordsFor(realm, lord, "roomName").text);
        else speakUpInRoom(realm, crid);
        return;
    }
});

// --- Presents

void givePacket(Realm& realm, Uid lord, int chatChannel) {
    const bool isBox = timetable::isOpen(realm, gActivityTimeActivityID::DROP_BOX_ACTIVITY, lord) && chatChannel == KINGDOM;
    const int portions = int(realm.roll(5, 15));
    const bool isRich = realm.roll(1, 10) == 1;
    sendPacket(realm, lord,
               {.chatChannel = chatChannel,
                .redEnvelopesType = isBox    ? gRedEnvelopesType::DROP_BOX_ACTIVITY
                                    : isRich ? gRedEnvelopesType::RECHARGE_GOLD_GIFT
                                             : gRedEnvelopesType::GOLD_GIFT,
                .sum = portions * (isRich ? 100 : realm.roll(5, 20)),
                .portions = portions,
                .words = isBox ? "" : pickTalk(realm, "packet").in(languageOf(realm, lord))});
}
const Habit giveToKingdom("giveToKingdom", {.who = Circle::Kingdom, .every = 60min},
                          [](Realm& realm, Uid lord) { givePacket(realm, lord, KINGDOM); });
const Habit giveToAllies("giveToAllies", {.who = Circle::Allies, .every = 60min},
                         [](Realm& realm, Uid lord) { givePacket(realm, lord, ALLIANCE); });

/// Each takes from the newest that he may open.
const Habit takePortions("takePortions", {.who = Circle::Kingdom, .every = 4min}, [](Realm& realm, Uid lord) {
    for (const int64_t talk : {talkIn(KINGDOM, homeKingdom), talkIn(ALLIANCE, allianceIdOf(realm, lord))})
        for (const int64_t line : realm.read<Talk>(talk).redPackets | std::views::reverse | std::views::take(2))
            if (claimPacket(realm, lord, packetIn(realm.read<ChatLine>(line))) == gErrDef::Err_None) break;
});
}  // namespace

void answerSoon(Realm& realm, Uid player, int chatChannel, int64_t target) {
    if (!realm.hasAccount(player)) return;
    const int64_t time = realm.now() + realm.roll(4, 28);
    if (chatChannel == CHATROOM) roomAnswers.at(realm, time, player, target);
    else if (isSimulated(target)) answers.at(realm, time, player, target);
}
