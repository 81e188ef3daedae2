#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/panels/asking.h"

/// A slot for a skill of the season: empty, filled or locked.
class atlantisSkillSingle : public baseView {
public:
    enum StateType { NO_SKILL = 1, HAS_SKILL, LOCK };
    struct Data {
        int index = 0;
        std::optional<SkillSlot> skillSlot;   // none: it is empty
        std::optional<bool> isPrivilegeLock;  // false: the last two slots are locked
    };
    explicit atlantisSkillSingle(engine::Body body = "atlantisSkillSingle");
    void open(const engine::Value& record) override;

    void initData(const Data& data);
    void initSeasonGift();  // a picture of a locked slot
    void showUse();         // grey once no fight is left in the season
    /// Each ends with the slot as it is now, and keeps touches away until then.
    void showChangeSkillEffect();
    void showUnLockEffect();

private:
    void setState(StateType state);
    void settleAfter(float seconds, engine::Fn<> settle);
    bool checkSeasonFinish() const;  // tells so
    void draw();
    void change();
    void clickLock();

    Data data_;
    StateType curState_ = NO_SKILL;
    Asking draw_;
    engine::Node& empty_ = child("Node_state1");
    engine::Node& filled_ = child("Node_state2");
    engine::Node& locked_ = child("Node_state3");
    engine::Image& frame_ = child<engine::Image>("Image_frame");
    engine::Button& get_ = child<engine::Button>("Button_get");
    engine::Button& detail_ = child<engine::Button>("Button_detail");
    engine::Button& change_ = child<engine::Button>("Button_change");
    engine::Button& click_ = child<engine::Button>("Panel_click");
    engine::Ref<engine::Node> lock_;
};
