#include "state/kingdom/population.h"

#include <cmath>
#include <numbers>

#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/mapDef.h"
#include "base/constants/worldMapDef.h"
#include "engine/store/table.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/names.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/stature.h"
#include "state/worldMap/terrain.h"

namespace {
constexpr Tile firstPlayersTile{500, 500};
constexpr int playersTileCount = 32, unalliedAtHome = 40, unalliedAbroad = 10;
constexpr int greatCastle = 110;  // from here on a lord may fight the seasonal war
constexpr int grownCastle = 12;   // the levels up to here take hours, and few stop before

/// How an alliance begins: a row of alliances.csv at home, made up elsewhere.
struct AlliancePlan {
    std::string abbr, name, language, manifesto, notice;
    int64_t flag = 1, joinPower = 0;
    int members = 0, limit = gConstValue::ALLIANCE_INIT_MEMBER_LIMIT, joinLevel = 0;
    bool isPrivate = false;
    int leastCastle = 1, mostCastle = 1;
    int great = 0;  // members with a great castle, beyond that range
    int days = 0, leaderAway = 0;
    Tile middle;

    void read(const engine::Cells& cells) {
        cells(NAMED(abbr, name, language, flag, members, limit, joinLevel, joinPower, leastCastle, mostCastle, great, days));
        cells(NAMED(leaderAway, manifesto, notice, middle.x, middle.y)), cells("private", isPrivate);
    }
};
const engine::Table<AlliancePlan> homePlans("alliances");

/// The first lords at home, whom other tables and the scripts know by id.
struct NamedLord {
    std::string name, language, avatar, alliance;
    int64_t head = 1, sourceKid = 0;
    int castle = 1;

    COLUMNS(name, language, head, avatar, castle, sourceKid, alliance)
};
const engine::Table<NamedLord> namedLords("lords");

/// The land of one kingdom while cities are put on it.
class Land {
public:
    explicit Land(int64_t kid) : terrain_(kid), taken_(side * side) {}

    /// A free place in the circle, which widens as it fills.
    Tile settle(Dice& dice, Tile middle, double radius) {
        for (;; radius += 0.25) {
            const double distance = radius * std::sqrt(dice.fraction()), angle = 2 * std::numbers::pi * dice.fraction();
            const Tile tile{middle.x + int(std::lround(distance * std::cos(angle))),
                            middle.y + int(std::lround(distance * std::sin(angle)))};
            if (isFree(tile)) return take(tile);
        }
    }
    Tile take(Tile tile) {
        for (int x = tile.x - gCitySize; x <= tile.x + gCitySize; ++x)
            for (int y = tile.y - gCitySize; y <= tile.y + gCitySize; ++y) taken_[x * side + y] = true;
        return tile;
    }

private:
    static constexpr int side = gMapMaxCoordinate + 1, rim = 10;
    bool isFree(Tile tile) const {
        constexpr MapRect inland{rim, rim, side - rim, side - rim};
        return inland.contains(tile) && !taken_[tile.x * side + tile.y] && terrain_.isOpen(tile, gCitySize);
    }

    MapTerrain terrain_;
    std::vector<bool> taken_;  // where a further city would touch one
};

/// Peoples one kingdom.
class Founder {
public:
    Founder(Population& population, NameGiver& names, int64_t kid, Dice dice, int64_t time)
        : population_(population), names_(names), kid_(kid), dice_(dice), time_(time), land_(kid) {}

    void foundHome();
    void foundAbroad();

private:
    SeededLord& addLord(NameGiver::Name name, int castle);
    SeededLord& addStranger(std::string_view language, int castle);
    void addAlliance(const AlliancePlan& plan, std::vector<Uid> members);
    void giveRanks(AllianceRecord& alliance, std::vector<Uid> members);
    void giveRelations(size_t count);
    void addUnallied(int count);
    AlliancePlan madeUpPlan(int members, int great);
    int castleBetween(int least, int most);
    int roll(int least, int most) { return int(dice_.roll(least, most)); }
    SeededLord& lord(Uid uid) { return population_.lords[uid - Population::firstUid]; }

