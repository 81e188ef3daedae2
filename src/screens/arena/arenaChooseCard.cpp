/*
 * Wraps ArenaCards in a view of its own: open reads the awards from a record, endShow reveals the
 * cards after a pause, and close is held back until they have turned.
 */
#include "screens/arena/arenaChooseCard.h"

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "ui/viewClass.h"

REGISTER_VIEW(arenaChooseCard)

using engine::Text;

arenaChooseCard::arenaChooseCard() : touchBaseView("arenaChooseCard") {
    enableTouchCloseSelf = true;
    child<Text>("Text_tip").setText(i18n("arena_text_39"));
    setBackGround(0);
    child("Center_Node").setVisible(false);
}

void arenaChooseCard::open(const engine::Value& record) {
    std::vector<ItemStack> awards;
    for (const engine::Value& award : record["awards"].items())
        awards.push_back({award.value("id", ItemId{0}), award.value("count", int64_t{1})});
    // An empty list is replaced by three fixed items, so that each card has something to show.
    initData(awards.empty() ? std::vector<ItemStack>{{1603, 60}, {1001, 20}, {510104, 1}} : awards);
}

void arenaChooseCard::endShow() {
    constexpr float wait = 1, darkness = 204;
    touchBaseView::endShow();
    // The constructor hid the cards and cleared the background; both appear together one second
    // after the view has opened.
    node().run(engine::sequence({engine::delay(wait), engine::call([this] {
                                     setBackGround(darkness);
                                     child("Center_Node").setVisible(true);
                                 })}));
}

void arenaChooseCard::close(engine::Node* sender, engine::Phase phase) {
    // Until then a call to close has no effect at all.
    if (cards_.isOver()) touchBaseView::close(sender, phase);
}
