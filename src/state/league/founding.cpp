#include <algorithm>

#include "app/constdef/pyramidWarDef.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/names.h"
#include "state/kingdom/population.h"
#include "state/league/league.h"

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
}  // namespace

void foundLegions(Realm& realm) {
    struct Candidate {
        const AllianceRecord* alliance = nullptr;
        std::vector<Uid> fighters;
    };
    std::vector<Candidate> candidates;
    NameGiver names(Dice(realm.seed(), "legions"));
    for (const AllianceRecord& alliance : populationOf(realm).alliances) {
        names.reserve(alliance.fullName);
        candidates.push_back({&alliance, fightersOf(realm, alliance)});
    }
    std::ranges::stable_sort(candidates, std::greater{}, [](const Candidate& each) { return each.fighters.size(); });
    candidates.resize(std::min(candidates.size(), alliancesAtFirst));

    for (size_t rank = 0; rank < candidates.size(); ++rank) {
        const auto& [alliance, fighters] = candidates[rank];
        const auto count = size_t(std::ranges::count_if(alliancesWith, [&](size_t most) { return rank < most; }));
        for (size_t place = 1; place <= count; ++place) {
            LegionRecord& legion = addLegion(realm, alliance->aid, names.legion().text);
            legion.seasons = 1;
            // The strongest share out over all of its legions.
            for (size_t i = place - 1; i < fighters.size() && legion.members.size() < PYRAMID_LEGION_MAX_MEMBER; i += count) {
                legion.members.insert(fighters[i]);
                if (!legion.captain && fighters[i] != alliance->leader()) legion.captain = fighters[i];
            }
            sumUpLegion(realm, legionIdAt(alliance->aid, int(place)));
        }
    }
}
