#pragma once
#include <map>

#include "screens/wardrobe/castleWheelNode.h"
#include "ui/basePanel.h"
#include "ui/scenes.h"

class castleChangeInfo;
class castleChangePreview;
class commonScrollView;
class commonTabBtn;

/// The wardrobe. The player turns the wheel through the looks of a kind, in the shop or in his bag, sees them tried on above, and buys,
/// uses and wears them below.
class castleChangeView : public basePanel {
public:
    struct Opening {
        bool toShop = true;
        int64_t dressID = 0;      // selected, with its kind
        bool backToChat = false;  // from which he came, and where he goes on
    };
    castleChangeView();
    void initData() { initData(Opening()); }
    void initData(const Opening& data);
    void open(const engine::Value& record) override;  // the same fields
    void onMessageListener() override;
    void onEnterPanel() override;
    void onIntoPanel() override;
    void onExitPanel() override;
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

protected:
    void fitToScreen() override;

private:
    struct Kind {
        engine::Button* button;
        engine::Node *glow, *effect, *red;
    };
    void initTabs();
    void initMenu();
    void initWheel();
    void btnTabClick(int tab);
    void btnMenuClick(int kind);
    void setDressType(int kind);

    void readSource();
    const std::vector<DressRecord>& shownKind() const;
    void refreshWheelScroll();
    WheelEntry* selected();
    int getDefaultSelIndex() const;
    void begin(int position);
    void refreshWheelNode(int position);
    void updateDressInfo();
    void announce();
    void updateView();

    std::vector<int> getFilterArray() const;
    void updateFilterBtn();
    void openFilter();
    void filterChangeCallBack(int skinFilterType);

    void updateMenuRed();
    void updateWheelRed();
    void updateRewardRed();

    void updateWheelDressScaleAndPos(engine::Node& cell, float past);
    void checkArrowVisible();
    void step(int by, engine::Button& arrow);
    void leaveWorld();

    int selType_ = WheelEntry::shop, dressType_ = 0, skinFilterType_ = 0;
    DressesByKind curTableData_;
    std::vector<WheelEntry> dressListData_;
    int selIndex_ = -1;                                                              // in that list; -1: none
    int64_t announcedLook_ = 0;                                                      // that is tried on
    std::map<int, int> lastShopIndex_;                                               // by kind
    const bool isFromWorld_ = VeskDCurrentSceneShowView("worldMapView") != nullptr;  // opened over the map
    bool isBackToChat_ = false;
    float raisedBy_ = 0;  // the wheel, and all that stands with it

    std::map<int, Kind> kinds_;
    commonTabBtn& tabs_ = widget<commonTabBtn>("Top_CCS_commonTabBtn");
    commonScrollView& wheel_ = widget<commonScrollView>("Top_ScrollView_castle");
    engine::Button& filter_ = child<engine::Button>("Top_btn_filter");
    engine::Button &arrowR_ = child<engine::Button>("Top_btn_arrow_R"), &arrowL_ = child<engine::Button>("Top_btn_arrow_L");
    castleChangeInfo& info_;
    castleChangePreview& preview_;
};
