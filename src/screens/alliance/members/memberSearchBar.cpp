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

bool memberSearchBar::matches(std::string_view name) const { return foldedText(name).find(foldedText(sought_)) != std::string::npos; }

void memberSearchBar::clear() {
    sought_.clear();
    field_.setText({});
    all_.setVisible(false);
}

void memberSearchBar::endSearch() {
    if (field_.text() == sought_) clear();
    sought_.clear();
}

void memberSearchBar::btnSearchClickCallBack() {
    if (field_.text().empty()) return;
    sought_ = field_.text();
    if (search()) return;
    VeskDShowMsgTip(i18n("common_text_963"));
    btnAllClickCallBack();
}

void memberSearchBar::btnAllClickCallBack() {
    clear();
    showAll();
}

void memberSearchBar::changed() {
    if (field_.text().empty()) btnAllClickCallBack();
    else all_.setVisible(true);
}
