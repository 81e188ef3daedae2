#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/itemStack.h"
#include "engine/text/text.h"

class commonGoldNormalBtn;

/// What is missing for something, and the gold that replaces it.
struct MissingCosts {
    int64_t resToGold = 0;
    std::vector<ItemStack> retCostRes;
};

/// Offers to pay with gold for what is missing. It only takes the decision: whoever asked sends the request.
class buildCreateResBuy : public touchBaseView {
public:
    buildCreateResBuy();
    void open(const engine::Value& record) override;
    /// `kind` is a RESBUYVIEW_TYPE.
    void initData(const MissingCosts& missing, int kind);
    void setBuyResCallBack(engine::Fn<> paid) { paid_ = std::move(paid); }

private:
    void pay();
    int64_t price_ = 0;
    engine::Fn<> paid_;
    engine::Text& description_ = child<engine::Text>("Text_des");
    engine::Node& cells_ = child("Node_cells");
    commonGoldNormalBtn& button_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_now");
};

/// Opens that dialog; `paid` runs when the player agrees.
void offerTopUp(const MissingCosts& missing, int kind, engine::Fn<> paid);
