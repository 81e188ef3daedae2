#include "state/timeCtrl.h"

#include "base/constants/errDef.h"
#include "base/records/scenes.h"
#include "state/kingdom/periods.h"

void timeCtrl::getServerTimeReq(engine::Fn<> answered) {
    request("getServerTimeReq", {}, [=](Realm&) mutable -> ErrCode {
        answered();
        return gErrDef::Err_None;
    });
}

/// Only the day that has begun since counts after an absence.
static const Turn newDay(Period::Day, [](Realm& realm) {
    if (nextTurn(Period::Day, realm.now()) > realm.present()) realm.post(MESSAGE_MAINSCEN_NEWDAY{});
});
