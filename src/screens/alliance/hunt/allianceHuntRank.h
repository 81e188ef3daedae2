#pragma once
#include "screens/alliance/hunt/nodeRankItem.h"
#include "ui/basePanel.h"

/// What the hunt's two lists have in common: the best battles of the last days, and the player's own row.
class huntRanking : public basePanel {
public:
    void onMessageListener() override;

protected:
    huntRanking(const char* layout, int nodeType);
    void fitToScreen() override;
    virtual void prepareRow(nodeRankItem&) {}

private:
    void showRanking();
    void showProfile(const HuntRankRow& row);
    int nodeType_;
    engine::Node& template_ = child("nodeRankItem_node");
};

/// The rank list, with what each place brings.
class allianceHuntRank : public huntRanking {
public:
    allianceHuntRank();
};
