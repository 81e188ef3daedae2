#pragma once
#include "screens/league/earlier/seasonRanking.h"

/// Finds alliances of the earlier league by their name or abbreviation.
class pyramidBattleSearch : public seasonRanking {
public:
    /// With it goes the question for the first ranks, whose answer is for this screen alone.
    static constexpr std::string_view rangeTag = "pyramidBattleSearch";
    pyramidBattleSearch();
    void onMessageListener() override;

private:
    void defaultReq4Info();
    void btnSearchClick();
    void initData(const LeagueRanking& found);

    bool hasSearched_ = false;
};
