#pragma once
#include "base/records/alliance.h"
#include "state/realm/realm.h"

// Which rank may do what: res/tables/alliancePermissions.csv, and what each leader has changed. Menus and requests both ask here.

bool hasPermission(const Realm& realm, Uid lord, int permission);  // gAPermission
/// What a member of that rank may.
bool rankHasPermission(const Realm& realm, int64_t aid, int rank, int permission);
/// The first check of a request: he is a member, his rank holds it, and no war map forbids it.
ErrCode checkPermission(const Realm& realm, Uid lord, int permission);
/// The same for what is done to a member of that rank: promoting, demoting and expelling also need the higher one.
bool mayDoToRank(const Realm& realm, Uid lord, int permission, int rank);
/// Who does it when the realm plays the alliance: the highest simulated member who holds it and still plays. 0: nobody.
Uid simulatedHolderOf(const Realm& realm, int64_t aid, int permission);

std::vector<PermissionRow> permissionMatrixOf(const Realm& realm, int64_t aid);
ErrCode modifyPermissions(Realm& realm, Uid lord, const PermissionChanges& changes);
