#include "screens/city/ring/cityGiftBox.h"

#include "engine/widget/widgets.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityGiftBox)

cityGiftBox::cityGiftBox(engine::Body body) : baseView(std::move(body)) {
    child<engine::Button>("Button_gift").onClick([this] { onBtnGiftClick(); });
}

void cityGiftBox::onBtnGiftClick() {
    if (tag_ == celebration) VeskDOpenPanel("celebratePopWindow");
}
