/*
 * Stores an alliance's log as single numbered lines, with the notice kept apart from them.
 * writeAllianceLog stamps the time, merges an entry with an older one of the same sort, drops what
 * exceeds the limit and tells the player's controller once the realm is saved. allianceLogOf puts
 * the whole together again: the lines newest first, the notice at its place among them, and
 * entries from the founding where there is room.
 */
#include "state/alliance/rules/chronicle.h"

#include <ranges>

#include "base/constants/constValue.h"
#include "state/alliance/allianceLog.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/founders.h"
#include "state/developer/cheats.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
/// Of an alliance's log, whose next line has that number. The notice's words are in the alliance's record.
struct Chronicle {
    static constexpr std::string_view name = "allianceChronicle";
    // Only ever rises, even when lines are dropped, so a number is never used twice and higher
    // always means newer.
    int64_t next = 0;
    int64_t noticeTime = 0, linesBeforeNotice = 0;  // 0: the notice was never changed
    KEPT(next, noticeTime, linesBeforeNotice)
};

// Stands for an entry without a position, since the tile is kept as two plain numbers.
constexpr Tile nowhere{-1, -1};
struct KeptLine {
    AllianceLog is;
    Tile tile;
    KEPT(is.time, is.tp, is.user, is.cuser, is.uuser, is.cid, is.uid, tile.x, tile.y, is.abbr, is.atk, is.aname, is.tech, is.bid, is.objId,
         is.score, is.point, is.bwtype, is.defAbbr, is.atkAbbr, is.atkUser, is.isAtkWin, is.aAbbr, is.aName, is.bAbbr, is.bName, is.type,
         is.beastType, is.beastLv)
};
struct ChronicleLine {
    static constexpr std::string_view name = "allianceLogLine";
    static int64_t idOf(int64_t aid, int64_t number) { return aid << 32 | number; }
    std::shared_ptr<KeptLine> line = std::make_shared<KeptLine>();  // never changed once it is written: whoever reads the log shares it
    template <class Keeper>
    void keep(Keeper& keeper) {
        line->keep(keeper);
        // `pos` isn't kept itself but is made from the tile each time, which restores it after
        // loading.
        line->is.pos = line->tile == nowhere ? std::nullopt : std::optional(line->tile);
    }
    // Points to the entry but shares ownership of the whole kept line, so a reader's log stays
    // valid after the line has been dropped.
    AllianceLogRef entry() const { return {line, &line->is}; }
};

/// The oldest first.
std::vector<int64_t> linesOf(const Realm& realm, int64_t aid, int64_t from = 0) {
    // The range includes its end, hence the 1 taken off the next alliance's first id.
    return realm.owners<ChronicleLine>(ChronicleLine::idOf(aid, from), ChronicleLine::idOf(aid + 1, 0) - 1);
}

/// Counts how often the same has happened.
void joinWithAlike(Realm& realm, int64_t aid, AllianceLog& entry) {
    // The ids are a list of their own, so lines can be dropped while going through it.
    for (const int64_t id : linesOf(realm, aid)) {
        const AllianceLog& older = realm.read<ChronicleLine>(id).line->is;
        if (!takesPlaceOf(entry, older)) continue;
        // An entry that stands for one event may have a score of 0, which counts as 1: the second
        // alike gets 2, the third 3. The score is read before the older line is dropped.
        entry.score = std::max<int64_t>(1, older.score) + 1;
        realm.drop<ChronicleLine>(id);
    }
}

void appendLine(Realm& realm, int64_t aid, const AllianceLog& entry) {
    const int64_t number = realm.of<Chronicle>(aid).next++;
    // A new line is made instead of changing one in place, because readers may still hold the old
    // one.
    realm.of<ChronicleLine>(ChronicleLine::idOf(aid, number)).line =
        std::make_shared<KeptLine>(KeptLine{entry, entry.pos.value_or(nowhere)});
}

void keepNewestLines(Realm& realm, int64_t aid, int64_t count) {
    const std::vector<int64_t> lines = linesOf(realm, aid);
    // With 205 lines and a count of 200 the five oldest go; with fewer lines than the count, none.
    // A count of 0 clears the log.
    for (const int64_t line : lines | std::views::take(std::max<int64_t>(0, std::ssize(lines) - count))) realm.drop<ChronicleLine>(line);
}

