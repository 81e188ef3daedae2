#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// A band across the screen that lists rewards, with a button for whoever wants them claimed.
class rewardDetailView : public touchBaseView {
public:
    enum Status { noReach = 1, received = 2, canReceive = 3 };
    rewardDetailView();
    void open(const engine::Value& record) override;  // {list, status}
    void initData(const std::vector<int64_t>& list);  // id, count, id, count, ...
    void setHandle(engine::Fn<> claimed);
    void setBtnStatus(Status status);

private:
    engine::Node& band_ = child("Center_Node");
    engine::Node& rows_ = child("Node_rows");
    engine::Node& pattern_ = child("Panel_item");
    engine::Button& receive_ = child<engine::Button>("Button_receive");
};
