#include "state/chat/rules/speaking.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/gameIDDef.h"
#include "base/text/textRules.h"
#include "base/text/util_utf8.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/boardShields.h"
#include "state/chat/chatDesRead.h"
#include "state/chat/rules/answers.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/chatGates.h"
#include "state/chat/rules/chatReading.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/rooms.h"
#include "state/descriptions/shieldedWordsltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

using namespace gChatChannel;

namespace {
ErrCode checkLength(std::string_view text, size_t most) {
    if (withoutLeadingBlanks(text).empty()) return chatErrors::noWords;
    return SubStringGetTotalIndex(text) > most ? chatErrors::tooLong : gErrDef::Err_None;
}

ErrCode checkQuickMessage(std::string_view number) {
    const auto place = wholeNumber(number);
    const bool isKnown = place && 0 < *place && *place <= std::ssize(chatDesRead::getQuickMessages());
    return isKnown ? gErrDef::Err_None : gErrDef::Err_ILLEGAL_PARAMS;
}

/// Who tells the whole kingdom the same thing for the fifth time, each within a minute of the last, is muted for a while.
/// Simulated lords never hurry.
void muteWhoRepeatsHimself(Realm& realm, Uid lord, const std::string& text) {
    constexpr int bearable = 4;
    if (text.empty() || !realm.hasAccount(lord)) return;
    ChatReading& own = realm.of<ChatReading>(lord);
    const bool isSame = text == own.lastWords && realm.now() - own.lastSaid < span::minute;
    own.repeats = isSame ? own.repeats + 1 : 1;
    own.lastWords = text;
    own.lastSaid = realm.now();
    if (own.repeats > bearable) own.mutedUntil = realm.now() + 10 * span::minute;
}
}  // namespace

ErrCode checkVoice(const Realm& realm, Uid lord, int chatChannel) {
    if (castleLevelOf(realm, lord) < chatGateOf(realm, chatChannel)) return gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
    if (hearsMuted(chatChannel)) return gErrDef::Err_None;
    if (realm.read<ChatReading>(lord).mutedUntil > realm.now()) return chatErrors::muted;
    if (chatChannel != ALLIANCE) return gErrDef::Err_None;
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return allianceErrors::notMember;
    return isSilencedOnBoard(realm, aid, lord) ? chatErrors::silencedByAlliance : gErrDef::Err_None;
}

ErrCode checkWords(const Realm& realm, Uid lord, int chatChannel, const ChatWords& words) {
    if (const ErrCode err = checkVoice(realm, lord, chatChannel)) return err;
    if (words.kind == gChatTypeDef::chat_content_audio)
        return words.audioId.empty() || words.audioLen < voiceClip::shortest || words.audioLen > voiceClip::longest
                   ? gErrDef::Err_ILLEGAL_PARAMS
                   : gErrDef::Err_None;
    if (gChatTypeDef::chat_content_devil_valley_battle == words.kind)
        return chatChannel == TEAM || chatChannel == ALLIANCE ? checkQuickMessage(words.text) : gErrDef::Err_ILLEGAL_PARAMS;
    if (!gChatContentTypeUserAllow(words.kind)) return gErrDef::Err_ILLEGAL_PARAMS;
    return checkLength(words.text, chatChannel == ALLIANCEMSG ? gChatMaxLength::allianceChatLength : gChatMaxLength::normalChatLength);
}

ErrCode checkRoomName(const std::string& name) {
    return shieldedWordsltCtrl::hasShieldedWord(name) ? gErrDef::Err_NICKNAME_IIIEGAL_CHARACTER : checkLength(name, ChatRoom::longestName);
}

namespace gDeed {
constexpr Deed TALK{"talk"};          // a gChatChannel: words said there
constexpr Deed PROCLAIM{"proclaim"};  // about 0: to the whole kingdom, with a horn
}  // namespace gDeed

ErrCode speak(Realm& realm, Uid lord, int chatChannel, const ChatWords& words) {
    if (const ErrCode err = checkWords(realm, lord, chatChannel, words)) return err;
    const int64_t group = chatChannel == ALLIANCE ? allianceIdOf(realm, lord) : 0;
    if (hasArrived(realm, talkIn(chatChannel, group ? group : homeKingdom), lord, words)) return gErrDef::Err_None;
    postToChat(realm, {.chatChannel = chatChannel, .group = group, .from = lord, .contentType = words.kind, .content = contentOf(words)});
    countDeed(realm, lord, gDeed::TALK, chatChannel);
    if (chatChannel == KINGDOM) muteWhoRepeatsHimself(realm, lord, words.text);
    if (chatChannel == KINGDOM || chatChannel == ALLIANCE) answerSoon(realm, lord, chatChannel, group ? group : homeKingdom);
    return gErrDef::Err_None;
}

int64_t hornPrice() {
    constexpr EditionValue inShop{.yul = 1000059, .wib = 1000151};
    return shopltCtrl::getPrice(inShop);
}

ErrCode proclaim(Realm& realm, Uid lord, const std::string& text, bool withItem) {
    if (castleLevelOf(realm, lord) < chatGates(realm).horn) return gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
    if (const ErrCode err = checkVoice(realm, lord, KINGDOM)) return err;
    if (const ErrCode err = checkLength(text, gChatMaxLength::kongdomNoticeChatLength)) return err;
    const ItemStack price = withItem ? ItemStack{hornItem, 1} : ItemStack{gIDDef::GOLD, hornPrice()};
    if (countOf(realm, lord, price.id) < price.count) return withItem ? gErrDef::Err_ITEM_IS_NOT_ENOUGH : gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {price});
    postToChat(realm, {.from = lord,
                       .content = contentOf({.text = shieldedWordsltCtrl::replaceShieldedWords(text)}),
                       .chatType = withItem ? gChatTypeDef::chat_send_message_prop : gChatTypeDef::chat_send_message_gold});
    countDeed(realm, lord, gDeed::PROCLAIM, 0);
    answerSoon(realm, lord, KINGDOM, homeKingdom);
    return gErrDef::Err_None;
}
