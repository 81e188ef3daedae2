#pragma once
#include "screens/worldMap/dispatch/troopChoice.h"
#include "ui/baseView.h"

class commonArmySingle;
class commonSlider;
namespace engine {
class VirtualList;
}

/// One kind of troops, and how many of them go.
class worldDispatchArmySingle : public baseView {
public:
    static constexpr engine::Size size{640, 130};
    struct Wanted {
        ItemId armyid = 0;
        int64_t armycount = 0;
    };

    explicit worldDispatchArmySingle(engine::Body body = "worldDispatchArmySingle");
    /// Makes a list of rows for a choice, and tells when the player has changed it. Both outlive the list's rows.
    static void listChoice(engine::VirtualList& list, TroopChoice& choice, const engine::Fn<>& changed);
    static void showChoice(const engine::VirtualList& list, const TroopChoice& choice);
    /// How many go of how many that may, flush with the figures below.
    static void showTotal(engine::Node& figures, const TroopChoice& choice);

    /// Reports nothing.
    void initData(const TroopChoice::Kind& kind);
    void updateView();
    void setSliderChangeBack(engine::Fn<Wanted> changed) { changed_ = std::move(changed); }
    int64_t getMaxNum() const { return kind_.armycount; }
    int64_t getCurNum() const { return kind_.curCount; }
    /// Reports like a drag.
    void setCurVal(int64_t count);

private:
    TroopChoice::Kind kind_;
    bool isFilling_ = false;
    engine::Fn<Wanted> changed_;
    commonArmySingle& troop_ = widget<commonArmySingle>("CCS_commonArmySingle_troop");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_count");
};
