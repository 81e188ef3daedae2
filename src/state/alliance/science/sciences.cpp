/*
 * Moves the sciences of an alliance on in a cycle: donations become points, points fill stars, and
 * full stars let an officer start a research that raises the level by one and empties the stars
 * again. The whole state is one AllianceSciences record per alliance. Whoever starts or hastens a
 * research only writes that record, and a hook on its changes plans the event that completes it.
 * The members whom the realm plays use the same donating, researching and recommending functions
 * as the player, so they meet the same checks. Levels alone feed the alliance's effects and open
 * further groups.
 */
#include "state/alliance/science/sciences.h"

#include "base/constants/constValue.h"
#include "base/lists.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/founders.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/science/donors.h"
#include "state/developer/cheats.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"

namespace {
const AllianceSciences::Progress& progressOf(const Realm& realm, int64_t aid, int64_t science) {
    const auto& known = realm.read<AllianceSciences>(aid).known;
    return valueIn(known, science);
}

bool isAtTop(const Realm& realm, int64_t aid, int64_t science) {
    return progressOf(realm, aid, science).level >= allianceltCtrl::scienceAttr(science, gAScienceInfo::MAXLV);
}
bool hasAllStars(const Realm& realm, int64_t aid, int64_t science) {
    return progressOf(realm, aid, science).star >= allianceltCtrl::scienceAttr(science, gAScienceInfo::MAXSTAR);
}
// Differs from takesDonations only in the stars, so an open science below its top level suits
// exactly one of the two: with stars missing it takes donations, with all of them it waits for an
// officer.
bool isReadyForResearch(const Realm& realm, int64_t aid, int64_t science) {
    return isScienceOpen(realm, aid, science) && !isAtTop(realm, aid, science) && hasAllStars(realm, aid, science);
}

/// True when a star was filled. What is beyond the last one is lost.
bool addPoints(Realm& realm, int64_t aid, int64_t science, int64_t points) {
    // The subscript makes an empty entry at level 0 for a science that has none yet, so the first
    // donation needs no special case.
    AllianceSciences::Progress& progress = realm.of<AllianceSciences>(aid).known[science];
    const int before = progress.star;
    progress.point += points;
    // One gift may fill several stars. If the next two cost 100 and 120 points, 250 points fill
    // both and leave 30 towards the third. The loop ends when the points fall short or when there
    // is no price for a further star.
    while (const auto needed = allianceltCtrl::getSciStarLvUpNeedPoint(science, progress.level, progress.star + 1)) {
        if (progress.point < *needed) break;
        progress.point -= *needed;
        ++progress.star;
    }
    // Reads the record again through the realm, so it sees the stars just added. With the last one
    // filled the remainder is dropped and does not count towards the next level.
    if (hasAllStars(realm, aid, science)) progress.point = 0;
    return progress.star > before;
}

/// What a member whom the realm plays would choose: a recommended one first.
std::optional<int64_t> choiceOf(Realm& realm, int64_t aid, bool (*suits)(const Realm&, int64_t, int64_t)) {
    // The order of the list decides here, not the dice: the first recommended science that suits
    // is taken. Only when none does is one drawn from all that suit, and an empty result means
    // that there is nothing to do.
    for (const int64_t id : realm.read<AllianceSciences>(aid).recommended)
        if (suits(realm, aid, id)) return id;
    std::vector<int64_t> others;
    for (const allianceltCtrl::ScienceRow& science : allianceltCtrl::sciences())
        if (suits(realm, aid, science.id)) others.push_back(science.id);
    return others.empty() ? std::nullopt : std::optional(realm.dice().pick(others));
}

/// A science that is done is no longer recommended; an officer names another.
void recommendNext(Realm& realm, int64_t aid, int64_t done) {
    // The order of the two conditions matters, for the second one already erases. Were it asked
    // first, a science with levels still to come would lose its recommendation. Nothing more
    // happens if the finished one was not on the list.
    if (!isAtTop(realm, aid, done) || !std::erase(realm.of<AllianceSciences>(aid).recommended, done)) return;
    const Uid officer = simulatedHolderOf(realm, aid, gAPermission::ASCIENCE_RECOMMEND);
    const auto next = officer ? choiceOf(realm, aid, takesDonations) : std::nullopt;
    if (next) recommendScience(realm, officer, *next, true);
}

// Runs when a research is due and is the only place where a level rises in the normal course of
// play.
const Event scienceResearched("allianceScienceResearched", [](Realm& realm, int64_t aid) {
    // A copy, not a reference: the running research is emptied below, while its science and
    // officer are still needed for the log and the messages.
    const AllianceSciences::Research done = realm.read<AllianceSciences>(aid).research;
    if (!done.science || !findAlliance(realm, aid)) return;
    AllianceSciences& sciences = realm.of<AllianceSciences>(aid);
    // Frees the single place for research, so that the next one can be started.
    sciences.research = {};
    // Replaces the whole progress, which sets stars and points to zero: level 3 with full stars
    // becomes level 4 with none. Below the top level the science then takes donations again.
    sciences.known[done.science] = {.level = sciences.known[done.science].level + 1};
    // Must follow the new level, since recommendNext asks whether the science is now at its top.
    recommendNext(realm, aid, done.science);
    writeAllianceLog(realm, aid, {.tp = gALogType::TECHNOLOGY_REACH, .user = cardOf(realm, done.officer).nickName, .tech = done.science});
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_STUDY_END{done.science});
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_SCIENCE_DATA_BACK{});  // perhaps a group has opened
});
// Keeps the event in step with the record, so that code which changes the research need not plan
// anything itself. An end that has already passed is moved to the present: with the clock at 1000
// and an end at 900 the event is set for 1000. Without a running science the planned event is
// cancelled.
const AfterChange<AllianceSciences> planResearch([](Realm& realm, int64_t aid) {
    const AllianceSciences::Research& running = realm.read<AllianceSciences>(aid).research;
    if (running.science) scienceResearched.at(realm, std::max(realm.now(), running.ends), aid);
    else scienceResearched.cancel(realm, aid);
});

