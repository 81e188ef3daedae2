#pragma once
#include "base/records/wardrobe.h"
#include "engine/list/scrollView.h"
#include "ui/baseView.h"

class castleChangeSingle;

/// A row of dresses that slides past a frame in its middle. Whatever stands there is described below, and can be bought, put into the
/// cart, used or worn. Several floors lie above each other in a list: MESSAGE_ITEM_CASTLE_SCROLL_CHANGE says whose turn it is to move.
class castleChangeFloor : public baseView {
public:
    using Handler = engine::Fn<castleChangeFloor&>;
    using CartHandler = engine::Fn<std::optional<engine::Vec2>, int64_t>;

    explicit castleChangeFloor(engine::Body body = "castleChangeFloor");
    /// In the middle stands what is worn, or else the one at that place.
    void initData(std::vector<DressRecord> data, int first = 0);
    /// Takes a changed list over, by position.
    void updateData(std::vector<DressRecord> data);
    void recycleAll();
    void setInfo(bool open);
    /// With the description, and without.
    float height() const { return info_.visible() ? 365.f : 190.f; }
    /// Another dress came to rest in the middle, or that one was tapped. The first one after filling isn't reported.
    void setHandle(Handler handle) { handle_ = std::move(handle); }
    /// Where an offer was put into the cart and which dress; nothing when it was taken out.
    void setActionHandle(CartHandler handle) { actionHandle_ = std::move(handle); }
    const DressRecord* current() const;
    void onMessageListener() override;
    void onEnterOther() override;

private:
    struct Entry {
        DressRecord data;
        engine::Ref<castleChangeSingle> point;
        float posX = 0;  // of the tile's middle
    };

    // The row
    void tapped(engine::Vec2 at);
    void scrolled();
    void scrollEnded();
    void updateSize(bool notBigChange);
    void updateSingles();
    void selectedCellIndex(int cellIndex, float time, float beyond = 0);
    bool bounceSingle();
    void pointCurSelectSingle(bool updateCurI);
    int nearest() const;
    float centre() const { return carousel_.size().w / 2 - carousel_.offset().x; }
    void spare(Entry& entry);

    // The dress in the middle
    void updateInfo();
    void showOffer(const DressRecord& dress);
    void showOwn(const DressRecord& dress);
    void openTimeUp();
    void buy(bool wears);
    void toggleCart();
    void showTrueCart();
    void use();

    std::vector<Entry> castleListData_;
    std::vector<engine::Ref<castleChangeSingle>> tableSpare_;
    int curI_ = 0;
    bool isBounceEnd_ = false;
    int isScrollToIndex_ = 0;  // a step to the left or right that is to come
    Handler handle_;
    CartHandler actionHandle_;
    engine::ScrollView& carousel_ = child<engine::ScrollView>("ScrollView_castle");
    engine::Node& frame_ = child("Image_select");
    engine::Node& shelf_ = child("Image_shelf");
    engine::Node& info_ = child("Node_btn");
    engine::Text& describe_ = child<engine::Text>("Text_des");
    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Button& collect_ = child<engine::Button>("Button_collect");
    engine::Image& cart_ = child<engine::Image>("Sprite_collect");
    engine::Node& badge_ = child("Image_sale");
    engine::Button& buy_ = child<engine::Button>("Button_buy");
    engine::Text& price_ = child<engine::Text>("Text_gold");
    engine::Text& oldPrice_ = child<engine::Text>("Text_oldGold");
    engine::Node& coin_ = child("Image_gold");
    engine::Node& strike_ = child("Sprite_newStudy");
    engine::Button& buyAndWear_ = child<engine::Button>("Button_use");
    engine::Button& itemUse_ = child<engine::Button>("Button_itemUse");
    engine::Text& useCaption_ = child<engine::Text>("Text_use");
    engine::Text& count_ = child<engine::Text>("Text_count");
};
