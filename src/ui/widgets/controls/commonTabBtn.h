#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonRedPoint;

/// A row of tabs, one of which is chosen.
class commonTabBtn : public baseView {
public:
    struct Tab {
        std::string title;
        int tag = 0;                                 // 0: its place, from 1
        engine::Fn<int, const std::string&> handle;  // gets tag and title
        float fontSize = 0;
        bool locked = false;  // answers, but is never chosen
    };
    struct Tabs {
        std::optional<int> defaultClick;  // a tag; else the first
        bool unDefaultClick = false;      // calls nobody, and chooses only a stated one
        std::vector<Tab> tabsetArray;
    };

    explicit commonTabBtn(engine::Body body = "commonTabBtn");
    /// Chooses the first tab and calls its handler before it returns.
    void initView(const Tabs& tabs);
    void clickByTag(int tag);  // calls the handler, also of the tab that is chosen already
    void clickByIndex(int index);
    int getCurTag() const { return chosen_; }
    /// A tap on the tab that is chosen already does nothing else.
    void onTappedAgain(engine::Fn<int> handle) { tappedAgain_ = std::move(handle); }
    void setBigRedPointCount(int tag, int count);
    void setRedPointState(int index, bool on);

    void setChoosePng(std::string_view frame) { looks_[1].frame = frame, showChosen(); }
    void setUnChoosePng(std::string_view frame) { looks_[0].frame = frame, showChosen(); }
    void setChooseColor(engine::Colour colour) { looks_[1].colour = colour, showChosen(); }
    void setUnChooseColor(engine::Colour colour) { looks_[0].colour = colour, showChosen(); }
    void setContentSize(engine::Size size);
    void setNewStyle(bool on = true);  // plates side by side, not one bar
    void hideLineAndBg() { well_.setVisible(false); }

private:
    struct Look {
        std::string frame;
        engine::Colour colour;
    };
    struct Placed {
        Tab tab;
        engine::Button* button;
        commonRedPoint* badge;
    };
    void addTab(Tab tab);
    void choose(const Placed& tab);
    void tapped(int tag);
    Placed* tagged(int tag);
    void arrange();
    void showChosen();

    std::array<Look, 2> looks_;  // of the others, of the chosen one
    float apart_ = 0;
    std::vector<Placed> tabs_;
    int chosen_ = 0;
    engine::Fn<int> tappedAgain_;
    engine::Image& well_ = child<engine::Image>("Image_bg");
    engine::Node& row_ = child("Node_tabs");
};

/// The same, for the head of a dialog.
class commonTabBtnEX : public commonTabBtn {
public:
    explicit commonTabBtnEX(engine::Body body = "commonTabBtnEX");
};