// Each science gives its step times its level, so a step of 5 at level 3 adds 15. Stars and points
// add nothing before the research is done, and effects that the sum does not want are passed over
// before the lookup.
const AllianceEffectSource whatSciencesGive([](const Realm& realm, int64_t aid, EffectSum& sum) {
    const auto& known = realm.read<AllianceSciences>(aid).known;
    for (const allianceltCtrl::ScienceRow& science : allianceltCtrl::sciences())
        if (const auto found = sum.wants(science.effect) ? known.find(science.id) : known.end(); found != known.end())
            sum.add(gBuffSource::TECHNOLOGY, science.effect, science.step * found->second.level);
});

// --- The members whom the realm plays

const Habit donating("donateToScience", {.who = Circle::Allies, .every = 6min}, [](Realm& realm, Uid lord) {
    // The science is chosen once, then the tiers are tried from the highest down until a donation
    // succeeds. A refusal, for instance because the tier is not asked of this lord, leads to the
    // next lower tier; without a science the loop does not start.
    const auto science = choiceOf(realm, allianceIdOf(realm, lord), takesDonations);
    for (int tier = gAScienceDonateType::Senior; science && tier >= gAScienceDonateType::Junior; --tier)
        if (!donateToScience(realm, lord, *science, tier)) return;
});

// The lord whose turn it is only gives the occasion; the one who acts is an officer holding the
// right to research. The result is ignored on purpose of simplicity: if a research already runs,
// researchScience refuses and nothing changes.
void letOfficerResearch(Realm& realm, int64_t aid) {
    const Uid officer = simulatedHolderOf(realm, aid, gAPermission::RESEARCH_TECH);
    const auto science = officer ? choiceOf(realm, aid, isReadyForResearch) : std::nullopt;
    if (science) researchScience(realm, officer, *science);
}
const Habit scholars("researchScience", {.who = Circle::Allies, .every = 25min},
                     [](Realm& realm, Uid lord) { letOfficerResearch(realm, allianceIdOf(realm, lord)); });

/// The officers of an alliance begin to work when a player can see it.
const MembershipListener wakeScholars([](Realm& realm, const MembershipListener::Change& change) {
    // Lets research start at once when a player joins, without waiting for the next turn of the
    // habit.
    if (change.joined && !isSimulated(change.lord)) letOfficerResearch(realm, change.aid);
});

// --- Cheats

const Cheat finishResearch("allianceResearch", "", "his alliance's research is done", [](Realm& realm) -> ErrCode {
    // Only the end is moved to the present. The hook on the record then plans the usual event, so
    // level, log and messages come about as after a full wait.
    AllianceSciences& sciences = realm.of<AllianceSciences>(allianceIdOf(realm, realm.uid()));
    if (!sciences.research.science) return Cheat::misused;
    sciences.research.ends = realm.now();
    return Cheat::done;
});
const Cheat setScience("allianceScience", "SCIENCE LEVEL STARS", "how far a science of his alliance is",
                       [](Realm& realm, int64_t science, int level, int stars) -> ErrCode {
                           const int64_t aid = allianceIdOf(realm, realm.uid());
                           const auto* row = allianceltCtrl::findScience(science);
                           if (!aid || !row || level < 0 || level > row->maxLevel || stars < 0 || stars > row->maxStar)
                               return Cheat::misused;
                           // Replaces the progress, so points towards the next star are lost. The
                           // checks above keep level and stars within the science's own limits,
                           // both ends included.
                           realm.of<AllianceSciences>(aid).known[science] = {.level = level, .star = stars};
                           realm.post(MESSAGE_ALLIANCE_SCIENCE_DATA_BACK{});
                           return Cheat::done;
                       });
}  // namespace

