#pragma once
#include "base/settings.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

namespace Config {
inline constexpr Setting<int64_t> godEquipmentView_index{"Game:godEquipmentView:index~integer", engine::Scope::Account};
}  // namespace Config

struct AwakeningOffer;
class commonAutoScrollList;
class commonGoldNormalBtn;
class commonScrollIndicatorNumber;
class godEquipmentAttrSingle;
class godEquipmentChipsView;
class timerLabel;

/// The nine miraculous weapons, a page for each: its chips, then its attributes and their awakening. A second tab lists the bonuses of
/// their power.
class godEquipmentView : public basePanel {
public:
    godEquipmentView();
    void onMessageListener() override;
    void closePanel() override;

protected:
    void fitToScreen() override;
    void onEnterOther() override;
    void onExitOther() override;

private:
    enum class ShowModel {
        LOCK,          // not merged
        BEAWAKE,       // no result is pending
        AWAKED,        // one candidate
        MULTIVIEW,     // several, summed up on the attribute rows
        MULTIPREVIEW,  // the result as it came, or asked for again
    };
    void bindButtons();
    void changeState(bool isWeaponTab);
    void shakeFun();

    // Pages and chips
    void initJump();
    void turnTo(int index, float seconds);
    void pageTurned(int index);
    void loadChipsPage(int index);
    void leaveZoom() const;
    void updateUnlockTime();
    void speedUpUnlock() const;
    void toBeUnlockChip();
    void merge() const;

    // The shown weapon
    void setWeaponInfo(bool preview);
    void updateView();
    void updateAttr();
    void setPower();
    void setTotalPower();
    void setShowModel();
    void fitWeapon();
    void setFreeTimes();

    // Awakening
    AwakeningOffer offer(int kind, bool isBatch) const;
    AwakeningOffer offerAgain() const;
    void updateWakeBtns();
    void awaken(const AwakeningOffer& offer, bool isAgain);
    void save();
    void confirmThenWait(const std::string& question, bool canRefuse, engine::Fn<> request);

    int equipIndex = 1;
    int64_t weaponID = 0;
    ShowModel showModel = ShowModel::LOCK;
    bool isMulti = false, isPreview = false;
    std::vector<godEquipmentAttrSingle*> attrArray;
    std::map<int, engine::Ref<godEquipmentChipsView>> tableChipsSingle;  // by page, of those that were shown

    engine::VirtualList& pages_ = child<engine::VirtualList>("PageView_chips");
    engine::Node& weaponTab_ = child("Top_Node_god");
    LayoutTabs tabs_{
        node(), {{"Button_equip", "weapon_name_10"}, {"Button_gad", "weapon_title_06"}}, [this](int tab) { changeState(tab == 0); }};
    engine::Image& background_ = child<engine::Image>("Center_Size_img_background");
    engine::Node& catcher_ = child("Size_Panel_touch");
    engine::Button& merge_ = child<engine::Button>("Button_unlock");
    engine::Button& speedUp_ = child<engine::Button>("Button_speedup");
    engine::Button& save_ = child<engine::Button>("Button_save");
    commonGoldNormalBtn& once_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_awake");
    commonGoldNormalBtn& batch_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_awakeFive");
    commonGoldNormalBtn& seniorOnce_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_highAwake");
    commonGoldNormalBtn& seniorBatch_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_highAwakeFive");
    commonGoldNormalBtn& again_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_awakeAgain");
    commonScrollIndicatorNumber& dots_ = widget<commonScrollIndicatorNumber>("CCS_commonScrollIndicatorNumber_pages");
    commonAutoScrollList &candidates_, &bonuses_;
    timerLabel& unlockTime_;
};
