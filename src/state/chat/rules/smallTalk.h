#pragma once
#include <string>

#include "engine/store/table.h"
#include "state/realm/realm.h"

/// What simulated lords say, in both languages: res/tables/smallTalk.csv.
struct SmallTalk {
    /// kingdom, alliance, letter, answer, room, roomName, packet, horn, live, liveTopic, legionHonour, starHonour or signature
    std::string where;
    std::string ar, en;
    void read(const engine::Cells& cells) { cells("where", where), cells("ar", ar), cells("en", en); }
    const std::string& in(std::string_view language) const { return language == "ar" ? ar : en; }
};
/// All for that place, in the order of the table: there one answers the other.
std::vector<const SmallTalk*> smallTalk(std::string_view where);
const SmallTalk& pickTalk(Realm& realm, std::string_view where);
/// "ar" or "en", as that lord writes.
std::string_view languageOf(const Realm& realm, Uid lord);
/// Null for what no simulated lord ever said.
const SmallTalk* talkOfWords(std::string_view words);
