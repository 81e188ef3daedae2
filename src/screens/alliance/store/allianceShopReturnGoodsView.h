#pragma once
#include "base/records/territory.h"
#include "screens/alliance/store/allianceShopDialog.h"

/// Takes goods out of the store: the alliance gets points for them.
class allianceShopReturnGoodsView : public allianceShopDialog {
public:
    allianceShopReturnGoodsView();
    void initData(const AllianceGood& good);
    void open(const engine::Value& record) override;

private:
    void payGoldChange(int64_t count) override;
    void send() override;
};
