#include "app/game/commonUIWidget/controls/commonGameOptionBox.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(commonGameOptionBox)

commonGameOptionBox::commonGameOptionBox(engine::Body body) : baseView(furnished(std::move(body), "commonGameOptionBox")) {}

void commonGameOptionBox::CustomSize(float height, std::string_view title) {
    if (!(height > 0)) return;
    background_.setSize({background_.size().w, height});
    title_.setText(title);
}
