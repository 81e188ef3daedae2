/*
 * Passes a request through the realm merely to call the asker back.
 */
#include "state/player/timeCtrl.h"

#include "app/constdef/errDef.h"

void timeCtrl::getServerTimeReq(engine::Fn<> answered) {
    request("getServerTimeReq", {}, [=](Realm&) mutable -> ErrCode {
        answered();
        return gErrDef::Err_None;
    });
}
