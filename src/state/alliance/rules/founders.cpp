/*
 * Supplies what an alliance from the realm's founding starts with: members, temper, points, black
 * and white list, and a made-up log of its last days. Everything derives from the population, a
 * table and dice seeded by the realm and the alliance, so the same realm yields the same past. The
 * lists and the log choose their neighbours through the same helpers and therefore agree. An
 * alliance founded later gets empty or default answers.
 */
#include "state/alliance/rules/founders.h"

#include "base/constants/allianceTerritoryDef.h"
#include "engine/store/table.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/mapChronicle.h"
#include "state/alliance/rules/standing.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/realm/existing.h"
#include "state/worldMap/allianceLand.h"

namespace {
struct TemperRow : AllianceTemper {
    COLUMNS(refuses, invites)
};
// Looked up by the alliance's abbreviation, not by its aid.
const engine::Table<TemperRow> tempers("alliances");

/// The alliance that stands so many places after this one among those of its kingdom.
const AllianceRecord& laterNeighbour(const Realm& realm, const AllianceRecord& alliance, size_t places) {
    std::vector<const AllianceRecord*> kingdom;
    for (const AllianceRecord& each : populationOf(realm).alliances)
        if (each.kid == alliance.kid) kingdom.push_back(&each);
    // Compares addresses, so the record must be the population's own and not a copy of it.
    const auto own = size_t(std::ranges::find(kingdom, &alliance) - kingdom.begin());
    // Wraps around: among five alliances, 7 places on means 2 places on. Where the number of
    // alliances divides the places, the alliance meets itself.
    return *kingdom[(own + places) % kingdom.size()];
}
// The log and AllianceLists::found() both rely on these two; other distances in only one of them
// would make the log contradict the lists.
const AllianceRecord& blackListedBy(const Realm& realm, const AllianceRecord& alliance) { return laterNeighbour(realm, alliance, 7); }
const AllianceRecord& whiteListedBy(const Realm& realm, const AllianceRecord& alliance) { return laterNeighbour(realm, alliance, 9); }

/// Makes up what could have happened to an alliance, with its real members and neighbours.
class Annalist {
public:
    // Keeps references to both, so they must outlive it. All draws come from one series of dice:
    // an added, dropped or reordered draw changes every later entry.
    Annalist(const Realm& realm, const AllianceRecord& alliance)
        : realm_(realm), alliance_(alliance), dice_(realm.seed(), "allianceLog", alliance.aid) {}

    /// Every kind once, and the everyday ones for the rest.
    std::vector<int> kinds(size_t count) {
        using namespace gALogType;
        // A kind that stands here twice comes up about twice as often.
        constexpr int everyday[] = {JOIN_ALLIANCE,
                                    QUIT_ALLIANCE,
                                    CITY_PLUNDER,
                                    RES_POINT_PLUNDER,
                                    TECHNOLOGY_REACH,
                                    SET_BUILDING,
                                    SET_BUILDING,
                                    DEMOLISH_BUILDING,
                                    AGREE_APPLY_JOIN_ALLIANCE,
                                    RECYCLING_BUILDING,
                                    TECHNOLOGY_REACH,
                                    CITY_PLUNDER,
                                    ALLIANCE_BUILD_BE_ATTACKED};
        // The two additions become one black and one white listing in nameListed(). A count below
        // these 11 still yields all 11.
        std::vector<int> kinds{ROME_ACTIVITY,        ADD_ALLIANCE_BWLIST,      ADD_ALLIANCE_BWLIST,       DEL_ALLIANE_BWLIST,
                               MODIFY_PERMISSION,    ALLIANCE_BUILD_BE_MASSED, ALLIANCE_PLAYER_GIFT,      ALLIANCE_BEAST_CALL,
                               ALLIANCE_TRIAL_BEAST, ALLIANCE_KILL_BEAST,      AGREE_INVITE_JOIN_ALLIANCE};
        while (kinds.size() < count) kinds.push_back(everyday[kinds.size() % std::size(everyday)]);
        dice_.shuffle(kinds);
        return kinds;
    }

