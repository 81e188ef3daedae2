#include "screens/items/merchant/merchanteSingle.h"

#include "base/chance.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "screens/items/merchant/merchanteItemBuyPopBox.h"
#include "screens/items/merchant/merchanteView.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/items/itemLogic.h"
#include "state/items/storesCtrl.h"
#include "ui/costs.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"

REGISTER_VIEW(merchanteSingle)

namespace {
struct Shine {
    int quality;
    const char* frame;
    engine::Colour light;
    float peak;  // of the light's opacity
    const char* particles = nullptr;
    bool atBothEdges = false;
};
constexpr Shine shines[] = {
    {1, "frame_smsr_kuangcolor_04.png", {66, 255, 66}, 0.4f},
    {2, "frame_smsr_kuangcolor_03.png", {35, 146, 255}, 0.75f, "et_ls_bg_01.plist"},
    {3, "frame_smsr_kuangcolor_05.png", {106, 54, 223}, 1, "et_zs_bg_01.plist"},
    {4, "frame_smsr_kuangcolor_01.png", {231, 130, 33}, 0.89f, "et_cs_bg_01.plist", true},
    {5, "frame_smsr_kuangcolor_02.png", {223, 191, 0}, 1, "et_hs_bg_01.plist"},
};
constexpr float sweepReach = 255;  // from the row's middle

engine::Action lightSweep(float peak) {
    using namespace engine;
    const float pause = 3 * float(std::uniform_int_distribution(150, 200)(randomSource())) / 100;
    return forever(sequence({place({-sweepReach, 0}), together({moveTo(0.25f, {-190, 0}), fadeTo(0.25f, 255 * peak)}),
                             moveTo(0.45f, {70, 0}), together({moveTo(0.25f, {sweepReach, 0}), fadeTo(0.25f, 0)}), delay(pause)}));
}

void addCornerSparks(engine::Node& effects) {
    using namespace engine;
    constexpr float halfLoop = 7.f / 12;
    for (const float side : {-1.f, 1.f}) {
        auto& spark = effects.add(create<Sprite>("dh_shenmishangr_00.png"));
        spark.setPosition(side * Vec2(296, 60));
        spark.setColour({255, 187, 0});
        VeskDMixtureGLONE(spark);
        spark.run(forever(together({rotateBy(2 * halfLoop, 72), sequence({scaleTo(halfLoop, 0.3f), scaleTo(halfLoop, 1)})})));
    }
}
}  // namespace

void showStruckPrice(engine::Node& place, std::optional<int64_t> price) {
    constexpr float overhang = 8;
    auto& text = engine::part<engine::Text>(place, "Text_oldPrice");
    text.setText(price ? formatnumberthousands(*price) : "");
    engine::Node& line = engine::part(place, "Panel_line");
    line.setVisible(price.has_value());
    line.setSize({text.drawnSize().w + overhang, line.size().h});
}

void tellWhyNotSold(ErrCode err, ItemId goods) {
    const bool isOfToday = err == gErrDef::Err_CUR_DAY_RES_MAX;
    if (!isOfToday && err != gErrDef::Err_RES_TOTAL_MAX) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(err)));
    const auto& city = VeskDGetCtrl<cityCtrl>();
    const std::string limit = VeskDConvertNumberWithUnit(double(isOfToday ? city.getDailyResLimit() : city.getResMaxTotal()));
    VeskDShowMsgTip(i18n(isOfToday ? "common_text_2901" : "notice_0124", {{"resourceID", publicRead::getName(goods)}, {"count", limit}}));
}

bool mayBuyOffer(const StoreOffer& offer) {
    if (const ErrCode err = VeskDGetCtrl<storesCtrl>().whyNotSold(offer)) {
        tellWhyNotSold(err, offer.itemId);
        return false;
    }
    if (offer.pricetype == gIDDef::GOLD) return VeskDEnoughGold(offer.price);
    if (VeskDEnoughRes(offer.pricetype, offer.price).enough) return true;
    if (offer.pricetype == gIDDef::STEEL || idTypeOf(offer.pricetype) == gIDType::ITEM) {  // nobody sells those
        VeskDShowMsgTip(i18n("common_text_565"), publicRead::getIcon(offer.pricetype));
        return false;
    }
    VeskDShowMsgBox(i18n("common_text_565"), i18n("common_text_282"), {}, [offer](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        const auto shop = engine::create<resourceBuyView>();
        shop->initData(offer.pricetype, {{offer.pricetype, offer.price}});
        shop->show();
    });
    return false;
}

