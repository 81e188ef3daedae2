#pragma once
#include "ui/basePanel.h"

class atlantisKindomRankNode;

/// The rankings of the season: of kingdoms, of players, and of players by the battle's titles.
class atlantisRankView : public basePanel {
public:
    atlantisRankView();

private:
    void selectTab(int tag);
    std::vector<atlantisKindomRankNode*> lists_;
};
