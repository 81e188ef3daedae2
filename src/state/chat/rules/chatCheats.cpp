#include "base/constants/escortDef.h"
#include "base/lists.h"
#include "base/records/platform.h"
#include "engine/net/net.h"
#include "engine/phone/phone.h"
#include "engine/text/language.h"
#include "state/chat/chatDesRead.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/packets.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/developer/cheats.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/population.h"

using engine::Value;
using namespace gChatChannel;

namespace {
const std::map<std::string_view, int> channels = {
    {"kingdom", KINGDOM}, {"alliance", ALLIANCE}, {"private", MAIL},      {"room", CHATROOM},        {"board", ALLIANCEMSG},
    {"team", TEAM},       {"camp", CAMP},         {"teamBoard", TEAMMSG}, {"escort", ESCORTKINGDOM}, {"allianceEscort", ESCORTALLIANCE}};

/// The group that hears it there; the player is in it. 0: he has no such alliance, partner or room.
int64_t groupOf(Realm& realm, int chatChannel) {
    switch (chatChannel) {
        case ALLIANCE:
        case ALLIANCEMSG:
        case ESCORTALLIANCE:
            return allianceIdOf(realm, realm.uid());
        case MAIL:
            return realm.uid();
        case CHATROOM: {
            const auto rooms = roomsOf(realm, realm.uid());
            return rooms.empty() ? 0 : rooms.back();
        }
        default:
            return homeKingdom;
    }
}

std::string_view otherLanguage() { return engine::language() == "ar" ? "en" : "ar"; }

/// In an alliance its other members speak, elsewhere anybody. Who blows a horn speaks the player's language, who is foreign another one.
Uid someSpeaker(Realm& realm, int chatChannel = KINGDOM, std::string_view kind = {}) {
    std::vector<Uid> lords = lordsOf(realm);
    if (kind == "foreign") return Dice(realm.seed(), kind).pick(whoSpeak(realm, lords, otherLanguage()));
    if (kind == "horn") lords = whoSpeak(realm, lords, languageOfPlayer());
    else if (const auto allies = membersOf(realm, groupOf(realm, ALLIANCE)); chatChannel == ALLIANCE && allies.size() > 1) lords = allies;
    std::erase(lords, realm.uid());
    const auto comesNoMore = [&](Uid lord) { return isSimulated(lord) && populationOf(realm).lord(lord)->goneSince; };
    Uid speaker = realm.dice().pick(lords);  // the player may write to him
    while (comesNoMore(speaker) && lords.size() > 1) std::erase(lords, speaker), speaker = realm.dice().pick(lords);
    return speaker;
}

ChatExample escortNewsOf(Realm& realm, int kind) {
    const auto player = [&](Uid lord) {
        const ChatSpeaker speaker = speakerOf(realm, lord);
        return Value{{"uid", lord}, {"nickName", speaker.nickName}, {"alliance", speaker.allianceAbbr}, {"allianceId", speaker.aid}};
    };
    return {gChatTypeDef::chat_content_text,
            {{"intelType", kind},
             {"opPlayer", player(someSpeaker(realm))},
             {"targetPlayers", Value::list({player(someSpeaker(realm))})},
             {"alliancePlus", 0.2}}};
}

/// What players say, and what has a kind.
std::optional<ChatExample> exampleOf(Realm& realm, const std::string& kind, int number) {
    using namespace gChatTypeDef;
    if (kind == "horn")
        return ChatExample{chat_content_text, contentOf({.text = smallTalk("thanksByHorn").front()->in(engine::language())})};
    if (kind == "foreign")  // what the player may want to have translated
        return ChatExample{chat_content_text, contentOf({.text = knownWords("Archers or cavalry?")->in(otherLanguage())})};
    if (kind == "text") return ChatExample{chat_content_text, contentOf({.text = "Line " + std::to_string(number) + " · سطر"})};
    if (kind == "emoticon") {
        const auto& pack = chatDesRead::getEmotionList()[size_t(number) % chatDesRead::getEmotionList().size()];
        const std::string id = std::to_string(chatDesRead::getEmotionData(pack.packageid).front().id);
        return ChatExample{chat_content_expression, contentOf({chat_content_expression, id, pack.packagename})};
    }
    if (kind == "clip")
        return ChatExample{chat_content_audio,
                           contentOf({.kind = chat_content_audio, .audioLen = 3, .audioId = "cheat" + std::to_string(number)})};
    if (kind == "escortCart") return escortNewsOf(realm, gEscortIntelType::ESCORT_WITH_MAX_LEVEL_CART);
    if (kind == "escortBonus") return escortNewsOf(realm, gEscortIntelType::OPEN_ALLIANCE_GAIN_PLUS);
    if (kind == "escortRobbery") return escortNewsOf(realm, gEscortIntelType::ESCORT_ROB);
    return chatExample(kind);
}

/// Conversations carry what players say, and few of the shares.
bool isCarried(int chatChannel, std::string_view kind) {
    static constexpr std::string_view inConversations[] = {"text", "emoticon", "clip", "fightReport", "pos_share", "hero_prison_share"};
    return (chatChannel != MAIL && chatChannel != CHATROOM) || std::ranges::count(inConversations, kind) > 0;
}

ErrCode sendPackets(Realm& realm, int chatChannel, int kind, int count) {
    for (int i = 0; i < count; ++i) {
        const std::string& words = smallTalk("packet").front()->in(engine::language());
        if (const ErrCode err = sendPacket(realm, someSpeaker(realm, chatChannel), {chatChannel, kind, 0, 100, 10, words})) return err;
    }
    return Cheat::done;
}

const Cheat chat("chat", "KIND [COUNT] [CHANNEL]",
                 "a lord posts so many of a kind: text, foreign, emoticon, clip, packet 1 to 6 as packet1, horn, escortCart, escortBonus, "
                 "escortRobbery or one of chatExamples.json; in kingdom, alliance, private, room, board, team, camp, teamBoard, escort "
                 "or allianceEscort",
                 [](Realm& realm, std::string kind, std::optional<int> count, std::optional<std::string> where) -> ErrCode {
                     constexpr int most = 10000;
                     const int chatChannel = valueIn(channels, where.value_or("kingdom"));
                     const int times = count.value_or(1);
                     if (!chatChannel || !isCarried(chatChannel, kind) || times < 1 || times > most) return Cheat::misused;
                     const int64_t group = groupOf(realm, chatChannel);
                     if (!group) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
                     if (kind.starts_with("packet") && kind.size() == 7) return sendPackets(realm, chatChannel, kind.back() - '0', times);
                     for (int i = 1; i <= times; ++i) {
                         const auto example = exampleOf(realm, kind, i);
                         if (!example) return Cheat::misused;
                         const ChatKind* known = findChatKind(example->content.value("kingdomMsgType", int64_t{0}));
                         const Uid speaker = known && known->isNotice ? 0 : someSpeaker(realm, chatChannel, kind);
                         if (chatChannel == MAIL) acquaint(realm, speaker, realm.uid());
                         postToChat(realm, {.chatChannel = chatChannel,
                                            .group = group,
                                            .from = speaker,
                                            .contentType = example->contentType,
                                            .content = example->content,
                                            .chatType = kind == "horn" ? gChatTypeDef::chat_send_message_prop : 0});
                     }
                     return Cheat::done;
                 });

const Cheat mute("mute", "SECONDS", "the player may not write in kingdom and alliance for so long; 0: he may again",
                 [](Realm& realm, int64_t seconds) -> ErrCode {
                     if (seconds < 0 || seconds > Cheat::greatest) return Cheat::misused;
                     realm.player<ChatReading>().mutedUntil = seconds ? realm.now() + seconds : 0;
                     return Cheat::done;
                 });

const Cheat kickFromRoom("kickFromRoom", "", "the player is put out of his newest room", [](Realm& realm) -> ErrCode {
    const int64_t crid = groupOf(realm, CHATROOM);
    if (!crid) return chatErrors::notInRoom;
    ChatRoom& room = realm.of<ChatRoom>(crid);
    if (room.owner == realm.uid()) room.owner = room.members.back() == realm.uid() ? room.members.front() : room.members.back();
    return expelFromRoom(realm, room.owner, crid, realm.uid());
});

const Cheat lackPicture(
    "lackPicture", "NAME",
    "a bubble, frame, head wear, pack of emoticons or of a castle (mainCitySkin_MODEL) is still on its way; once more: it has come",
    [](Realm& realm, std::string name) -> ErrCode {
        const bool wasHere = engine::hasPack(name);
        engine::setPackMissing(name, wasHere);
        if (wasHere) return Cheat::done;
        realm.post(MESSAGE_FILE_DOWNLOAD_SUCCESS{name});
        realm.post(MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY{name});
        return Cheat::done;
    });

const Cheat loseClip("loseClip", "", "the next voice clip that is uploaded or fetched gets lost; lose REQUEST loses a message",
                     [](Realm&) -> ErrCode {
                         engine::ask("voice", "loseNext");
                         return Cheat::done;
                     });
}  // namespace
