/*
 * Declares the panel that holds one offer of the dress shop and the two choices that go with it.
 */
#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonGoldNormalBtn;

/// Buys a dress: for the bag, activated, or worn at once.
class castleChangeBuyBox : public touchBaseView {
public:
    castleChangeBuyBox();
    void initData(std::string_view msg, int64_t gold, int64_t shopItemID);
    void open(const engine::Value& record) override;  // {shopItemID}

private:
    // Runs while the members are still being set up, so it mustn't touch activate_ or wear_
    // itself.
    engine::CheckBox& option(std::string_view node, std::string_view text);
    void tick(engine::CheckBox& option, bool ticked);
    void buy();

    // Both are 0 until initData has run.
    int64_t gold_ = 0, shopItemID_ = 0;
    engine::Text& message_ = child<engine::Text>("Text_msg");
    commonGoldNormalBtn& buy_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_buy");
    engine::CheckBox& activate_ = option("Node_activite", "common_btn_05");
    engine::CheckBox& wear_ = option("Node_dress", "castle_skin_btn_01");
};
