#pragma once
#include <optional>

#include "base/records/ids.h"
#include "state/ctrl.h"

/// What a WorkshopSlot is. A grey one holds a material that is done.
inline constexpr int MATERIAL_FACTORY_SCROLL_TYPE_OPEN = 0, MATERIAL_FACTORY_SCROLL_TYPE_LOCK = 1, MATERIAL_FACTORY_SCROLL_TYPE_GRAY = 2;

/// The material workshop, which refines one material after the other. A position counts from 1.
class stuffWorkshopCtrl : public Ctrl {
public:
    std::optional<ItemId> getDoneID() const;  // the first that waits to be collected
    int64_t getSpeed() const;                 // per mille faster
    double getDiscount() const;               // the factor of its times
    static int getChangeQualityVip();         // the level that green materials need
    bool mayRefine(int quality) const;

    // Each is answered with MESSAGE_SERVER_MATERIAL_FACTORY_UPDATE, unless it is refused.
    void sendRefresh();
    void sendGetStuff();  // into the bag: MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS
    void sendRefinery(ItemId mid);
    void sendCancelRefinery(int position);
    void sendOpenPos(int position);
};
