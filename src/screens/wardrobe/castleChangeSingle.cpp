#include "screens/wardrobe/castleChangeSingle.h"

#include "base/constants/dressDef.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "state/items/backpackCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "state/wardrobe/dresses.h"
#include "state/wardrobe/dressltCtrl.h"
#include "state/wardrobe/dressShop.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(castleChangeSingle)

using engine::Vec2;

namespace {
constexpr engine::Colour wordColour = colours::quiet, oldColour{165, 165, 165}, priceColour = colours::value;
constexpr int64_t turnedDress = 9002437;  // its picture looks to where reading goes on

/// Some looks belong to a title and last as long as it does.
const char* foreverText(int64_t dress) {
    if (dressltCtrl::isLegendaryKingDress(dress)) return "legendaryking_text_30";
    return dressltCtrl::isHegemonDress(dress) ? "hegemon_title_19" : "common_text_1995";
}
}  // namespace

// --- Offers

bool dressOffers::toggleCart(DressRecord& offer) {
    offer.inCart = !offer.inCart;
    if (offer.inCart) VeskDGetCtrl<shopCtrl>().addToShoppingCart(offer.shopItemID);
    else VeskDGetCtrl<shopCtrl>().removeFromShoppingCart(offer.shopItemID);
    return offer.inCart;
}
bool dressOffers::isInCart(const DressRecord& offer) {
    for (const auto& group : VeskDGetCtrl<shopCtrl>().getDressShoppingCartList())
        if (std::ranges::count(group, offer.shopItemID, &CartEntry::shopItemID)) return true;
    return false;
}
void dressOffers::onCartAnswer(baseView& listener, const engine::Fn<>& heard) {
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_CART_CHANGE>(&listener, [heard](auto&) { heard(); });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(&listener, [heard](auto& refusal) {
        if (refusal.request == "addToShoppingCart" || refusal.request == "removeFromShoppingCart") heard();
    });
}
void dressOffers::showCart(engine::Image& icon, const DressRecord& offer) {
    constexpr float width = 32;
    icon.setFrame(offer.inCart ? "icon_mail_delete.png" : "icon_castle_skin_shopping.png");
    icon.setSize({width, width});
}
bool dressOffers::isInBag(const DressRecord& offer) { return VeskDGetCtrl<dressCtrl>().getRemainTimeOfDress(offer.dressID) != 0; }
std::string dressOffers::whereHeld(const DressRecord& offer) { return i18n(isInBag(offer) ? "castle_skin_text_bag" : "dress_text_149"); }
void dressOffers::endWithPrice(basePanel& question, int64_t shopItemID, int64_t price) {
    closeWithPrice(question, [=] {
        const auto offer = dressOfferOf(Realm::seen(), shopItemID);
        return offer && offer->price() == price;
    });
}
void dressOffers::strikeOut(engine::Node& line, const engine::Text& price, bool visible) {
    line.setVisible(visible);
    line.setSize({price.drawnSize().w + 8, line.size().h});
    line.setPosition(price.position());
}

// --- The tile

castleChangeSingle::castleChangeSingle(engine::Body body) : baseView(furnished(std::move(body), "castleChangeSingle")) {
    auto& choice = child("Button_castle");
    engine::setTouch(choice, engine::Touch::Pass);
    engine::onTap(choice, [this](engine::Touch&) {
        VeskDPlaySound();
        choose();
    });
    engine::observeTouch(choice, [this](engine::Touch&, engine::Phase phase) {
        if (phase != engine::Phase::Moved) picture_.setZoom(phase == engine::Phase::Began ? 1.1f : 1);
    });
    auto& cart = child("Button_collect");
    engine::setTouch(cart, engine::Touch::Pass);
    engine::onTap(cart, [this](engine::Touch&) {
        VeskDPlaySound();
        if (classData_.gold && !classData_.forever && actionHandle_) toggleCart();
        else choose();
    });
}

void castleChangeSingle::onEnterOther() {
    VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
}

void castleChangeSingle::onMessageListener() {
    dressOffers::onCartAnswer(*this, [this] { showTrueCart(); });
}

void castleChangeSingle::showTrueCart() {
    if (!classData_.gold) return;
    classData_.inCart = dressOffers::isInCart(classData_);
    updateInfo();
}

void castleChangeSingle::initData(const DressRecord& dressData) {
    classData_ = dressData;
    const bool isCastle = dressltCtrl::getDressType(dressData.dressID) == gDressType::CASTLE;
    constexpr engine::Size castleSize{140, 140};
    picture_.setNatural(!isCastle);
    picture_.setFrame(castleSkinRead::getIcon(dressData.dressID));
    if (isCastle) picture_.setSize(castleSize);
    picture_.setScale(isCastle ? 1 : 0.87f);
    picture_.setFlip(dressData.dressID == turnedDress && VeskDFIsRA(), false);
    updateInfo();
}

