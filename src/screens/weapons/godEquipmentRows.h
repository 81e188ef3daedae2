#pragma once
#include "base/records/heroes.h"
#include "engine/widget/widgets.h"
#include "state/weapons/miraculousWeaponltCtrl.h"
#include "ui/baseView.h"

// The rows of the miraculous weapons' screen. Values are per mille, and are rounded to whole ones for showing only.

/// An attribute against its maximum, and what the pending awakening would make of it.
class godEquipmentAttrSingle : public baseView {
public:
    explicit godEquipmentAttrSingle(engine::Body body = "godEquipmentAttrSingle") : baseView(std::move(body)) {}
    void initData(int64_t buffID, double curValue, double preValue, double maxValue);
    void limitShow(int64_t buffID, double value);

private:
    void showValue(int64_t buffID, double value, bool changes);

    engine::Text& value_ = child<engine::Text>("Text_percent");
    const engine::Vec2 valueAt_ = value_.position(), valueAnchor_ = value_.anchor();  // beside the change
    engine::Text& change_ = child<engine::Text>("Text_percent_ex");
    engine::ProgressBar& smaller_ = child<engine::ProgressBar>("Image_cur");
    engine::ProgressBar& larger_ = child<engine::ProgressBar>("Image_preview");
};

/// One candidate of a batch, to be ticked.
class godEquipmentAwakeSingle : public baseView {
public:
    explicit godEquipmentAwakeSingle(engine::Body body = "godEquipmentAwakeSingle") : baseView(std::move(body)) {}
    void initData(const Candidate& candidate);

private:
    engine::CheckBox& tick_ = child<engine::CheckBox>("CheckBox_item");
};

/// A bonus for the power of all weapons together.
class godEquipmentGadSingle : public baseView {
public:
    explicit godEquipmentGadSingle(engine::Body body = "godEquipmentGadSingle") : baseView(std::move(body)) {}
    void initData(const miraculousWeaponltCtrl::PowerBonus& bonus);
};

/// A gain in green or a loss in red, with its sign; `unchanged` for none.
void showPowerChange(engine::Text& label, int64_t change, std::string_view unchanged);
