/*
 * Declares a skill slot that is filled from one of two records, OutWarData or AtlantisBoost, with
 * an init method for each. SingleType and State hold what kind of slot it is and what stands in
 * it. Touches arrive at hear(), and isHeld_ keeps a tap and a long press apart. The node members
 * are bound by name to children of the body while the object is built, so that body needs all
 * these names.
 */
#pragma once
#include "base/records/seasonalWar.h"
#include "engine/list/scrollView.h"
#include "state/seasonalBattle/battleBoosts.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class timerLabel;
namespace engine {
class Touch;
}

/// A skill in the battlefield's bar. A tap uses it, a finger that stays hears what it does.
class worldMapAtlantisSkillSingle : public basePanel {
public:
    enum SingleType { OUT_WAR = 1, IN_WAR };  // of the player's slots; given by a boss or a command post
    enum State { NO_SKILL = 1, HAS_SKILL, LOCK };
    struct OutWarData {
        int index = 0;
        // Has three states: unset, false and true. Testing the optional itself tells only that it
        // is set, even when it holds false.
        std::optional<bool> isPrivilegeLock;
        std::optional<SkillSlot> skillSlot;
    };
    explicit worldMapAtlantisSkillSingle(engine::Body body = "worldMapAtlantisSkillSingle");
    void open(const engine::Value& record) override;
    void onExitOther() override;
    void setScroll(engine::ScrollView& list) { scroll_ = &list; }
    void initOutWarData(const OutWarData& data);
    void initInWarData(const AtlantisBoost& data);

private:
    void setState(State state);
    void showCooldown(int64_t remaining);
    void showRemaining(double remaining);
    std::string remainingInWords() const;

    void hear(const engine::Touch& touch, engine::Phase phase);
    bool isInView() const;
    void onClickSkill();
    void clickInWar();
    void onClickSkillLong();
    void showClickView();

    SingleType singleType_ = OUT_WAR;
    State curState_ = NO_SKILL;
    int index_ = 0;
    SkillSlot skillSlot_;
    AtlantisBoost buffData_;
    double time_cd_ = 0, remainTime_ = 0;  // s
    bool isHeld_ = false;                  // the finger stayed
    Asking use_;
    engine::WeakRef<engine::ScrollView> scroll_;
    engine::Node& touched_ = child("Panel_touch");
    engine::Node& add_ = child("Node_add");
    engine::Node& have_ = child("Node_have");
    engine::Node& lock_ = child("Node_lock");
    engine::Node& cooldown_ = child("Node_cd");
    engine::RadialBar& ring_ = child<engine::RadialBar>("RadialBar_cd");
    engine::Text& count_ = child<engine::Text>("Text_count");
    // Has no initializer here, so the constructor must bind it in its initializer list.
    timerLabel& time_;
};
