/*
 * Shows all places for treasures in one panel. The constructor collects the place widgets in slot
 * order and fills them from the controller, and the refresh message fills them again the same way.
 * Placing depends on the screen height alone and is kept apart from the data.
 */
#include "screens/fountain/endlessTreasure/endlessTreasureView.h"

#include "base/records/activities.h"
#include "base/text/i18n.h"
#include "screens/fountain/endlessTreasure/endlessTreasureSingle.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(endlessTreasureView)

endlessTreasureView::endlessTreasureView() : basePanel("endlessTreasureView") {
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_node");
    title.setTitle(i18n("endless_treasures_text_01"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        VeskDShowFixWindow(i18n("common_text_001"), {i18n("endless_treasures_text_04")});
    });
    // Slots count from 1, the list from 0: slot 1 is singleNodes_[0]. Both loops below rely on
    // this order.
    for (int slot = 1; slot <= endlessTreasureCtrl::places; ++slot)
        singleNodes_.push_back(&widget<endlessTreasureSingle>("CCS_endlessTreasureSingle_" + std::to_string(slot)));
    for (const auto& [place, layout] : {std::pair("Node_light", "animationETLight"), {"Node_dog", "animationETDog"}})
        if (const auto motion = VeskDCreatAnimation(layout)) child(place).add(motion);
    if (auto* dust = node().find("Particle_6")) dust->setCull(false);
    initData();
}

void endlessTreasureView::onMessageListener() {
    VeskDAddMessage<MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH>(this, [this](auto&) { initData(); });
}

void endlessTreasureView::fitToScreen() {
    constexpr float usual = 960;
    const float height = engine::screenSize().h;
    child("Bottom_Image_bg").setSize({640, std::min(engine::highestScreen, height)});
    for (const char* pillar : {"Image_pillar_l", "Image_pillar_r"}) child(pillar).setSize({30, height - 154});
    engine::Node& rows = child("Node_tSingle");
    // Half of the height beyond 960 goes below the rows: at 1100 they move to 70, and on a lower
    // screen the value is negative.
    rows.setPosition({rows.position().x, (height - usual) / 2});
    // At a height of 900 the scale is 0.75 and the rows stand 168.75 aside; at 1000 the scale is
    // 1, and 135 is raised to 150.
    const float scale = height <= usual ? height / 1200 : 1, aside = std::max(150.f, (2 - scale) * 135);
    for (size_t i = 0; i < singleNodes_.size(); ++i) {
        engine::Node& row = singleNodes_[i]->node();
        row.setScale(scale);
        row.setPosition({VeskDFSign(i % 2 == 0 ? aside : -aside), row.position().y});
    }
}

void endlessTreasureView::initData() {
    const auto treasures = VeskDGetCtrl<endlessTreasureCtrl>().getAllTreasureInfo();
    // Stops at the shorter of the two lists, so neither is read past its end.
    for (size_t i = 0; i < singleNodes_.size() && i < treasures.size(); ++i) singleNodes_[i]->initData(int(i) + 1, treasures[i]);
}
