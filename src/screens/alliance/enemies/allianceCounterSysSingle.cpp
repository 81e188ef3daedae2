/*
 * Shows one enemy as a row and sorts a finger's path on it into a slide, a scroll or a tap.
 * initData fills the row and puts it back to closed. From then on touched notes where the row
 * stood when the finger came down, lets a row of the player's own list follow it, and at the end
 * either snaps the row open or shut or treats the touch as a tap. Rows close one another by
 * message, as each touch that begins sends one.
 */
#include "screens/alliance/enemies/allianceCounterSysSingle.h"

#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "screens/alliance/enemies/allianceCounterInfoView.h"
#include "screens/alliance/enemies/allianceCounterSysView.h"
#include "screens/alliance/enemies/allianceOwnCounterInfoView.h"
#include "screens/alliance/enemies/counterEnemies.h"
#include "state/alliance/enemies/allianceCounterSysCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(allianceCounterSysSingle)

using engine::Phase;
using engine::Text;

namespace {
// openAt is how far a fully open row stands from restX_, negative because it opens to the left.
// slop is how far a finger may stray and still count as a tap.
constexpr float openAt = -190, slideTime = 0.1f, slop = 8;
allianceCounterSysCtrl& enemies() { return VeskDGetCtrl<allianceCounterSysCtrl>(); }
}  // namespace

allianceCounterSysSingle::allianceCounterSysSingle(engine::Body body) : baseView(std::move(body)) {
    widget<commonHead>("CCS_commonHead_head").setTouchEnabled(false);
    engine::onTouch(touchArea_, [this](engine::Touch& touch, Phase phase) {
        touched(touch, phase);
        return true;
    });
    engine::setTouch(touchArea_, engine::Touch::Pass);
    onPress(child<engine::Button>("Button_del"), [this] { remove(); });
    onPress(top_, [this] { pin(); });
    onPress(refresh_, [this] { refresh(); });
}

void allianceCounterSysSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_COUNTER_LIST_TOUCH>(this, [this](auto&) {
        // The message names no row, so the touched one hears it too: an open row starts to close
        // under the very finger that touches it.
        if (isOpen_) slideTo(false);
    });
}

void allianceCounterSysSingle::initData(const CounterEnemy& data, int type, int index) {
    data_ = data;
    dataType_ = type;
    const bool isOwn = type == allianceCounterSysView::own;
    widget<commonHead>("CCS_commonHead_head").setHeadSprite(data.iconID, data.avatar);
    child<Text>("Text_index").setText(std::to_string(index));
    child<Text>("Text_name").setText(counterEnemies::nameOf(data));
    child<Text>("Text_point").setText(i18n("CounterSystem_text_14", {{"num", data.hostile}}));
    child<Text>("Text_pro")
        .setText(isOwn ? i18n("CounterSystem_text_22", {{"num", data.attackTimes}})
                       : i18n("CounterSystem_text_15", {{"num1", data.completedPower}, {"num2", data.targetPower}}));
    child<engine::Image>("Image_bg").setFrame(isOwn && data.isTop ? "frame_alliance_pank_06.png" : "frame_alliance_pank_04.png");
    top_.setFrames(data.isTop ? "icon_qxzd.png" : "icon_zd.png");
    red_.setVisible(!isOwn && enemies().checkNewPoint(data.uid));

    // The row may be open or sliding when it is filled again. The slide has to stop before the row
    // is placed, or it would carry on from there and set isOpen_ at its end.
    isOpen_ = false;
    stopSlide();
    placeSlid(0);
    child("Node_actions").setVisible(isOwn);
    curPos_ = enemies().checkCanUpdate(data.uid, type);
    offerNewPlace();
}

/// Where his city stands elsewhere by now.
void allianceCounterSysSingle::offerNewPlace() { refresh_.setVisible(curPos_ && *curPos_ != data_.coordinate); }

// --- The finger

void allianceCounterSysSingle::touched(engine::Touch& touch, Phase phase) {
    if (phase == Phase::Began) {
        // Read before the message below, which starts to close an open row. A value under 0 later
        // tells dragged and tapped that the row wasn't closed when the touch began.
        beganPosX_ = slid();
        isMoveH_ = isMoveV_ = false;
        stopSlide();
        VeskDSendMessage(MESSAGE_ALLIANCE_COUNTER_LIST_TOUCH{});
    } else if (phase == Phase::Moved) {
        if (dataType_ == allianceCounterSysView::own && touch.dragged(slop)) dragged(touch);
    } else if (phase == Phase::Cancelled || touch.dragged(slop)) {
        // A cancelled touch, or one that strayed beyond slop, never counts as a tap, so scrolling
        // the list doesn't open an enemy's view.
        snap();
    } else {
        tapped();
    }
}

