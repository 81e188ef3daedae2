#pragma once
#include "screens/league/earlier/seasonRanking.h"
#include "ui/widgets/lists/ctGridScroll.h"

/// All alliances of the earlier league by their rank. It loads fifty at a time, at whichever end the player pulls.
class pyramidBattleFieldRank : public seasonRanking {
public:
    pyramidBattleFieldRank();
    void onMessageListener() override;

private:
    void refused() override;
    struct Window {
        int first, last;
    };
    /// What becomes of the rows that stand when an answer comes.
    enum class Merge { Replace, Before, After };
    void req4Info(Window window, Merge merge);
    void initData(const LeagueRanking& answer);
    void initView();
    Window rangFactory(int middle) const;
    void gotoRank(int rank);
    void scrollEventCallBack(ctGridScroll::Event event);
    void btnJumpClick();
    void btnMyRankClick();

    int topIndex_;
    std::optional<Merge> asked_;  // while an answer is awaited
    int ready2Jump_ = -1;
    bool isAnswered_ = false;
    engine::Text& ownRank_ = child<engine::Text>("Text_myRank");
    engine::Ref<engine::Text> more_;
};
