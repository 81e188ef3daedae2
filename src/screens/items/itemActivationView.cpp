/*
 * Uses an item together with the materials it takes, once or as often as possible, and leads to a
 * purchase when a material runs out. initData stores the item and fills the material row; refresh
 * then derives possible_ and offer_, which activate reads to choose between a use request, a
 * message and the buying box. A count change from the bag runs refresh again, so the view follows
 * the bag and not its own guess at the outcome.
 */
#include "screens/items/itemActivationView.h"

#include "base/constants/wholeDefineItem.h"
#include "base/records/city.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "screens/items/itemFacts.h"
#include "screens/items/shops/shopSingleBuy.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/itemLogic.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopltCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(itemActivationView)

itemActivationView::itemActivationView()
    : touchBaseView("itemActivationView"),
      box_(widget<commonPopBox>("CCS_commonPopBox_bg")),
      picture_(widget<commonItems>("CCS_commonItems_item")),
      materials_(child<engine::ScrollView>("ScrollView_item")) {
    box_.setTitleName(i18n("common_text_2099"));
    child<engine::Text>("Text_title2").setText(i18n("common_text_2100"));
    one_.setTitle(i18n("common_text_246_wib"));
    for (engine::Button* button : {&one_, &all_}) button->onClick([this, button] { activate(*button); });
}

void itemActivationView::open(const engine::Value& record) { initData(record.value("id", ItemId{720103})); }

void itemActivationView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto& changed) {
        refresh();
        // A change that touches materials alone just renews the counts. The effect and the closing
        // at zero belong to the item itself.
        if (!changed.itemMap.contains(item_)) return;
        playUseEffect(effect_, picture_.node());
        if (VeskDGetCtrl<backpackCtrl>().getItemCount(item_) <= 0) closePanel();
    });
}

void itemActivationView::initData(ItemId item) {
    item_ = item;
    materials_.show(backpackltCtrl::getUseCondition(item, gItemUseCondType::ITEM));
    child<engine::Text>("Text_name").setText(itemDesRead::getName(item));
    child<engine::Text>("Text_des").setText(itemDesRead::getDes(item));
    refresh();
}

/// Most materials stand on the item shop's shelves; these are sold only where they are needed.
static std::optional<ShopGood> soldAs(ItemId material) {
    constexpr std::array<ItemId, 5> onlyQuick = {827601, 827701, 808501, 808502, 808503};
    if (std::ranges::find(onlyQuick, material) == onlyQuick.end()) return VeskDGetCtrl<shopCtrl>().getShopItemByItemID(material);
    const auto quick = shopltCtrl::getQuickShopItemArrayByItemID(material);
    // There may be several quick offers for one id; the first is taken.
    return quick.empty() ? std::nullopt : std::optional(quick.front());
}

void itemActivationView::refresh() {
    const int64_t owned = VeskDGetCtrl<backpackCtrl>().getItemCount(item_);
    // The smaller limit wins: 10 usable items with materials for 3 give 3. A row without materials
    // gives 0, so nothing can be used then.
    possible_ = std::min(itemLogic::getItemUseCount(item_, owned), materials_.getMergeCount());
    offer_ = {};
    // The first material in row order that does not suffice for a single use and is sold becomes
    // the offer. One that is short but not sold is passed over. Clearing offer_ beforehand keeps
    // an old offer from blocking the search.
    for (const auto& material : materials_.singles())
        if (!offer_ && material->getMergeCount() <= 0) offer_ = soldAs(material->needed().id);
    picture_.initData({item_, owned});
    all_.setTitle(i18n(offer_ ? "common_text_282" : "common_text_2098"));
    one_.setBright(possible_ > 0);
    // This button also buys, so it stays bright with nothing to use as long as there is an offer.
    all_.setBright(possible_ > 0 || offer_);
}

/// What came out of several chests stands in one list: it may be far more than can fly into the bag.
static void listWhatComes() {
    // The listener hangs on a key of its own and not on the view, which may already have closed
    // itself after the last item. It removes itself at the first message, so it lists one gain and
    // not later ones.
    static const engine::OwnerId opener = engine::ownerKey("itemActivationView");
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS>(opener, [](auto& gained) {
        VeskDRemoveMessageByTarget(opener);
        VeskDOpenGiftView(gained.items);
    });
}

void itemActivationView::activate(engine::Button& pressed) {
    VeskDPlaySound();
    // The branches below rest on possible_ and offer_, so both are derived anew at the press.
    refresh();
    if (possible_ > 0) {
        const int64_t count = &pressed == &all_ ? possible_ : 1;
        return opening_.ask([=, this] { VeskDGetCtrl<backpackCtrl>().reqUseItem(item_, count); },
                            [=](bool accepted) {
                                if (accepted && count > 1) listWhatComes();
                            });
    }
    // Nothing can be used from here on. Buying takes the second button and an offer; otherwise a
    // message ends the press.
    if (&pressed == &one_ || !offer_) return VeskDShowMsgTip(i18n("common_text_2101"), itemDesRead::getIcon(item_), &pressed);
    const int64_t owned = VeskDGetCtrl<backpackCtrl>().getItemCount(item_);  // one for each, whatever he has left
    const auto box = engine::create<shopSingleBuy>();
    box->initData(*offer_, {.maxCount = owned, .curValue = owned});
    box->show();
}
