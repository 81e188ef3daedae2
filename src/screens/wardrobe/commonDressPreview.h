#pragma once
#include "base/records/ids.h"
#include "engine/text/text.h"
#include "ui/touchBaseView.h"

class commonPopBox;
class commonScrollView;

/// Shows what an item would make of the player's castle or marches before he has it, and what the victors of the seasonal war get.
class commonDressPreview : public touchBaseView {
public:
    struct CustomData {
        std::string title, des;
        int skinType = 0;  // DRESS_PREVIEW_TYPE
    };
    commonDressPreview();
    void initData(ItemId itemID);
    void initCustomData(const CustomData& data);
    void open(const engine::Value& record) override;  // "itemID", or the fields of CustomData

private:
    void build(int skinType, int64_t dress);
    void showCastle(int64_t dress);
    void showTroop(int64_t dress);
    void showPalace();
    void showSignature();
    void fillAttributes(int64_t dress);

    commonPopBox& frame_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::Node& castle_ = child("Node_castle");
    engine::Node& troop_ = child("Node_troop");
    engine::Node& describeGround_ = child("Panel_des_bg");
    engine::Text& describe_ = child<engine::Text>("Text_des");
    engine::Text& owned_ = child<engine::Text>("text_ownDress");
    engine::Text& tip_ = child<engine::Text>("Text_tip");
    commonScrollView& attributes_;
};
