#pragma once
#include "engine/list/scrollView.h"
#include "screens/warGems/wargemInlaySingle.h"
#include "ui/baseView.h"

class commonSetTitle;

/// One panel of gems: its holes on a tree that grows with the Miracle, and what can be done with the panel as a whole.
class wargemInlayView : public baseView {
public:
    explicit wargemInlayView(engine::Body body = "wargemInlayView");
    void onMessageListener() override;
    void onExitOther() override;

    /// Reads which panel is active; `update`: the cells stand already.
    void initData(bool update = false);
    void updateData();
    bool isHasEmptyPanel() const;  // an open hole of the shown panel has no gem
    int64_t getActivePanelCost() const;
    /// Also makes sure that it is in view; null for an unknown name.
    engine::Node* gameGuide_getTarget(std::string_view itemName);
    wargemInlaySingle* holeOf(int number) const;

private:
    struct Placeholder {
        engine::Vec2 place;
        engine::Ref<wargemInlaySingle> single;  // while it is near the view
    };
    void fitToScreen() override;
    void initCollegeList();    // cells for what is half a view around
    void updateCollegeList();  // fills those that stand
    void initSingleView(int number);
    void growTree();
    std::string foliageOf(int number) const;
    void updateBtnStatus();
    void updateMithrilConst();
    void updateEssence();
    void choosePanel(int64_t index);
    void activate();
    void clear();

    int64_t curIndex = 1, activeIndex = 1;
    bool isActive = true;
    std::vector<Placeholder> arrTechnologyIcon;  // by number, from 1
    std::vector<engine::Ref<wargemInlaySingle>> tableSpare;
    engine::ScrollView& scroll_ = child<engine::ScrollView>("Size_ScrollView");
    std::vector<engine::Image*> foliage_;  // of the open holes
    int grownTo_ = -1;
    engine::Node& tree_ = scroll_.content().add(engine::create<engine::Node>(), -1);  // behind the holes
    commonSetTitle& title_;
    engine::Node &operations_ = child("Bottom_Node_Op"), &essence_ = child("Node_essence");
    engine::Button &reset_ = child<engine::Button>("btn_reset"), &select_ = child<engine::Button>("btn_select"),
                   &info_ = child<engine::Button>("btn_info");
    engine::Text& price_ = child<engine::Text>("Text_select_mithril");
};
