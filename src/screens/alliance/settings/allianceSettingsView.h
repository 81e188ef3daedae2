#pragma once
#include "engine/list/scrollView.h"
#include "ui/basePanel.h"

/// A setting of the alliance: a head, and under it, while it is open, its editor. Every opening makes a new one.
class allianceSettingsListSingle : public baseView {
public:
    explicit allianceSettingsListSingle(engine::Body body = "allianceSettingsListSingle");
    void initData(int kind);  // a gaSettings
    void setClickCallBack(engine::Fn<allianceSettingsListSingle&> toggled) { toggled_ = std::move(toggled); }
    void setState(bool open);
    int getTag() const { return kind_; }
    bool isLaunched() const { return isLaunched_; }
    float getSingleH() const;

private:
    void btnClickCallBack();
    void initNode();

    int kind_ = 0;
    bool isLaunched_ = false;
    engine::Ref<engine::Node> editor_;
    engine::Fn<allianceSettingsListSingle&> toggled_;
    engine::Node& ground_ = child("Image_bgD");
    engine::Node& arrow_ = child("Sprite_arr");
};

/// The settings that the player may change, one under the other. One is open at a time.
class allianceSettingsView : public basePanel {
public:
    allianceSettingsView();

protected:
    void fitToScreen() override { stack(); }

private:
    void updateScrollView(allianceSettingsListSingle& toggled);
    void stack();
    void bringToTop(const allianceSettingsListSingle& entry, float below);

    std::vector<allianceSettingsListSingle*> entries_;
    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_settings");
};
