#include "screens/city/workshop/materialFactoryMainSingle.h"

#include "engine/input/touch.h"
#include "engine/render/render.h"
#include "state/descriptions/itemDesRead.h"
#include "ui/nodes/nodes.h"

materialFactoryMainSingle::materialFactoryMainSingle() : baseView("materialFactoryMainSingle") {
    VeskDClipCircleImg(ground_, 39);
    engine::Node& button = child("Button_bg");
    engine::onTouch(button, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) VeskDSendMessage(MESSAGE_UI_MATERIAL_FACTORY_PRESS{entry_, node().position()});
        return true;
    });
    engine::setTouch(button, engine::Touch::Pass);
}

void materialFactoryMainSingle::initData(const FactoryMaterial& entry) {
    entry_ = entry;
    node().name = "material_" + std::to_string(entry.mid);
    ground_.setFrame(itemDesRead::getBg(entry.mid));
    icon_.setFrame(itemDesRead::getIcon(entry.mid));
    icon_.setVisible(true);
}

void materialFactoryMainSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_MATERIAL_FACTORY_TOUCH_CHANGE>(this, [this](auto& change) {
        if (change.mid == entry_.mid) icon_.setVisible(change.show);
    });
}
