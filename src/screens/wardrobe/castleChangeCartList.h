#pragma once
#include <map>

#include "base/records/wardrobe.h"
#include "ui/baseView.h"

class commonAutoScrollList;
class commonGoldNormalBtn;

/// What the player has marked in the dress shop, with the price of those that are ticked. Both cart screens have one.
class castleChangeCartList : public baseView {
public:
    explicit castleChangeCartList(engine::Body list);
    /// `refilled`: everything is ticked again, in so many rows.
    void init(engine::Size rowSize, commonGoldNormalBtn& buy, engine::Fn<int> refilled = {});
    void onMessageListener() override;

    void chooseAll(bool chosen);

private:
    void fill();
    void showRows();
    void updateBuyBtn();
    void buy();
    void answered();
    int64_t total() const;

    std::vector<CartEntry> entries_;
    std::map<int64_t, int64_t> chosen_;  // by shopItemID, what it adds to the total: 0 while it isn't ticked
    bool isBuying_ = false;

    commonAutoScrollList& list_;
    engine::Size rowSize_;
    commonGoldNormalBtn* buy_ = nullptr;
    engine::Fn<int> refilled_;
};
