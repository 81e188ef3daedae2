/*
 * Answers the phone's chat from the realm's chat state and sends there what the player writes. A
 * request that has to wait for the realm is first noted in one of three maps under a page number,
 * a channel or a pack's RID; the subscriptions made by `listen` then take it out and reply through
 * chatSDKManager with the phone's own request id. New messages are passed on without having been
 * asked for. Menus and clicks need no waiting: the phone's message is turned into a row of the
 * game's own chat and given to that chat's menu managers.
 */
#include "ui/phone/chat/chatDataClient.h"

#include "base/constants/chatConst.h"
#include "base/gameMessageManager.h"
#include "base/records/chat.h"
#include "base/records/scenes.h"
#include "engine/object/object.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/redenvelopesCtrl.h"
#include "state/chat/rules/packets.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMenuMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/phone/chat/chatSDKManager.h"

using engine::Value;
using namespace chatConst::OpId;

namespace {
// Every subscription here is made under this key, by which `listen` also finds out whether they
// still exist.
const engine::OwnerId listener = engine::ownerKey("chatDataClient");
std::map<int64_t, Value> pages;    // the phone's own ids of the pages that it waits for
// A multimap, because several requests for one channel may wait at once, and one count answers
// them all.
std::multimap<int, Value> unread;  // of the counts, by channel
std::map<int64_t, Value> claims;   // of the packs that the player claims

int channelOf(const Value& parameter) { return gChatTypeUI2ChatChannel(parameter.value("chatType", gChatTypeUI::kingdom)); }

/// As the phone knows a message: its channel counted from 0.
Value forPhone(int channel, const std::vector<Value>& messages) {
    return {{"chatType", gChatChannel2ChatTypeUI(channel)}, {"messages", Value::list(messages)}};
}

// Taking the entry out makes sure that a claim is answered once. A RID that the phone did not ask
// for finds no entry and is passed over. The answer is the pack as the realm holds it now, whether
// the claim succeeded or was refused.
void claimEnded(int64_t rid) {
    if (const auto asked = claims.extract(rid)) chatDataClient::getLuckyPackInfo(asked.mapped(), rid);
}
template <class M>
void listenToClaims() {
    VeskDAddMessage<M>(listener, [](auto& claimed) {
        if (claimed.redPacketInfo) claimEnded(claimed.redPacketInfo->RID);
    });
}

/// Until a logout ends all subscriptions.
void listen() {
    // Keeps a second request from subscribing again, which would handle each message twice.
    if (VesDHasMessageByTarget(listener)) return;
    listenToClaims<MESSAGE_CHAT_SERVER_CLAIM_RED_PACKET>();
    listenToClaims<MESSAGE_CHAT_SERVER_CLAIM_DROP_BOX>();
    // A refused claim brings no pack, so the RID is taken from the first argument of the refused
    // call. Without this the phone would wait for its answer in vain.
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(listener, [](auto& refusal) {
        if (refusal.request == "sendClaim" && !refusal.args.empty()) claimEnded(refusal.args[0]);
    });
    VeskDAddMessage<MESSAGE_CHAT_SERVER_LOAD_SUCCESS>(listener, [](auto& page) {
        // Pages whose number is not waiting here are ignored.
        const auto asked = pages.extract(page.requestId);
        if (!asked) return;
        Value answer = forPhone(page.chatChannel, page.data);
        answer.set("more", page.more.value_or(false));
        chatSDKManager::respond(asked.mapped(), answer);
    });
    VeskDAddMessage<MESSAGE_CHAT_SERVER_UN_READ_BACK>(listener, [](auto& count) {
        const Value answer{{"chatType", gChatChannel2ChatTypeUI(count.channel)}, {"num", count.num}, {"chatId", count.chatId}};
        const auto [first, last] = unread.equal_range(count.channel);  // also those whose own answer was lost
        for (auto asked = first; asked != last; ++asked) chatSDKManager::setUnReadInfo(asked->second, answer);
        // Erased only after the loop, as erasing an entry inside it would invalidate the iterator
        // in use.
        unread.erase(first, last);
    });
    VeskDAddMessage<MESSAGE_CHAT_SERVER_NEW_MESSAGE>(listener, [](auto& news) {
        chatSDKManager::AddMessage({{"parameter", forPhone(news.chatChannel, news.data)}});
    });
}

// The content is either plain text or a record with the words under "text"; both give the same
// string.
std::string textOf(const Value& message) {
    const Value& content = message["content"];
    return content.text() ? *content.text() : content.value("text", "");
}
/// The row that the game's own chat makes of a message.
ChatRecordRef rowOf(const Value& message) {
    const ChatRecordRef row = chatDataParser::wrapChatData(message.value("chatType", gChatTypeUI::kingdom), message);
    // The type that the phone names wins over the one that the parser found.
    if (row) row->dataType = message.value("dataType", row->dataType);
    return row;
}
}  // namespace

