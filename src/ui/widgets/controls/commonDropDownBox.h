#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/nodes/closers.h"

class commonAutoScrollList;

/// A choice that stands closed in a screen and opens a list below or above itself. A touch beside the open list closes it and does nothing
/// else; so does whatever opens above.
class commonDropDownBox : public baseView {
public:
    struct Entry {
        std::string title;
        int tag = 0;     // 0: its place, from 1
        int newNum = 0;  // on a red badge
    };
    struct Data {
        float maxHeight = 200;            // of the box with its open list
        engine::Size childSize{212, 40};  // rows are as wide as the list
        std::vector<Entry> childData;
    };
    /// Where a part stands, from the middle of the box's upper edge. What is left out is as usual.
    struct PartInfo {
        std::optional<engine::Vec2> anchorPoint, point;
        std::optional<engine::Size> size;
    };
    /// How the open list and its frame stand where a screen's art asks for it.
    struct CustomParam {
        float scrollOffsetY = 0, borderOffsetY = 0;
        std::array<float, 4> borderPadding{};  // left, top, right, bottom
    };
    explicit commonDropDownBox(engine::Body body = "commonDropDownBox");
    void onMessageListener() override;
    void fitToScreen() override { closeBox(); }  // what it would hear beside itself has changed its shape

    void setDir(int dir) { dir_ = dir; }                       // 1: opens downwards, else upwards
    void setOffset(engine::Size offset) { offset_ = offset; }  // makes the list larger
    void setIsCustom(bool isCustom) { isCustom_ = isCustom; }  // the open list stands as a screen says, by the next or by setScrollInfo()
    void setCustomParam(const CustomParam& param) { customParam_ = param; }
    void setSelectSingleTarget(std::string_view name) { mark_ = name; }  // the child of a row that marks the chosen one: "Image_select"
    void setCustomColor(bool isLight) { isLight_ = isLight; }            // rows of parchment, for light panels
    void setFlipArrow(bool reversed);                                    // closed, the arrow points up
    void addEventListener(engine::Fn<int> chosen) { chosen_ = std::move(chosen); }  // gets the tag

    void setBaseBorderInfo(const PartInfo& info = {});
    void setBtnChooseInfo(const PartInfo& info = {});
    void setArrowInfo(const PartInfo& info = {}, bool isfy = false);  // isfy: upside down
    void setTextChooseInfo(const PartInfo& info = {}, engine::Colour color = {});
    void setBorderInfo(const PartInfo& info = {});  // of the open list
    void setScrollInfo(const PartInfo& info = {});

    void initData(Data data);
    /// Other entries. The chosen tag stays; where none has it, the box goes on showing the entry of the same place.
    void refreshData(std::vector<Entry> entries);
    void setChooseTag(int tag) { tag_ = tag; }  // before refreshData()
    void setDefaultIndex(int index);            // shows that entry without choosing it
    int getSelectTag() const { return tag_; }
    engine::Node* getSelectSingle() const;  // its row, null while it isn't in view
    engine::Text& getTextChoose() const { return title_; }

    void openBox();
    void closeBox();
    void jumpIndexToCenter(int index = 1);

private:
    void place(engine::Node& part, const PartInfo& info, engine::Vec2 anchor, engine::Vec2 point, std::optional<engine::Size> size = {});
    void updateChooseIndex();
    void showRows();
    void placeList();
    void setSingleInfo(engine::Node& single, const Entry& entry);
    void choose(int tag);
    void showOpen(bool open);

    Data data_;
    std::optional<CustomParam> customParam_;
    engine::Size base_ = node().size(), offset_{-32, -5};
    std::string mark_;
    int dir_ = 1, tag_ = 1, index_ = 1;
    bool isCustom_ = false, isLight_ = false, arrowReversed_ = false, open_ = false;
    engine::Fn<int> chosen_;
    engine::Image& frame_ = child<engine::Image>("Image_border_base");
    engine::Text& title_ = child<engine::Text>("Text_choose");
    engine::Image& arrow_ = child<engine::Image>("frame_arrow");
    engine::Button& button_ = child<engine::Button>("Button_choose");
    engine::Image& listFrame_ = child<engine::Image>("Image_border");
    engine::Node& closer_ = addCloser(listFrame_, [this] { closeBox(); });
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("ScrollView_list");
    engine::Node& single_ = child("Node_single");
};
