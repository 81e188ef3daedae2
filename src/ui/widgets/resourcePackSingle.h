#pragma once
#include "base/records/items.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "state/city/cityltCtrl.h"
#include "ui/baseView.h"
#include "ui/panels/asking.h"

class commonGoldSmallBtn;
class commonItems;

/// A way to a resource: a pack from the bag to use, one to buy, the building that yields it, or the fountain.
class resourcePackSingle : public baseView {
public:
    explicit resourcePackSingle(engine::Body body = "resourcePackSingle");
    /// `missing`: of what it gives, so that as many packs are proposed.
    void initOwned(const ItemStack& pack, int64_t missing);
    void initMade(const cityltCtrl::Building& field);  // leads there, or to a site for it
    void initWished(const ItemStack& ofOneWish);       // leads to the fountain
    /// A resource goes to the stores at once, all else to the bag.
    void initSold(const ShopGood& good);

    /// That alone, whatever kind of item it is: sealed packs and gifts do so, too.
    static bool gives(ItemId pack, ItemId resource);

    using Rows = std::vector<engine::Ref<resourcePackSingle>>;
    static float heightOf(const Rows& rows);                           // one below the other
    static void fillList(engine::ScrollView& list, const Rows& rows);  // with these alone

private:
    void show(ItemId pack, std::optional<int64_t> count);
    void showPlace(int64_t bid);  // a building, to which the button leads

    commonItems& cell_ = widget<commonItems>("CCS_commonItems_item");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& text_ = child<engine::Text>("Text_des");
    engine::Text& owned_ = child<engine::Text>("Text_owned");
    engine::Button& use_ = child<engine::Button>("Button_use");
    commonGoldSmallBtn& buy_ = widget<commonGoldSmallBtn>("CCS_commonGoldSmallBtn_buy");
    Asking buying_;
};
