#include "screens/warGems/WarGemHoleColor.h"

#include "base/records/heroes.h"
#include "base/records/player.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(WarGemHoleColor)

WarGemHoleColor::WarGemHoleColor() : touchBaseView("WarGemHoleColor") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("gemEnchant_text_54"));
    child<engine::Text>("Text_notice").setText(i18n("wargem_text_colour"));
    child<engine::Text>("Text_ok").setText(i18n("wargem_text_change"));
    child<engine::Text>("Text_gold").setText(formatnumberthousands(holeColourPrice));
    VeskDToCenter(child("Node_gold"), 6, VeskDFIsRA());
    onPress(change_, [this] {
        if (!VeskDEnoughGold(holeColourPrice)) return;
        VeskDShowLoading(&node());
        gemCtrl().reqChangeHoleColor(hole_.lv, hole_.idx, colour_);
    });
}

void WarGemHoleColor::open(const engine::Value& record) {
    constexpr int changeable = 3;
    hole_ = {.lv = record.value("lv", 0), .idx = record.value("idx", changeable)};
    if (warGemltCtrl::getGemHoleChange(hole_.lv, hole_.idx).empty()) return refuseRecord("this hole keeps its colour");
    initData();
}

void WarGemHoleColor::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_WARGEM_CHANGE_COLOR>(this, [this](auto&) { closePanel(); });
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { choose(colour_); });
}

void WarGemHoleColor::initData() {
    engine::Node& sample = child("Node_colour");
    for (const int64_t colour : warGemltCtrl::getGemHoleChange(hole_.lv, hole_.idx)) {
        const auto choice = sample.clone();
        choice->setVisible(true);
        engine::part<engine::Image>(*choice, "Image_hole").setFrame(wargemResRead::getColorBgRound(int(colour)));
        onPress(engine::part<engine::Button>(*choice, "Button_colour"), [this, colour] { choose(int(colour)); });
        choices_[int(colour)] = &row_.add(choice);
    }
    sample.setVisible(false);
    VeskDToCenter(row_, 8, VeskDFIsRA(), true);
    choose(gemCtrl().getGemHoleColor(hole_.lv, hole_.idx));
}

void WarGemHoleColor::choose(int colour) {
    colour_ = colour;
    for (const auto& [each, choice] : choices_) engine::part(*choice, "Image_chosen").setVisible(each == colour);
    child<engine::Text>("Text_colour").setText(i18n(wargemResRead::getColorTitle(colour)));
    const bool isOther = colour != gemCtrl().getGemHoleColor(hole_.lv, hole_.idx);
    setUsable(change_, isOther);
    showPayable(child<engine::Text>("Text_gold"), VeskDEnoughGold(holeColourPrice, true), COLOR3::WHITE);
}
