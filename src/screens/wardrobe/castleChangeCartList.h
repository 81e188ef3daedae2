#pragma once
#include <functional>
#include <map>

#include "base/records/wardrobe.h"
#include "ui/baseView.h"

class commonAutoScrollList;
class commonGoldNormalBtn;

/// What the player has marked in the dress shop, with the price of those that are ticked. Both cart screens have one.
class castleChangeCartList : public baseView {
public:
    explicit castleChangeCartList(engine::Body list);
    /// `gold`: how much the player has, as the screen around it shows it. `refilled`: everything is ticked again, in so many rows.
    void init(engine::Size rowSize, commonGoldNormalBtn& buy, std::function<int64_t()> gold, engine::Fn<int> refilled = {});
    void onMessageListener() override;

    void chooseAll(bool chosen);
    void updateBuyBtn();

private:
    void fill();
    void showRows();
    void buy();
    void answered();
    int64_t total() const;

    std::vector<CartEntry> entries_;
    std::map<int64_t, int64_t> chosen_;  // by shopItemID, what it adds to the total: 0 while it isn't ticked
    bool isBuying_ = false;

    commonAutoScrollList& list_;
    engine::Size rowSize_;
    commonGoldNormalBtn* buy_ = nullptr;
    std::function<int64_t()> gold_;
    engine::Fn<int> refilled_;
};
