#pragma once
#include "base/records/alliance.h"
#include "state/ctrl.h"

/// What the player's rank permits, and the menus that follow from it.
class permissionCtrl : public Ctrl {
public:
    bool hasPlayerPermission(int pid) const;  // gAPermission

    std::vector<int> getManageMenu() const;    // gAManage
    std::vector<int> getSettingsMenu() const;  // gaSettings
    std::vector<int> getLanguageMenu() const;  // gLanguage, without ALL
    MemberMenu getMemberMenu(int rank) const;  // for another member of that rank
    MemberMenu getNewMemberMenu() const;       // for an applicant

    std::vector<PermissionRow> getShowList() const;
    void reqModifyPermission(const PermissionChanges& changes);  // MESSAGE_ALLIACNE_SETTINGS_SUCCESS
};
