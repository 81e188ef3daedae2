#include "app/game/commonView/commonBigContextView.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(commonBigContextView)

commonBigContextView::commonBigContextView() : touchBaseView("commonBigContextView") {}

void commonBigContextView::initView(engine::Ref<engine::Node> node, float height) {
    const engine::Size view = scroll_.size();
    scroll_.setContentSize({view.w, height}, engine::ScrollView::Hold::Start);
    node->setPosition({view.w / 2, scroll_.contentSize().h});
    scroll_.content().add(node);
}