void castleChangeSingle::updateInfo() {
    for (engine::Node* part :
         std::initializer_list<engine::Node*>{&shop_, &badge_, &describe_, &red_, &saleLine_, &activeLine_, &bagOwn_, &activeMark_})
        part->setVisible(false);
    const std::string badge = i18n(classData_.hot ? "skin_text_hot" : "skin_text_sale");
    for (const char* label : {"BitmapFontLabel_2", "BitmapFontLabel_3"}) child<engine::Text>(label).setText(badge);
    const int64_t lasts = classData_.remainTime ? 0 : dressltCtrl::getDressLifetime(classData_.dressID);
    lasts_.setVisible(lasts > 0);
    child<engine::Text>("Text_lasts").setText(VeskDConverSecondToDate(lasts));
    makeRoomForSale(classData_.gold && classData_.saleGold);
    if (classData_.gold) showOffer();
    else showOwn();
    openTimeUp();
}

/// Its time and both prices stand below a smaller picture, which makes room for the ribbon.
void castleChangeSingle::makeRoomForSale(bool isOnSale) {
    engine::Node& tile = child("Node_picture");
    const float scale = isOnSale ? 0.66f : 1;
    tile.setScale(scale);
    lasts_.setScale(1 / scale);
    tile.setPosition({node().size().w / 2 + VeskDFSign(isOnSale ? 12 : 0), isOnSale ? 134.f : 110.f});
}

void castleChangeSingle::showOffer() {
    shop_.setVisible(true);
    dressOffers::showCart(cart_, classData_);
    cart_.setVisible(!classData_.forever);
    const bool isOnSale = classData_.saleGold.has_value();
    badge_.setVisible(isOnSale || classData_.hot);
    price_.setVisible(isOnSale);
    price_.setText(formatnumberthousands(classData_.saleGold.value_or(0)));
    engine::TextStyle style = oldPrice_.style();
    style.size = isOnSale ? 19 : 22, style.colour = isOnSale ? oldColour : priceColour;
    oldPrice_.setStyle(style);
    oldPrice_.setText(formatnumberthousands(*classData_.gold));
    oldPrice_.setPosition({0, isOnSale ? -71.f : -77.f});
    showCoinAt(isOnSale ? price_ : oldPrice_);
    dressOffers::strikeOut(strike_, oldPrice_, isOnSale);
}

/// Both together stand in the middle.
void castleChangeSingle::showCoinAt(engine::Text& price) {
    const float coin = coin_.size().w, y = price.position().y;
    price.setPosition({VeskDFSign(-coin / 2), y});
    coin_.setPosition({VeskDFSign(price.drawnSize().w / 2 + 2), y});
}

void castleChangeSingle::showOwn() {
    const bool isItem = classData_.itemID != 0, isWorn = !isItem && VeskDGetCtrl<dressCtrl>().isCurrentSetting(classData_.dressID);
    describe_.setVisible(isItem || !classData_.remainTime);
    describe_.setColour(wordColour);
    describe_.setText(isItem ? i18n("common_text_3455", {{"count", classData_.itemNum}}) : i18n("castle_skin_name_01"));
    red_.setVisible(isItem && VeskDGetCtrl<backpackCtrl>().getNewItemInfo(classData_.itemID));
    activeLine_.setVisible(isWorn);
    activeMark_.setVisible(isWorn);
    child<engine::Text>("Text_tip").setText(i18n("common_text_3454"));
}

void castleChangeSingle::openTimeUp() {
    if (!classData_.dressID) return;
    classData_.update();
    saleLine_.setVisible(classData_.saleTime.value_or(-1) >= 0);
    saleTime_.setText(VeskDConvertSecondToString(double(classData_.saleTime.value_or(-1))));
    if (!classData_.saleTime && classData_.remainTime) {
        const int64_t left = VeskDGetCtrl<dressCtrl>().getRemainTimeOfDress(classData_.dressID);
        describe_.setVisible(true);
        describe_.setColour(colours::good);
        describe_.setText(classData_.forever ? i18n(foreverText(classData_.dressID)) : VeskDConvertSecondToString(double(left)));
    }
    const int64_t inBag = classData_.gold && classData_.isOwn ? VeskDGetCtrl<backpackCtrl>().getItemCount(classData_.itemID) : 0;
    bagOwn_.setVisible(inBag > 0);
    bagCount_.setText(timesText(inBag));
    if (!classData_.saleTime && !classData_.remainTime && badge_.visible() && !classData_.hot) updateInfo();  // its sale has ended
}

bool castleChangeSingle::updateCurDress(const DressRecord& curDress) {
    const auto kindOf = [](const DressRecord& dress) { return dress.remainTime ? 0 : dress.itemID ? 1 : 2; };
    light_.setVisible(curDress.dressID == classData_.dressID && kindOf(curDress) == kindOf(classData_));
    return light_.visible();
}

void castleChangeSingle::choose() {
    if (!handle_ || light_.visible()) return;
    light_.setVisible(true);
    const bool wasNew = red_.visible();
    if (wasNew) VeskDGetCtrl<backpackCtrl>().clickNewItem(classData_.itemID);
    red_.setVisible(false);
    handle_(classData_, wasNew);
}

void castleChangeSingle::toggleCart() {
    const bool isIn = dressOffers::toggleCart(classData_);
    actionHandle_(isIn ? std::optional(cart_.toWorld({cart_.size().w / 2, cart_.size().h / 2})) : std::nullopt, classData_.dressID);
    updateInfo();
}
