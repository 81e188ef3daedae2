#pragma once
#include <cstdint>
#include <string_view>

/// What a lord's life has shown.
struct Life {
    double firstAttacks;  // on a newcomer in his first three days; nan: he was none
    double longestPeace;  // days
    double dead;          // per cent of the soldiers whom he has in the end
    double harvested;     // per cent of what his farms could yield, on days when he had room for it; nan: on none
    double longestStill;  // days without a level of his castle, research or star
    double longestIdle;   // days without a task done, while chapters have any; nan: he was no newcomer
    double idleDays;      // from the third to the twentieth, without a task done; nan: he was no follower
    double dullDays;      // of the first twenty, without anything that he hadn't done before; nan: he was no follower
    double strongholds;   // of his alliance, on average
    double honour;        // that he couldn't spend
    double growing;       // per cent of his kingdom's lords
    double untold;        // kinds of change in what is his, by no doing of his own and without a word
};

constexpr std::string_view followerStart = "follower";  // a newcomer who does what the tasks say and no more, in three short visits a day

/// Plays it in this process, which ends if there is no such start. Whoever doesn't heal leaves his wounded lying.
Life live(std::string_view start, int days, uint64_t seed, bool heals);