/// What goes up or down first scrolls the list and never slides the row.
void allianceCounterSysSingle::dragged(engine::Touch& touch) {
    // The first direction to pass slop holds until the next touch. At -5, 9 isMoveV_ is set, and
    // going on to -60, 9 slides nothing. If both pass in one step, up and down wins, being checked
    // first. A closed row doesn't answer to a pull to the right.
    const engine::Vec2 way = touch.point - touch.start;
    if (!isMoveH_ && std::abs(way.y) > slop) isMoveV_ = true;
    if (!isMoveH_ && !isMoveV_ && (way.x < -slop || (way.x > slop && beganPosX_ < 0))) {
        isMoveH_ = true;
        touch.capture(touchArea_);
    }
    if (!isMoveH_) return;
    stopSlide();
    // A row that stood at -190 and is pulled 70 to the right stands at -120; pulled further left
    // it stays at -190.
    placeSlid(std::clamp(beganPosX_ + way.x, openAt, 0.f));
}

void allianceCounterSysSingle::snap() {
    // Two limits, so that a pull of about 50 switches the row from either side. A closed row let
    // go at -60 opens and at -40 falls back; an open one let go at -130 closes and at -150 stays
    // open.
    constexpr float staysOpenTo = -140, opensBelow = -50;
    const float x = slid();
    slideTo(isOpen_ ? x <= staysOpenTo : x < opensBelow);
}

/// A touch has begun to close an open row: a tap there does no more.
void allianceCounterSysSingle::tapped() {
    if (dataType_ == allianceCounterSysView::own) {
        // isOpen_ alone isn't enough: the closing slide may have ended before the finger lifts,
        // and then only beganPosX_ still tells that the row was open.
        if (isOpen_ || beganPosX_ < 0) return slideTo(false);
        VeskDPlaySound();
        const auto info = engine::create<allianceOwnCounterInfoView>();
        info->initData(data_);
        info->show();
        return;
    }
    VeskDPlaySound();
    const auto info = engine::create<allianceCounterInfoView>();
    info->initData(data_);
    info->show();
    enemies().readPointByUid(data_.uid);
    // Hidden here at once, as checkNewPoint is asked again only when the row is next filled.
    red_.setVisible(false);
}

void allianceCounterSysSingle::slideTo(bool open) {
    if (open) {
        // Stored before the message goes out, because the view that hears it reads this setting to
        // decide whether its guiding finger stays.
        VeskDConfigSet(Config::Guide_allianceCounterSys, false);
        VeskDSendMessage(MESSAGE_ALLIANCE_COUNTER_LIST_MOVE{});
    }
    stopSlide();
    // The target counts from restX_, so a slide can start wherever the row stands. isOpen_ changes
    // in the last step only: a slide stopped halfway leaves it as it was. The weak reference
    // covers a row that is gone by then.
    move_.run(engine::sequence({engine::moveTo(slideTime, {restX_ + (open ? openAt : 0), move_.position().y}),
                                engine::call([self = engine::WeakRef<allianceCounterSysSingle>(this), open] {
                                    if (self.get()) self.get()->isOpen_ = open;
                                })}));
}
void allianceCounterSysSingle::stopSlide() { move_.stopActions(); }

// --- Its buttons

void allianceCounterSysSingle::remove() {
    // The uid is copied, since this row may be gone or show another enemy when the player answers.
    // The row closes right away, whatever the answer.
    VeskDShowMsgBox(i18n("CounterSystem_text_25"), i18n("common_text_204"), {}, [uid = data_.uid](int result, commonPromptBox&) {
        if (result != MSGBOX_CALLBACK_YES) return;
        VeskDShowLoading();
        enemies().delPersonalEnemy(uid);
    });
    slideTo(false);
}

void allianceCounterSysSingle::pin() {
    VeskDShowLoading();
    enemies().topPersonalEnemy(data_.uid);
    slideTo(false);
}

void allianceCounterSysSingle::refresh() {
    refresh_.setVisible(false);
    // The button is shown only while curPos_ holds a tile, which is what allows reading it here.
    // The second function offers the place again.
    askOr([this] { enemies().updateEnemyPos(data_.uid, dataType_, *curPos_); }, [this] { offerNewPlace(); });
}
