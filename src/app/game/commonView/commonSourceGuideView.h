#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "engine/widget/widgets.h"
#include "state/texts/jumpDesRead.h"

class commonAutoScrollList;
class commonItems;

/// Where to get an item. A row leads there; one that leads nowhere now is grey and says why.
class commonSourceGuideView : public touchBaseView {
public:
    commonSourceGuideView();
    void initWithItemID(ItemId itemID);
    void init(const std::vector<int64_t>& sourceIds);
    void open(const engine::Value& record) override;

private:
    void show(std::vector<jumpDesRead::Source> sources);
    void fill(engine::Node& row, const jumpDesRead::Source& source);

    commonAutoScrollList& list_ = widget<commonAutoScrollList>("VirtualList_sources");
    commonItems& item_ = widget<commonItems>("CCS_commonItems_item");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Node& single_ = child("Node_single");
};
