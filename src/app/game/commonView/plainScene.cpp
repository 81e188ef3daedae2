#include "app/game/commonView/plainScene.h"

#include "app/common/nodes/nodes.h"
#include "app/common/text/i18n.h"
#include "app/constdef/gameDefines.h"
#include "app/records/scenes.h"
#include "engine/widget/widgets.h"

plainScene::plainScene(std::string className) : ccsView("plainScene"), className_(std::move(className)) {
    VeskDDeviceFitOffset(node());
    auto& back = child<engine::Button>("Bottom_Button_back");
    back.setVisible(className_ != "mainCityView");
    back.setTitle(i18n("scene_text_city"));
    back.onClick([] { VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY, {}}); });
}
