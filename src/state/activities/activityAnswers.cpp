/*
 * Answers a named question with a number, or with none. A table row names the activities to follow
 * and holds one cell for each state; the first activity that isn't closed picks the cell, and its
 * clock gives the cell's word a value. Two cheats write overrides into the player's data, which
 * the lookups read on each call, and post a message after each change so that listeners ask again.
 */
#include "state/activities/activityAnswers.h"

#include <array>
#include <charconv>

#include "base/records/activities.h"
#include "engine/store/table.h"
#include "state/activities/timetable.h"
#include "state/developer/cheats.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"

namespace activityAnswers {
namespace {
// The order of byState is that of the states counted from gActivityState::CLOSE, because of() uses
// the difference as an index. A column read into another slot would answer for the wrong state.
struct AnswerRow {
    std::vector<int64_t> follows;        // the first of them that isn't closed
    std::array<std::string, 4> byState;  // a number, or a word that valueOf() knows
    void read(const engine::Cells& cells) {
        cells("follows", follows);
        cells("close", byState[0]);
        cells("prepare", byState[1]);
        cells("open", byState[2]);
        cells("calculate", byState[3]);
    }
};
const engine::Table<AnswerRow> answerRows("activityAnswers");

struct Overrides {
    static constexpr std::string_view name = "activityOverrides";
    std::map<std::string, std::string> answers;  // written as the table's cells are
    std::map<int64_t, int64_t> redPoints;
    KEPT(answers, redPoints)
};

// The order in follows is a priority: with the first closed and the second preparing, the second
// is followed, even if a third is open. When all are closed, or the list is empty, the row gets a
// default Standing.
timetable::Standing followed(const Realm& realm, const AnswerRow& row) {
    for (const int64_t id : row.follows)
        if (auto standing = timetable::standingOf(realm, id, realm.uid()); standing.state() != gActivityState::CLOSE) return standing;
    return {};
}

// The whole cell has to be a number: "12" and "-3" pass, while "12a", " 12", "+12", an empty cell
// and a number too large for 64 bits give none.
std::optional<int64_t> plainNumber(std::string_view cell) {
    int64_t number = 0;
    const auto [end, fault] = std::from_chars(cell.data(), cell.data() + cell.size(), number);
    return fault == std::errc{} && end == cell.data() + cell.size() ? std::optional(number) : std::nullopt;
}

// Known words are tried first and everything else goes to plainNumber(), so an empty cell or an
// unknown word ends as none and not as 0.
std::optional<int64_t> valueOf(const std::string& cell, const Realm& realm, const timetable::Standing& now) {
    // The comparison serves as an index, 0 or 1: the inner phase if there is one, else the outer
    // one again. Without stages "stageEnds" therefore equals "ends".
    const timetable::Running state = now.phase(), stage = now.phase(now.phases.size() > 1);
    const int64_t today = numberOf(Period::Day, realm.now());
    if (cell == "id") return now.id;
    if (cell == "ends") return state.ends;
    if (cell == "left") return state.ends - realm.now();
    if (cell == "lasts") return state.ends - state.begins;
    if (cell == "stageEnds") return stage.ends;
    if (cell == "stage") return now.phase(1).index + 1;
    if (cell == "stages") return std::max<int64_t>(1, std::ssize(now.stages));
    // Counts calendar days from 1, not spans of 24 hours: begun in day 100, it gives 1 for all of
    // day 100 and 3 in day 102.
    if (cell == "day") return today - numberOf(Period::Day, state.begins) + 1;
    if (cell == "midnight") return beginningOf(Period::Day, today + 1);
    // The time left until the next day begins, while "midnight" is that moment itself.
    if (cell == "today") return beginningOf(Period::Day, today + 1) - realm.now();
    if (cell == "season") return std::max(1, now.openCount);
    if (cell == "castle") return castleLevelOf(realm, realm.uid());
    if (cell == "nextCastle") return castleLevelOf(realm, realm.uid()) + 1;
    if (cell == "curState" || cell == "classtype") return now.parameter(cell, 1);
    return plainNumber(cell);
}

// Stricter than a table cell: words such as "day" are refused. "none" is let through because
// valueOf() doesn't know it, which makes the answer none.
bool isAnswer(const std::string& word) {
    const auto number = plainNumber(word);
    return number ? -Cheat::greatest <= *number && *number <= Cheat::greatest : word == "none";
}

const Cheat answerCheat("answer", "QUESTION [NUMBER|none]", "overrides a row of activityAnswers.csv; without an answer the row holds again",
                        [](Realm& realm, std::string question, std::optional<std::string> answer) -> ErrCode {
                            if (!answerRows.find(question) || (answer && !isAnswer(*answer))) return Cheat::misused;
                            auto& answers = realm.player<Overrides>().answers;
                            // Storing "none" and erasing differ: the first silences the question,
                            // the second lets the row's own cell speak again.
                            if (answer) answers[question] = *answer;
                            else answers.erase(question);
                            realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{});
                            return Cheat::done;
                        });

const Cheat redPointCheat("redPoint", "ID [COUNT]", "sets how many rewards an activity says are waiting; without a count the true number",
                          [](Realm& realm, int64_t id, std::optional<int> count) -> ErrCode {
                              // A missing count passes as 0 here and erases the override below. A
                              // given 0 is stored, and hides rewards that do wait.
                              if (count.value_or(0) < 0) return Cheat::misused;
                              auto& redPoints = realm.player<Overrides>().redPoints;
                              if (count) redPoints[id] = *count;
                              else redPoints.erase(id);
                              realm.post(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{id});
                              return Cheat::done;
                          });
}  // namespace

// An override replaces only the cell, whatever the state. The row is still needed, since it says
// which activity a word would be measured by.
std::optional<int64_t> of(std::string_view question) {
    const Realm& realm = Realm::seen();
    const AnswerRow& row = answerRows.at(question);
    const timetable::Standing now = followed(realm, row);
    const auto& overridden = realm.player<Overrides>().answers;
    // The map is searched by std::string, so the view has to be copied into one.
    const auto cheated = overridden.find(std::string(question));
    return valueOf(cheated != overridden.end() ? cheated->second : existing(row.byState, now.state() - gActivityState::CLOSE), realm, now);
}

// None means that nothing is overridden, which callers must keep apart from an override of 0.
std::optional<int64_t> redPointOf(int64_t activity) {
    const auto& redPoints = Realm::seen().player<Overrides>().redPoints;
    const auto found = redPoints.find(activity);
    return found == redPoints.end() ? std::nullopt : std::optional(found->second);
}
}  // namespace activityAnswers
