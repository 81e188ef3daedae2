#pragma once
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class ctGridScroll;

/// What the earlier league's three rankings of alliances share: their rows, and the card that a tap on a flag opens.
class seasonRanking : public basePanel {
public:
    void onMessageListener() override;

protected:
    struct Look {
        const char *title, *titleBar, *list;
        const char* tag;         // of its questions for cards
        const char* kingdomKey;  // the text that names the home kingdom
        float rowHeight = 125;
        bool marksOwn = true;  // the own alliance's row has a ground of its own
    };
    seasonRanking(const char* layout, const Look& look);
    virtual void refused();  // what it asked for
    /// Lists all records that are held.
    void showList();
    void fill(engine::Node& row, const LeagueAlliance& alliance, bool isOwnCard = false);

    std::vector<LeagueAlliance> myListData_;
    int myRank_ = 0;  // 0 or less: none
    ctGridScroll& list_;

private:
    void createSingle(engine::Node& row, const LeagueAlliance& alliance);
    const Look look_;
    bool isListBuilt_ = false;
    engine::Node& model_ = child("Panel_item");
};
