#pragma once
#include "base/records/ids.h"
#include "state/army/armyCtrl.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/touchBaseView.h"
#include "ui/widgets/costRow.h"

class commonGoldNormalBtn;
class commonPopBox;
class commonSlider;
class soldierCard;

/// Promotes soldiers to the best of their kind that their camp trains. The best of all put on warframes here instead.
class soldiersPromoteDetailView : public touchBaseView {
public:
    soldiersPromoteDetailView();
    void initData(ItemId armyid);  // the first call says who they are
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void setUp(std::optional<int64_t> held = {});
    void recount();
    void initSlider(int64_t held);
    void refresh();
    void showTools();

    bool mayPromote() const;  // else it says why not
    void promote();
    void promoteNow();
    void send(int mode);

    void setUpWarframes();
    void refreshWarframes();
    void jumpToTrainOrForg(ItemId resid);
    void wear();

    ItemId curSoldier = 0;
    armyCtrl::Kind proSoldier;  // what he becomes
    int64_t promoteCount = 1, atonceGold = 0;
    std::vector<resourceBuyView::ResNeed> needResList;  // without elite points
    bool isShortRes = false, isShortElite = false, isWarframePromote = false;
    int64_t armorId = 0;

    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    soldierCard& before_ = widget<soldierCard>("CCS_soldierCard_cur");
    soldierCard& after_ = widget<soldierCard>("CCS_soldierCard_pro");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    costRow costs_{child("Node_cells"), 108};
    engine::Button& promote_ = child<engine::Button>("Button_promote");
    engine::Text& time_ = child<engine::Text>("Text_time");
    commonGoldNormalBtn& atonce_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_atonce");
    engine::Button& wear_ = child<engine::Button>("Button_Wear");
    engine::Node& toolInfo_ = child("Node_tool_info");
    engine::Button& tool_ = child<engine::Button>("Button_tool");
};
