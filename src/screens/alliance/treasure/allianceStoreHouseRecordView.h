#pragma once
#include "base/records/territory.h"
#include "ui/touchBaseView.h"

class GridScrollView;

/// What happened with the player's chests (1), or with those that he helped with (2).
class allianceStoreHouseRecordView : public touchBaseView {
public:
    allianceStoreHouseRecordView();
    void setRecordType(int kind);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void reqInfoBack(const MESSAGE_ALLIANCE_TREASURE_REQ_INFO_BACK& answer);

    int kind_ = 0;
    std::vector<TreasureLog> log_;  // the newest first
    GridScrollView& list_;
    const float listHeight_ = child("ScrollView_record").size().h, frameHeight_ = child("CCS_commonPopBox_record").size().h;
};
