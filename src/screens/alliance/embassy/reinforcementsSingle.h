#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A party that an ally has sent into the city. Unfolded it shows its heroes, artifacts and troops.
class reinforcementsSingle : public baseView {
public:
    explicit reinforcementsSingle(engine::Body body = "reinforcementsSingle");
    void initData(const March& armyparty, bool isFold);
    /// Called after each fold or unfold.
    void setRepatriateCallBack(engine::Fn<> folded) { folded_ = std::move(folded); }

    bool isFold() const { return isFold_; }
    float getSingleHeight() const { return heightOf(party_, isFold_); }
    int64_t getQid() const { return party_.id; }
    int64_t getTotalArmyCount() const { return countOf(party_); }
    static float heightOf(const March& armyparty, bool isFold);
    static int64_t countOf(const March& armyparty);

private:
    void fold(bool isFold);
    void goToSender() const;

    March party_;
    bool isFold_ = true;
    engine::Fn<> folded_;
    engine::Node& title_ = child("Panel_Title_Touch");
    engine::Node& details_ = child("Node_details");
    engine::Image& frame_ = child<engine::Image>("Image_bgD");
    engine::Button& goHome_ = child<engine::Button>("Button_goHome");
};
