#pragma once
#include "screens/league/prizes/leaguePrizeItems.h"
#include "state/league/allianceWarltCtrl.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

namespace engine {
class VirtualList;
}

/// What the playoffs bring: to a player by his points in a battle, to an alliance by its place in the end.
class pyramidPlayoffsPriceView : public basePanel {
public:
    pyramidPlayoffsPriceView();

protected:
    void fitToScreen() override;

private:
    enum Tab { Win, Lose, Alliance };
    enum Kind { Personal, Ranking, Heading };  // of rows
    void choose(Tab tab);
    Kind kindAt(int index) const;
    const allianceWarltCtrl::RewardTier& tierAt(int index) const;
    engine::Size measure(int index) const;
    engine::Ref<engine::Node> make(int kind);
    void fill(engine::Node& row, int index);

    Tab tab_ = Win;
    std::vector<allianceWarltCtrl::RewardTier> tiers_;
    LayoutTabs tabs_{node(),
                     {{"Button_win", "common_text_3343"}, {"Button_lose", "common_text_3344"}, {"Button_alliance", "common_text_4012"}},
                     [this](int tab) { choose(Tab(tab)); }};
    engine::Node &personal_ = child("Panel_copy_normal"), &ranking_ = child("Panel_copy"), &heading_ = child("Node_title"),
                 &bottom_ = child("Bottom_Node");
    engine::VirtualList& list_;
    leaguePrizeTip tip_;
};

/// What an alliance gets for one of so many places.
class PyramidPlayoffsPriceSingle : public baseView {
public:
    explicit PyramidPlayoffsPriceSingle(engine::Body body) : baseView(std::move(body)) {}
    void initData(const allianceWarltCtrl::RewardTier& tier, leaguePrizeTip& tip);
    static float heightOf(const allianceWarltCtrl::RewardTier& tier);

private:
    static constexpr int inLine = 5;
    static constexpr float lineHeight = 125;
};
