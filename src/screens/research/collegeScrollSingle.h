#pragma once
#include "screens/research/technologyNode.h"

class timerLabel;

/// A technology in the college's trees, and its badge on other screens: with a lock mark, and a countdown while it is researched.
class collegeScrollSingle : public technologyNode {
public:
    explicit collegeScrollSingle(engine::Body body = "collegeScrollSingle");
    bool canStudy() const override;
    void onMessageListener() override;

    // For screens that show it as a badge; these last through its updates.
    void hideName();
    void hideNameLv();
    void setTimeVisble(bool visible);
    void setEffectAllowed(bool allowed) { allowsEffect_ = allowed; }
    void setIconStateGrey(bool isOpened) { icon_.setGrey(!isOpened); }
    void runEffect(bool on);

private:
    void showState(State state) override;
    bool lacksBuilding() const;
    void showLock(bool shown);
    void showCountdown(bool isStudying);
    void pointAtIt();

    static const Look look;
    bool showsTime_ = true, allowsEffect_ = true;
    engine::Text& time_ = child<engine::Text>("Text_time");
    timerLabel& countdown_;
    engine::Ref<engine::Sprite> lock_;  // made when it is first needed
};
