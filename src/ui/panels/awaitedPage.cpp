#include "ui/panels/awaitedPage.h"

#include "base/constants/wholeDefineInterface.h"
#include "engine/input/touch.h"
#include "engine/list/emptyNotice.h"
#include "engine/widget/widgets.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"

using engine::Node;

awaitedPage::awaitedPage(engine::Fn<> request, bool isFirst, bool isRow)
    : ccsView(isRow ? "awaitedRow" : "awaitedPage"), request_(std::move(request)), isFirst_(isFirst), isRow_(isRow) {
    node().name = "awaitedPage";
    engine::setTouch(node(), engine::Touch::Off);
    onPress(child<engine::Button>("Button_again"), [this] { ask(); });
}

void awaitedPage::ask() {
    asking_.ask(request_, [this](bool accepted) {
        VeskDCloseLoading(node().parent(), gShowLoadingMark::page);
        if (accepted || !isFirst_) node().remove();
        else unknown_.setVisible(true), fitToScreen();
    });
    if (!asking_.isOpen()) return node().remove();
    unknown_.setVisible(false);
    if (isFirst_) engine::showEmptyNotice(*node().parent(), false);  // nobody knows yet whether there is nothing
    VeskDShowLoading(node().parent(), {.mark = gShowLoadingMark::page, .isTransparent = isRow_});
}

/// In the middle of a pop-up's pane, as the content would. On a screen where the main scene's tip, which says why, leaves it in sight.
void awaitedPage::fitToScreen() {
    constexpr float highPlace = 500, underTip = 120;
    const Node* place = node().parent();
    if (!place) return;
    const auto [width, height] = place->size();
    if (const Node* pane = place->find("CCS_commonPopBox_bg")) {
        const auto [paneWidth, paneHeight] = pane->size();
        return node().setPosition(place->toLocal(pane->toWorld({paneWidth / 2, paneHeight / 2})));
    }
    node().setPosition({width / 2, height / 2 - (height > highPlace ? underTip : 0)});
}
