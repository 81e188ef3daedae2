#pragma once
#include <string_view>
#include <vector>

#include "state/realm/realm.h"

/// What was said somewhere before the player first listened.
struct FirstTalk {
    /// Who says the lines of smallTalk.csv for that place.
    struct Voice {
        std::string_view where;
        std::vector<Uid> lords;
    };
    int64_t talk = 0;
    int chatType = 0;
    std::vector<Voice> voices;  // they take turns
    int lines = 0, days = 2;
};
/// Spread as evenly as people talk, in the order of the table: there one answers the other.
void foundTalk(Realm& realm, const FirstTalk& talk);
