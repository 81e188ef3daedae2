#include "state/chat/rules/answers.h"

#include <ranges>

#include "state/chat/rules/conversations.h"
#include "state/chat/rules/handwriting.h"
#include "state/chat/rules/heardWords.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/shares.h"
#include "state/chat/rules/smallTalk.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

using namespace gChatChannel;

namespace {
constexpr int64_t longestWait = 3 * span::minute;  // where many read it

/// What he has said there last, unless he took it back. Empty: a clip or an emoticon.
std::optional<std::string> lastWordsOf(const Realm& realm, int64_t talk, Uid lord, int64_t within) {
    for (const ChatLine& line : newestIn(realm, talk))
        if (line.speaker.uid == lord) return realm.now() - line.date <= within ? std::optional(line.text()) : std::nullopt;
    return {};
}

/// An emoticon is answered by one, and words to which nobody knows an answer by none.
std::optional<ChatWords> answerFrom(Realm& realm, int64_t talk, Uid lord, const std::string& heard, bool isPrivate = false) {
    if (heard.empty()) return emoticonOf(realm);
    const auto answer = replyTo(realm, talk, lord, heard, isPrivate);
    return answer ? std::optional(ChatWords{.text = answer->text}) : std::nullopt;
}

const LordEvent answers("chatAnswer", [](Realm& realm, Uid player, int64_t partner) {
    const int64_t talk = talkBetween(partner, player);
    const auto heard = lastWordsOf(realm, talk, player, span::day);
    if (const auto words = heard ? answerFrom(realm, talk, partner, *heard, true) : std::nullopt) writeTo(realm, partner, player, *words);
});

/// Whom he names; 0 if that ally isn't there. Else who has just asked something, or anybody.
Uid addresseeOf(Realm& realm, int64_t talk, const std::vector<Uid>& lords, const std::string& heard) {
    constexpr int latest = 4;
    const auto isNamed = [&](Uid lord) { return isCalled(heard, firstNameOf(cardOf(realm, lord).nickName)); };
    if (const auto named = std::ranges::find_if(lords, isNamed); named != lords.end()) return *named;
    if (std::ranges::any_of(Circle::Allies(realm), isNamed)) return 0;
    for (const ChatLine& line : newestIn(realm, talk) | std::views::take(latest))
        if (std::ranges::count(lords, line.speaker.uid) && std::ranges::count(topicsOf(line.text()), "asked")) return line.speaker.uid;
    return realm.dice().pick(lords);
}

/// By one who speaks his language, if there are several.
const LordEvent replies("chatReply", [](Realm& realm, Uid player, int64_t talk) {
    const auto heard = lastWordsOf(realm, talk, player, longestWait);
    if (!heard || (heard->empty() && talk == talkIn(KINGDOM, homeKingdom))) return;
    std::vector<Uid> lords = speakersIn(realm, talk);
    if (const auto fluent = whoSpeak(realm, lords, languageOfWords(*heard)); fluent.size() > 1) lords = fluent;
    if (lords.empty()) return;
    const Uid lord = addresseeOf(realm, talk, lords, *heard);
    if (const auto words = lord ? answerFrom(realm, talk, lord, *heard) : std::nullopt) sayWords(realm, talk, lord, *words);
});

/// When somebody has read it, and written.
int64_t timeOfAnswer(Realm& realm, int chatChannel, int64_t target) {
    const int64_t now = realm.now(), awake = chatChannel == MAIL ? whenAwake(realm, target, now) : now;
    if (chatChannel == ALLIANCEMSG) return now + realm.roll(30, longestWait);
    const bool isAway = awake > now || (chatChannel == MAIL && !isOnline(realm, target));
    return awake + (isAway ? realm.roll(2, 15) * span::minute : realm.roll(4, 28));
}
}  // namespace

void answerSoon(Realm& realm, Uid player, int chatChannel, int64_t target) {
    if (!realm.hasAccount(player)) return;
    const bool isPrivate = chatChannel == MAIL, isPublic = !isPrivate && chatChannel != CHATROOM;
    if (isPublic && !Habit::all().at("talkToAllies")->isAwake(realm)) return;  // in scripts and tests they rest
    if (isPrivate && (!isSimulated(target) || awayFor(realm, target) > span::day)) return;
    const int64_t time = timeOfAnswer(realm, chatChannel, target);
    if (isPrivate) answers.at(realm, time, player, target);
    else replies.at(realm, time, player, talkIn(chatChannel, target));
}
