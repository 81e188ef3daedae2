#pragma once
#include <optional>

#include "app/constdef/errDef.h"
#include "state/ctrl.h"

/// The material workshop. Nothing is refined.
class stuffWorkshopCtrl : public Ctrl {
public:
    std::optional<ItemId> getDoneID() const { return {}; }
    double getDiscount() const { return 1; }
    void sendGetStuff() {
        request("sendGetStuff", {}, [](Realm&) { return gErrDef::Err_QUEUE_NOT_FOUND; });
    }
};
