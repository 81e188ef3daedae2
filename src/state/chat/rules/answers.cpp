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
void answer(Realm& realm, Uid player, int64_t line);
const LordEvent answers("chatAnswers", answer);  // by the first line of what a player has said

/// What he says from that line on, before the next one that gets an answer of its own. Empty: a clip or an emoticon.
std::string wordsFrom(const Realm& realm, Uid player, int64_t first, int64_t end = INT64_MAX) {
    std::string words;
    for (const int64_t id : realm.read<Talk>(realm.read<ChatLine>(first).talk).lines) {
        if (id < first) continue;
        if (id >= end || (id > first && answers.when(realm, player, id))) break;
        const ChatLine& line = realm.read<ChatLine>(id);
        if (line.speaker.uid == player) words += (words.empty() ? "" : "\n") + line.text();
    }
    return words;
}

/// Whom he names; 0 if that one isn't there, unless he despairs. Else who has just asked something, or anybody who speaks his language, if
/// there are several.
Uid addresseeOf(Realm& realm, int64_t talk, const std::string& heard) {
    constexpr int latest = 4;
    std::vector<Uid> lords = speakersIn(realm, talk);
    const auto isNamed = [&](Uid lord) { return isCalled(heard, firstNameOf(cardOf(realm, lord).nickName)); };
    if (const auto named = std::ranges::find_if(lords, isNamed); named != lords.end()) return *named;
    const bool namesAnother = callsSomebody(heard) || std::ranges::any_of(Circle::Allies(realm), isNamed);
    if (lords.empty() || (namesAnother && !isDespair(heard))) return 0;
    if (const auto fluent = whoSpeak(realm, lords, languageOfWords(heard)); fluent.size() > 1) lords = fluent;
    for (const ChatLine& line : newestIn(realm, talk) | std::views::take(latest))
        if (std::ranges::count(lords, line.speaker.uid) && std::ranges::count(topicsOf(line.text()), "asked")) return line.speaker.uid;
    return realm.dice().pick(lords);
}

/// An emoticon is answered by one, but not by a whole kingdom, and words to which nobody knows an answer by none.
void answer(Realm& realm, Uid player, int64_t line) {
    const ChatLine* said = std::as_const(realm).find<ChatLine>(line);
    if (!said) return;  // taken back, or its room or alliance has gone
    const int64_t talk = said->talk;
    const std::string heard = wordsFrom(realm, player, line);
    if (heard.empty() && talk == talkIn(KINGDOM, homeKingdom)) return;
    const Uid partner = partnerIn(talk, player), lord = partner ? partner : addresseeOf(realm, talk, heard);
    if (!lord) return;
    ChatWords words;
    if (heard.empty()) words = emoticonOf(realm);
    else if (const auto reply = replyTo(realm, talk, lord, heard, partner != 0)) words.text = reply->text;
    else return;
    if (partner) writeTo(realm, partner, player, words);
    else sayWords(realm, talk, lord, words);
}

/// When somebody has read it, and written.
int64_t timeOfAnswer(Realm& realm, int chatChannel, int64_t target) {
    const int64_t now = realm.now(), awake = chatChannel == MAIL ? whenAwake(realm, target, now) : now;
    if (chatChannel == ALLIANCEMSG) return now + realm.roll(30, 3 * span::minute);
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
    std::vector<int64_t> waiting = std::as_const(realm).read<Talk>(talk).lines;
    const int64_t line = waiting.back(), moment = realm.roll(4, 15);
    std::erase_if(waiting, [&](int64_t id) { return id == line || !answers.when(realm, player, id); });

    const std::string before = waiting.empty() ? std::string() : wordsFrom(realm, player, waiting.back(), line);
    const std::string added = wordsFrom(realm, player, line);
    if (isDespair(before + "\n" + added)) {  // then nothing else counts
        for (const int64_t id : waiting) answers.cancel(realm, player, id);
        return answers.at(realm, realm.now() + moment, player, waiting.empty() ? line : waiting.front());
    }
    if (isPrivate && awayFor(realm, target) > span::day) return;
    if (waiting.empty()) return answers.at(realm, timeOfAnswer(realm, chatChannel, target), player, line);

    const std::string subject = subjectOf(before), next = subjectOf(added);
    const bool goesOn = subject.empty() || next.empty() || subject == next;
    const int64_t last = *answers.when(realm, player, waiting.back());
    if (goesOn) answers.at(realm, std::max(realm.now() + moment, last), player, waiting.back());
    else answers.at(realm, last + moment, player, line);
}
