#include "state/alliance/rules/permissions.h"

#include "engine/store/table.h"
#include "state/alliance/ranks.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/standing.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"

namespace {
struct PermissionRule {
    int id = 0;
    std::vector<int64_t> granted, editable;  // ranks
    bool notInWar = false, hidden = false;
    COLUMNS(id, granted, editable, notInWar, hidden)
    bool isEditable(int rank) const { return std::ranges::count(editable, rank) != 0; }
};
const engine::Table<PermissionRule> permissionRules("alliancePermissions");

/// The cells that an alliance's leader has set. One that he can't set any more counts as delivered.
struct Grants {
    static constexpr std::string_view name = "allianceGrants";
    PermissionChanges set;
    KEPT(set)

    bool grants(const PermissionRule& rule, int rank) const {
        const auto row = set.find(rule.id);
        if (rule.isEditable(rank) && row != set.end() && row->second.contains(rank)) return row->second.at(rank);
        return std::ranges::count(rule.granted, rank) != 0;
    }
};

/// Who may take an applicant in may also turn him away.
const PermissionRule* ruleOfPermission(int permission) {
    return permissionRules.find(permission == gAPermission::REJECT ? gAPermission::RECRUIT : permission);
}
}  // namespace

bool hasPermission(const Realm& realm, Uid lord, int permission) {
    return rankHasPermission(realm, allianceIdOf(realm, lord), membershipOf(realm, lord).rank, permission);
}

bool rankHasPermission(const Realm& realm, int64_t aid, int rank, int permission) {
    const PermissionRule* rule = ruleOfPermission(permission);
    return rule && aid && realm.read<Grants>(aid).grants(*rule, rank);
}

ErrCode checkPermission(const Realm& realm, Uid lord, int permission) {
    if (!allianceIdOf(realm, lord)) return allianceErrors::notMember;
    if (!hasPermission(realm, lord, permission)) return gErrDef::ERR_NO_PERMISSION;
    return existing(ruleOfPermission(permission)).notInWar && warMapOf(realm, lord) ? allianceErrors::atWar : gErrDef::Err_None;
}

bool mayDoToRank(const Realm& realm, Uid lord, int permission, int rank) {
    using namespace gAllianceRank;
    if (!hasPermission(realm, lord, permission)) return false;
    const int own = membershipOf(realm, lord).rank;
    switch (permission) {
        case gAPermission::PROMOTE_MEMBER:
            return rank >= R1 && rank < R4 && outranks(own, rank + 1);
        case gAPermission::DEMOTE_MEMBER:
            return rank > R1 && rank <= R4 && outranks(own, rank);
        case gAPermission::EXPEL_MEMBER:
        case gAPermission::DEMISE:
            return rank != R0 && outranks(own, rank);
        case gAPermission::ALLIANCE_OFFICIAL_FIRE:
            return rank == OFFICIAL;
        default:
            return rank != R0;
    }
}

Uid simulatedHolderOf(const Realm& realm, int64_t aid, int permission) {
    constexpr int64_t stillPlays = 2 * span::day;
    Uid holder = 0;
    for (const Uid lord : membersOf(realm, aid))
        if (isSimulated(lord) && (!holder || outranks(membershipOf(realm, lord).rank, membershipOf(realm, holder).rank)) &&
            hasPermission(realm, lord, permission) && awayFor(realm, lord) < stillPlays)
            holder = lord;
    return holder;
}

std::vector<PermissionRow> permissionMatrixOf(const Realm& realm, int64_t aid) {
    const Grants& grants = realm.read<Grants>(aid);
    std::vector<PermissionRow> matrix;
    for (const PermissionRule& rule : permissionRules.rows()) {
        if (rule.hidden) continue;
        PermissionRow& row = matrix.emplace_back(rule.id);
        for (int rank = gAllianceRank::R1; rank <= gAllianceRank::OFFICIAL; ++rank)
            row.data[rank] = {grants.grants(rule, rank), rule.isEditable(rank)};
    }
    return matrix;
}

ErrCode modifyPermissions(Realm& realm, Uid lord, const PermissionChanges& changes) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (membershipOf(realm, lord).rank != gAllianceRank::R5) return gErrDef::ERR_NO_PERMISSION;
    bool differs = false;
    for (const auto& [permission, cells] : changes)
        for (const auto& [rank, wanted] : cells) {
            const PermissionRule* rule = permissionRules.find(permission);
            if (!rule || !rule->isEditable(rank)) return gErrDef::Err_ILLEGAL_PARAMS;
            differs |= realm.read<Grants>(aid).grants(*rule, rank) != wanted;
        }

    if (differs) {
        for (const auto& [permission, cells] : changes)
            for (const auto& [rank, wanted] : cells) realm.of<Grants>(aid).set[permission][rank] = wanted;
        writeAllianceLog(realm, aid, {.tp = gALogType::MODIFY_PERMISSION});
    }
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_SETTINGS_SUCCESS{AllianceSetting::Permissions});
    return gErrDef::Err_None;
}