/// An alliance of the first day has something of everything: full stars, half a way, a science that is done, and groups still closed.
void AllianceSciences::found(const Realm& realm, int64_t aid) {
    // These are ids of sciences: the ready ones get all their stars and can be researched at once,
    // the done one stands at its highest level.
    constexpr int64_t mostMembers = 1, done = 10, ready[] = {mostMembers, 4, 7};
    // An alliance that was not there at the founding starts with nothing known.
    if (!allianceAtFounding(realm, aid)) return;
    // Seeded from the realm, a fixed word and the aid, so the result depends on these and not on
    // when the record is first made.
    Dice dice(realm.seed(), "allianceSciences", aid);
    for (const allianceltCtrl::ScienceRow& science : allianceltCtrl::sciences()) {
        // The highest level to begin with, by group. Groups count from 1, so group 1 reads 5 and
        // group 2 reads 3, while the zeros leave groups 3 and 4 untouched. A further group would
        // need a further entry here.
        constexpr int highest[] = {5, 3, 0, 0};
        Progress& progress = known[science.id];
        const int most = highest[science.group - 1];
        if (!most) continue;
        // In group 1 the level lies between 3 and 5, in group 2 between 1 and 3. The stars stop
        // one short of the full number, so that donations are still possible.
        progress = {.level = int(dice.roll(most - 2, most)), .star = int(dice.roll(0, science.maxStar - 1))};
        if (science.id == mostMembers) progress.level = 0;  // its places are counted in the alliance's limit
        if (science.id == done) progress = {.level = science.maxLevel};
        // The points stay below the price of the next star, at most 99 if it costs 100; otherwise
        // a star would be due that nobody was given.
        if (std::ranges::count(ready, science.id)) progress.star = science.maxStar;
        else if (const auto needed = allianceltCtrl::getSciStarLvUpNeedPoint(science.id, progress.level, progress.star + 1))
            progress.point = dice.roll(0, *needed - 1);
    }
    recommended = {2};
}

int researchedLevelOf(const Realm& realm, int64_t aid, int64_t science) { return progressOf(realm, aid, science).level; }

// Adds up levels across all groups. This sum is what opens groups, so progress anywhere counts:
// levels 5, 3 and 4 make 12.
int64_t totalScienceLevelOf(const Realm& realm, int64_t aid) {
    int64_t total = 0;
    for (const auto& [id, progress] : realm.read<AllianceSciences>(aid).known) total += progress.level;
    return total;
}

// An unknown id counts as closed. The callers in this code ask this first, before they look up the
// limits of a science.
bool isScienceOpen(const Realm& realm, int64_t aid, int64_t science) {
    const auto* row = allianceltCtrl::findScience(science);
    return row && totalScienceLevelOf(realm, aid) >= allianceltCtrl::levelsToOpen(row->group);
}

bool takesDonations(const Realm& realm, int64_t aid, int64_t science) {
    return isScienceOpen(realm, aid, science) && !isAtTop(realm, aid, science) && !hasAllStars(realm, aid, science);
}

Science describeScience(const Realm& realm, int64_t aid, int64_t science) {
    const AllianceSciences::Progress& progress = progressOf(realm, aid, science);
    const bool isRecommended = std::ranges::count(realm.read<AllianceSciences>(aid).recommended, science) != 0;
    return {.id = science, .lv = progress.level, .star = progress.star, .point = progress.point, .isRecommended = isRecommended};
}

// The boost counts in thousandths: 3600 seconds under a boost of 200 become 3600 * 1000 / 1200 =
// 3000. Multiplying first keeps the precision, and the division rounds down to whole seconds.
ResearchTime researchTimeOf(const Realm& realm, Uid officer, int64_t science) {
    const int64_t usual = allianceltCtrl::researchSeconds(science, researchedLevelOf(realm, allianceIdOf(realm, officer), science));
    return {usual, usual * 1000 / (1000 + effectOf(realm, officer, gBuffEffect::AT_RESEARCH_SPEED_BOOST))};
}

