#include "state/kingdom/allianceEffects.h"

#include "app/constdef/allianceTerritoryDef.h"
#include "state/kingdom/alliances.h"

namespace {
std::vector<AllianceEffectSource::Give>& allianceSources() {
    static std::vector<AllianceEffectSource::Give> all;
    return all;
}

const EffectSource ofHisAlliance([](const Realm& realm, Uid lord, EffectSum& sum) {
    if (const int64_t aid = allianceIdOf(realm, lord))
        for (const auto give : allianceSources()) give(realm, aid, sum);
});
}  // namespace

AllianceEffectSource::AllianceEffectSource(Give give) { allianceSources().push_back(give); }

int allianceEffectOf(const Realm& realm, int64_t aid, int64_t effect) {
    EffectSum sum({&effect, 1});
    for (const auto give : allianceSources()) give(realm, aid, sum);
    const Effects found = sum.take();
    return found.empty() ? 0 : int(found.begin()->second);
}

Effects ownAllianceEffects() {
    const Realm& realm = Realm::seen();
    EffectSum sum({});
    if (const int64_t aid = allianceIdOf(realm, realm.uid()))
        for (const auto give : allianceSources()) give(realm, aid, sum);
    return sum.take();
}

int memberLimitOf(const Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    return alliance ? alliance->memberLimit + allianceEffectOf(realm, aid, gAllianceEffect::MEMBER_LIMIT) : 0;
}

bool isFull(const Realm& realm, int64_t aid) { return std::ssize(membersOf(realm, aid)) >= memberLimitOf(realm, aid); }
