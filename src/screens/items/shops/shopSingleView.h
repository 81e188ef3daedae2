#pragma once
#include "base/records/items.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonItems;
class commonGoldSmallBtn;
class shopFloor;
namespace engine {
class ScrollView;
}

/// One thing that a shop sells, with its price.
class shopSingleView : public baseView {
public:
    explicit shopSingleView(engine::Body body = "shopSingleView");
    void onMessageListener() override;
    void initData(const ShopGood& good);
    void setFloor(shopFloor& shelf, engine::ScrollView& list);
    const ShopGood& good() const { return good_; }

private:
    bool inView(const engine::Node& touched, engine::Phase phase) const;
    void showDiscount();
    void showNormal();
    void buy();

    ShopGood good_;
    bool isLimit_ = false;  // he bought as many as he may
    engine::WeakRef<shopFloor> shelf_;
    engine::WeakRef<engine::ScrollView> list_;
    engine::Button& picture_ = child<engine::Button>("Button_item");
    commonItems& item_;
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& limit_ = child<engine::Text>("Text_limit");
    engine::Node& badge_ = child("Image_left");
    engine::Text& left_ = child<engine::Text>("Text_left");
    engine::Node& hot_ = child("Image_hot");
    engine::Node& new_ = child("Image_new");
    commonGoldSmallBtn& price_;
    engine::Node& before_ = child("Node_before");
    engine::Text& beforeText_ = child<engine::Text>("Text_before");
};
