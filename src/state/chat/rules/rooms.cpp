#include "state/chat/rules/rooms.h"

#include <ranges>

#include "base/constants/chatClientDef.h"
#include "base/constants/chatroomDef.h"
#include "base/constants/mailDef.h"
#include "base/text/util_utf8.h"
#include "engine/text/language.h"
#include "state/chat/rules/answers.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/speaking.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

using engine::Value;

namespace {
/// With whom lords with an account have talked: others have no list of conversations.
struct ChatAcquaintances {
    static constexpr std::string_view name = "chatAcquaintances";
    std::vector<Uid> partners;
    std::vector<int64_t> rooms;
    KEPT(partners, rooms)
};
void remember(Realm& realm, Uid lord, std::vector<int64_t> ChatAcquaintances::*list, int64_t id) {
    if (realm.hasAccount(lord) && !std::ranges::count(realm.read<ChatAcquaintances>(lord).*list, id))
        (realm.of<ChatAcquaintances>(lord).*list).push_back(id);
}

Value playerIn(const Realm& realm, Uid lord) { return {{"uid", lord}, {"nickName", cardOf(realm, lord).nickName}}; }

/// What happened to a room stands in it, for all who are there then.
void tellRoom(Realm& realm, int64_t crid, int event, Uid doer, const std::vector<Uid>& others = {}, const std::string& newName = {}) {
    std::vector<Value> targets;
    for (const Uid lord : others) targets.push_back(playerIn(realm, lord));
    Value content{{"systemType", event}, {"opPlayer", playerIn(realm, doer)}, {"targetPlayers", Value::list(targets)}};
    if (!newName.empty()) content.set("newName", newName);
    postToChat(realm, {.chatChannel = gChatChannel::CHATROOM, .group = crid, .content = content});
}

/// As many as a title has room for, and how many more there are.
std::string namesOf(const Realm& realm, const std::vector<Uid>& lords) {
    constexpr size_t mostLetters = 36;
    const bool isLeftwards = engine::readsRightToLeft();
    const char *comma = isLeftwards ? "، " : ", ", *more = isLeftwards ? "\u061c +" : "\u200e +";  // behind the last name in either script
    std::string names = cardOf(realm, lords.front()).nickName;
    for (size_t named = 1; named < lords.size(); ++named) {
        const std::string longer = names + comma + cardOf(realm, lords[named]).nickName;
        if (SubStringGetTotalIndex(longer) > mostLetters) return names + more + std::to_string(lords.size() - named);
        names = longer;
    }
    return names;
}

ErrCode checkMember(const Realm& realm, Uid lord, int64_t crid) {
    return realm.read<ChatRoom>(crid).has(lord) ? gErrDef::Err_None : chatErrors::notInRoom;
}

bool putsPlayerOut(const Realm& realm, const ChatLine& line) {
    return line.isNotice() && line.content.value("systemType", 0) == gChatRoomSystemType::DEL_MEMBER &&
           std::ranges::count(line.content["targetPlayers"].items(), realm.uid(),
                              [](const Value& player) { return player.value("uid", Uid{0}); });
}

/// What the player sees of it, the newest line first; none is loaded before it is asked for. Whoever was put out of a room reads on up to
/// then; nobody else reads a room that he isn't in.
auto seenFromNewest(const Realm& realm, int chatChannel, int64_t target) {
    const bool isPrivate = chatChannel == gChatChannel::MAIL;
    const bool isInside = isPrivate || realm.read<ChatRoom>(target).has(realm.uid());
    const auto* reading = findConversation(realm, chatChannel, target);
    const int64_t clearedUpTo = reading ? reading->clearedUpTo : 0;
    const auto& lines = realm.read<Talk>(isPrivate ? talkBetween(realm.uid(), target) : talkIn(chatChannel, target)).lines;
    const auto lineOf = [&realm](int64_t id) -> const ChatLine& { return realm.read<ChatLine>(id); };
    return lines | std::views::reverse | std::views::take_while([=](int64_t id) { return id > clearedUpTo; }) |
           std::views::drop_while([=, &realm](int64_t id) { return !isInside && !putsPlayerOut(realm, lineOf(id)); }) |
           std::views::filter([=, &realm](int64_t id) { return !isHiddenFromPlayer(realm, lineOf(id)); });
}

void takeFromList(Realm& realm, Uid lord, int64_t crid) {
    if (!std::ranges::count(realm.read<ChatAcquaintances>(lord).rooms, crid)) return;
    std::erase(realm.of<ChatAcquaintances>(lord).rooms, crid);
    realm.postTo(lord,
                 CHATROOM_DEL_COVER_SUCCESS{{conversationKey(gChatChannel::CHATROOM, crid)}, gMailSetType::CHAT, gChatChannel::CHATROOM});
}

/// A room in which nothing was said for a month is given up.
const Turn silentRoomsEnd(Period::Day, [](Realm& realm) {
    for (const int64_t crid : realm.owners<ChatRoom>()) {
        const int64_t talk = talkIn(gChatChannel::CHATROOM, crid);
        const auto& lines = realm.read<Talk>(talk).lines;
        if (!lines.empty() && realm.now() - realm.read<ChatLine>(lines.back()).date < CHATROOM_INACTIVE_CLEAR_INTERVAL) continue;
        for (const Uid lord : realm.players()) {
            takeFromList(realm, lord, crid);
            if (realm.read<ChatReading>(lord).rooms.contains(crid)) realm.of<ChatReading>(lord).rooms.erase(crid);
        }
        forgetTalk(realm, talk);
        realm.drop<ChatRoom>(crid);
    }
});
}  // namespace