    // Starts every entry with a random member and a tile near a city, then lets the kind replace
    // or add fields. Kinds without a case, such as JOIN_ALLIANCE, keep just that.
    AllianceLog tell(int kind, int64_t time) {
        using namespace gALogType;
        const AllianceRecord& foe = blackListedBy(realm_, alliance_);
        const Uid member = dice_.pick(alliance_.members).first;
        AllianceLog entry{.time = time, .tp = kind, .user = nameOf(member), .pos = tileNearby()};
        switch (kind) {
            case QUIT_ALLIANCE:
                // The present members are all still here, so a lord of the neighbour plays the one
                // who left.
                entry.user = anyOf(foe);
                break;
            case CITY_PLUNDER:
                // A plundered city lies at its owner's home, while a resource point keeps the tile
                // nearby. The attacker is filled in below for both.
                entry.pos = homeTileOf(realm_, member);
                [[fallthrough]];
            case RES_POINT_PLUNDER:
                entry.abbr = foe.abbr, entry.atk = anyOf(foe);
                break;
            case TECHNOLOGY_REACH:
                entry.tech = dice_.roll(1, 3);
                break;
            case ADD_ALLIANCE_BWLIST:
            case DEL_ALLIANE_BWLIST:
                nameListed(entry);
                break;
            case AGREE_APPLY_JOIN_ALLIANCE:
            case AGREE_INVITE_JOIN_ALLIANCE:
                // The leader stands for the one who let him in; the member is the one who joined.
                entry.cuser = leader(), entry.uuser = entry.user;
                break;
            case SET_BUILDING:
            case DEMOLISH_BUILDING:
            case RECYCLING_BUILDING:
                nameBuilding(entry);
                break;
            case ALLIANCE_BUILD_BE_ATTACKED:
            case ALLIANCE_BUILD_BE_MASSED:
                entry.defAbbr = alliance_.abbr, entry.objId = gAllianceBuilding::FLAG;
                entry.atkAbbr = foe.abbr, entry.atkUser = anyOf(foe), entry.isAtkWin = dice_.chance(0.5);
                break;
            case ALLIANCE_PLAYER_GIFT:
                entry.aAbbr = entry.bAbbr = alliance_.abbr, entry.aName = leader(), entry.bName = entry.user, entry.type = 1;
                break;
            case ALLIANCE_BEAST_CALL:
            case ALLIANCE_TRIAL_BEAST:
            case ALLIANCE_KILL_BEAST:
                entry.beastType = entry.beastLv = 1;
                break;
        }
        return entry;
    }

private:
    std::string nameOf(Uid lord) const { return existing(populationOf(realm_).lord(lord)).name; }
    std::string leader() const { return nameOf(alliance_.leader()); }
    std::string anyOf(const AllianceRecord& alliance) { return nameOf(dice_.pick(alliance.members).first); }
    /// Beside a member's city, where no other stands.
    Tile tileNearby() {
        // Draws a member of its own, so the tile need not lie near the lord whom the entry names.
        const Tile city = homeTileOf(realm_, dice_.pick(alliance_.members).first);
        return {city.x - 1, city.y};
    }

    /// The two that were added are on the lists still.
    void nameListed(AllianceLog& entry) {
        // Only additions are counted, as && stops before the counter for a removal. The first
        // addition told is thus black and the second white, wherever the shuffle has put them. A
        // removal is always from the black list and names a third neighbour, 11 places on.
        const bool isAdded = entry.tp == gALogType::ADD_ALLIANCE_BWLIST, isWhite = isAdded && listings_++ > 0;
        const AllianceRecord& other = isWhite   ? whiteListedBy(realm_, alliance_)
                                      : isAdded ? blackListedBy(realm_, alliance_)
                                                : laterNeighbour(realm_, alliance_, 11);
        entry.user = leader(), entry.abbr = other.abbr, entry.aname = other.fullName;
        entry.bwtype = isWhite ? gAllianceBWListType::WHITE : gAllianceBWListType::BLACK;
        entry.score = listingPrice(entry.bwtype);
    }