merchanteSingle::merchanteSingle(engine::Body body) : baseView(furnished(std::move(body), "merchanteSingle")) {
    node().setAnchor({0.5f, 0.5f});  // it turns over about its middle
    onPress(child<engine::Button>("Button_buy"), [this] { buy(); });
}

void merchanteSingle::initData(const StoreOffer& offer) {
    constexpr int lowestBargain = 3;  // purple
    offer_ = offer;
    auto& cell = widget<commonItemAward>("CCS_commonItemAward_item");
    cell.initData(offer.itemId);
    if (view_) cell.setOwnView(view_->node());
    auto& goods = child<engine::Text>("Text_goods");
    const std::string name = i18n("common_text_1460", {{"name", publicRead::getName(offer.itemId)}, {"count", offer.itemNum}});
    const std::string whyNot = itemLogic::getUselessReason(offer.itemId);
    goods.setText(name);
    if (!whyNot.empty()) goods.setMarkup(name + "\n" + VeskDWrapHtmlTagByStyle(whyNot, {.colour = COLOR3::RED, .size = 18}));
    setUsable(child<engine::Button>("Button_buy"), whyNot.empty());
    child("Node_benefit").setVisible(offer.quality >= lowestBargain);
    child<engine::Text>("Text_benefit").setText(i18n(offer.quality >= MAX_QUALITY ? "common_text_438" : "common_text_437"));
    showPrice();
    if (std::exchange(drawnQuality_, offer.quality) != offer.quality) showQuality();
}

void merchanteSingle::refreshMyData(const StoreOffer& offer, bool useAction, float after) {
    using namespace engine;
    constexpr float toBeRead = 0.6f;  // a second tap on the offer that has just gone doesn't buy this one
    // Paying brings a plain redraw while the rows still turn: it doesn't cut their motion short.
    if (coming_ && !useAction) return void(coming_ = offer);
    if (!useAction) return initData(offer);
    coming_ = offer;
    node().stopActions();
    isNew_ = true;
    node().run(sequence({delay(after), scaleYTo(0.2f, 0), call([this] { initData(*std::exchange(coming_, {})); }), scaleYTo(0.2f, 1),
                         delay(toBeRead), call([this] { isNew_ = false; })}));
}

void merchanteSingle::showPrice() {
    constexpr float overOldPrice = 44, gap = 6;
    const bool isForGold = offer_.pricetype == gIDDef::GOLD;
    auto& price = child<engine::Text>("Text_price");
    price.setText(formatnumberthousands(offer_.price));
    showPayable(price, VeskDEnoughRes(offer_.pricetype, offer_.price).enough, COLOR3::YELLOW);
    child<engine::Image>("Image_currency").setFrame(publicRead::getSmallIcon(offer_.pricetype));
    engine::Node& row = child("Node_price");
    row.setPosition({row.position().x, overOldPrice});
    VeskDToCenter(row, gap, VeskDFIsRA());
    showStruckPrice(child("Node_oldPrice"), isForGold ? offer_.primeprice : std::nullopt);
    if (!isForGold) child<engine::Text>("Text_oldPrice").setText(publicRead::getName(offer_.pricetype));  // many look alike
}

void merchanteSingle::showQuality() {
    constexpr float edge = 64;
    effects_.removeChildren();
    light_.stopActions();
    light_.setOpacity(0);
    const auto shine = std::ranges::find(shines, offer_.quality, &Shine::quality);
    auto& frame = child<engine::Image>("Image_quality");
    frame.setVisible(shine != std::end(shines));
    if (!frame.visible()) return;
    frame.setFrame(shine->frame);
    light_.setColour(shine->light);
    light_.run(lightSweep(shine->peak));
    if (shine->particles) effects_.add(VeskDCreateEffectNode({{.plist = shine->particles, .pos = {0, -edge}}}));
    if (shine->atBothEdges) effects_.add(VeskDCreateEffectNode({{.plist = shine->particles, .pos = {0, edge}, .rotate = 180}}));
    if (offer_.quality == MAX_QUALITY) addCornerSparks(effects_);
}

void merchanteSingle::buy() {
    if (!view_ || isNew_) return;
    view_->setCurClickItem(offer_.itemId);
    if (offer_.pricetype == gIDDef::GOLD) {
        const engine::Node& cell = child("CCS_commonItemAward_item");
        const auto box = engine::create<merchanteItemBuyPopBox>();
        box->initData(offer_);
        if (box->show()) box->playFromAction(cell.toWorld({cell.size().w / 2, cell.size().h / 2}));
    } else if (mayBuyOffer(offer_)) {
        VeskDShowLoading(&view_->node());
        VeskDGetCtrl<storesCtrl>().purchase(offer_);
    }
}
