#include "screens/army/militaryFortress/fortressDetailView.h"

#include "base/constants/wholeDefine.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/army/militaryFortress/campDetailSingle.h"
#include "state/army/militaryFortressRead.h"
#include "ui/nodes/animations.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(fortressDetailView)

void showFortressHelp() {
    VeskDPlaySound();
    VeskDShowHelpMsgTip(i18n("fortress_text_18"));
}

fortressDetailView::fortressDetailView()
    : basePanel("fortressDetailView"), camps_(child("Size_ScrollView").attach<commonAutoScrollList>()) {
    title_.setBtnHelpClickCallBack(showFortressHelp);
    child("Image_duskCastle").setVisible(false);  // the fortress stands there
    bindArrow("Button_Left", -1);
    bindArrow("Button_Right", 1);
    VeskDCreatAnimation("fortressDetailView", *layoutRoot());
}

/// The arrows stand and sway alike in both reading directions.
void fortressDetailView::bindArrow(std::string_view name, int step) {
    constexpr float way = 15, seconds = 28.f / 30;
    auto& button = child<engine::Button>(name);
    button.onClick([this, step] {
        constexpr int count = militaryFortressRead::fortessCount;
        VeskDPlaySound();
        initData((fortessType_ - 1 + step + count) % count + 1);
    });
    const engine::Vec2 inwards{way * float(-step), 0};
    engine::part(button, "Sprite_arrow")
        .run(engine::forever(engine::sequence({engine::moveBy(seconds, inwards), engine::moveBy(seconds, -inwards)})));
}

void fortressDetailView::initData(int fortessType) {
    fortessType_ = fortessType;
    title_.setTitle(i18n(militaryFortressRead::getFortessTitle(fortessType)));
    icon_.setFrame(militaryFortressRead::getFortessIcon(fortessType));
    using Place = campDetailSingle::Camp;
    camps_.updateScrollView<campDetailSingle>(
        {640, 330}, std::vector<Place>{{gMilitaryCampType::ORDER_CAMP, fortessType}, {gMilitaryCampType::CHARGE_CAMP, fortessType}});
}

/// The camps keep their height. What a high screen has more belongs to the fortress.
void fortressDetailView::fitToScreen() {
    constexpr float campsHeight = 664, usualHeight = 960, middle = -180, side = 240, mostSide = 440;
    const float height = getPanelOffsetHeight(), more = std::max(0.f, height - usualHeight);
    camps_.node().setSize({camps_.node().size().w, campsHeight - std::max(0.f, usualHeight - height)});
    for (const char* part : {"Image_glow", "Image_Icon_Fortress", "Button_Left", "Button_Right"}) {
        engine::Node& each = child(part);
        each.setPosition({each.position().x, middle - more / 2});
    }
    engine::Node& scene = child("Image_scene");
    scene.setPosition({scene.position().x, more / 2});
    const float shown = std::min(side + more, mostSide);
    icon_.setSize({shown, shown});
    child("Image_glow").setScale(shown / side);
}

void fortressDetailView::open(const engine::Value& record) { initData(record.value("fortessType", 1)); }
