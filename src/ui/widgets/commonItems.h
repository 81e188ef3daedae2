#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Fills a cell with an item: its tile, picture, the amount that one of it holds, and its count. It takes no touch.
class commonItems : public baseView {
public:
    struct CellItem {
        ItemId itemID = 0;
        std::optional<int64_t> itemCount;  // without one no number is shown
    };
    explicit commonItems(engine::Body body = "commonItems");
    void initData(const CellItem& item);
    void hiddleNum(bool hide = true);
    void hideFigure() {
        if (figure_) figure_->setText("");
    }  // where a time of its own stands

private:
    engine::Ref<engine::Image> plate_ = node().find<engine::Image>("Image_num");
    engine::Ref<engine::Text> figure_ = node().find<engine::Text>("Text_figure");
    engine::Image& tile_ = child<engine::Image>("Image_bg");
    engine::Image& picture_ = child<engine::Image>("Image_item");

public:
    engine::Text* num = &child<engine::Text>("Text_num");
};
