/*
 * Runs the part that the store's dialogs share: a picture, a description, a slider for the count
 * and a button that sends and closes. A derived dialog calls showGoods(), and each move of the
 * slider then reaches it through payGoldChange().
 */
#include "screens/alliance/store/allianceShopDialog.h"

#include "state/descriptions/itemDesRead.h"
#include "ui/dialogs/pictureFlight.h"
#include "ui/panels/press.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/controls/commonSlider.h"

allianceShopDialog::allianceShopDialog()
    : touchBaseView("shopSingleBuy"),
      picture_(widget<commonItems>("CCS_commonItems_item")),
      slider_(widget<commonSlider>("CCS_commonSlider_slider")) {
    for (const char* unused : {"Node_next", "Node_ori", "Text_resTotal", "Text_resNotice", "Image_canBuy"}) child(unused).setVisible(false);
    slider_.setSliderCallBack([this](int64_t count) {
        // Stored first, so that payGoldChange() and a later send() see the same count.
        count_ = count;
        payGoldChange(count);
    });
    onPress(button_, [this] {
        send();
        closePanel();
    });
}

void allianceShopDialog::endShow() {
    touchBaseView::endShow();
    // The stored start is taken out as it is used, so the picture flies once for each
    // setActionData().
    if (flight_) flyIntoDialog(*this, picture_.node(), *std::exchange(flight_, {}));
}

void allianceShopDialog::setActionData(engine::Vec2 from) {
    if (node().inScene()) flyIntoDialog(*this, picture_.node(), from);
    else flight_ = from;
}

void allianceShopDialog::showGoods(ItemId item, int64_t most) {
    item_ = item;
    picture_.initData({item});
    child<engine::Text>("Text_name").setText(itemDesRead::getName(item));
    des_.setText(itemDesRead::getDes(item));
    // Set before the notice is measured, because payGoldChange() may write that notice. A notice
    // 56 high asks for a room of 84.
    slider_.initData({.maxValue = double(most), .minValue = 1, .curValue = 1});
    constexpr float air = 28;
    engine::Node& room = child("Node_room");
    fitPart(room, notice_.size().h + air);
    child("Node_lines").setPosition({child("Node_lines").position().x, room.box().y + room.size().h / 2});
}