    Population& population_;
    NameGiver& names_;
    int64_t kid_;
    Dice dice_;
    int64_t time_;
    Land land_;
};

/// Small castles are the most common.
int Founder::castleBetween(int least, int most) { return least + int((most - least + 1) * std::pow(dice_.fraction(), 2.5)); }

SeededLord& Founder::addLord(NameGiver::Name name, int castle) {
    const Uid uid = Population::firstUid + std::ssize(population_.lords);
    SeededLord& lord = population_.lords.emplace_back();
    lord.uid = uid;
    lord.name = std::move(name.text);
    lord.head = name.head;
    lord.language = languageOfCode(name.language);
    lord.kid = kid_;

    lord.firstCastle = castle;
    const int more = std::max(roll(0, 30 + castle / 4), (grownCastle - castle) / 2);
    lord.lastCastle = std::min(castle + more, castle < greatCastle ? greatCastle - 1 : highestCastle);
    lord.secondsForALevel = dice_.roll(4 * span::day, 20 * span::day);
    lord.lag = roll(0, std::min(3, castle / 4));
    lord.vip = dice_.chance(0.3) ? 0 : roll(1, 3) + castle / 8;
    lord.armyPerMille = roll(600, 1500);
    lord.favouriteCamp = dice_.pick(gSoldierCamps);

    lord.visitEvery = dice_.roll(3 * span::hour, 14 * span::hour);
    lord.visitLasts = lord.visitEvery * roll(15, 45) / 100;
    lord.firstVisit = -dice_.roll(0, lord.visitEvery);
    return lord;
}

SeededLord& Founder::addStranger(std::string_view language, int castle) {
    SeededLord& lord = addLord(names_.lord(language), castle);
    if (dice_.chance(0.04)) lord.sourceKid = (kid_ - 1 + dice_.roll(1, kingdomCount - 1)) % kingdomCount + 1;
    return lord;
}

/// By the size of their castles: the leader, one to three posts, then ever more of each lower rank.
void Founder::giveRanks(AllianceRecord& alliance, std::vector<Uid> members) {
    using namespace gAllianceRank;
    std::ranges::stable_sort(members, std::greater(), [this](Uid uid) { return lord(uid).firstCastle; });
    const int count = int(members.size()), share = std::max(1, count / 12);
    std::vector posts{gAllianceOfficial::COMMANDER, gAllianceOfficial::DIPLOMATS, gAllianceOfficial::PLANNERS,
                      gAllianceOfficial::RECRUITER};
    dice_.shuffle(posts);
    posts.resize(std::min(share, 3));

    std::vector<AllianceRecord::Member> seats{{R5, gAllianceOfficial::LEADER}};
    for (const int post : posts) seats.push_back({OFFICIAL, post});
    seats.insert(seats.end(), share, {R4});
    seats.insert(seats.end(), count / 5, {R3});
    seats.insert(seats.end(), count / 4, {R2});
    seats.resize(count, {R1});
    for (int i = 0; i < count; ++i) {
        seats[i].joined = i == 0 ? alliance.founded : dice_.roll(alliance.founded, time_ - span::day);
        alliance.members[members[i]] = seats[i];
    }
}

/// `members`: the named lords among them.
void Founder::addAlliance(const AlliancePlan& plan, std::vector<Uid> members) {
    for (int made = 0; std::ssize(members) < plan.members; ++made) {
        const int castle = made < plan.great ? roll(greatCastle, highestCastle) : castleBetween(plan.leastCastle, plan.mostCastle);
        members.push_back(addStranger(dice_.chance(0.8) ? plan.language : "", castle).uid);
    }
    AllianceRecord alliance{.aid = Population::firstAid + std::ssize(population_.alliances),
                            .kid = kid_,
                            .founded = time_ - plan.days * span::day,
                            .abbr = plan.abbr,
                            .fullName = plan.name,
                            .manifesto = plan.manifesto,
                            .notice = plan.notice,
                            .flag = plan.flag,
                            .language = languageOfCode(plan.language),
                            .isPrivate = plan.isPrivate,
                            .joinLevel = plan.joinLevel,
                            .joinPower = plan.joinPower,
                            .memberLimit = plan.limit,
                            .middle = plan.middle};
    giveRanks(alliance, members);
    for (const auto& [uid, member] : alliance.members) {
        lord(uid).aid = alliance.aid;
        lord(uid).tile = land_.settle(dice_, plan.middle, 3 + 2.2 * std::sqrt(plan.members));
        const bool isNamed = uid < Population::firstUid + std::ssize(namedLords.rows());
        if (member.rank == gAllianceRank::R1 && !isNamed && dice_.chance(0.1))
            lord(uid).goneSince = dice_.roll(member.joined, time_ - span::day);
    }
    if (plan.leaderAway) lord(alliance.leader()).goneSince = time_ - plan.leaderAway * span::day;
    population_.alliances.push_back(std::move(alliance));
}

/// Among the last so many alliances. Of each four in a row two are allies, and enemies of the other two.
void Founder::giveRelations(size_t count) {
    const auto alliances = std::span(population_.alliances).last(count);
    for (size_t i = 0; i < count; ++i) {
        const auto relate = [&](size_t other, int relation) { alliances[i].relations.try_emplace(alliances[other % count].aid, relation); };
        if ((i ^ 1) < count) relate(i ^ 1, gAllianceRelationType::ALLY);
        relate(i ^ 2, gAllianceRelationType::ENEMY);
        relate(i + 4, gAllianceRelationType::FRIENDLY);
    }
}

/// Every fourth is the player's neighbour.
void Founder::addUnallied(int count) {
    for (int i = 0; i < count; ++i) addStranger({}, castleBetween(1, 30)).tile = land_.settle(dice_, firstPlayersTile, i % 4 ? 400 : 18);
}

void Founder::foundHome() {
    population_.playersTiles = {land_.take(firstPlayersTile)};
    std::map<std::string, std::vector<Uid>> namedMembers;
    for (const NamedLord& named : namedLords.rows()) {
        SeededLord& lord = addLord({named.name, named.language, named.head}, named.castle);
        lord.avatar = named.avatar;
        lord.sourceKid = named.sourceKid;
        if (named.alliance.empty()) lord.tile = land_.settle(dice_, firstPlayersTile, 10);
        namedMembers[named.alliance].push_back(lord.uid);
    }
    for (const AlliancePlan& plan : homePlans.rows()) addAlliance(plan, namedMembers[plan.abbr]);
    giveRelations(homePlans.rows().size());
    addUnallied(unalliedAtHome - int(namedMembers[""].size()));
    while (population_.playersTiles.size() < playersTileCount)
        population_.playersTiles.push_back(land_.settle(dice_, firstPlayersTile, 30));
}

AlliancePlan Founder::madeUpPlan(int members, int great) {
    const NameGiver::Name name = names_.alliance();
    AlliancePlan plan{.abbr = names_.abbreviation(), .name = name.text, .language = name.language};
    for (const AlliancePlan& home : homePlans.rows())
        if (home.language == plan.language && (plan.manifesto.empty() || dice_.chance(0.2))) plan.manifesto = home.manifesto;
    plan.flag = roll(1, 15);
    plan.members = members;
    plan.isPrivate = dice_.chance(0.3);
    plan.leastCastle = 1 + 2 * great;
    plan.mostCastle = std::min(greatCastle - 1, 3 * members);
    plan.great = great;
    plan.days = roll(30, 400);
    plan.middle = {roll(300, 900), dice_.chance(0.5) ? roll(300, 540) : roll(660, 900)};  // clear of the black land
    return plan;
}

void Founder::foundAbroad() {
    struct Size {
        int members, great;
    };
    constexpr Size sizes[] = {{40, 9}, {32, 6}, {28, 4}, {26, 3}, {22, 2}, {18, 1}, {14, 0}, {10, 0}};
    for (const auto [members, great] : sizes) addAlliance(madeUpPlan(members, great), {});
    giveRelations(std::size(sizes));
    addUnallied(unalliedAbroad);
}
}  // namespace

