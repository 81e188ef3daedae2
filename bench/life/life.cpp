#include "life.h"

#include <fmt/format.h>

#include <cmath>

#include "app/MyApp.h"
#include "app/play/script.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "sensibleLord.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/army/army.h"
#include "state/army/troopIds.h"
#include "state/battle/fights.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/guide/tasks.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/player/lord.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/marches.h"
#include "untold.h"

namespace {
/// What befell the player's city.
struct Attacks {
    int count = 0;
    int64_t dead = 0;
} attacks;

const FightListener watch([](Realm& realm, const Fought& fought) {
    if (fought.occasion.kind != "city" || fought.occasion.subject != realm.uid()) return;
    ++attacks.count;
    attacks.dead += battle::countOf(fought.result.of(realm.uid()).dead);
});

constexpr int followerDays = 20;

/// The day on which the player used each kind of thing first. A higher level or number is nothing new, nor is what comes of a march.
std::map<std::string, int64_t> firstUses;
void noteUse(const Realm& realm, const std::string& what) { firstUses.try_emplace(what, numberOf(Period::Day, realm.now())); }

const DeedListener usesFeature([](Realm& realm, const DoneDeed& done) {
    static const std::set<std::string_view> others{"spend", "useItem",  "collect",   "train",     "heal",
                                                   "kill",  "win",      "gather",    "hunt",      "explore",
                                                   "dig",   "slayBoss", "reinforce", "transport", "reachField"};
    if (done.lord == realm.uid() && !others.contains(done.deed.name))
        noteUse(realm, done.deed == gDeed::BUILD ? fmt::format("building {}", done.about) : std::string(done.deed.name));
});
const MarchListener sendsMarch([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
    const bool isToGold = march.goal.type == gMapObjTypeDef::mapObjTypeResource && kindOf(march.goal).resource == gIDDef::GOLD;
    if (march.lord == realm.uid() && change == MarchListener::Change::Started)
        noteUse(realm, fmt::format("march {} to {}{}", march.purpose, march.goal.type, isToGold ? ", gold" : ""));
});

int dullDays(const Realm& realm) {
    int dull = 0;
    for (int day = 1; day <= followerDays; ++day) {
        const int64_t number = numberOf(Period::Day, realm.read<Lord>(realm.uid()).created) + day - 1;
        if (std::ranges::count(firstUses, number, &std::pair<const std::string, int64_t>::second)) continue;
        fmt::print(stderr, "Nothing is new on day {}\n", day);
        ++dull;
    }
    return dull;
}

/// Days in a row.
struct Row {
    int running = 0, longest = 0;
    void add(bool goesOn) { longest = std::max(longest, running = goesOn ? running + 1 : 0); }
};

/// The book that is kept of a life.
class Chronicle {
public:
    explicit Chronicle(const SensibleLord& lord) : lord_(lord), collected_(collected()), progress_(progress()) {}
    void endDay();
    Life sum(bool wasNewcomer, bool wasFollower) const;

private:
    int64_t collected() const { return deedCount(realm_, me_, gDeed::COLLECT, gIDDef::FOOD); }
    int64_t progress() const {
        return castleLevelOf(realm_, me_) + deedCount(realm_, me_, gDeed::RESEARCH) + deedCount(realm_, me_, gDeed::STAR);
    }
    int64_t soldiers() const;

