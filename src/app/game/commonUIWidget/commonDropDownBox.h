#pragma once
#include "app/game/baseView.h"
#include "engine/widget/widgets.h"

class commonAutoScrollList;

/// A choice that stands closed in a screen and opens a list below or above itself.
class commonDropDownBox : public baseView {
public:
    struct Entry {
        std::string title;
        int tag = 0;      // 0: its place, from 1
        int newNum = 0;   // on a red badge
    };
    struct Data {
        float maxHeight = 200;      // of the box with its open list
        float singleHeight = 40;
        std::vector<Entry> childData;
    };
    /// How the open list and its frame stand where a screen's art asks for it.
    struct CustomParam {
        float scrollOffsetY = 0, borderOffsetY = 0;
        std::array<float, 4> borderPadding{};  // left, top, right, bottom
    };
    explicit commonDropDownBox(engine::Body body = "commonDropDownBox");
    void initData(Data data);
    /// Other entries. The chosen tag stays; where none has it, the box goes on showing the entry of the same place.
    void refreshData(std::vector<Entry> entries);
    void addEventListener(engine::Fn<int> chosen) { chosen_ = std::move(chosen); }  // gets the tag
    void setDir(int dir);                              // 1: opens downwards, else upwards
    void setCustomParam(const CustomParam& customParam);
    void setOffset(engine::Size offset);               // makes the list of a custom box larger
    void setChooseTag(int tag) { tag_ = tag; }         // before refreshData()
    void setDefaultIndex(int index);                   // shows that entry without choosing it
    int getSelectTag() const { return tag_; }

    void openBox();
    void closeBox();

private:
    void fill(engine::Node& row, const Entry& entry);
    void showChosen();
    void placeList();
    void placeCustom(engine::Size view);

    Data data_;
    std::optional<CustomParam> customParam_;
    engine::Size offset_{-32, -5};
    int dir_ = 1, tag_ = 1, index_ = 1;
    bool open_ = false;
    engine::Fn<int> chosen_;
    engine::Image& frame_ = child<engine::Image>("Image_border_base");
    engine::Text& title_ = child<engine::Text>("Text_choose");
    engine::Image& arrow_ = child<engine::Image>("frame_arrow");
    engine::Button& button_ = child<engine::Button>("Button_choose");
    engine::Node& outside_ = child("Panel_outside");
    engine::Image& listFrame_ = child<engine::Image>("Image_border");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("ScrollView_list");
    engine::Node& single_ = child("Node_single");
};