int SeededLord::castleAt(int64_t age) const {
    int castle = firstCastle;
    for (; castle < std::min(grownCastle, lastCastle); ++castle) {
        const int64_t took = secondsForALevel * castle * castle / (grownCastle * grownCastle);
        if (age < took) return castle;
        age -= took;
    }
    return int(std::min<int64_t>(lastCastle, castle + age / secondsForALevel));
}

static std::pair<int64_t, int> columnOf(const Population::FirstCity& city) { return {city.kid, city.tile.x}; }

Population foundPopulation(uint64_t seed, int64_t time) {
    NameGiver names(Dice(seed, "names"));
    for (const NamedLord& lord : namedLords.rows()) names.reserve(lord.name);
    for (const AlliancePlan& plan : homePlans.rows()) names.reserve(plan.abbr), names.reserve(plan.name);

    Population population;
    for (int64_t kid = 1; kid <= kingdomCount; ++kid) {
        Founder founder(population, names, kid, Dice(seed, "kingdom", kid), time);
        if (kid == homeKingdom) founder.foundHome();
        else founder.foundAbroad();
    }
    for (const SeededLord& lord : population.lords) population.cities.push_back({lord.kid, lord.tile, lord.uid});
    std::ranges::sort(population.cities, {}, columnOf);
    return population;
}

const Population& populationOf(const Realm& realm) {
    static Population population;
    static std::optional<std::pair<uint64_t, int64_t>> foundedBy;
    if (const std::pair by{realm.seed(), realm.founded()}; by != foundedBy) {
        population = foundPopulation(by.first, by.second);
        foundedBy = by;
    }
    return population;
}

const SeededLord* Population::lord(Uid uid) const {
    return uid >= firstUid && uid - firstUid < std::ssize(lords) ? &lords[uid - firstUid] : nullptr;
}

const AllianceRecord* Population::alliance(int64_t aid) const {
    return aid >= firstAid && aid - firstAid < std::ssize(alliances) ? &alliances[aid - firstAid] : nullptr;
}

std::span<const SeededLord> Population::lordsOf(int64_t kid) const {
    const auto found = std::ranges::equal_range(lords, kid, {}, &SeededLord::kid);
    return {found.begin(), found.end()};
}

std::span<const Population::FirstCity> Population::citiesBetween(int64_t kid, int firstColumn, int lastColumn) const {
    return {std::ranges::lower_bound(cities, std::pair(kid, firstColumn), {}, columnOf),
            std::ranges::upper_bound(cities, std::pair(kid, lastColumn), {}, columnOf)};
}
