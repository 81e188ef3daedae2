#pragma once
#include "base/records/ids.h"
#include "ui/touchBaseView.h"

/// Who belonged to a legion when a pinnacle season ended.
class alliancePBLHonorMemberListView : public touchBaseView {
public:
    alliancePBLHonorMemberListView();
    void initData(int season, int64_t legionId, int64_t kid);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    bool showMembers();

    int season_ = 0;
    int64_t legion_ = 0;
    engine::Node& template_ = child("Node_clone");
};
