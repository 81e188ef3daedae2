/*
 * Keeps each alliance's message board as a talk of the chat, found by the alliance's id. The first
 * look or the first post fills it with a few days of older talk; after that, players' posts and
 * the habits of simulated lords all pass through writeOnBoard, which checks the shields and the
 * words before it stores a line. Pages are read backwards from the newest line, and each page
 * gives the place where the next begins. Deleting takes a line out of both the talk and the realm.
 */
#include "state/alliance/rules/board.h"

#include "base/constants/allianceDef.h"
#include "base/constants/constValue.h"
#include "state/alliance/rules/boardShields.h"
#include "state/alliance/rules/permissions.h"
#include "state/chat/rules/answers.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/conversations.h"
#include "state/chat/rules/firstTalk.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/speaking.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"

namespace {
// deleteFromBoard turns this around by subtracting the talk of alliance 0, so the id must go into
// the number as a plain addition.
constexpr int64_t talkOfBoard(int64_t aid) { return talkIn(gChatChannel::ALLIANCEMSG, aid); }

std::vector<Uid> strangersTo(const Realm& realm, int64_t aid) {
    std::vector<Uid> lords = Circle::Kingdom(realm);
    std::erase_if(lords, [&](Uid lord) { return allianceIdOf(realm, lord) == aid; });
    return lords;
}
std::vector<Uid> visitors(const Realm& realm) {
    const int64_t aid = allianceIdOf(realm, realm.uid());
    // Without the test for an alliance, strangersTo would take 0 for an alliance and return
    // everybody who has one.
    return aid ? whoTalkAt(realm, strangersTo(realm, aid), realm.now()) : std::vector<Uid>();
}

/// Three days of it stand there when the player first looks, or all since a young alliance was founded. Most is written on his own.
void foundBoard(Realm& realm, int64_t aid) {
    constexpr int64_t ownPosts = 50, otherPosts = 30, most = 3;
    // Whole days only. A board founded two days ago gets two days of talk: 50 * 2 / 3 = 33 lines
    // for the player's own alliance, 20 for another. On its first day an alliance gets none.
    const int64_t days = std::min(most, (realm.now() - existing(findAlliance(realm, aid)).founded) / span::day);
    if (days < 1) return;
    std::vector<Uid> members = membersOf(realm, aid);
    // Players are taken out, so that no invented line bears a player's name.
    std::erase_if(members, std::not_fn(isSimulated));
    foundTalk(realm, {.talk = talkOfBoard(aid),
                      .voices = {{"board", std::move(members)}, {"visitor", strangersTo(realm, aid)}},
                      .lines = int((allianceIdOf(realm, realm.uid()) == aid ? ownPosts : otherPosts) * days / most),
                      .days = int(days)});
}

std::vector<Uid> writers(const Realm& realm) { return whoTalkAt(realm, Circle::Allies(realm), realm.now()); }

/// He answers what stands there last, or has something to say himself.
void leaveWords(Realm& realm, Uid lord, std::string_view where) {
    const int64_t aid = allianceIdOf(realm, realm.uid()), talk = talkOfBoard(aid);
    // The answer may come from another member than the lord whose turn it is, so the remark's own
    // lord is used as the writer below.
    std::optional<Remark> remark = nextAnswer(realm, talk, writers(realm));
    if (!remark) remark = beginTalk(realm, {.where = where, .lord = lord});
    if (remark) writeOnBoard(realm, remark->lord, aid, {.text = remark->text});
}
const Habit writingOnBoard("writeOnBoard", {.who = writers, .every = 6h}, [](Realm& realm, Uid lord) { leaveWords(realm, lord, "board"); });
const Habit visitingBoard("visitBoard", {.who = visitors, .every = 6h}, [](Realm& realm, Uid lord) { leaveWords(realm, lord, "visitor"); });
}  // namespace

