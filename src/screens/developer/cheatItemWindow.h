/*
 * Declares a panel that pages through ids and opens the grant panel for a pressed one. style_
 * decides where the ids come from and whether rows are read as items or as troops. searched_ stays
 * the full source while itemIDList_ changes with each search.
 */
#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;
class commonPopBox;

/// Where a developer finds what to grant himself, five rows to a page.
class cheatItemWindow : public touchBaseView {
public:
    // Callers pass these numbers in the record, and the console writes a plain 1 for All, so a new
    // numbering has to be carried over there.
    enum Style { All = 1, Bag = 2, Troops = 3 };
    cheatItemWindow();
    void open(const engine::Value& record) override;
    void initData(int style);

protected:
    bool judgeShowPanelPower() const override;

private:
    void showList(std::vector<ItemId> ids);
    void initScroll();
    void turnPage(int by);
    void btnSearchClick();
    void cheatGet(ItemId id);
    void fillRow(engine::Node& row, ItemId id);
    void readNames();

    int style_ = All, curPage_ = 1, totalPage_ = 1;  // page 0 of 0: nothing was found
    std::vector<ItemId> itemIDList_;                 // what is listed
    std::vector<ItemId> searched_;                   // what the search goes through
    // Empty means not read yet, which is what readNames tests.
    std::map<ItemId, std::vector<std::u32string>> names_;
    commonPopBox& frame_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("Size_ScrollView_item");
    engine::Node& template_ = child("Panel_single");
    engine::Node& field_ = child("Node_editbox");
    engine::EditBox& typed_ = child<engine::EditBox>("TextField_name");
    engine::Button& search_ = child<engine::Button>("Button_search");
    engine::Text& page_ = child<engine::Text>("Text_page");
};
