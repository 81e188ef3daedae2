#pragma once
#include "base/records/heroes.h"
#include "base/records/itemStack.h"
#include "engine/list/virtualList.h"
#include "screens/warGems/gemParts.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// The gem of a hole beside others that fit there: it can be taken out, or another one put in its place.
class wargemInfo : public touchBaseView {
public:
    wargemInfo();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void initData(ItemId gem, const GemHoleRecord& hole);

private:
    void fill(engine::Node& cell, int index);
    void itemClickCallBack(int chosen);
    void showGem(engine::Node& box, ItemId gem) const;
    void colourCost();
    void replace();
    template <class Answer>
    void answered(const Answer& answer, std::string_view done);

    ItemId itemID = 0, selectID = 0;
    GemHoleRecord otherData;
    int64_t dismountCost = 0;
    std::vector<ItemStack> gemListData;  // the first is the hole's own
    int index = 0;                       // the chosen one
    commonPopBox& box_;
    engine::VirtualList& list_ = child<engine::VirtualList>("ScrollView_content");
    engine::Node& template_ = child("Node_bind");
    engine::Text& cost_ = child<engine::Text>("Text_replace_mithril");
};