std::vector<Uid> partnersOf(const Realm& realm, Uid lord) { return realm.read<ChatAcquaintances>(lord).partners; }
std::vector<int64_t> roomsOf(const Realm& realm, Uid lord) { return realm.read<ChatAcquaintances>(lord).rooms; }

std::string nameOfRoom(const Realm& realm, int64_t crid) {
    const ChatRoom& room = realm.read<ChatRoom>(crid);
    std::vector<Uid> others = room.members;
    std::erase(others, realm.uid());
    return room.isNamed || others.empty() ? room.crName : namesOf(realm, others);
}

std::string conversationKey(int chatChannel, int64_t target) {
    return (chatChannel == gChatChannel::MAIL ? std::to_string(gMailType::CHAT) : "room") + "@" + std::to_string(target);
}

ChatReading::Conversation& conversationOf(Realm& realm, int chatChannel, int64_t target) {
    ChatReading& reading = realm.player<ChatReading>();
    return chatChannel == gChatChannel::MAIL ? reading.partners[target] : reading.rooms[target];
}
const ChatReading::Conversation* findConversation(const Realm& realm, int chatChannel, int64_t target) {
    const ChatReading& reading = realm.read<ChatReading>(realm.uid());
    const auto& all = chatChannel == gChatChannel::MAIL ? reading.partners : reading.rooms;
    const auto found = all.find(target);
    return found == all.end() ? nullptr : &found->second;
}

std::vector<int64_t> visibleLines(const Realm& realm, int chatChannel, int64_t target) {
    std::vector<int64_t> lines;
    for (const int64_t id : seenFromNewest(realm, chatChannel, target)) lines.push_back(id);
    std::ranges::reverse(lines);
    return lines;
}

int64_t latestLine(const Realm& realm, int chatChannel, int64_t target) {
    for (const int64_t id : seenFromNewest(realm, chatChannel, target)) return id;
    return 0;
}

int unreadIn(const Realm& realm, int chatChannel, int64_t target) {
    constexpr int most = 100;  // badges tell no more
    const auto* reading = findConversation(realm, chatChannel, target);
    int unread = 0;
    for (const int64_t id : seenFromNewest(realm, chatChannel, target)) {
        if (unread == most || id <= (reading ? reading->readUpTo : 0)) break;
        const Uid speaker = realm.read<ChatLine>(id).speaker.uid;
        unread += speaker && speaker != realm.uid();
    }
    return unread;
}

