/*
 * Sends one letter from an officer to all the other members of his alliance, and lets a simulated
 * leader of the player's alliance write one now and then. Both go through groupMail::send(), so
 * the leader meets the same checks as the player. The day of his last letter is kept by alliance,
 * not by leader, so a new leader inherits the pause.
 */
#include "state/alliance/rules/groupMail.h"

#include "base/constants/chatClientDef.h"
#include "base/records/alliance.h"
#include "base/text/util_utf8.h"
#include "state/alliance/rules/permissions.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/speaking.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
struct LeadersMail {
    static constexpr std::string_view name = "leadersMail";
    int64_t day = 0;  // of the last one
    KEPT(day)
};

/// The leader of the player's alliance, unless he has written within a week.
std::vector<Uid> leaderWithNews(const Realm& realm) {
    constexpr int64_t pause = 7;
    const int64_t aid = allianceIdOf(realm, realm.uid());
    const AllianceRecord* alliance = findAlliance(realm, aid);
    // A letter on day 100 silences him through day 106; on day 107 he may write again.
    const bool hasWritten = numberOf(Period::Day, realm.now()) < realm.read<LeadersMail>(aid).day + pause;
    // A player who leads the alliance himself gets no letter written in his name.
    return alliance && isSimulated(alliance->leader()) && !hasWritten ? std::vector{alliance->leader()} : std::vector<Uid>();
}
const Habit leadersMail("mailToAllies", {.who = leaderWithNews, .every = 40min}, [](Realm& realm, Uid leader) {
    const int64_t today = numberOf(Period::Day, realm.now());
    std::vector<const SmallTalk*> letters = smallTalk("mail");
    // Only rows that name no particular speaker are left. At least one must remain, since the
    // choice below divides by their number.
    std::erase_if(letters, [](const SmallTalk* row) { return !row->by.empty(); });
    const std::string& words = letters[size_t(today / 7) % letters.size()]->in(languageOf(realm, leader));
    // The day is noted only after success, so a refused letter is tried again at a later turn.
    if (groupMail::send(realm, leader, {}, words) == gErrDef::Err_None)  // its title stands in the first line
        realm.of<LeadersMail>(allianceIdOf(realm, leader)).day = today;
});
}  // namespace

size_t groupMail::lengthOf(std::string_view text) {
    constexpr unsigned char continuation = 0b1000'0000, fourBytes = 0b1111'0000;
    size_t units = 0;
    // Counts UTF-16 units in UTF-8 text: each character counts at its first byte. "é" has two
    // bytes and gives 1 + 0, an emoji of four bytes gives 2 + 0 + 0 + 0.
    for (const unsigned char byte : text) units += (byte & 0b1100'0000) == continuation ? 0 : byte >= fourBytes ? 2 : 1;
    return units;
}

// Takes whole characters off the end and measures again each time, as one may count double: 31
// units ending in an emoji become 29 for a limit of 30.
std::string groupMail::shortened(std::string text, size_t longest) {
    while (lengthOf(text) > longest) text = SubStringUTF8(text, 1, -2);
    return text;
}

// All checks come before the first write, so a refused letter reaches nobody.
ErrCode groupMail::send(Realm& realm, Uid officer, const std::string& title, const std::string& text) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::MAIL_ALL)) return err;
    if (const ErrCode err = checkVoice(realm, officer, gChatChannel::MAIL)) return err;
    if (withoutLeadingBlanks(text).empty()) return chatErrors::noWords;
    // The limits apply to title and text separately, before they are joined; exactly 30 and 500
    // still pass.
    if (lengthOf(title) > longestTitle || lengthOf(text) > longestText) return chatErrors::tooLong;
    std::vector<Uid> others = membersOf(realm, allianceIdOf(realm, officer));
    std::erase(others, officer);
    writeToAll(realm, officer, others, title.empty() ? text : title + "\n\n" + text);
    // The simulated leader's letters come through here too and must not raise the player's
    // confirmation.
    if (officer == realm.uid()) realm.post(MESSAGE_ALLIANCE_MAIL_ALL_SENT{});
    return gErrDef::Err_None;
}
