#include "app/game/mainUI/mainUI.h"

#include "app/common/nodes.h"
#include "app/common/panels.h"
#include "app/game/mainUI/mainUIQueues.h"
#include "app/game/viewClass.h"
#include "app/records/scenes.h"

REGISTER_VIEW(mainUI)

mainUI::mainUI() : baseView("mainUI") {
    VeskDDeviceFitOffset(node());
    node().setSize(engine::screenSize());
}

void mainUI::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINUI_CLOSE_PANDECT>(this, [this](auto&) { queues_.unfold(false); });
    VeskDAddMessage<MESSAGE_MAIN_TROOPS_NUM>(this, [this](auto&) { queues_.unfold(true); });
}
