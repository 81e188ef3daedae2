#pragma once
#include "base/records/territory.h"
#include "ui/touchBaseView.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

/// Who bought, stocked and gave back what, for one tab of the store.
class allianceShopLogView : public touchBaseView {
public:
    allianceShopLogView();
    void initData(ItemId currency);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void showScroll(const std::vector<StoreLog>& log);
    std::string wordsOf(const StoreLog& record) const;

    int kind_;  // a gAllianceStoreRecordType
    engine::Node& row_ = child("Image_logBg");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("ScrollView_log");
};