ChatCounts countsOf(const Realm& realm, int chatChannel, int64_t target) {
    return {.newNum = unreadIn(realm, chatChannel, target), .num = int(visibleLines(realm, chatChannel, target).size())};
}

ErrCode speakInRoom(Realm& realm, Uid lord, int64_t crid, const ChatWords& words) {
    if (const ErrCode err = checkMember(realm, lord, crid)) return err;
    if (const ErrCode err = checkWords(realm, lord, gChatChannel::CHATROOM, words)) return err;
    if (hasArrived(realm, talkIn(gChatChannel::CHATROOM, crid), lord, words)) return gErrDef::Err_None;
    postToChat(realm, {gChatChannel::CHATROOM, crid, lord, words.kind, contentOf(words)});
    answerSoon(realm, lord, gChatChannel::CHATROOM, crid);
    return gErrDef::Err_None;
}

void acquaint(Realm& realm, Uid lord, Uid partner) {
    remember(realm, lord, &ChatAcquaintances::partners, partner);
    remember(realm, partner, &ChatAcquaintances::partners, lord);
}

void putStrangersAway(Realm& realm) {
    std::vector<std::string> keys;
    for (const Uid partner : partnersOf(realm, realm.uid()))
        if (!latestLine(realm, gChatChannel::MAIL, partner)) keys.push_back(conversationKey(gChatChannel::MAIL, partner));
    realm.post(MESSAGE_SERVER_MAIL_REQ_DEL_SUCCESS{keys, gMailSetType::CHAT, gChatChannel::MAIL});
}

ErrCode writeTo(Realm& realm, Uid lord, Uid partner, const ChatWords& words, bool isSendToAll) {
    if (!isLord(realm, partner) || partner == lord) return gErrDef::Err_UID_NOT_LEGAL;
    if (const ErrCode err = checkWords(realm, lord, gChatChannel::MAIL, words)) return err;
    if (hasArrived(realm, talkBetween(lord, partner), lord, words)) return gErrDef::Err_None;
    Value content = contentOf(words);
    if (isSendToAll) content.set("isSendToAll", 1);
    acquaint(realm, lord, partner);
    const bool wasStranger = lord == realm.uid() && !hasWrittenTo(realm, lord, partner);
    postToChat(realm, {gChatChannel::MAIL, partner, lord, words.kind, content});
    if (wasStranger) noLongerStranger(realm);
    answerSoon(realm, lord, gChatChannel::MAIL, partner);
    return gErrDef::Err_None;
}

void writeToAll(Realm& realm, Uid lord, std::vector<Uid> partners, const std::string& text) {
    constexpr size_t mostAnswers = 2;
    std::erase_if(partners, [&](Uid partner) { return !realm.hasAccount(lord) && !realm.hasAccount(partner); });  // nobody would read it
    Value content = contentOf({.text = text});
    content.set("isSendToAll", 1);
    for (const Uid partner : partners) {
        remember(realm, partner, &ChatAcquaintances::partners, lord);
        const bool isKnown = !realm.hasAccount(lord) || std::ranges::count(partnersOf(realm, lord), partner);
        postToChat(realm, {.chatChannel = gChatChannel::MAIL, .group = partner, .from = lord, .content = content, .isQuiet = !isKnown});
    }
    for (size_t answers = 0; answers < mostAnswers && !partners.empty(); ++answers)
        answerSoon(realm, lord, gChatChannel::MAIL, realm.dice().pick(partners));
}

