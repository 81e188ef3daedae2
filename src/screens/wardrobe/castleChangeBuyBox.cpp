/*
 * Asks how a dress is to be bought and sends the order. initData, called directly or through open,
 * stores the offer and its price and shows the message; the two check boxes then settle what is
 * done with the dress. buy sends the stored values with these choices and closes the panel.
 */
#include "screens/wardrobe/castleChangeBuyBox.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/wardrobe/castleChangeSingle.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/wardrobe/dressShop.h"
#include "ui/costs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(castleChangeBuyBox)

castleChangeBuyBox::castleChangeBuyBox() : touchBaseView("castleChangeBuyBox") {
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("common_text_buy"));
    frame.showCard();
    onPress(buy_.getBtnInstance(), [this] { buy(); });
}

engine::CheckBox& castleChangeBuyBox::option(std::string_view name, std::string_view text) {
    engine::Node& place = child(name);
    engine::part<engine::Text>(place, "text_check_tip").setText(i18n(text));
    auto& box = engine::part<engine::CheckBox>(place, "CheckBox");
    box.onChange([this, &box](bool ticked) { tick(box, ticked); });
    return box;
}

/// One of the two at most.
void castleChangeBuyBox::tick(engine::CheckBox& option, bool ticked) {
    VeskDPlaySound();
    // The other box is cleared just when this one gets ticked. Should that clearing be reported
    // here too, ticked is false and it ends there.
    if (ticked) (&option == &activate_ ? wear_ : activate_).setChecked(false);
}

void castleChangeBuyBox::initData(std::string_view msg, int64_t gold, int64_t shopItemID) {
    gold_ = gold, shopItemID_ = shopItemID;
    dressOffers::endWithPrice(*this, shopItemID, gold);
    message_.setText(msg);
    buy_.initData({.title = i18n("common_text_054"), .gold = gold});
}

void castleChangeBuyBox::open(const engine::Value& record) {
    const auto offer = dressOfferOf(Realm::seen(), record.value("shopItemID", int64_t{9002101}));
    if (!offer) return refuseRecord("no such dress is sold");
    const std::string name = itemDesRead::getName(backpackltCtrl::getDressItemID(offer->dress));
    initData(i18n("castle_skin_text_03", {{"name", name}}), offer->price(), offer->dress);
}

void castleChangeBuyBox::buy() {
    // With too little gold the panel stays open and the ticks are kept.
    if (!VeskDEnoughGold(gold_)) return;
    // Wearing includes activating: the wear box alone sends true and true, the other box alone
    // true and false, neither of them false and false.
    VeskDGetCtrl<shopCtrl>().buyInDressShop(shopItemID_, 1, gold_, activate_.checked() || wear_.checked(), wear_.checked());
    closePanel();
}
