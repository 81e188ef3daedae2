#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class allianceWarehouseUseSingle;
namespace engine {
class ScrollView;
}

/// The alliance's tax warehouse: its stocks, which the leader grants to the members, and what was spent of them on buildings.
class allianceWarehouseView : public basePanel {
public:
    allianceWarehouseView();
    void initData();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void showTexts();
    void showStocks();
    void showGrants();
    void showSpendings();
    void btnGrantClickCallBack(int64_t resource);

    std::vector<engine::Ref<allianceWarehouseUseSingle>> spendings_;  // used again
    engine::ScrollView& scroll_;
    engine::Node& content_ = child("Node_content");
};
