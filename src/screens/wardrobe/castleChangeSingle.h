#pragma once
#include "base/records/wardrobe.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class basePanel;

/// The tile of a dress: for sale with its price, or the player's own with its count and time. A floor shows its records by it; others may
/// let the player choose tiles and fill the cart from them.
class castleChangeSingle : public baseView {
public:
    /// The record that was chosen, and whether its new mark went.
    using Handler = engine::Fn<const DressRecord&, bool>;
    /// Where an offer was put into the cart and which dress; nothing when it was taken out.
    using CartHandler = engine::Fn<std::optional<engine::Vec2>, int64_t>;

    explicit castleChangeSingle(engine::Body body = "castleChangeSingle");
    void initData(const DressRecord& dressData);
    void onMessageListener() override;
    void onEnterOther() override;

    void setHandle(Handler handle) { handle_ = std::move(handle); }
    void setActionHandle(CartHandler handle) { actionHandle_ = std::move(handle); }
    /// Lights the tile when it shows that record.
    bool updateCurDress(const DressRecord& curDress);

private:
    void updateInfo();
    void makeRoomForSale(bool isOnSale);
    void showOffer();
    void showOwn();
    void showCoinAt(engine::Text& price);
    void openTimeUp();
    void choose();
    void toggleCart();
    void showTrueCart();

    DressRecord classData_;
    Handler handle_;
    CartHandler actionHandle_;
    engine::Image& picture_ = child<engine::Image>("Image_dress");
    engine::Image& light_ = child<engine::Image>("Image_light");
    engine::Node& badge_ = child("Sprite_sale");
    engine::Text& describe_ = child<engine::Text>("Text_des");
    engine::Node& lasts_ = child("Node_lasts");
    engine::Node& saleLine_ = child("Node_saleTime");
    engine::Text& saleTime_ = child<engine::Text>("Text_saleTime");
    engine::Node& red_ = child("Sprite_red");
    engine::Node& activeLine_ = child("Node_activite");
    engine::Node& activeMark_ = child("Image_activite");
    engine::Node& shop_ = child("Node_shop");
    engine::Image& cart_ = child<engine::Image>("Sprite_collect");
    engine::Text& price_ = child<engine::Text>("Text_gold");
    engine::Text& oldPrice_ = child<engine::Text>("Text_oldGold");
    engine::Node& coin_ = child("Image_coin");
    engine::Node& strike_ = child("Sprite_newLine");
    engine::Node& bagOwn_ = child("Node_bagOwn");
    engine::Text& bagCount_ = child<engine::Text>("Text_num");
};

/// How tiles and floors show an offer.
namespace dressOffers {
/// Puts it into the cart or takes it out; true: it is in there now. A refusal comes as the cart's message.
bool toggleCart(DressRecord& offer);
/// What the cart says, for records that came earlier.
bool isInCart(const DressRecord& offer);
/// The cart changed, or refused to.
void onCartAnswer(baseView& listener, const engine::Fn<>& heard);
void showCart(engine::Image& icon, const DressRecord& offer);
/// The line through an old price.
void strikeOut(engine::Node& line, const engine::Text& price, bool visible);
inline int64_t priceOf(const DressRecord& offer) { return offer.saleGold.value_or(offer.gold.value_or(0)); }
// Of one that he owns for ever: whether it still waits in his bag to be activated, and the words for it.
bool isInBag(const DressRecord& offer);
std::string whereHeld(const DressRecord& offer);
/// Whoever is asked whether he pays that much hears when it costs something else.
void endWithPrice(basePanel& question, int64_t shopItemID, int64_t price);
}  // namespace dressOffers
