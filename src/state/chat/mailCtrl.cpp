#include "state/chat/mailCtrl.h"

#include "base/constants/errDef.h"
#include "base/text/textRules.h"
#include "state/chat/rules/rooms.h"
#include "state/items/presents.h"

using engine::Value;
using gChatChannel::CHATROOM;
using gChatChannel::MAIL;

namespace {
/// Whose conversation, or which room, a key stands for.
struct Target {
    int chatChannel = 0;
    int64_t id = 0;
};
std::optional<Target> targetOf(std::string_view key) {
    const size_t at = key.find('@');
    if (at == std::string_view::npos) return {};
    const auto id = wholeNumber(key.substr(at + 1));
    if (!id) return {};
    return Target{key.starts_with("room") ? CHATROOM : MAIL, *id};
}

/// Conversations whose lines the player still sees: pinned ones first, then the latest.
std::vector<Target> conversations(const Realm& realm) {
    struct Found {
        bool isPinned;
        int64_t latest;
        Target target;
    };
    std::vector<Found> found;
    const auto consider = [&](Target target) {
        const auto* reading = findConversation(realm, target.chatChannel, target.id);
        if (const int64_t latest = latestLine(realm, target.chatChannel, target.id))
            found.push_back({reading && reading->pinned, latest, target});
    };
    for (const Uid partner : partnersOf(realm, realm.uid())) consider({MAIL, partner});
    for (const int64_t room : roomsOf(realm, realm.uid())) consider({CHATROOM, room});
    std::ranges::sort(found, std::greater(), [](const Found& each) { return std::pair(each.isPinned, each.latest); });
    std::vector<Target> all;
    for (const Found& each : found) all.push_back(each.target);
    return all;
}

Value coverOf(const Realm& realm, const Target& target) {
    const int64_t id = latestLine(realm, target.chatChannel, target.id);
    const ChatLine& line = realm.read<ChatLine>(id);
    return target.chatChannel == MAIL ? mailMessage(realm, id, line, target.id) : roomMessage(realm, id, line, target.id);
}

ErrCode pin(Realm& realm, const std::string& key, std::optional<int64_t> time) {
    const auto target = targetOf(key);
    if (!target) return gErrDef::Err_ILLEGAL_PARAMS;
    conversationOf(realm, target->chatChannel, target->id).pinned = time;
    realm.post(MESSAGE_CHAT_UI_REFRESH_COVER{});
    return gErrDef::Err_None;
}
}  // namespace

void mailCtrl::sendChatMail(Uid target, const ChatWords& words) {
    request("sendChatMail", {target, words.chatIndex}, [=](Realm& realm) { return writeTo(realm, realm.uid(), target, words); });
}
void mailCtrl::sendMultipleChatMail(const std::vector<Uid>& targets, const ChatWords& words) {
    request("sendMultipleChatMail", targets, [=](Realm& realm) -> ErrCode {
        for (const Uid target : targets)
            if (!isLord(realm, target) || target == realm.uid()) return gErrDef::Err_UID_NOT_LEGAL;
        for (const Uid target : targets)
            if (const ErrCode err = writeTo(realm, realm.uid(), target, words, true)) return err;
        realm.post(MESSAGE_CHAT_SERVER_MAILS_SENT{});
        return gErrDef::Err_None;
    });
}

void mailCtrl::sendPresents(Uid target, const std::vector<ItemStack>& items) {
    request("sendPresents", {target}, [=](Realm& realm) -> ErrCode {
        if (const ErrCode err = presents::send(realm, realm.uid(), target, items)) return err;
        realm.post(MESSAGE_CHAT_SERVER_MAILS_SENT{});
        return gErrDef::Err_None;
    });
}

