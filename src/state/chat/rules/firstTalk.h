#pragma once
#include <string_view>
#include <vector>

#include "state/realm/realm.h"

/// What was said somewhere before the player first listened.
struct FirstTalk {
    /// Who begins with which rows of smallTalk.csv.
    struct Voice {
        std::string_view where;
        std::vector<Uid> lords;
    };
    int64_t talk = 0;
    int chatType = 0;
    std::vector<Voice> voices;  // the first are at home there, and answer everybody
    int lines = 0, days = 2;
};
/// Conversations, spread over the days.
void foundTalk(Realm& realm, const FirstTalk& talk);
