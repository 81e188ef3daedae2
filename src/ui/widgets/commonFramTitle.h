#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The bar on top of a full screen: its title, a help button, and the decoration of the running festival. It also makes the close
/// button of the panel that it stands in work.
class commonFramTitle : public baseView {
public:
    explicit commonFramTitle(engine::Body body = "commonFramTitle");

    void setTitle(std::string_view text);
    void setTitleWidthHeight(engine::Size box);  // in which the title shrinks
    void setTitleSize(engine::Size box = {465, 40}) { setTitleWidthHeight(box); }
    void setTitleColor(engine::Colour colour) { title_.setColour(colour); }
    void setFontSize(float size);
    /// A picture of what the screen is about, before its title: rankings differ in little else.
    void setEmblem(std::string_view frame);
    engine::Text& returnTitle() const { return title_; }  // for what stands beside it

    /// Each makes its part answer taps. Without a handler nothing changes.
    void setTextClickCallBack(engine::Fn<> tapped);
    void setTitleBgClickCallBack(engine::Fn<> tapped);
    void setBtnHelpClickCallBack(engine::Fn<> tapped);
    void setQuestBtnVisible(bool visible) { question_.setVisible(visible); }
    void setBackgroundVisible(bool visible) { strip_.setVisible(visible); }
    void set6thLaceVisible(bool visible) { lace_.setVisible(visible); }

    void initStyle(std::optional<int> style = {});  // a gMainUIStype; default: the one that runs
    void setStyle(int style) { initStyle(style); }

private:
    void fitTitle();

    engine::Size titleBox_;  // 0: only its width is limited
    engine::Ref<engine::Image> emblem_;
    engine::Sprite& strip_ = child<engine::Sprite>("Sprite_title");
    engine::Text& title_ = child<engine::Text>("Text_title");
    engine::Button& question_ = child<engine::Button>("btn_quest");
    engine::Button& help_ = child<engine::Button>("Button_myHelp");
    engine::Node& decoration_ = child("Node_style_bg");
    engine::Node& lace_ = child("Node_6thLace");
};
