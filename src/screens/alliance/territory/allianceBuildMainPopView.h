#pragma once
#include "base/records/ids.h"
#include "base/records/tile.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

/// The last step before a main building, an altar or a flag is built: it stands on the chosen tile as it will look, beside its price and
/// what the alliance has.
class allianceBuildMainPopView : public basePanel {
public:
    allianceBuildMainPopView();
    void initData(int64_t buildClassID, Tile transferPoint);
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;

private:
    void showPrice();
    void placeName();
    void tellWhatLacks() const;
    void build();

    int64_t buildClassID_ = 0;
    Tile transferPoint_;
    std::vector<ItemId> lacking_;  // for the price
    engine::Node& name_ = child("Node_name");
    engine::WeakRef<engine::Node> building_;  // its picture on the map
    engine::Button& build_ = child<engine::Button>("Button_build");
    Asking asked_;
};
