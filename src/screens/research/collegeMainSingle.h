#pragma once
#include <string>

#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A category on the college's ring. Its origin is its middle.
class collegeMainSingle : public baseView {
public:
    collegeMainSingle();
    void initData(std::string_view category);
    /// Whether the category is open, which it shows.
    bool unlock();
    void setScale(float scale);           // of its parts
    void setEffectVisible(bool visible);  // it holds the running research
    /// Comes out of the ring's middle, where it takes no tap, to that place.
    void runFadeInAct(engine::Vec2 place);

    std::string type;
    engine::Button& btnStudy = child<engine::Button>("Button_study");

private:
    std::string whyClosed() const;  // empty: it is open
    void tapped();

    float scale_ = 1;
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Image& ground_ = child<engine::Image>("Image_bg");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Node& lock_ = child("spriteLock");
    engine::Node& parts_ = child("Node_parts");
};
