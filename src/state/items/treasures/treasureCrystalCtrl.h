#pragma once
#include "base/records/items.h"
#include "state/ctrl.h"

/// The tasks of treasure crystals. MESSAGE_TREASURECRYSTAL_REFRESH brings each new one, also that of a crystal that was opened
/// (backpackCtrl::reqUseItem).
class treasureCrystalCtrl : public Ctrl {
public:
    /// The task of the copy that ends then; none without one.
    std::optional<CrystalTask> getTaskInfo(ItemId itemId, int64_t time) const;
    struct Refresh {
        ItemId itemId = 0;
        int64_t refreshTime = 0, objId = 0;
        int x = 0, y = 0;
    };
    void sendReqRefresh(const Refresh& task);
};
