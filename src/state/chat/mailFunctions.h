#pragma once
#include "base/constants/errDef.h"
#include "state/ctrl.h"

/// Reports of battles that came as mails. The realm keeps none yet, so each question is refused, and he is told.
class mailFunctions : public Ctrl {
public:
    void doRequestMailReport(int64_t mailId, bool needView) {
        request("doRequestMailReport", {mailId, needView}, [](Realm&) -> ErrCode { return gErrDef::Err_ILLEGAL_PARAMS; });
    }
};
