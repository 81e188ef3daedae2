#pragma once
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonAutoScrollList;

/// A plain drop-down list with a scroll bar between two buttons, of any size: the developer's panels choose with it.
/// Places count from 1.
class commonDropBox : public baseView {
public:
    struct Config {
        float width = 400, singleWidth = 350, singleHeight = 50;  // of all, of an entry
        float sliderWidth = 50, sliderHeight = 300;
        float showPanelHeight = 400;  // of the open list
    };
    struct Entry {
        std::string name;
        engine::Value data;  // whatever belongs to it
    };
    explicit commonDropBox(engine::Body body = "commonDropBox");
    void initConfig(const Config& sizes);
    void initData(std::vector<Entry> entries) { entries_ = std::move(entries); }
    void hideSlider() { hasSlider_ = false; }  // stated before initView()
    void initView();                           // chooses the first entry and reports it
    void initDefaultIndex(int index);
    void setDefaultItem();  // shows the chosen entry and reports it
    void setHandleChoose(engine::Fn<commonDropBox&, int, const Entry&> chosen) { chosen_ = std::move(chosen); }
    const Entry* getSelectedItem() const;

    void runActionDown() { fold(true); }  // opens the list
    void runActionUp() { fold(false); }
    /// 0 shows the first entries, 100 the last ones.
    void setPercent(float percent);

private:
    void fold(bool open);
    void scrollBy(int entries);
    void dragThumb(engine::Touch& touch, engine::Phase phase);
    void updateSlider();
    float range() const;  // how much longer the list is than its place
    float barWay() const { return sizes_.sliderHeight - thumb_.size().h; }

    Config sizes_;
    std::vector<Entry> entries_;
    int selected_ = 1;
    float curPercent_ = 0;
    bool open_ = false, hasSlider_ = true;
    engine::Fn<commonDropBox&, int, const Entry&> chosen_;
    engine::Image& background_ = child<engine::Image>("Panel_bg");
    engine::Button& header_ = child<engine::Button>("Button_choose");
    engine::Button& direction_ = child<engine::Button>("Button_dir");
    engine::Image& panel_ = child<engine::Image>("Panel_list");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("ScrollView_item");
    engine::Node& slider_ = child("Node_slider");
    engine::Image& track_ = child<engine::Image>("Panel_sliderBg");
    engine::Image& thumb_ = child<engine::Image>("Panel_slider");
    engine::Button& up_ = child<engine::Button>("Button_up");
    engine::Button& down_ = child<engine::Button>("Button_down");
};
