#pragma once
#include "engine/widget/widgets.h"
#include "state/descriptions/jumpDesRead.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;
class commonItems;
class commonPopBox;

/// Where to get an item. A row leads there; one that leads nowhere now is grey and says why.
class commonSourceGuideView : public touchBaseView {
public:
    commonSourceGuideView();
    void initWithItemID(ItemId itemID);
    void init(const std::vector<int64_t>& sourceIds);
    /// {itemID}; a caller who knows better ways names them: {title, ways: [{des, icon, panel, record}]}.
    void open(const engine::Value& record) override;

private:
    struct Way {
        std::string des, icon;
        std::string obstacle;  // why it leads nowhere now
        engine::Fn<> go;
    };
    void showItem(ItemId itemID);
    void show(const std::vector<jumpDesRead::Source>& sources);
    void show(std::vector<Way> ways);
    void fill(engine::Node& row, const Way& way);

    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("VirtualList_sources");
    commonItems& item_ = widget<commonItems>("CCS_commonItems_item");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Node& single_ = child("Node_single");
};
