#pragma once
#include "base/records/itemStack.h"
#include "engine/text/text.h"
#include "ui/dialogs/resourceBuyView.h"

class commonGoldNormalBtn;

/// What is missing for something, and the gold that replaces it.
struct MissingCosts {
    int64_t resToGold = 0;
    std::vector<ItemStack> retCostRes;
};

/// What something costs in all. Resources come and go while the player makes up his mind; of the rest only what is missing counts.
struct WholeCosts {
    std::vector<resourceBuyView::ResNeed> resources;
    MissingCosts others;
    MissingCosts missing() const;  // by what he holds now
};

/// The question before work is finished at once for gold: he reads how much of that only replaces what he lacks.
std::string withPriceOfMissing(std::string question, int64_t goldForMissing);

/// Offers to pay with gold for what is missing. It only takes the decision: whoever asked sends the request.
class buildCreateResBuy : public touchBaseView {
public:
    buildCreateResBuy();
    void open(const engine::Value& record) override;
    /// `kind` is a RESBUYVIEW_TYPE.
    void initData(const WholeCosts& costs, int kind);
    void onMessageListener() override;
    void setBuyResCallBack(engine::Fn<> paid) { paid_ = std::move(paid); }
    /// Once the work itself costs more than when it was asked for, the dialog closes and says so.
    void onlyAt(std::function<WholeCosts()> costs);

private:
    void showMissing();
    /// The resources that are missing, with all that the work costs of them.
    std::vector<resourceBuyView::ResNeed> lacking() const;
    void pay();
    WholeCosts costs_;
    int64_t price_ = 0;
    engine::Fn<> paid_;
    engine::Text& description_ = child<engine::Text>("Text_des");
    engine::Node& cells_ = child("Node_cells");
    const float middle_ = cells_.position().x;
    engine::Button& items_ = child<engine::Button>("Button_items");
    commonGoldNormalBtn& button_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_now");
};

/// Opens that dialog; `paid` runs when the player agrees.
buildCreateResBuy& offerTopUp(const WholeCosts& costs, int kind, engine::Fn<> paid);