void replaceNotice(Realm& realm, int64_t aid, const AllianceLog& notice) {
    changeAlliance(realm, aid).notice = notice.content;
    Chronicle& chronicle = realm.of<Chronicle>(aid);
    chronicle.noticeTime = notice.time;
    // Marks the notice's place: lines with this number or a higher one are newer than it.
    chronicle.linesBeforeNotice = chronicle.next;
}

const MembershipListener burnLogOfDismissed([](Realm& realm, const MembershipListener::Change& change) {
    // Every change of membership comes here, but the log goes only when the alliance itself is
    // gone.
    if (!findAlliance(realm, change.aid)) keepNewestLines(realm, change.aid, 0);
});

const Cheat fillLog("allianceLog", "COUNT", "adds so many entries to his alliance's log, beyond its limit until the next real one",
                    [](Realm& realm, int count) -> ErrCode {
                        constexpr int most = 10000;
                        const int64_t aid = allianceIdOf(realm, realm.uid());
                        if (count < 1 || count > most) return Cheat::misused;
                        if (!aid) return allianceErrors::notMember;
                        const std::vector<AllianceLog> examples = logAtFounding(realm, alliancesOf(realm, homeKingdom).front());
                        // Repeats the examples in turn until the count is reached. They go
                        // straight to appendLine, as joinWithAlike would merge the repeats into a
                        // few lines.
                        for (int i = 0; i < count && !examples.empty(); ++i) {
                            AllianceLog entry = examples[i % examples.size()];
                            entry.time = realm.now();
                            appendLine(realm, aid, entry);
                        }
                        return Cheat::done;
                    });
}  // namespace

void writeAllianceLog(Realm& realm, int64_t aid, AllianceLog entry) {
    if (!findAlliance(realm, aid)) return;
    entry.time = realm.now();
    if (entry.tp == gALogType::NOTICE) replaceNotice(realm, aid, entry);
    else joinWithAlike(realm, aid, entry), appendLine(realm, aid, entry);
    keepNewestLines(realm, aid, gConstValue::ALLIANCE_LOG_MAX_COUNT);
    // Alliance and entry are copied, since this runs only after the function has returned.
    if (aid == allianceIdOf(realm, realm.uid())) realm.afterSaving([aid, entry] { VeskDGetCtrl<allianceLog>().receive(aid, entry); });
}

std::vector<AllianceLogRef> allianceLogOf(const Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    if (!alliance) return {};
    const Chronicle& chronicle = realm.read<Chronicle>(aid);
    std::vector<AllianceLogRef> log;
    const std::vector<int64_t> lines = linesOf(realm, aid);
    log.reserve(lines.size() + gConstValue::ALLIANCE_LOG_MAX_COUNT + 1);
    for (const int64_t line : lines | std::views::reverse) log.push_back(realm.read<ChronicleLine>(line).entry());

    // A notice that was never changed is dated from the founding of the alliance or of the realm,
    // whichever is later.
    const int64_t noticeTime = chronicle.noticeTime ? chronicle.noticeTime : std::max(alliance->founded, realm.founded());
    const AllianceLog notice{.time = noticeTime, .tp = gALogType::NOTICE, .content = alliance->notice};
    // Lines newer than the notice come before it. If the next number was 7 when it was changed,
    // and 7 and 8 have been written since, it goes to place 2. Only lines that still exist are
    // counted, so dropped or merged ones don't shift it.
    log.insert(log.begin() + std::ssize(linesOf(realm, aid, chronicle.linesBeforeNotice)), std::make_shared<AllianceLog>(notice));

    // The founding's entries fill up the end, behind everything real, and only to the limit. They
    // are made anew at each reading and never stored.
    if (std::ssize(log) < gConstValue::ALLIANCE_LOG_MAX_COUNT)
        for (AllianceLog& entry : logAtFounding(realm, aid))
            if (std::ssize(log) < gConstValue::ALLIANCE_LOG_MAX_COUNT) log.push_back(std::make_shared<AllianceLog>(std::move(entry)));
    return log;
}
