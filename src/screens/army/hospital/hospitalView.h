#pragma once
#include "screens/army/hospital/hospitalResSingle.h"
#include "screens/army/hospital/hospitalSingle.h"
#include "ui/basePanel.h"

class commonFramTitle;
namespace engine {
class VirtualList;
}

/// The wounded, and what it costs to heal those whom the player chooses. Six wars have hospitals of their own, where time alone is paid.
class hospitalView : public basePanel {
public:
    hospitalView();
    /// The hospital's level, by default the highest; the war whose wounded it shows (gKingdomClassType), by default the present one.
    void setLV(std::optional<int> level = {}, std::optional<int> warType = {});
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    struct Unit {
        std::vector<ItemStack> costRes;
        double time = 0;
    };
    using Counts = std::map<ItemId, int64_t>;

    void judgeIsPyramidWar();
    Unit unitOf(ItemId id) const;
    void boostsChanged();
    void updateData(bool keepsChoice = false);  // as far as they are still there
    void fill(hospitalSingle& row, int index);
    void initResData();
    void refreshRes();
    void showNeeds(const Counts& needs);
    void showLegendCrystal(const Counts& needs);
    void showPrice(double seconds);
    void showButtons(double seconds);
    void selectedAll();
    void chooseWithCrystals();
    void heal();
    void resNeedToHeal();
    void healNow();
    Counts armyInfo() const;
    void cure(int mode);

    std::optional<int> warType_;
    bool isInWar_ = false, isInRadience_ = false, isPyramidCDOut_ = true, lacksMeteor_ = false;
    bool outlastsWar_ = false, isFoughtOut_ = false;  // what is chosen; nobody can fight any more
    int64_t needGold_ = 0, goldForMissing_ = 0;
    std::vector<hospitalSingle::Wounded> wounded_;
    std::map<ItemId, Unit> units_;
    std::vector<hospitalResSingle*> resources_;

    commonFramTitle& title_ = widget<commonFramTitle>("Top_CCS_commonFramTitle_hospitalTitle");
    engine::VirtualList& list_;
    engine::Node& resourcePlace_ = child("Node_resPlace");
    engine::Node& crystalLine_ = child("Node_legendJJ");
    engine::Text& warNote_ = child<engine::Text>("Text_pyramidBattleTip");
    engine::Text& cooling_ = child<engine::Text>("Text_rightTime");
    engine::Node& price_ = child("Node_rightNowGold");
    engine::Button& heal_ = child<engine::Button>("Button_heal");
    engine::Button& healNow_ = child<engine::Button>("Button_healNow");
    engine::Button& help_ = child<engine::Button>("Button_help");
};
