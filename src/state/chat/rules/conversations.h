#pragma once
#include <optional>
#include <string>

#include "state/chat/rules/talks.h"
#include "state/kingdom/periods.h"

// How simulated lords talk, by the rows of smallTalk.csv: one begins, others answer him, and then it is quiet for a while. What comes next
// follows from the lines that stand there; only how they began is remembered for longer.

/// What one of them says next.
struct Remark {
    Uid lord = 0;
    std::string text;
};
/// The answer to that line, or without one to what was said last there, if there is one: by who had a part in it already, else by one of
/// these lords. Without a time he says it now.
std::optional<Remark> nextAnswer(Realm& realm, int64_t talk, const std::vector<Uid>& lords, int64_t time = 0, int64_t line = 0);

/// How long it takes until somebody answers that: what somebody begins is often read minutes later. Who hasn't finished goes on at once.
/// Nothing: nobody will. A kingdom passes over a quarter of what it is asked, and not every talk needs its last word.
std::optional<int64_t> pauseAfter(Realm& realm, const Remark& remark);
/// Somebody began with that line, and could be answered yet.
bool isUnanswered(const ChatLine& line);

struct Beginning {
    std::string_view where;
    Uid lord = 0;
    std::string name;  // whom he means
    int64_t time = 0;  // else now
    /// What somebody began with, wherever it was, nobody begins with again for so long.
    int64_t rest = 3 * span::week;
};
/// One that fits, in his own language; none when he has nothing new to say.
std::optional<Remark> beginTalk(Realm& realm, const Beginning& beginning);

/// What he answers a player who has just said that, in the language of those words; nothing when he doesn't understand them. To what he had
/// begun with or asked himself the table may have his next row, as "a". Else it is a row of "foeAnswer" for enemies, to what he announces
/// to all allies one of "answerToAll", in private one of "answer", and for allies one of "allyReply", before those of "reply".
std::optional<Remark> replyTo(Realm& realm, int64_t talk, Uid lord, const std::string& words, bool isPrivate);
