#pragma once
#include "ui/touchBaseView.h"

class commonGoldNormalBtn;

/// Draws another skill for a slot that holds one. The player keeps his own until he accepts the new one.
class atlantisSkillChange : public touchBaseView {
public:
    atlantisSkillChange();
    void open(const engine::Value& record) override;  // {index}
    void onMessageListener() override;
    void onExitOther() override;
    void initData(int index);

private:
    void showSkill(engine::Node& box, int64_t skillId);
    void refreshNewSkill();
    void refreshStock();
    void refreshTimes();
    void await();
    void answered();
    void draw();
    void accept();
    void drawn();
    void accepted();

    int index_ = 0;
    bool isAction_ = false, isAwaited_ = false;  // an effect plays; an answer is to come
    engine::Node& current_ = child("Node_current");
    engine::Node& new_ = child("Node_new");
    engine::Button& accept_ = child<engine::Button>("Button_accept");
    commonGoldNormalBtn& draw_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_1");
};
