/*
 * Collects what registered sources give an alliance and passes it on, either to each member's own
 * effects or as a sum for the alliance itself. Sources add themselves to one shared list when
 * constructed; the member limit is built on top of that sum.
 */
#include "state/kingdom/allianceEffects.h"

#include "base/constants/allianceTerritoryDef.h"
#include "state/kingdom/alliances.h"

namespace {
std::vector<AllianceEffectSource>& allianceSources() {
    // Created on first use, so sources that are static objects in other files can register in
    // whatever order they are initialized.
    static std::vector<AllianceEffectSource> all;
    return all;
}

void addAll(const Realm& realm, int64_t aid, EffectSum& sum) {
    for (const AllianceEffectSource& source : allianceSources()) source.give(realm, aid, sum);
}

const EffectSource ofHisAlliance([](const Realm& realm, Uid lord, EffectSum& sum) {
    if (const int64_t aid = allianceIdOf(realm, lord)) addAll(realm, aid, sum);
});
}  // namespace

AllianceEffectSource::AllianceEffectSource(Give give, std::source_location where) : give(give), file(where.file_name()) {
    allianceSources().push_back(*this);
}
const std::vector<AllianceEffectSource>& AllianceEffectSource::all() { return allianceSources(); }

int allianceEffectOf(const Realm& realm, int64_t aid, int64_t effect) {
    // The sum is asked for this one effect only, so its first entry is the answer, and no entry
    // means 0.
    EffectSum sum({&effect, 1});
    addAll(realm, aid, sum);
    const Effects found = sum.take();
    return found.empty() ? 0 : int(found.begin()->second);
}

Effects ownAllianceEffects() {
    const Realm& realm = Realm::seen();
    EffectSum sum({});
    if (const int64_t aid = allianceIdOf(realm, realm.uid())) addAll(realm, aid, sum);
    return sum.take();
}

int memberLimitOf(const Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    return alliance ? alliance->memberLimit + allianceEffectOf(realm, aid, gAllianceEffect::MEMBER_LIMIT) : 0;
}

// An alliance that doesn't exist counts as full: 0 members against a limit of 0.
bool isFull(const Realm& realm, int64_t aid) { return std::ssize(membersOf(realm, aid)) >= memberLimitOf(realm, aid); }
