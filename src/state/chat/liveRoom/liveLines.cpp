#include "base/constants/chatClientDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/liveRoom.h"
#include "state/chat/liveRoom/anchors.h"
#include "state/chat/liveRoom/contributions.h"
#include "state/chat/liveRoom/liveRoom.h"
#include "state/chat/rules/answers.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/speaking.h"
#include "state/descriptions/shieldedWordsltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/kingdom/lords.h"
#include "state/realm/postOnce.h"

// What is said and given in the live room, and who reads it.

using engine::Value;
using namespace gChatTypeDef;

const std::vector<LiveGift>& liveGifts() {
    static const engine::Table<LiveGift> gifts("liveGifts");
    return gifts.rows();
}

/// As the client's parser reads it. The player's own line comes back under the number that his client gave it.
static Value liveLine(const Realm& realm, int64_t id, const ChatLine& line) {
    const ChatSpeaker& speaker = line.speaker;
    Value message{{"uid", speaker.uid},
                  {"nickName", speaker.nickName},
                  {"allianceAbbr", speaker.allianceAbbr},
                  {"kid", speaker.kid},
                  {"castlelv", speaker.castleLevel},
                  {"messageType", line.contentType},
                  {"contribute", contributionOf(realm, speaker.uid, realm.kingdom<LiveRoom>().onAir)},
                  {"chatIndex", line.content.value("chatIndex", id)}};
    for (const char* field : {"text", "itemID", "shopItemID", "count"})
        if (!line.content[field].isNothing()) message.set(field, line.content[field]);
    return message;
}

/// While the player is on air he chooses whose words he reads.
static bool isWithheld(const Realm& realm, const ChatLine& line) {
    const Uid player = realm.uid(), speaker = line.speaker.uid;
    if (realm.kingdom<LiveRoom>().onAir != player || speaker == player || line.contentType != chat_content_dj_text) return false;
    return contributionOf(realm, speaker, player) < realm.read<Anchor>(player).leastPoints;
}

static void deliver(Realm& realm, const std::vector<int64_t>& ids) {
    const Realm& seen = realm;
    for (const int kind : {chat_content_dj_text, chat_content_dj_gift}) {
        MESSAGE_CHAT_SERVER_NEW_MESSAGE news;
        news.chatChannel = gChatChannel::DJ;
        news.key = std::to_string(gChatDjMTypeToKey(kind));
        for (const int64_t id : ids) {
            const ChatLine& line = seen.read<ChatLine>(id);
            if (line.contentType == kind && !isHiddenFromPlayer(realm, line) && !isWithheld(seen, line))
                news.data.push_back(liveLine(seen, id, line));
        }
        if (!news.data.empty()) realm.post(std::move(news));
    }
}

static void post(Realm& realm, Uid lord, int kind, Value content) {
    const int64_t id = keepLine(realm, {.talk = talkIn(gChatChannel::DJ),
                                        .contentType = kind,
                                        .content = std::move(content),
                                        .date = realm.now(),
                                        .speaker = speakerOf(realm, lord)});
    if (lord == realm.uid()) realm.player<LiveGuest>().isHere = true;
    if (std::as_const(realm).player<LiveGuest>().isHere) deliver(realm, {id});
}

ErrCode sayInLiveRoom(Realm& realm, Uid lord, const ChatWords& words) {
    if (!std::as_const(realm).kingdom<LiveRoom>().onAir) return chatErrors::offAir;
    if (words.kind != chat_content_dj_text) return gErrDef::Err_ILLEGAL_PARAMS;
    ChatWords plain = words;
    plain.kind = chat_content_text;
    if (const ErrCode err = checkWords(realm, lord, gChatChannel::DJ, plain)) return err;
    plain.text = shieldedWordsltCtrl::replaceShieldedWords(plain.text);
    post(realm, lord, chat_content_dj_text, contentOf(plain));
    answerSoon(realm, lord, gChatChannel::DJ, 0);
    return gErrDef::Err_None;
}

ErrCode giveInLiveRoom(Realm& realm, Uid lord, const ChatWords& gift) {
    const Uid anchor = std::as_const(realm).kingdom<LiveRoom>().onAir;
    if (!anchor) return chatErrors::offAir;
    if (anchor == lord) return chatErrors::ownBroadcast;
    const auto* kind = findIn(liveGifts(), gift.itemID, &LiveGift::itemId);
    if (!kind || gift.kind != chat_content_dj_gift) return gErrDef::Err_ILLEGAL_PARAMS;
    const bool isLike = !kind->shopItemID;
    if (isLike ? std::ranges::count(heapsOfLikes, gift.count) == 0 : gift.count != 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (countOf(realm, lord, gift.itemID) >= gift.count) {
        spend(realm, lord, {{gift.itemID, gift.count}});
    } else {
        if (isLike || gift.shopItemID != kind->shopItemID) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        const ItemStack price{gIDDef::GOLD, shopltCtrl::getPrice(kind->shopItemID)};
        if (countOf(realm, lord, price.id) < price.count) return gErrDef::Err_GOLD_NOT_REACH;
        spend(realm, lord, {price});
    }
    countContribution(realm, lord, anchor, kind->point * gift.count);
    Value content{{"itemID", gift.itemID}, {"shopItemID", gift.shopItemID}, {"count", gift.count}};
    if (gift.chatIndex) content.set("chatIndex", gift.chatIndex);
    post(realm, lord, chat_content_dj_gift, std::move(content));
    postOnce<MESSAGE_CHAT_DJ_INFO_UPDATE>(realm);
    return gErrDef::Err_None;
}

void enterLiveRoom(Realm& realm) {
    constexpr size_t lastLines = 40, alreadySaid = 14;
    const int64_t talk = talkIn(gChatChannel::DJ);
    const std::set<Uid> listeners = std::as_const(realm).kingdom<LiveRoom>().listeners;
    // The lords were silent while nobody heard them.
    const size_t said = std::as_const(realm).read<Talk>(talk).lines.size();
    for (size_t i = said; i < alreadySaid && !listeners.empty(); ++i) {
        const Uid lord = realm.dice().pick(listeners);
        if (!isSimulated(lord)) continue;
        if (i % 4) saySomething(realm, lord);
        else giveSomething(realm, lord);
    }
    if (std::as_const(realm).player<LiveGuest>().isHere) return;  // each line has reached him
    realm.player<LiveGuest>().isHere = true;
    std::vector<int64_t> lines = std::as_const(realm).read<Talk>(talk).lines;
    if (lines.size() > lastLines) lines.erase(lines.begin(), lines.end() - lastLines);
    deliver(realm, lines);
}
