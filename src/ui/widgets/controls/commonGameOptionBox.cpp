#include "ui/widgets/controls/commonGameOptionBox.h"

#include "ui/viewClass.h"

REGISTER_VIEW(commonGameOptionBox)

commonGameOptionBox::commonGameOptionBox(engine::Body body) : baseView(furnished(std::move(body), "commonGameOptionBox")) {}

void commonGameOptionBox::CustomSize(float height, std::string_view title) {
    if (!(height > 0)) return;
    background_.setSize({background_.size().w, height});
    title_.setText(title);
}
