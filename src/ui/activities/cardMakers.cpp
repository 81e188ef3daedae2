/*
 * Turns the configuration row of an activity into the words and pictures of its card, then joins
 * them with the state and countdown of the timetable. infoOf makes the source; the addNormal
 * functions decide whether a card is due and what its time line says, and end in countingCard,
 * which arms the timer. An empty Card means that nothing is to be shown.
 */
#include "ui/activities/cardMakers.h"

#include "base/text/i18n.h"
#include "state/activities/activityTimeRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"

namespace clientEventMgr {
namespace {
/// In a picture's name %s stands for the language, %r for "ar" or "en" by the reading direction.
std::string pictureFor(std::string name) {
    // %r goes first: only its first occurrence is replaced, and a %s in the same name then stays
    // as it is. With "ar" chosen, card_%r.png becomes card_ar.png.
    if (const size_t direction = name.find("%r"); direction != name.npos) return name.replace(direction, 2, VeskDFIsRA() ? "ar" : "en");
    return name.find("%s") == name.npos ? name : VeskDGetImageNameByLang(name);
}

std::string descriptionOnCard(const activityTimeRead::Row& row) {
    // "blank" and "empty" are switches and not text keys. A column left empty falls back to the
    // activity's name.
    if (row.cardDes == "blank") return " ";
    if (row.cardDes == "empty") return "";
    return i18n(row.cardDes.empty() ? row.name : row.cardDes);
}
}  // namespace

CardSource infoOf(int64_t eid, int classtype) {
    const activityTimeRead::Row row = activityTimeRead::rowOf(eid, classtype);
    return {eid, i18n(row.name), descriptionOnCard(row), pictureFor(row.icon), pictureFor(row.bg)};
}

ActivityCfg getActivityCfg(int64_t activityID) {
    // The classtype on the timetable picks the row; infoOf by itself would take the one for 0.
    const CardSource source = infoOf(activityID, shown().getParamByID(activityID).classtype);
    return {source.name, source.icon, source.bg};
}

ActivityCard cardOf(const CardSource& source, std::optional<int> state, EventLeftTime line) {
    return {.eventID = source.eid,
            .eventState = state,
            .eventLeftTime = std::move(line),
            .eventName = source.name,
            .eventDes = source.des,
            .flagIcon = source.icon,
            .pageBg = source.bg,
            .noPage = source.noPage};
}

Card countingCard(const CardSource& source, int state, std::optional<int64_t> seconds, EventLeftTime line) {
    // Leaving before the timer is armed keeps a card that is not shown from counting down. Zero
    // seconds is still a value and gives a card.
    if (!seconds) return {};
    addEventTimer(source.eid, *seconds);
    return cardOf(source, state, std::move(line));
}

Card addNormalEvent(const CardSource& infoTbl) {
    const auto data = shown().getShowDataByID(infoTbl.eid);
    if (!data) return {};
    if (!data->stagetimes.empty()) return addNormalEvent_Stage(infoTbl);
    return countingCard(infoTbl, data->state, timeLeftOf(infoTbl.eid), showTime(judgeIsOnShow(data->state)));
}

Card addNormalEvent_Stage(const CardSource& infoTbl) {
    const auto data = shown().getShowDataByID(infoTbl.eid);
    if (!data) return {};
    // While open the line is that of the running stage; in the other states it is the one for the
    // beginning.
    const std::string key = data->state == gActivityState::OPEN ? getStageTimeStr(data->doStage, infoTbl.eid) : beginsIn;
    Card card = countingCard(infoTbl, data->state, timeLeftOf(infoTbl.eid), showTime(key));
    // Overrides the source: a card asked for with noPage through addNormalEvent_new still gets its
    // page when the activity has stages.
    if (card) card->noPage = false;
    return card;
}

Card addNormalOnlyOpenEvent(const CardSource& infoTbl) {
    if (!judgeIsOpen(infoTbl.eid)) return {};
    Card card = countingCard(infoTbl, gActivityState::OPEN, timeLeftOf(infoTbl.eid), showTime(endsIn));
    if (card) card->noPage = false;
    return card;
}

Card addNormalEvent_new(int64_t activityID, std::optional<int> classtype, bool noPage) {
    CardSource source = infoOf(activityID, classtype ? *classtype : shown().getParamByID(activityID).classtype);
    // Takes the description away altogether, which is not the same as an empty text.
    source.des.reset();
    source.noPage = noPage;
    return addNormalEvent(source);
}

std::optional<int64_t> timeLeftOf(int64_t eid) {
    const auto time = shown().getTimeInfoByID(eid);
    return time ? std::optional(time->remainTime) : std::nullopt;
}

bool isGreatChallengeOpen() {
    constexpr int64_t greatChallengeId[] = {
        ids::GREAT_CHALLENGE_ACTIVITY_1, ids::GREAT_CHALLENGE_ACTIVITY_2, ids::GREAT_CHALLENGE_ACTIVITY_3, ids::GREAT_CHALLENGE_ACTIVITY_4,
        ids::GREAT_CHALLENGE_ACTIVITY_5, ids::GREAT_CHALLENGE_ACTIVITY_6, ids::GREAT_CHALLENGE_ACTIVITY_7, ids::GREAT_CHALLENGE_ACTIVITY_8};
    return std::ranges::any_of(greatChallengeId, [](int64_t eid) { return judgeIsOpen(eid); });
}
}  // namespace clientEventMgr