// Every refusal comes before the first change, so a rejected donation costs neither goods nor
// waiting time.
ErrCode donateToScience(Realm& realm, Uid lord, int64_t science, int tier) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return allianceErrors::notMember;
    // The same answer covers a closed science, one at its top level and one whose stars are full.
    if (!takesDonations(realm, aid, science)) return allianceErrors::scienceFull;
    const auto resource = resourceAskedOf(realm, lord, science, tier);
    if (!resource) return allianceErrors::notAsked;
    const int level = researchedLevelOf(realm, aid, science);
    const ItemStack price{*resource, allianceltCtrl::getDonateCost(science, level, tier, *resource)};
    if (const ErrCode err = checkGift(realm, lord, realm.read<Donor>(lord).science, price)) return err;

    using enum gAScienceLv;
    constexpr std::pair<gAScienceLv, gAScienceLv> keys[] = {
        {JUNIOR_HONOR, JUNIOR_SCI_POINT}, {MIDDLE_HONOR, MIDDLE_SCI_POINT}, {SENIOR_HONOR, SENIOR_SCI_POINT}};
    // Tiers count from 1, so tier 3 reads the third pair. The index has no check of its own here
    // and relies on the tier having been accepted above.
    const auto [honor, points] = keys[tier - 1];
    const int64_t given = allianceltCtrl::scienceLvInfo(science, level, points);
    // Adds the waiting time of this gift to the donor's record, the same one that checkGift looked
    // at before.
    realm.of<Donor>(lord).science.grow(realm.now(), gConstValue::ALLIANCE_DONATE_CD_TIME_EVERYTIME);
    giveToAlliance(realm, lord,
                   {.price = price,
                    .honor = allianceltCtrl::scienceLvInfo(science, level, honor),
                    .points = given,
                    .honorBonus = honorBonusOf(realm, lord),
                    .scoreBonus = scoreBonusOf(realm, lord)});
    // The science grows by the plain points of the tier; the bonuses for honour and score go to
    // giveToAlliance alone.
    const bool hasNewStar = addPoints(realm, aid, science, given);
    // The player gets an answer to each of his own donations. Those of others are announced only
    // when they fill a star.
    if (lord == realm.uid()) realm.post(MESSAGE_ALLIACNE_DONATE_SUCCESS{science});
    else if (hasNewStar) postToAlliance(realm, aid, MESSAGE_ALLIANCE_SCIENCE_DATA_BACK{});
    return gErrDef::Err_None;
}

ErrCode researchScience(Realm& realm, Uid officer, int64_t science) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::RESEARCH_TECH)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    if (realm.read<AllianceSciences>(aid).research.science) return allianceErrors::researchRuns;
    // Also the answer for a closed science and for one at its top level.
    if (!isReadyForResearch(realm, aid, science)) return allianceErrors::starsMissing;
    // Fixed at the start with the bonus of the officer who begins; a bonus that changes later does
    // not move the end.
    const int64_t seconds = researchTimeOf(realm, officer, science).now;
    // Writing the record is enough to have the end planned. The stars stay full until then, so the
    // science takes no donations meanwhile. The officer is kept for the log entry at the end.
    realm.of<AllianceSciences>(aid).research = {science, seconds, realm.now() + seconds, officer};
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_STUDY_BACK{science});
    return gErrDef::Err_None;
}

ErrCode recommendScience(Realm& realm, Uid officer, int64_t science, bool isRecommended) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::ASCIENCE_RECOMMEND)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    const auto& listed = realm.read<AllianceSciences>(aid).recommended;
    // Refuses a request that would change nothing: naming a science that is already listed, or
    // removing one that is not.
    if (!isScienceOpen(realm, aid, science) || (std::ranges::count(listed, science) != 0) == isRecommended)
        return gErrDef::Err_ILLEGAL_PARAMS;
    // The limit holds for adding only, so a full list can still be shortened.
    if (isRecommended && listed.size() >= AllianceSciences::mostRecommended) return allianceErrors::tooManyRecommended;
    std::vector<int64_t>& recommended = realm.of<AllianceSciences>(aid).recommended;
    if (isRecommended) recommended.push_back(science);
    else std::erase(recommended, science);
    if (isRecommended) postToAlliance(realm, aid, MESSAGE_ALLIANCE_SCIENCE_ADD_RECOMMEND_SUCCESS{});
    else postToAlliance(realm, aid, MESSAGE_ALLIANCE_SCIENCE_REMOVE_RECOMMEND_SUCCESS{});
    return gErrDef::Err_None;
}
