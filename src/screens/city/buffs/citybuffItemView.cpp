/*
 * Shows the page of one boost and keeps it current. initData() stores the record and calls the
 * virtual update(), which asks buffCtrl whether the boost runs and which items give it, then
 * passes both to showBoost(). From there the header height is set, the item list is fitted below
 * it, and taps in the list go to buyOrUse(). The messages listened for call update() again, so the
 * page is rebuilt from the controller's state and not patched.
 */
#include "screens/city/buffs/citybuffItemView.h"

#include "base/constants/buffDef.h"
#include "base/records/items.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/city/buffs/citybuffProgressBar.h"
#include "state/city/buffCtrl.h"
#include "state/descriptions/cityEffectInfoRead.h"
#include "state/descriptions/publicRead.h"
#include "state/items/itemLogic.h"
#include "state/items/shopCtrl.h"
#include "ui/costs.h"
#include "ui/itemUse.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(citybuffItemView)

citybuffItemView::citybuffItemView()
    : basePanel("citybuffItemView"), bar_(widget<citybuffProgressBar>("CCS_citybuffProgressBar_itemViewProBar")) {
    constexpr float wider = 100;
    isHideCurrentSceneView = true;
    bar_.setMeSize(wider);
}

void citybuffItemView::open(const engine::Value& record) {
    const int64_t effect = record.value("effect", int64_t{gBuffEffect::PEACE_SHIELD});
    // No itemID is set here, so the text comes from the effect's tip; initData() turns to the
    // item's description only when the tip is empty.
    initData({.bid = effect, .buffname = cityEffectInfoRead::getName(effect), .buftip = cityEffectInfoRead::getTip(effect)});
}

void citybuffItemView::initData(const CityBuffRecord& buff, bool isNewPlayer) {
    tableBuff_ = buff;
    isNewPlayer_ = isNewPlayer;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_citybuffitemView").setTitle(buff.buffname);
    child<engine::Text>("Text_des").setText(buff.buftip.empty() ? publicRead::getDes(buff.itemID) : buff.buftip);
    // Must come after the fields above are stored, since update() reads the effect and the
    // new-lord flag from them. A subclass's override runs here too.
    update();
}

void citybuffItemView::onMessageListener() {
    const auto refresh = [this](auto&) { update(); };
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR, MESSAGE_MAINCITYVIEW_CITYBUFF_ADD, MESSAGE_ITEM_UES_FROM_BAG_BACK,
                    MESSAGE_MALL_SUCCESS>(this, refresh);
}

void citybuffItemView::update() {
    constexpr float endButton = 52;
    const auto& buffs = VeskDGetCtrl<buffCtrl>();
    const auto running = isNewPlayer_ ? buffs.queryNewPlayerBuff(tableBuff_.bid) : buffs.queryCityBuff(tableBuff_.bid);
    // offerToEnd() and the header height both depend on this flag, so the button and the room made
    // for it come and go together.
    const bool canEnd = tableBuff_.bid == gBuffEffect::ANTI_SCOUT && running;
    auto items = isNewPlayer_ ? std::vector<ItemId>{} : buffs.getBuffItemArray(tableBuff_.bid);
    std::ranges::sort(items);
    offerToEnd(canEnd);
    showBoost(running, std::move(items), canEnd ? endButton : 0);
}

void citybuffItemView::showBoost(const std::optional<Buff>& running, std::vector<ItemId> items, float extraHeight) {
    constexpr float withBar = 170, withoutBar = 120;
    VeskDCloseLoading(&items_.node());
    bar_.node().setVisible(running.has_value());
    if (running) bar_.initData(*running);
    // With a bar the header is 170 high, or 170 + 52 = 222 when the button to end the boost is
    // there; without one it is 120. fitToScreen() reads the result, so it has to be set first.
    headerHeight_ = running ? withBar + extraHeight : withoutBar;
    fitToScreen();
    items_.initData({.itemList = std::move(items), .itemCallBack = buyOrUse});
}

void citybuffItemView::fitToScreen() {
    constexpr float titleBar = 80;
    // The list gets what the header and title bar leave: of a panel height of 900 with a header of
    // 170, 900 - 170 - 80 = 650.
    const float height = getPanelOffsetHeight() - headerHeight_ - titleBar;
    items_.node().setSize({640, height});
    items_.node().setPosition({items_.node().position().x, height});
    auto& frame = child<engine::Image>("Image_frameBg");
    frame.setSize({frame.size().w, headerHeight_});
}

/// Only the protection from scouts can be ended early.
void citybuffItemView::offerToEnd(bool isRunning) {
    constexpr std::string_view name = "Button_closeBuff";
    engine::Node& place = child("Top_Node_info");
    auto* button = place.find<engine::Button>(name, true);
    // update() may run many times while the boost lasts, so the button is looked up by name: an
    // existing one is kept, not doubled, and is removed once the boost is over.
    if (button && !isRunning) button->remove();
    if (button || !isRunning) return;
    button = &place.add(engine::create<engine::Button>(), 99);
    button->name = name;
    button->setFrames(buttonFrames::pay);
    button->setSize({200, 52});
    button->setAnchor({0.5f, 0.5f});
    button->setPosition({VeskDFPosX(320, 0), -190});
    button->setTitle(i18n("common_text_2088"));
    button->onClick([] {
        VeskDPlaySound();
        VeskDGetCtrl<buffCtrl>().closeAntiScoutBuff();
    });
}

void citybuffItemView::buyOrUse(const itemBuyScroll::Control& tapped) {
    if (tapped.buy) buy(tapped);
    else itemLogic::useItemsLine(tapped.itemID, tapped.itemCount);
}

/// What is bought here is used at once.
void citybuffItemView::buy(const itemBuyScroll::Control& tapped) {
    // Gold comes first, then the shop's offer; if either is lacking, no question is asked and
    // nothing is requested.
    if (!VeskDEnoughGold(tapped.needGold)) return;
    const auto good = VeskDGetCtrl<shopCtrl>().getShopItemByItemID(tapped.itemID);
    if (!good) return VeskDShowMsgTip(i18n("notice_0170"));
    const std::string price = i18n("common_text_4593", {{"var", tapped.needGold}, {"name", publicRead::getName(tapped.itemID)}});
    const auto first = itemLogic::checkItemSpecialTip(tapped.itemID);
    VeskDShowMsgBox(first ? *first + "\n" + price : price, i18n("common_text_204"), {},
                    [item = tapped.itemID, id = good->shopItemID](int answer, commonPromptBox&) {
                        // The special check is made only after a yes, and a true result from it
                        // stops the purchase request.
                        if (answer == MSGBOX_CALLBACK_YES && !itemLogic::checkItemSpecial(item, 1, {.needBuy = true}))
                            VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(id, 1, true);
                    });
}
