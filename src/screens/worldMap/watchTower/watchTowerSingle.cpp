/*
 * Draws one march as a row of the tower's list and handles the taps on it. initData resets the
 * row, fills in sender and target, and lets the march's kind choose between one bar, the two bars
 * of a rally and an escort invitation with its buttons. The tap handlers are set once in the
 * constructor and read march_ when they run, so they follow whichever march the row shows at that
 * moment.
 */
#include "screens/worldMap/watchTower/watchTowerSingle.h"

#include "base/constants/mapDef.h"
#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/worldMap/marchLists/placeLink.h"
#include "screens/worldMap/watchTower/marchKind.h"
#include "screens/worldMap/watchTower/towerPlaces.h"
#include "screens/worldMap/watchTower/watchTowerDetailView.h"
#include "screens/worldMap/watchTower/watchTowerProgressBar.h"
#include "state/worldMap/escorts.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/linkedWords.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(watchTowerSingle)

using engine::Text;

watchTowerSingle::watchTowerSingle(engine::Body body) : baseView(furnished(std::move(body), "watchTowerSingle")) {
    child<Text>("Text_partyTime").setText(i18n("common_text_467"));
    child<Text>("Text_attackTime").setText(i18n("common_text_693"));
    for (const bool accepts : {true, false}) {
        auto& button = child<engine::Button>(accepts ? "Button_agree" : "Button_refuse");
        button.setTitle(i18n(accepts ? "common_text_140" : "common_text_091"));
        button.onClick([this, accepts] { answerInvitation(accepts); });
    }
    makeLink(child<Text>("Text_targetPos"), [this] {
        if (march_.to) showMarchPlace({march_.to->x, march_.to->y}, worldMapDefine::ownMapId());
    });
    engine::onTap(child("Image_sbg"), [this](engine::Touch&) { openDetail(); });
}

// A row can be filled again, even with another march, so whatever a kind may have changed is put
// back first: the three bar nodes, Image_left and opensDetail_. showBar then switches on only what
// this kind needs.
void watchTowerSingle::initData(const WatchView& march) {
    march_ = march;
    opensDetail_ = true;
    for (const char* part : {"Node_party", "Node_single", "Node_yayun"}) child(part).setVisible(false);
    child("Image_left").setVisible(true);
    fillBaseInfo();
    const MarchKind* kind = MarchKind::of(march);
    child("Text_aim").setVisible(kind != nullptr);
    // A march of no known kind shows its sender and target, but neither aim nor bar.
    if (!kind) return;
    const std::string car = i18n(escortDesRead::getCarName(march.cartLv));
    kind->showAim(child<Text>("Text_aim"), i18n(kind->aim, {{"car", car}}));
    showBar(*kind);
}

void watchTowerSingle::fillBaseInfo() {
    showSender(march_, child<Text>("Text_name"), child<engine::Sprite>("Image_head"));
    child("Node_target").setVisible(march_.to.has_value());
    if (!march_.to) return;
    child<Text>("Text_targetPos").setText(coordinatesText({march_.to->x, march_.to->y}));
    child<Text>("Text_target").setText(reOutDoor(*march_.to));
}

void watchTowerSingle::showBar(const MarchKind& kind) {
    const auto left = getStatusRemainTime(march_);
    const double total = double(march_.moveTotalTime);
    if (kind.bar == "rally") return showRally();
    if (kind.bar == "one") {
        child("Node_single").setVisible(true);
        widget<watchTowerProgressBar>("CCS_watchTowerProgressBar_single").initData(left, total);
    } else if (kind.bar == "invitation") {
        // An invitation has no detail to open. Its target was shown by fillBaseInfo and is hidden
        // again here, so this has to run after it.
        opensDetail_ = false;
        child("Node_yayun").setVisible(true);
        setAnswerable(true);
        child("Node_target").setVisible(false);
        child("Image_left").setVisible(false);
        widget<watchTowerProgressBar>("CCS_watchTowerProgressBar_yayun").initData(left, total);
    }
}

/// The upper bar counts until it sets out, the lower one until it is here.
void watchTowerSingle::showRally() {
    using namespace gMapMoveLineStatusType;
    child("Node_party").setVisible(true);
    child<Text>("Text_target").setText("");
    auto& party = widget<watchTowerProgressBar>("CCS_watchTowerProgressBar_partyTime");
    auto& attack = widget<watchTowerProgressBar>("CCS_watchTowerProgressBar_attackTime");
    const auto left = getStatusRemainTime(march_);
    const double march = double(march_.moveTotalTime);
    // Both countdowns stop before the status is looked at, because a status that matches no branch
    // starts none.
    party.endTime();
    attack.endTime();
    if (!left) {
        party.initData({}, {});
        attack.initData({}, {});
    } else if (march_.status == moveLineStatusTypeRally) {
        // With 100 s left of 300 s gathering and a march of 120 s, the upper bar shows 100 of 300
        // and the lower one 220 of 420.
        const double gathering = double(march_.statusTotalTime);
        party.initData(left, gathering);
        attack.initData(*left + march, gathering + march);
    } else if (march_.status == moveLineStatusTypeMoving) {
        // It has already set out, so the upper bar is empty and carries a fixed text in place of a
        // countdown.
        party.setPercent(0, 1);
        party.setTitle(i18n("Battlefield_queue_text_007"));
        attack.initData(left, march);
    }
}

void watchTowerSingle::setAnswerable(bool answerable) {
    for (const char* name : {"Button_agree", "Button_refuse"}) {
        auto& button = child<engine::Button>(name);
        setUsable(button, answerable);
    }
}

/// Once, however often he taps. The row of who declines goes with the list's next layout; who accepts may come back to it.
void watchTowerSingle::answerInvitation(bool accepts) {
    VeskDPlaySound();
    // The limit counts only for accepting; declining stays possible. The buttons are still usable
    // after the tip.
    if (accepts && VeskDGetCtrl<escortCtrl>().isReachAssistLimit())
        return VeskDShowMsgTip(i18n("common_text_2488"), "icon_escort_convey.png");
    // Locked before the request, so that a second tap can't send another. Afterwards the buttons
    // stay locked only if he declined and that succeeded; a failed refusal or either outcome of
    // accepting frees them.
    setAnswerable(false);
    answer_.ask(
        [this, accepts] {
            auto& escorts = VeskDGetCtrl<escortAssistCtrl>();
            accepts ? escorts.reqAcceptAssist(march_.from.uid) : escorts.reqRejectAssist(march_.from.uid);
        },
        [this, accepts](bool accepted) { setAnswerable(accepts || !accepted); });
}

void watchTowerSingle::openDetail() const {
    VeskDPlaySound();
    if (!opensDetail_) return;
    const auto detail = engine::create<watchTowerDetailView>();
    // Shown before it is filled, because req4info puts a loading sign on the panel and closes it
    // if the map doesn't have the march.
    detail->show();
    detail->req4info(march_.id);
}
