#pragma once
#include "state/league/allianceWarltCtrl.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}
class commonTabBtn;

/// The shop where the points of either season are spent. The player may ask to hear when he can afford an offer.
class pyramidBattleStoreView : public basePanel {
public:
    pyramidBattleStoreView();
    void onMessageListener() override;

private:
    struct Row {
        allianceWarltCtrl::ShopOffer offer;
        int left = 0;  // purchases
        bool isWanted = false;
    };
    void initControls();
    void initData();
    void initScroll(int seasonType);
    void choose(int seasonType);
    void updateBadges();
    engine::Ref<engine::Node> makeRow();
    void fillRow(engine::Node& node, const Row& row) const;
    void exchange(const Row& row);
    void buttonHelpCallBack();

    int seasonType_ = 0;  // of the chosen tab
    int64_t balance_ = 0;
    std::vector<Row> rows_;
    engine::Node& template_ = child("Node_single");
    commonTabBtn& tabs_;
    engine::VirtualList& list_;
};