void mailCtrl::reqMoreMail(int, std::optional<int64_t> flag, const std::string& key) {
    request("reqMoreMail", {flag.value_or(0)}, [=](Realm& realm) -> ErrCode {
        const auto target = targetOf(key);
        if (!target || target->chatChannel != MAIL) return gErrDef::Err_ILLEGAL_PARAMS;
        const LinePage page = pageOf(realm, visibleLines(realm, MAIL, target->id), flag.value_or(0), gChatPageSize);
        MESSAGE_CHAT_SERVER_LOAD_SUCCESS answer;
        answer.chatChannel = MAIL, answer.key = key, answer.target = target->id;
        answer.more = page.more;
        for (const int64_t id : page.ids) answer.data.push_back(mailMessage(realm, id, realm.read<ChatLine>(id), target->id));
        realm.post(std::move(answer));
        return gErrDef::Err_None;
    });
}

ErrCode answerCovers(Realm& realm, int begin, int count) {
    const std::vector<Target> all = conversations(realm);
    MESSAGE_SERVER_MAIL_REQ_COVER_LIST_BACK answer;
    for (size_t i = size_t(std::max(begin, 1) - 1); i < all.size() && std::ssize(answer.list) < count; ++i)
        answer.list.push_back(coverOf(realm, all[i]));
    realm.post(std::move(answer));
    return gErrDef::Err_None;
}
void mailCtrl::reqCoverList(int begin, int count) {
    request("reqCoverList", {begin, count}, [=](Realm& realm) { return answerCovers(realm, begin, count); });
}

std::map<std::string, ChatCounts> mailCtrl::getCoverInfo() const {
    std::map<std::string, ChatCounts> counts;
    int place = 0;
    for (const Target& each : conversations(realm())) {
        const bool isListed = place++ < gMostConversations;
        if (each.chatChannel != MAIL) continue;
        ChatCounts& own = counts[conversationKey(MAIL, each.id)] = countsOf(realm(), MAIL, each.id);
        if (!isListed) own.newNum = 0;
    }
    return counts;
}
std::map<std::string, int64_t> mailCtrl::getTopInfo() const {
    std::map<std::string, int64_t> pinned;
    for (const auto& [partner, reading] : player<ChatReading>().partners)
        if (reading.pinned) pinned[conversationKey(MAIL, partner)] = *reading.pinned;
    for (const auto& [room, reading] : player<ChatReading>().rooms)
        if (reading.pinned) pinned[conversationKey(CHATROOM, room)] = *reading.pinned;
    return pinned;
}

void mailCtrl::removeMailList(int mailSetType, const std::string& key) {
    request("removeMailList", {mailSetType}, [=](Realm& realm) -> ErrCode {
        const auto target = targetOf(key);
        if (!target || target->chatChannel != MAIL) return gErrDef::Err_ILLEGAL_PARAMS;
        const auto& lines = realm.read<Talk>(talkBetween(realm.uid(), target->id)).lines;
        conversationOf(realm, MAIL, target->id) = {.clearedUpTo = lines.empty() ? 0 : lines.back()};
        realm.post(MESSAGE_SERVER_MAIL_REQ_DEL_SUCCESS{{key}, mailSetType, MAIL});
        return gErrDef::Err_None;
    });
}
void mailCtrl::viewMailList(int, const std::string& key) {
    Realm::running().perform("viewMailList", [=](Realm& realm) -> ErrCode {
        const auto target = targetOf(key);
        if (!target || target->chatChannel != MAIL) return gErrDef::Err_ILLEGAL_PARAMS;
        if (const int64_t line = latestLine(realm, MAIL, target->id)) conversationOf(realm, MAIL, target->id).readUpTo = line;
        realm.post(MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS{key});
        return gErrDef::Err_None;
    });
}
void mailCtrl::viewVoiceMsg(int64_t mid) {
    Realm::running().perform("viewVoiceMsg", [=](Realm& realm) { return hearClip(realm, realm.uid(), mid); });
}
void mailCtrl::reqSetChatTop(const std::string& key) {
    request("reqSetChatTop", {}, [=](Realm& realm) { return pin(realm, key, realm.now()); });
}
void mailCtrl::reqCancelChatTop(const std::string& key) {
    request("reqCancelChatTop", {}, [=](Realm& realm) { return pin(realm, key, {}); });
}
