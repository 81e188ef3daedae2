#pragma once
#include "base/records/liveRoom.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// An anchor's card.
class djInfoView : public touchBaseView {
public:
    djInfoView();
    void open(const engine::Value& record) override;  // uid
    void onMessageListener() override;
    void initData(Uid uid);

private:
    void updateView();
    void updateBigHead();

    Uid djuid_ = 0;
    DJInfo data_;
    engine::Image& head_ = child<engine::Image>("Image_head");
    engine::Button& attention_ = child<engine::Button>("Button_attention");
};
