#pragma once
#include "base/constants/errDef.h"
#include "state/realm/realm.h"

// For requests that fill one list: an answer that was overtaken by a later question never comes. `asked` counts those questions.

/// For a further page, which belongs to the last question.
inline Realm::Work unlessOvertaken(const int& asked, Realm::Work work) {
    return [number = asked, &asked, work = std::move(work)](Realm& realm) {
        return number == asked ? work(realm) : ErrCode(gErrDef::Err_None);
    };
}

inline Realm::Work latestOnly(int& asked, Realm::Work work) {
    ++asked;
    return unlessOvertaken(asked, std::move(work));
}
