#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One size of a donation to the beast: what it costs and brings. It can be tapped while the member is asked for something of that size.
class alliancePetDonateBtn : public baseView {
public:
    explicit alliancePetDonateBtn(engine::Body body = "alliancePetDonateBtn");
    void setDonateType(int type) { type_ = type; }
    void setHandle(engine::Fn<int> handle) { handle_ = std::move(handle); }  // may go ahead, with that size
    void initData(int64_t petType);
    void open(const engine::Value&) override { initData(1); }
    void onMessageListener() override;

private:
    void updateView();
    void resUpdate();
    void btnStateChange(bool isCanTouch);
    void press();

    int type_ = 1;  // gAScienceDonateType
    int64_t petType_ = 0, cost_ = 0;
    std::optional<ItemId> rid_;
    bool isOpen_ = false, resEnough_ = false;
    engine::Fn<int> handle_;
    engine::Button& button_ = child<engine::Button>("Button_donate");
    engine::Node& caption_ = child("Text_donate");
    engine::Image& icon_ = child<engine::Image>("Sprite_res");
    engine::Text& need_ = child<engine::Text>("Text_need");
};
