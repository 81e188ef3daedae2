#pragma once
#include "base/constants/armyDef.h"
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonSlider;

/// Dismisses some of the soldiers or traps of one kind.
class dissolveSoldiersView : public touchBaseView {
public:
    dissolveSoldiersView();
    void initData(ItemId armyId, int type);  // TRAIN_TYPE
    void onMessageListener() override;
    void open(const engine::Value& record) override;

private:
    void showHeld();
    void dismiss();
    ItemId armyId_ = 0;
    int64_t armyCount_ = 0;
    int soldierType_ = TRAIN_TYPE::SOLDIERS;
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::Button& dismiss_ = child<engine::Button>("Button_dissolve");
};

/// False, and the player is told: soldiers who are nearly the best of their camp are kept.
bool mayDismiss(ItemId armyId);
/// Opens it, unless they are kept.
void openDismissal(ItemId armyId);
