#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// Before a pinnacle season: what it is, how long legions sign up, and the way there.
class alliancePBLApplyView : public basePanel {
public:
    alliancePBLApplyView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void updateView();
    void showSignUp(const std::string& title, const char* button, bool isOpen);
    void btnClickCallBack();

    engine::Text &listTitle_ = child<engine::Text>("Text_listTitle"), &time_ = child<engine::Text>("Text_time");
    engine::Button& signUp_ = child<engine::Button>("Button_apply");
};
