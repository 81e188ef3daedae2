/*
 * Shows the offer of one chest with its old and reduced price, and lets the player buy it or swap
 * it for another. Both ways send a request for chest_.index and cover the panel with the loading
 * sign, which the two message listeners take away. A refresh then turns the card and reads the new
 * offer halfway through, while a purchase closes the panel and sends a message to refresh the
 * chests. initWithData fills chest_ and reward_ together, and the prices, questions and requests
 * are taken from them.
 */
#include "screens/daily/tasks/dailyAwardTreasureDetail.h"

#include "base/constants/errDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/particle/particles.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/descriptions/publicRead.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(dailyAwardTreasureDetail)

dailyAwardTreasureDetail::dailyAwardTreasureDetail() : touchBaseView("dailyAwardTreasureDetail") {
    using namespace engine;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("daily_text_chest"));
    refresh_.onClick([this] { refreshTapped(); });
    // Acts as the finger goes down; the later phases of the same touch are dropped, so one touch
    // asks once.
    observeTouch(child<Button>("Button_buy"), [this](Touch&, Phase phase) {
        if (phase != Phase::Began) return;
        VeskDPlaySound();
        ask("common_text_2702", reward_.offPrice, &dailyAwardTreasureDetail::buy);
    });
    // One round takes 2.75 s: 5/6 s up to full opacity, a rest of 0.5 s, 11/12 s down to 0.3 * 255
    // = 76.5, and another rest.
    child("Image_light").run(forever(sequence({fadeTo(5.f / 6, 255), delay(0.5f), fadeTo(11.f / 12, 0.3f * 255), delay(0.5f)})));
}

void dailyAwardTreasureDetail::open(const engine::Value& record) {
    const int index = record.value("index", 1);
    // Without an index in the record chest 1 is meant. A chest that has no item is refused before
    // the panel is filled.
    if (!VeskDGetCtrl<everydayTaskCtrl>().getChestRewardByIndex(index).item) return refuseRecord("no such chest");
    initWithData({.index = index});
}

void dailyAwardTreasureDetail::onMessageListener() {
    // The new offer is not shown here: turnCard reads it while the card stands edge-on.
    VeskDAddMessage<MESSAGE_SERVER_DAILYAWARD_REFRESH_TREASURE>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        turnCard();
    });
    VeskDAddMessage<MESSAGE_SERVER_DAILYAWARD_GET_TREASURE>(this, [this](auto& answer) {
        // Comes before the check of the error, so that a refused purchase frees the panel too.
        VeskDCloseLoading(&node());
        if (answer.err != gErrDef::Err_None) return initWithData(chest_);  // it may be another one by now
        closePanel();
        VeskDSendMessage(MESSAGE_UI_DAILYAWARD_REFRESH_TREASURES{});
    });
}

void dailyAwardTreasureDetail::initWithData(const DailyChest& chest) {
    constexpr float gap = 10;
    chest_ = chest;
    // Kept as a copy, so the question, the gold check and the purchase use the offer on display
    // until this runs again.
    reward_ = VeskDGetCtrl<everydayTaskCtrl>().getChestRewardByIndex(chest.index);
    child<engine::Image>("Image_item").setFrame(publicRead::getIcon(reward_.item));
    child<engine::Image>("Image_quality").setFrame(publicRead::getBg(reward_.item));
    child<engine::Text>("Text_name").setText(publicRead::getName(reward_.item));
    child<engine::Text>("Text_count").setText(timesText(reward_.num));
    VeskDToCenter(name_, gap, VeskDFIsRA());
    child<engine::Text>("Text_oldPrice").setText(formatnumberthousands(reward_.price));
    child<engine::Text>("Text_price").setText(formatnumberthousands(reward_.offPrice));

    engine::Node& price = child("Node_refreshPrice");
    // Either the title or the price fills the button. With free = 1 and cost = 50 refreshGold() is
    // 0 and the title shows; with free = 0 it is 50, so the title is empty and the price node is
    // visible.
    refresh_.setTitle(refreshGold() ? "" : i18n("common_text_911"));
    price.setVisible(refreshGold() > 0);
    child<engine::Text>("Text_refreshPrice").setText(i18n("common_text_434", {{"gold", refreshGold()}}));
    VeskDToCenter(price, gap, VeskDFIsRA());
}

void dailyAwardTreasureDetail::ask(std::string_view question, int64_t gold, void (dailyAwardTreasureDetail::*agreed)()) {
    VeskDShowMsgBox(i18n(question, {{"gold", gold}}), i18n("common_text_054"), {},
                    [asker = engine::WeakRef<dailyAwardTreasureDetail>(this), agreed](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES && asker.get()) (asker.get()->*agreed)();
                    });
}

/// A paid refresh asks once, and again after each free one.
void dailyAwardTreasureDetail::refreshTapped() {
    VeskDPlaySound();
    // From here refresh() runs through the yes of the box, or not at all.
    if (refreshGold() && isNeedRefreshGoldTip) return ask("common_text_2755", refreshGold(), &dailyAwardTreasureDetail::refresh);
    refresh();
    // refresh() has just cleared the flag, and reward_ is still the old offer, since initWithData
    // alone replaces it. So 0 here means that this refresh was free, and the next paid one asks
    // again.
    if (!refreshGold()) isNeedRefreshGoldTip = true;
}

void dailyAwardTreasureDetail::refresh() {
    isNeedRefreshGoldTip = false;
    if (!VeskDEnoughGold(refreshGold())) return;
    VeskDShowLoading(&node());
    VeskDGetCtrl<everydayTaskCtrl>().sendRefreshMsg(chest_.index);
}

// Sends the displayed offer along with the index; the loading sign stays until the answer to the
// purchase arrives.
void dailyAwardTreasureDetail::buy() {
    if (!VeskDEnoughGold(reward_.offPrice)) return;
    VeskDShowLoading(&node());
    VeskDGetCtrl<everydayTaskCtrl>().sendReceiveChestMsg(chest_.index, reward_);
}

// Swaps the offer while the card is too thin to see. The card grows to 1.3, narrows to a width of
// 0.001 after 0.2 + 13/60 = 0.42 s, changes its content there, then widens and settles. The name
// is flattened and hidden within 0.2 s, so it is gone before the swap, and showNewOffer brings it
// back.
void dailyAwardTreasureDetail::turnCard() {
    using namespace engine;
    constexpr float edgeOn = 0.001f, raised = 1.3f;
    // Until the new offer shows, the prices on the buttons are those of the old one.
    const auto takeTaps = [this](bool takes) {
        refresh_.setEnabled(takes);
        child<Button>("Button_buy").setEnabled(takes);
    };
    const auto showNewOffer = [this, takeTaps] {
        initWithData(chest_);
        takeTaps(true);
        name_.run(sequence({engine::show(), scaleTo(0.1f, 1), call([this] { restartParticles(child("Node_particles")); })}));
    };
    takeTaps(false);
    // Ends a turn that still runs, so that two do not scale the same nodes. If its swap had not
    // happened yet, the new turn makes it and enables the buttons.
    item_.stopActions();
    name_.stopActions();
    item_.run(sequence({scaleTo(0.2f, raised), scaleTo(13.f / 60, Vec2(edgeOn, raised)), call(showNewOffer), scaleTo(1.f / 15, raised),
                        scaleTo(0.1f, 1), scaleTo(0.1f, 1.1f), scaleTo(2.f / 15, 1)}));
    name_.run(sequence({scaleTo(0.1f, Vec2(0.5f, edgeOn)), scaleTo(0.1f, Vec2(1, -edgeOn)), hide()}));
}
