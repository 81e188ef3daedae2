#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/names.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/league/league.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"

namespace {
constexpr size_t alliancesAtFirst = 110;
/// So many of the first alliances have a second, third and fourth legion too: 130 in all.
constexpr std::array<size_t, legionPlaces> alliancesWith{alliancesAtFirst, 14, 4, 2};

/// The greatest castles first, of those that may fight.
std::vector<Uid> fightersOf(const Realm& realm, const AllianceRecord& alliance) {
    std::vector<std::pair<int, Uid>> castles;
    for (const auto& [uid, member] : alliance.members)
        if (const int castle = castleLevelOf(realm, uid); castle >= APPOINT_MEM_CITYLV_MIN) castles.emplace_back(castle, uid);
    std::ranges::sort(castles, std::greater{});
    std::vector<Uid> fighters;
    for (const auto& [castle, uid] : castles) fighters.push_back(uid);
    return fighters;
}

/// Takes in every `step`th from the first on, while there is room.
void fill(Realm& realm, int64_t id, const std::vector<Uid>& fighters, Uid leader, size_t first = 0, size_t step = 1) {
    LegionRecord& legion = realm.of<LegionRecord>(id);
    for (size_t i = first; i < fighters.size() && legion.members.size() < PYRAMID_LEGION_MAX_MEMBER; i += step) {
        legion.members.insert(fighters[i]);
        if (!legion.captain && fighters[i] != leader) legion.captain = fighters[i];
    }
    sumUpLegion(realm, id);
}

/// The weakest goes home for him when it is full.
void makeRoom(Realm& realm, int64_t id) {
    const auto members = realm.read<LegionRecord>(id).members;
    if (members.size() < PYRAMID_LEGION_MAX_MEMBER) return;
    const auto strength = [&](Uid lord) { return std::pair(realm.hasAccount(lord), powerOf(realm, lord)); };
    removeFromLegion(realm, id, *std::ranges::min_element(members, {}, strength));
}

/// His simulated leader takes him into a legion, if need be a new one.
void callUp(Realm& realm, Uid player) {
    const AllianceRecord* alliance = findAlliance(realm, allianceIdOf(realm, player));
    if (!alliance || realm.hasAccount(alliance->leader()) || legionOf(realm, player) || !mayFightInLeague(realm, player)) return;
    foundFirstLegion(realm, alliance->aid);
    if (!legionOf(realm, player)) {
        const int64_t last = legionsOf(realm, alliance->aid).back();
        makeRoom(realm, last);
        admitToLegion(realm, last, player);
    }
    tellInPassing(realm, player, "pyramid_text_calledUp", {{"name", realm.read<LegionRecord>(legionOf(realm, player)).title}});
}

/// Leaders look each day who has come of age.
const LordEvent rollCall("leagueRollCall", [](Realm& realm, Uid player, int64_t) {
    callUp(realm, player);
    rollCall.at(realm, realm.present() + span::day, player);
});
const AtLogin firstRollCall("leagueRollCall", [](Realm& realm) {
    if (!rollCall.when(realm, realm.uid())) rollCall.at(realm, realm.now(), realm.uid());
});
}  // namespace

void foundFirstLegion(Realm& realm, int64_t aid) {
    const int64_t first = legionIdAt(aid, 1);
    if (!realm.read<LegionRecord>(first).members.empty()) return;
    const AllianceRecord& alliance = existing(findAlliance(realm, aid));
    std::vector<Uid> fighters = membersOf(realm, aid);
    std::erase_if(fighters, [&](Uid member) { return !mayFightInLeague(realm, member) || legionOf(realm, member); });
    std::ranges::sort(fighters, std::greater{}, [&](Uid lord) { return std::pair(powerOf(realm, lord), -lord); });
    if (!realm.has<LegionRecord>(first)) addLegion(realm, aid, alliance.fullName);
    fill(realm, first, fighters, alliance.leader());
}

void callUpPlayers(Realm& realm) {
    for (const Uid player : realm.players()) callUp(realm, player);
}

void foundLegions(Realm& realm) {
    struct Candidate {
        const AllianceRecord* alliance = nullptr;
        std::vector<Uid> fighters;
    };
    std::vector<Candidate> candidates;
    NameGiver names(Dice(realm.seed(), "legions"));
    for (const AllianceRecord& alliance : populationOf(realm).alliances) {
        if (!findAlliance(realm, alliance.aid)) continue;
        names.reserve(alliance.fullName);
        candidates.push_back({&alliance, fightersOf(realm, alliance)});
    }
    std::ranges::stable_sort(candidates, std::greater{}, [](const Candidate& each) { return each.fighters.size(); });
    candidates.resize(std::min(candidates.size(), alliancesAtFirst));

    for (size_t rank = 0; rank < candidates.size(); ++rank) {
        const auto& [alliance, fighters] = candidates[rank];
        const auto count = size_t(std::ranges::count_if(alliancesWith, [&](size_t most) { return rank < most; }));
        for (size_t place = 1; place <= count; ++place) {
            addLegion(realm, alliance->aid, names.legion().text);
            // The strongest share out over all of its legions.
            fill(realm, legionIdAt(alliance->aid, int(place)), fighters, alliance->leader(), place - 1, count);
        }
    }
}
