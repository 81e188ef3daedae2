#include "state/alliance/permissionCtrl.h"

#include "base/constants/allianceMenuDef.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/settings.h"

namespace {
struct GuardedEntry {
    int id = 0;
    int permission = gAPermission::VIEW_MEMBERS;  // which every member has
};

std::vector<int> permittedEntries(const permissionCtrl& permissions, std::initializer_list<GuardedEntry> entries) {
    std::vector<int> menu;
    for (const auto [id, permission] : entries)
        if (permissions.hasPlayerPermission(permission)) menu.push_back(id);
    return menu;
}

void putInNextSlot(std::map<int, int>& column, int operation) { column.emplace(int(column.size()) + 1, operation); }
}  // namespace

bool permissionCtrl::hasPlayerPermission(int pid) const { return hasPermission(realm(), realm().uid(), pid); }

std::vector<int> permissionCtrl::getManageMenu() const {
    using namespace gAManage;
    std::vector<int> menu = permittedEntries(*this, {{SETTINGS},
                                                     {VIEW_BANNER},
                                                     {RANK_INFO, gAPermission::VIEW_PERMISSION},
                                                     {DONATE_RANKINGS},
                                                     {VIEW_ALLIANCE},
                                                     {OTHER_ALLIANCE},
                                                     {ALLIANCE_RELATION},
                                                     {BWLIST},
                                                     {ALLIANCE_WAREHOUSE},
                                                     {UNLOCK_MESSAGES, gAPermission::MESSAGE_SHIELD},
                                                     {QUIT, gAPermission::QUIT},
                                                     {DISMISS, gAPermission::DISMISS}});
    if (getSettingsMenu().empty()) std::erase(menu, SETTINGS);
    return menu;
}

/// The colour is listed for whoever may set anything: its entry tells all but the leader that it is his.
std::vector<int> permissionCtrl::getSettingsMenu() const {
    using namespace gaSettings;
    std::vector<int> menu = permittedEntries(*this, {{SLOGAN, gAPermission::MODIFY_MANIFESTO},
                                                     {RECRUITMENT, gAPermission::MODIFY_RECRUIT},
                                                     {NAME, gAPermission::MODIFY_NAME},
                                                     {NICKNAME, gAPermission::MODIFY_ABBR},
                                                     {LANGUAGE, gAPermission::MODIFY_LANGUAGE},
                                                     {RANK, gAPermission::MODIFY_RANK_NAME}});
    if (!menu.empty()) menu.push_back(COLOR);
    return menu;
}

std::vector<int> permissionCtrl::getLanguageMenu() const { return allianceLanguages(); }

/// Everybody may write to a member, and see what replacing the leader takes.
MemberMenu permissionCtrl::getMemberMenu(int rank) const {
    using namespace gAPermission;
    MemberMenu menu;
    putInNextSlot(menu.right, MAIL_ALL);
    for (const int operation : {HELP_RESOURCE, HELP_SOLDIERS, INVITE_MOVE_CITY})
        if (mayDoToRank(realm(), realm().uid(), operation, rank)) putInNextSlot(menu.right, operation);
    for (const int operation : {PROMOTE_MEMBER, DEMOTE_MEMBER, ALLIANCE_OFFICIAL_FIRE, EXPEL_MEMBER, DEMISE})
        if (mayDoToRank(realm(), realm().uid(), operation, rank)) putInNextSlot(menu.left, operation);
    if (rank == gAllianceRank::R5) putInNextSlot(menu.left, REPLACE_LEADER);
    return menu;
}

MemberMenu permissionCtrl::getNewMemberMenu() const {
    MemberMenu menu;
    putInNextSlot(menu.right, gAPermission::MAIL_ALL);
    for (const int operation : {gAPermission::RECRUIT, gAPermission::REJECT})
        if (hasPlayerPermission(operation)) putInNextSlot(menu.left, operation);
    return menu;
}

std::vector<PermissionRow> permissionCtrl::getShowList() const { return permissionMatrixOf(realm(), allianceIdOf(realm(), realm().uid())); }

void permissionCtrl::reqModifyPermission(const PermissionChanges& changes) {
    request("reqModifyPermission", {}, [=](Realm& realm) { return modifyPermissions(realm, realm.uid(), changes); });
}
