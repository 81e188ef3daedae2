#pragma once
#include <set>

#include "base/records/league.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

namespace engine {
class VirtualList;
}

/// The points of all who fight in the league's battle that the map shows. From here a player leaves it, too.
class pyramidBattleFieldIntegral : public basePanel {
public:
    pyramidBattleFieldIntegral();
    void onMessageListener() override;
    void onEnterPanel() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

protected:
    void fitToScreen() override;

private:
    enum Tab { All, North, South };
    void choose(Tab tab);
    void ask() const;
    void showPoints(const std::vector<FieldPoints>& points);
    void fold(int index);
    bool isUnfolded(int index) const { return unfolded_.contains(points_[size_t(index)].uid); }
    void showRole();
    void showCountdown();
    void btnExitClick();
    void btnPriceClick();

    std::vector<FieldPoints> points_;
    std::set<Uid> unfolded_;
    LayoutTabs tabs_{node(),
                     {{"Button_all", "common_text_635"}, {"Button_north", "common_text_3221"}, {"Button_south", "common_text_3220"}},
                     [this](int tab) { choose(Tab(tab)); }};
    engine::Button &exit_ = child<engine::Button>("Button_exit"), &prizes_ = child<engine::Button>("Button_price");
    engine::Node &template_ = child("Panel_item"), &own_ = child("Panel_myRank");
    engine::VirtualList& list_;
};

/// One fighter. A tap on his row shows and hides what he did.
class PyramidBattleFieldIntegralSingle : public baseView {
public:
    explicit PyramidBattleFieldIntegralSingle(engine::Body body) : baseView(std::move(body)) {}
    void initData(const FieldPoints& fighter, int rank);  // what the player's own row has too
    void initDetails(const FieldPoints& fighter, bool isUnfolded);
};
