#pragma once
#include "state/alliance/ranks.h"
#include "state/realm/realm.h"

// The four posts that a leader gives away (gAllianceOfficial), and what each of the five adds to its holder's effects.

struct AlliancePost {
    int64_t effect = 0, value = 0;  // gBuffEffect, per mille
    std::string badge;
};
const AlliancePost* findAlliancePost(int post);  // res/tables/alliancePosts.csv

std::vector<Uid> applicantsForPost(const Realm& realm, int64_t aid, int post);
bool mayTakePost(const Realm& realm, Uid member);  // R1 to R4

/// Who may apply: a leader whom the realm plays gives no post to anybody below.
inline constexpr int leastRankForPosts = gAllianceRank::R3;
ErrCode applyForPost(Realm& realm, Uid member, int post);
ErrCode appointToPost(Realm& realm, Uid leader, Uid member, int post);
ErrCode vacatePost(Realm& realm, Uid leader, int post, Uid holder);  // unless somebody else has it by now