ErrCode postPageOfBoard(Realm& realm, int64_t aid, int64_t nextIndex) {
    constexpr int64_t newest = 1;
    constexpr size_t most = gConstValue::ALLINCE_MESSAGE_MAX_COUNT, pageLength = gConstValue::ALLIACNE_MSG_GET_COUNT;
    if (!findAlliance(realm, aid)) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
    // Must come before the lines are read, or the first page of a new board would be empty.
    if (!realm.has<Talk>(talkOfBoard(aid))) foundBoard(realm, aid);
    const auto& lines = realm.read<Talk>(talkOfBoard(aid)).lines;
    // Lines older than the limit stay in the talk but are on no page.
    const auto oldest = lines.size() > most ? lines.end() - most : lines.begin();
    // The search needs the ids in rising order. `end` stands just behind the next line to show, so
    // the line with the id `nextIndex` isn't shown again.
    auto end = nextIndex > newest ? std::ranges::lower_bound(lines, nextIndex) : lines.end();
    AllianceMsgPage page{.aid = aid};
    // Hidden lines are passed over without counting, so a page is filled from further back. With
    // ids 10 to 60, none hidden and twenty on a page, the first holds 60 to 41 and gives 41 as the
    // next index; the second begins with 40.
    for (; end > oldest && page.msglist.size() < pageLength; --end) {
        const int64_t id = *(end - 1);
        const ChatLine& line = realm.read<ChatLine>(id);
        if (!isHiddenFromPlayer(realm, line)) page.msglist.push_back(boardMessage(id, line, aid));
    }
    // Lines are left only if the page is full. Then `end` has moved back at least once and points
    // to a real line, the last one looked at.
    if (end > oldest) page.nextindex = *end;
    realm.post(MESSAGE_ALLIANCE_HISTORY_ALLIANCE_MSG{std::move(page)});
    return gErrDef::Err_None;
}

ErrCode writeOnBoard(Realm& realm, Uid lord, int64_t aid, const ChatWords& words) {
    if (!findAlliance(realm, aid)) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
    if (isSilencedOnBoard(realm, aid, lord)) return chatErrors::silencedByAlliance;
    if (const ErrCode err = checkWords(realm, lord, gChatChannel::ALLIANCEMSG, words)) return err;
    // The older talk has to be there before the first post. The post itself would create the talk,
    // and the board would then count as founded and never be filled.
    if (!realm.has<Talk>(talkOfBoard(aid))) foundBoard(realm, aid);
    postToChat(realm, {gChatChannel::ALLIANCEMSG, aid, lord, words.kind, contentOf(words)});
    answerSoon(realm, lord, gChatChannel::ALLIANCEMSG, aid);
    return gErrDef::Err_None;
}

// The writer may remove his own line from any alliance's board without a right; for another's
// words the lord must be a member there and hold ALLIANCE_DEL_MSG.
ErrCode deleteFromBoard(Realm& realm, Uid lord, int64_t id) {
    const ChatLine* line = realm.find<ChatLine>(id);
    if (!line) return chatErrors::lineGone;
    // Copied out of the line, because both are still needed after it has been dropped. For a line
    // from another channel the difference isn't a board's alliance, which the search below is
    // there to notice.
    const int64_t talk = line->talk, aid = talk - talkOfBoard(0);
    // The test for zero keeps a lord without an alliance from matching an id of 0.
    const bool isOwnBoard = aid && aid == allianceIdOf(realm, lord), isOnBoard = findAlliance(realm, aid);
    if (!isOnBoard || (line->speaker.uid != lord && !isOwnBoard)) return gErrDef::ERR_NO_PERMISSION;
    if (line->speaker.uid != lord)
        if (const ErrCode err = checkPermission(realm, lord, gAPermission::ALLIANCE_DEL_MSG)) return err;
    // The id leaves the talk first, so that the talk never lists a line that no longer exists.
    std::erase(realm.of<Talk>(talk).lines, id);
    realm.drop<ChatLine>(id);
    realm.post(MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG{id, aid});
    return gErrDef::Err_None;
}
