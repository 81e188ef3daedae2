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

/// What he has said there last, unless he took it back. Lines that follow each other soon are one message, if nobody has answered between
/// them; in a private talk its reader comes later. But his despair isn't passed over because he wrote on. Empty: a clip or an emoticon.
std::optional<std::string> lastWordsOf(const Realm& realm, int64_t talk, Uid lord, int64_t within, bool isPrivate = false) {
    const int64_t pause = isPrivate ? longestWait : 30;
    std::optional<std::string> last;
    bool isWhole = false;
    int64_t next = realm.now();
    for (const ChatLine& line : newestIn(realm, talk)) {
        const auto known = isSimulated(line.speaker.uid) ? knownWords(line.words()) : std::nullopt;
        if (next - line.date > (last ? std::min(within, longestWait) : within) || (known && known->row->isGrave())) break;
        if (line.speaker.uid != lord) {
            isWhole |= last && (isPrivate || (known && known->row->isForPlayer()));
            continue;
        }
        const std::string text = line.text();
        if (isDespair(text)) return text;
        isWhole |= last && next - line.date > pause;
        if (!last) last = text;
        else if (!isWhole) last = last->empty() ? text : text + " " + *last;
        next = line.date;
    }
    return last;
}

/// An emoticon is answered by one, and words to which nobody knows an answer by none.
std::optional<ChatWords> answerFrom(Realm& realm, int64_t talk, Uid lord, const std::string& heard, bool isPrivate = false) {
    if (heard.empty()) return emoticonOf(realm);
    const auto answer = replyTo(realm, talk, lord, heard, isPrivate);
    return answer ? std::optional(ChatWords{.text = answer->text}) : std::nullopt;
}

const LordEvent answers("chatAnswer", [](Realm& realm, Uid player, int64_t partner) {
    const int64_t talk = talkBetween(partner, player);
    const auto heard = lastWordsOf(realm, talk, player, span::day, true);
    if (const auto words = heard ? answerFrom(realm, talk, partner, *heard, true) : std::nullopt) writeTo(realm, partner, player, *words);
});

/// Whom he names; 0 if that one isn't there, unless he despairs. Else who has just asked something, or anybody who speaks his language, if
/// there are several.
Uid addresseeOf(Realm& realm, int64_t talk, std::vector<Uid> lords, const std::string& heard) {
    constexpr int latest = 4;
    const auto isNamed = [&](Uid lord) { return isCalled(heard, firstNameOf(cardOf(realm, lord).nickName)); };
    if (const auto named = std::ranges::find_if(lords, isNamed); named != lords.end()) return *named;
    const bool namesAnother = callsSomebody(heard) || std::ranges::any_of(Circle::Allies(realm), isNamed);
    if (namesAnother && !isDespair(heard)) return 0;
    if (const auto fluent = whoSpeak(realm, lords, languageOfWords(heard)); fluent.size() > 1) lords = fluent;
    for (const ChatLine& line : newestIn(realm, talk) | std::views::take(latest))
        if (std::ranges::count(lords, line.speaker.uid) && std::ranges::count(topicsOf(line.text()), "asked")) return line.speaker.uid;
    return realm.dice().pick(lords);
}

const LordEvent replies("chatReply", [](Realm& realm, Uid player, int64_t talk) {
    const auto heard = lastWordsOf(realm, talk, player, longestWait);
    if (!heard || (heard->empty() && talk == talkIn(KINGDOM, homeKingdom))) return;
    const std::vector<Uid> lords = speakersIn(realm, talk);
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
    if (isPrivate && !isSimulated(target)) return;
    const int64_t talk = isPrivate ? talkBetween(target, player) : talkIn(chatChannel, target);
    const auto heard = lastWordsOf(realm, talk, player, span::minute, isPrivate);
    const bool isUrgent = heard && isDespair(*heard);
    if (isPrivate && !isUrgent && awayFor(realm, target) > span::day) return;
    const int64_t time = isUrgent ? realm.now() + realm.roll(4, 15) : timeOfAnswer(realm, chatChannel, target);
    if (isPrivate) answers.at(realm, time, player, target);
    else replies.at(realm, time, player, talk);
}