ErrCode createRoom(Realm& realm, Uid owner, std::vector<Uid> members, const std::string& name, int64_t* crid) {
    std::erase(members, owner);
    if (members.empty() || !std::ranges::all_of(members, [&](Uid lord) { return isLord(realm, lord); })) return gErrDef::Err_UID_NOT_LEGAL;
    if (std::ssize(members) >= ChatRoom::mostMembers) return chatErrors::roomFull;
    const int64_t id = realm.newId("chatRooms");
    ChatRoom& room = realm.of<ChatRoom>(id);
    room.owner = owner;
    room.members = members;
    room.members.insert(room.members.begin(), owner);
    room.crName = name.empty() ? namesOf(realm, room.members) : name;
    room.isNamed = !name.empty();
    room.namedSince = realm.now();
    for (const Uid member : room.members) remember(realm, member, &ChatAcquaintances::rooms, id);
    tellRoom(realm, id, gChatRoomSystemType::CREATE, owner, members);
    if (crid) *crid = id;
    return gErrDef::Err_None;
}

ErrCode addToRoom(Realm& realm, Uid lord, int64_t crid, const std::vector<Uid>& members) {
    if (const ErrCode err = checkMember(realm, lord, crid)) return err;
    std::vector<Uid> newOnes = members;
    std::erase_if(newOnes, [&](Uid each) { return realm.read<ChatRoom>(crid).has(each) || !isLord(realm, each); });
    if (newOnes.empty()) return gErrDef::Err_UID_NOT_LEGAL;
    if (std::ssize(realm.read<ChatRoom>(crid).members) + std::ssize(newOnes) > ChatRoom::mostMembers) return chatErrors::roomFull;
    ChatRoom& room = realm.of<ChatRoom>(crid);
    room.members.insert(room.members.end(), newOnes.begin(), newOnes.end());
    std::erase_if(room.expelled, [&](Uid each) { return room.has(each); });
    for (const Uid member : newOnes) remember(realm, member, &ChatAcquaintances::rooms, crid);
    tellRoom(realm, crid, gChatRoomSystemType::ADD_MEMBER, lord, newOnes);
    return gErrDef::Err_None;
}

/// He hears of it as the last thing there.
ErrCode expelFromRoom(Realm& realm, Uid lord, int64_t crid, Uid member) {
    if (realm.read<ChatRoom>(crid).owner != lord || member == lord) return chatErrors::notOwner;
    if (const ErrCode err = checkMember(realm, member, crid)) return err;
    tellRoom(realm, crid, gChatRoomSystemType::DEL_MEMBER, lord, {member});
    ChatRoom& room = realm.of<ChatRoom>(crid);
    std::erase(room.members, member);
    room.expelled.push_back(member);
    return gErrDef::Err_None;
}

/// The next member follows an owner. Whoever went by himself has it in his list no more.
ErrCode leaveRoom(Realm& realm, Uid lord, int64_t crid) {
    if (const ErrCode err = checkMember(realm, lord, crid)) return err;
    ChatRoom& room = realm.of<ChatRoom>(crid);
    std::erase(room.members, lord);
    if (room.owner == lord) room.owner = room.members.empty() ? 0 : room.members.front();
    tellRoom(realm, crid, gChatRoomSystemType::QUIT_MEMBER, lord);
    takeFromList(realm, lord, crid);
    return gErrDef::Err_None;
}

ErrCode renameRoom(Realm& realm, Uid lord, int64_t crid, const std::string& name) {
    if (const ErrCode err = checkMember(realm, lord, crid)) return err;
    if (const ErrCode err = checkRoomName(name)) return err;
    if (realm.read<ChatRoom>(crid).isNamed && realm.read<ChatRoom>(crid).crName == name) return gErrDef::Err_None;
    ChatRoom& room = realm.of<ChatRoom>(crid);
    room.crName = name;
    room.isNamed = true;
    room.namedSince = realm.now();
    tellRoom(realm, crid, gChatRoomSystemType::MODIFY_NAME, lord, {}, name);
    realm.post(MESSAGE_CHAT_ROOM_SERVER_MODIFY_NAME_SUCCESS{crid, name});
    return gErrDef::Err_None;
}
