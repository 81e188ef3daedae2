#include "screens/alliance/members/memberSearchBar.h"

#include "base/text/folding.h"
#include "base/text/i18n.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(memberSearchBar)

memberSearchBar::memberSearchBar(engine::Body body) : baseView(furnished(std::move(body), "memberSearchBar")) {
    onPress(child<engine::Button>("Button_search"), [this] { btnSearchClickCallBack(); });
    onPress(all_, [this] { btnAllClickCallBack(); });
    field_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Changed) changed();
        if (event == engine::EditBox::Event::Return) btnSearchClickCallBack();
    });
}

bool memberSearchBar::matches(std::string_view name) const { return foldedText(name).find(foldedText(field_.text())) != std::string::npos; }

void memberSearchBar::clear() {
    field_.setText({});
    all_.setVisible(false);
}

void memberSearchBar::btnSearchClickCallBack() {
    if (field_.text().empty() || search()) return;
    VeskDShowMsgTip(i18n("common_text_963"));
    btnAllClickCallBack();
}

void memberSearchBar::btnAllClickCallBack() {
    clear();
    showAll();
}

void memberSearchBar::changed() {
    all_.setVisible(!field_.text().empty());
    if (field_.text().empty()) showAll();
}