void chatDataClient::sendMessage(const Value& request) {
    listen();
    const Value& parameter = request["parameter"];
    const Value& content = parameter["content"];
    if (content.isNothing() || (content.text() && content.text()->empty())) return;
    chatCtrl& chat = VeskDGetCtrl<chatCtrl>();
    const ChatWords words{.kind = parameter.value("contentType", gChatTypeDef::chat_content_text), .text = textOf(parameter)};
    // Other channels match neither line, and nothing is sent for them.
    if (channelOf(parameter) == gChatChannel::KINGDOM) chat.sendKingDomMessage(words);
    if (channelOf(parameter) == gChatChannel::ALLIANCE) chat.sendAllianceMessage(words);
}

void chatDataClient::getMessage(const Value& parameter) {
    static int64_t lastPage = 0;
    listen();
    // Noted before the page is asked for, so that the answer finds it however soon it comes. The
    // first page gets number 1.
    pages[++lastPage] = parameter["requestId"];
    // The count is held between 1 and 100: 0 asks for 1 message, 500 for 100, and no count for 20.
    chatDataModuleAPI::load({.chatChannel = channelOf(parameter),
                             .requestId = lastPage,
                             .startId = parameter.value("chatId", int64_t{0}),
                             .pageSize = std::clamp(parameter.value("count", 20), 1, 100)});
}

void chatDataClient::requestUnReadInfo(const Value& request) {
    listen();
    const int channel = channelOf(request["parameter"]);
    unread.emplace(channel, request["requestId"]);
    chatDataModuleAPI::reqPromptInfo(channel);
}

void chatDataClient::claimLuckyPack(const Value& requestId, int64_t rid) {
    listen();
    claims[rid] = requestId;
    VeskDGetCtrl<redenvelopesCtrl>().sendClaim(rid);
}
/// A pack that nobody remembers has run out.
void chatDataClient::getLuckyPackInfo(const Value& requestId, int64_t rid) {
    const Realm& realm = Realm::seen();
    // An unknown pack is still answered, with its RID and the mark that it has expired, so that
    // the request does not stay open.
    const Value pack = realm.has<ChatPacket>(rid) ? withPacket(realm, {}, rid)["redPacketInfo"] : Value{{"RID", rid}, {"isExpired", true}};
    chatSDKManager::setLuckyPackInfo(requestId, pack);
}

/// As in the game's own chat. Translations the phone asks for by itself, and it has links of its own.
std::vector<int> chatDataClient::getMenuDataForSDK(const Value& message) {
    const ChatRecordRef row = rowOf(message);
    if (!row) return {};
    std::vector<int> menu = gChatMgrs().getMgr<chatMenuMgr>().getMenus(*row);
    // OpCommonView is taken out here and put in front below only if the type has a link to follow,
    // so it never stands in the menu twice.
    std::erase_if(menu, [](int operation) { return operation == OpTranslate || operation == OpOriginText || operation == OpCommonView; });
    if (hasMessageAction(int(row->dataType))) menu.insert(menu.begin(), OpCommonView);
    return menu;
}

void chatDataClient::onMenuCallBack(const Value& request) {
    const Value &parameter = request["parameter"], &message = parameter["message"];
    const int operation = parameter.value("opId", 0);
    // This operation is not known to the menu handlers as the phone means it: it follows the link,
    // with the message itself as the parameter.
    if (operation == OpCommonView) return chatSDKManager_MessageActionCallBack(request, message);
    if (const ChatRecordRef row = rowOf(message)) gChatMgrs().getMgr<chatMenuHandlerMgr>().onMenuClick(operation, row);
}