    const Realm& realm_ = Realm::seen();
    const Uid me_ = realm_.uid();
    const SensibleLord& lord_;
    int64_t collected_, progress_;  // by the last evening
    int days_ = 0, idleDays_ = 0, attacks_ = 0, firstAttacks_ = 0, strongholds_ = 0;
    double harvested_ = 0, grown_ = 0;
    bool hasRoom_ = true;  // for what he harvests
    size_t tasks_ = 0;     // of his chapters, rewarded
    Row peace_, still_, idle_;
};

void Chronicle::endDay() {
    constexpr int firstDays = 3;
    if (++days_ <= firstDays) firstAttacks_ = attacks.count;
    peace_.add(std::exchange(attacks_, attacks.count) == attacks.count);
    still_.add(std::exchange(progress_, progress()) == progress());
    const size_t tasks = realm_.read<Tasks>(me_).rewarded.size();
    idle_.add(std::exchange(tasks_, tasks) == tasks && VeskDGetCtrl<newPlayerTaskCtrl>().getCurChapterID());
    idleDays_ += days_ >= 3 && days_ <= followerDays && idle_.running;
    const int64_t collectedBefore = std::exchange(collected_, collected());
    const bool hadRoom = std::exchange(hasRoom_, ownCount(gIDDef::FOOD) < 0.9 * gConstValue::RES_MAX_TOTAL);
    if (days_ > 1 && hadRoom && hasRoom_) {  // the first day lacks what grew in the night before it
        harvested_ += double(collected_ - collectedBefore);
        grown_ += 24 * lord_.yieldOf(BUILDID::FARM);
    }
    for (const auto& [id, hold] : realm_.kingdom<StrongholdHolds>().holds)
        strongholds_ += hold.aid && hold.aid == allianceIdOf(realm_, me_);
}

int64_t Chronicle::soldiers() const {
    int64_t count = 0;
    for (const auto& [kind, number] : wholeArmyOf(realm_, me_)) count += serviceFunctions::isTrapID(kind) ? 0 : number;
    return count;
}

Life Chronicle::sum(bool wasNewcomer, bool wasFollower) const {
    const auto lords = populationOf(realm_).lordsOf(homeKingdom);
    const int64_t age = realm_.now() - realm_.founded();
    const auto growing =
        std::ranges::count_if(lords, [&](const SeededLord& lord) { return !lord.goneSince && lord.castleAt(age) < lord.lastCastle; });
    return {.firstAttacks = wasNewcomer ? firstAttacks_ : NAN,
            .longestPeace = double(peace_.longest),
            .dead = 100 * double(attacks.dead) / double(std::max<int64_t>(1, soldiers())),
            .harvested = 100 * harvested_ / grown_,
            .longestStill = double(still_.longest),
            .longestIdle = wasNewcomer ? double(idle_.longest) : NAN,
            .idleDays = wasFollower ? idleDays_ : NAN,
            .dullDays = wasFollower ? dullDays(realm_) : NAN,
            .strongholds = double(strongholds_) / days_,
            .honour = wasFollower ? NAN : double(ownCount(gIDDef::ALLIANCE_HONOR)),  // no task leads to what it buys
            .growing = 100 * double(growing) / double(lords.size()),
            .untold = double(nameUntold())};
}
}  // namespace

Life live(std::string_view start, int days, uint64_t seed, bool heals) {
    const bool isFollower = start == followerStart, isNewcomer = isFollower || start == play::newcomerStart;
    MyApp::run({.engine = {.language = "en"}, .realm = {.clockByHand = true, .seed = seed}});
    for (const play::Answer& answer : {play::leadTo(isFollower ? play::newcomerStart : start), play::command("habits all")})
        if (!answer.ok) fmt::print(stderr, "{}\n", answer.text), std::exit(2);
    for (const char* gift : {"give 810201 5", "give 810301 3", "cheat vip 5 100000", "cheat dress 9006101 100000"})
        play::command(gift);  // they end by themselves: is he told?
    VesDRemoveAllMessage();   // no screen follows what happens
    if (heals) watchRules();  // the other life is only asked for its peace

    const Realm& realm = Realm::seen();
    const int64_t begins = realm.now();
    SensibleLord lord(heals, isFollower);
    Chronicle chronicle(lord);
    if (isFollower) days = std::min(days, followerDays);
    for (int day = 0; day < days; ++day) {
        const bool isEager = isNewcomer && day < 2;
        for (const int64_t hour : {0, 5, 16}) {
            lord.rest(std::max<int64_t>(0, begins + day * span::day + hour * span::hour - realm.now()));
            if (isFollower) day ? lord.visit(4, 3 * span::minute) : lord.visit(hour ? 15 : 60, span::minute);
            else isEager ? lord.visit(day || hour ? 30 : 90, span::minute) : lord.visit(5, 3 * span::minute);
        }
        chronicle.endDay();
    }
    return chronicle.sum(isNewcomer, isFollower);
}