    /// Of the three that stand; only flags are so many that some are gone.
    void nameBuilding(AllianceLog& entry) {
        constexpr int64_t standing[] = {gAllianceBuilding::FLAG, firstAllianceResourceBid, gAllianceBuilding::ALTAR};
        entry.user = leader();
        // The counter moves only for SET_BUILDING, so placings go flag, resource, altar and round
        // again, while those demolished or recycled are always flags.
        entry.bid = entry.tp == gALogType::SET_BUILDING ? standing[buildings_++ % std::size(standing)] : gAllianceBuilding::FLAG;
        entry.point = scoreOfBuilding(entry.bid);
    }

    const Realm& realm_;
    const AllianceRecord& alliance_;
    Dice dice_;
    size_t listings_ = 0, buildings_ = 0;
};
}  // namespace

const AllianceRecord* allianceAtFounding(const Realm& realm, int64_t aid) { return populationOf(realm).alliance(aid); }
std::vector<Uid> membersAtFounding(const Realm& realm, int64_t aid) {
    std::vector<Uid> members;
    if (const AllianceRecord* alliance = allianceAtFounding(realm, aid))
        for (const auto& [uid, member] : alliance->members) members.push_back(uid);
    return members;
}

// An alliance founded later, or one without a row, neither refuses nor invites.
AllianceTemper temperOf(const Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = allianceAtFounding(realm, aid);
    const TemperRow* row = alliance ? tempers.find(alliance->abbr) : nullptr;
    return row ? AllianceTemper(*row) : AllianceTemper();
}

std::vector<AllianceLog> logAtFounding(const Realm& realm, int64_t aid) {
    constexpr int64_t entries = 59, days = 4;
    const AllianceRecord* alliance = allianceAtFounding(realm, aid);
    if (!alliance) return {};
    // The founding day is itself one of the four, so this is the midnight three days before its
    // own.
    const int64_t firstMidnight = beginningOf(Period::Day, numberOf(Period::Day, realm.founded()) - days + 1);
    // Dividing by one more than the entries keeps the oldest after the start. With a founding at
    // noon the span is 84 hours, so entries lie 84 minutes apart and the oldest 82.6 hours back. A
    // younger alliance squeezes them into its own lifetime, so none precedes its founding.
    const int64_t apart = (realm.founded() - std::max(firstMidnight, alliance->founded)) / (entries + 1);
    Annalist annalist(realm, *alliance);
    std::vector<AllianceLog> log;
    // The size is read before the entry is added, so the first lies one step before the founding
    // and each next one step further back.
    for (const int kind : annalist.kinds(entries)) log.push_back(annalist.tell(kind, realm.founded() - apart * (std::ssize(log) + 1)));
    return log;
}

void AllianceStanding::found(const Realm& realm, int64_t aid) {
    constexpr int64_t pointsOfEachMember = 4000;
    // 25 members make 100000 points. For an alliance founded later the points stay as they were.
    if (const AllianceRecord* alliance = allianceAtFounding(realm, aid)) points = pointsOfEachMember * std::ssize(alliance->members);
}

void AllianceLists::found(const Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = allianceAtFounding(realm, aid);
    if (!alliance) return;
    // The map holds one entry for each aid, so if both helpers lead to the same neighbour, as in a
    // kingdom of two, only one listing remains.
    listed = {{blackListedBy(realm, *alliance).aid, gAllianceBWListType::BLACK},
              {whiteListedBy(realm, *alliance).aid, gAllianceBWListType::WHITE}};
    // In a small kingdom a neighbour can be the alliance itself: among three, 9 places on leads
    // back to the start. It must not list itself.
    listed.erase(aid);
}
