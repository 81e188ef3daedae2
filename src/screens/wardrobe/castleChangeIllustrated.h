#pragma once
#include "base/records/wardrobe.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonAutoScrollList;

/// A castle as the collection shows it.
struct CollectionEntry {
    int index = 0;  // in its tab's list
    CollectionRecord data;
};

/// Every castle that can be collected, by category, and the reward for those that are held for ever.
class castleChangeIllustrated : public basePanel {
public:
    castleChangeIllustrated();
    void onMessageListener() override;

private:
    void initData(const std::vector<ItemStack>& reward);
    void showCategory(int filter);
    void fill(engine::Node& cell, const CollectionEntry& entry);

    std::vector<CollectionRecord> curTableData_;
    std::vector<CollectionEntry> listData_;
    commonAutoScrollList& list_;
    engine::Node& single_ = child("Node_Single");
    engine::Text& number_ = child<engine::Text>("BitmapFontLabel_Num");
    engine::Text& caption_ = child<engine::Text>("Text_HaveNum");
    engine::Image& rewardTile_ = child<engine::Image>("Image_quality");
    engine::Image& rewardIcon_ = child<engine::Image>("Image_IconNext");
    engine::Text& rewardCount_ = child<engine::Text>("Text_num");
};
