#pragma once
#include "ui/baseView.h"

/// Dots for any number of pages: at most 13, the outer ones smaller, and the light moves through them.
class commonIndexNumber : public baseView {
public:
    struct Pages {
        int count = 1, begin = 1;
        float intervalWidth = 10;
    };
    explicit commonIndexNumber(engine::Body body = "commonIndexNumber");
    void initData(const Pages& pages);
    void setCurLight(int page);  // from 1; one step at a time

private:
    void setLightPoint();
    Pages pages_;
    int current_ = 1, lit_ = 1;
    std::vector<engine::Node*> dots_;
    engine::Node& row_ = child("Node_bg");
    engine::Node& light_ = child("Image_light");
};
