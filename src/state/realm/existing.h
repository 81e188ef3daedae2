#pragma once
#include <cstdint>
#include <iterator>

#include "base/gameMessageManager.h"

/// Ends the running request or event, and takes its changes back. Outside of both, where screens read, it is only noted in the log.
void reportMissing(std::string_view what);

/// What has to be there for a rule to go on, whatever a damaged save says. Where there is none the rule ends; a screen sees an empty one.
template <class T>
T& existing(T* found, std::string_view what = messageBus::nameOf<std::remove_const_t<T>>()) {
    if (found) return *found;
    reportMissing(what);
    static T empty{};
    return empty;
}
/// The same for a place in a list, from 0.
template <class List>
auto& existing(List& list, int64_t place) {
    return existing(place >= 0 && place < std::ssize(list) ? &list[size_t(place)] : nullptr, "such place in a list");
}
