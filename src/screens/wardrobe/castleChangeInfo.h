#pragma once
#include "engine/widget/widgets.h"
#include "screens/wardrobe/castleWheelNode.h"
#include "ui/baseView.h"

class commonAutoScrollList;
class commonGoldNormalBtn;
class commonScrollView;

/// The lower half of the wardrobe: what the selected look does, how long it lasts, what it costs, and the buttons to buy, use and wear it.
class castleChangeInfo : public baseView {
public:
    explicit castleChangeInfo(engine::Body screen);
    void onMessageListener() override;
    /// The selected look; null: the list is empty.
    void show(const WheelEntry* entry);
    /// The variant that the player chose; null: none.
    const DressRecord* chosen() const { return entry_ ? &entry_->data[size_t(std::max(0, chooseTimeType_))] : nullptr; }
    void openTimeUp();  // the time that is left, once a second

    int64_t targetDressID = 0;  // the variant that is chosen when it is offered again

private:
    struct TimeType {
        std::string title;
        int tag = 0;  // the variant's place in the entry
    };
    bool isHold() const { return std::ranges::any_of(entry_->data, &DressRecord::isOwn); }
    bool isForeverActive() const;
    bool hasItems() const;
    const DressRecord* held() const;

    void updateDropDown();
    void updateTimeTypeNode();
    void updateTimeTypeList();
    void refreshChooseTimeSingle(engine::Node& cell, const TimeType& type);
    void updateOperateBtns();
    void showBagButtons();
    void refreshAttr();
    void showArrow();

    void buy();
    void useItem();
    void activate();

    std::optional<WheelEntry> entry_;
    std::vector<TimeType> dropData_;
    int chooseTimeType_ = -1;

    engine::Text& name_ = child<engine::Text>("Text_curDressName");
    engine::Node& timeInfo_ = child("node_time_info");
    engine::Node& tip_ = child("Top_text_attr_tip");  // in its place while no time runs
    engine::Text& timeText_ = child<engine::Text>("txt_time_info");
    commonScrollView& attributes_;
    engine::Node& arrow_ = child("Bottom_frame_arrow");
    commonAutoScrollList& times_ = widget<commonAutoScrollList>("ScrollView_TimeTypeChoose");
    engine::Node& timeSingle_ = child("Node_ChooseSingle");
    engine::Node& shop_ = child("Bottom_Info_shop");
    commonGoldNormalBtn& buyButton_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_buy");
    engine::Node& bag_ = child("Bottom_Info_bag");
    engine::Button& useButton_ = child<engine::Button>("Button_use");
    engine::Button& activeButton_ = child<engine::Button>("Button_active");
    engine::Node& source_ = child("Node_SourceList");
    engine::Text& sourceText_ = child<engine::Text>("Text_Source");
};
