#include "app/game/allianceView/allianceMemberView/memberSearchBar.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/press.h"
#include "app/game/viewClass.h"
#include "app/text/folding.h"
#include "app/text/i18n.h"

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
