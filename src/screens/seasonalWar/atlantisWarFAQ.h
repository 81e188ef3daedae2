#pragma once
#include <map>

#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

class commonPopBox;
class commonTabBtnEX;

/// The guide to the seasonal war, in three tabs.
class atlantisWarFAQ : public touchBaseView {
public:
    atlantisWarFAQ();

protected:
    void fitToScreen() override;

private:
    struct Page {
        engine::Ref<engine::Node> node;
        float height = 0;
    };
    void selectTab(int type);
    Page buildPage(int type);
    void placePage();

    std::map<int, Page> pages_;  // by tab, each from its first visit on
    int shown_ = 0;
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    commonTabBtnEX& tabs_ = widget<commonTabBtnEX>("CCS_commonTabBtnEX_tab");
    engine::Node &single_ = child("Node_single"), &picture_ = child("Node_icon");
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_FAQ");
};
