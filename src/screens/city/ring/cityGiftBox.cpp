#include "app/game/buildTip/cityGiftBox.h"

#include "app/common/helpers/panels.h"
#include "app/game/viewClass.h"
#include "engine/widget/widgets.h"

REGISTER_VIEW(cityGiftBox)

cityGiftBox::cityGiftBox(engine::Body body) : baseView(std::move(body)) {
    child<engine::Button>("Button_gift").onClick([this] { onBtnGiftClick(); });
}

void cityGiftBox::onBtnGiftClick() {
    if (tag_ == celebration) VeskDOpenPanel("celebratePopWindow");
}
