#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// Opens a chapter of the new player's tasks with its picture and title, then leads to the tasks.
class chapterTaskShowView : public basePanel {
public:
    chapterTaskShowView();
    void open(const engine::Value& record) override;
    void initData(int64_t chapterID);

private:
    void ended();
    void fitToScreen() override;

    int64_t id_ = 0;
    engine::Image& picture_ = child<engine::Image>("Top_bg_chapter");
    engine::Node& shadow_ = child("Bottom_Image_shadow");
    engine::Node& title_ = child("Bottom_Node_title");
};

/// A title that grows out of the light.
class animationCTitle : public baseView {
public:
    explicit animationCTitle(engine::Body body = "animationCTitle");
    void initAni(std::string_view frame, float delay);

private:
    engine::Node& target_ = child("Frame_target");
    engine::Text& text_ = child<engine::Text>("Text_title");
};
