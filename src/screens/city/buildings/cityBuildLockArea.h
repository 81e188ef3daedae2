#pragma once
#include "engine/input/phase.h"
#include "engine/object/value.h"
#include "ui/baseView.h"

/// Ground outside of the wall that is still closed. Its layout, one for each area, covers the sites that it will open.
class cityBuildLockArea : public baseView {
public:
    explicit cityBuildLockArea(int64_t areaid);
    void onMessageListener() override;

    void updateView();
    bool getIsCanUnLock();                                   // asks now
    bool getPreIsCanUnLock() const { return isCanUnLock_; }  // as it was shown last
    void openLockAreaPanel();
    void confirm(int result);                 // of a box that asked whether to open it
    void hideBoardAndLv(bool hidden = true);  // and nobody can open it
    engine::Node& getLockAreaBtn() const { return btnAreaLock_; }
    int64_t areaid() const { return areaid_; }

private:
    void onBtnAreaLock(const engine::Touch& touch, engine::Phase phase);
    void ShowNodeTintOnce();
    void doUnLock();
    std::vector<engine::Node*> ground() const;  // what covers it

    int64_t areaid_;
    bool isCanUnLock_ = false;
    std::string tipInfo_;  // why it can't be opened
    engine::Node& lockBoard_ = child("Lock_Board");
    engine::Node& btnAreaLock_ = child("Btn_Area_Lock");
    engine::Node& normal_ = child("dh_lock_area");
    engine::Node& byzantine_ = child("Node_bzt");
};
