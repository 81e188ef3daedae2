#include "screens/alliance/allianceMenuSingle.h"

#include "base/calendar.h"
#include "base/constants/allianceDef.h"
#include "base/constants/allianceMenuDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/alliance/allianceLogSingle.h"
#include "screens/alliance/menuEntries.h"
#include "screens/alliance/menuFeature.h"
#include "state/alliance/allianceMgr.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceMenuSingle)

static constexpr Setting<bool> allianceActiveView_weakPoint{"Game:allianceActiveView:weakPoint~bool", engine::Scope::Player};

static bool wasTapped() { return VeskDConfigGet(allianceActiveView_weakPoint).value_or(false); }

allianceMenuSingle::allianceMenuSingle(engine::Body body)
    : baseView(std::move(body)), countdown_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    countdown_.setTimeEndListener([this] { recount(); });
    engine::onTap(nodeTouch, [this](engine::Touch&) { tapped(); }, {.slop = 5});
}

void allianceMenuSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto& news) {
        const int heeded = allianceMenuEntry(singleType).recountsOn;
        if (heeded == AllianceMenuEntry::always || heeded == news.type) recount();
    });
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE_BYTYPE>(this, [this](auto& news) {
        if (news.type == singleType) recount();
    });
}

void allianceMenuSingle::initData(int type) {
    singleType = type;
    if (type == ALLIANCE_MAIN_MENU_TYPE::LOG) return showNoticeAsLog();

    const AllianceMenuEntry& entry = allianceMenuEntry(type);
    title_.setText(i18n(entry.title));
    icon_.setFrame(entry.icon);
    active_.setVisible(entry.manners.showsLevel);
    recount();
}

void allianceMenuSingle::showNoticeAsLog() {
    normal_.setVisible(false);
    if (!logSingle_) {
        logSingle_ = &nodeTouch.add(engine::create<allianceLogSingle>());
        logTimeSingle_ = &nodeTouch.add(engine::create<allianceLogTimeSingle>());
    }
    updateLogData({.tp = gALogType::NOTICE, .content = VeskDGetCtrl<allianceMgr>().getNotice()},
                  dateText("%Y-%m-%d %H:%M", serviceFunctions::systemTime()), false);
}

void allianceMenuSingle::updateLogData(const AllianceLog& log, std::string_view time, bool isLast) {
    constexpr float greatestHeight = 100;
    if (singleType != ALLIANCE_MAIN_MENU_TYPE::LOG) return;
    logSingle_->initData(log, isLast);
    logTimeSingle_->initData(time);
    const engine::Size size{640, std::min(logSingle_->getSingleH() + logTimeSingle_->getSingleH(), greatestHeight)};
    node().setSize(size);
    nodeTouch.setSize(size);
    nodeTouch.setAnchor({0, 0});
    nodeTouch.setPosition({0, 0});
    VeskDSetNodeTop(logTimeSingle_->node(), size.h);
    VeskDSetNodeTop(logSingle_->node(), size.h - logTimeSingle_->getSingleH());
}

void allianceMenuSingle::setBright(bool on) {
    isBright_ = on;
    const engine::Colour picture = on ? engine::Colour{255, 255, 255} : engine::Colour{120, 120, 120};
    const engine::Colour words = on ? colours::value : colours::quiet;
    plate_.setColour(picture);
    icon_.setColour(picture);
    title_.setColour(words);
    des_.setColour(words);
}

void allianceMenuSingle::showGuideMail(bool shown) {
    engine::Node* mail = normal_.find("icon_mail");
    if (!mail && shown) {
        mail = &normal_.add(VeskDCreatAnimation("Node_GuideIcon_Mail"), 30);
        mail->name = "icon_mail";
        mail->setPosition(cooling_.position() - engine::Vec2(VeskDFSign(30.f), 0));
    }
    if (mail) mail->setVisible(shown);
}

void allianceMenuSingle::recount() {
    const auto& manners = allianceMenuEntry(singleType).manners;
    const auto& feature = AllianceMenuFeature::of(singleType);
    setBright(isAllianceMenuBright(singleType));
    setSecondLine(feature.secondLine());
    setCoolingStatus(feature.cooling());
    if (manners.beginsMarked && !wasTapped()) return showBadge(!isAwayAtWar(), "");
    const int64_t count = isBright_ ? feature.count() : 0;
    showBadge(count > 0, manners.hasPoint ? "" : VeskDConvertNum(count));
}

/// Without a number it is only a point.
void allianceMenuSingle::showBadge(bool shown, const std::string& number) {
    badge_.setVisible(shown);
    badge_.setScale(number.empty() ? 0.6f : 1);
    badgeNumber_.setText(number);
    widenBadge(badge_, badgeNumber_);
}

void allianceMenuSingle::setSecondLine(const std::string& line) {
    title_.setPosition({titlePlace_.x, line.empty() ? icon_.position().y : titlePlace_.y});
    des_.setText(line);
}

void allianceMenuSingle::setCoolingStatus(int64_t left) {
    cooling_.setVisible(left > 0);
    if (left <= 0) return countdown_.removeTime();
    countdown_.beginTime(double(left));
    VeskDToCenter(cooling_, 4, VeskDFIsRA());
}

void allianceMenuSingle::tapped() {
    VeskDPlaySound();
    if (isBright_) handle_(singleType);
    else VeskDShowMsgTip(refusal());
    if (!allianceMenuEntry(singleType).manners.beginsMarked || wasTapped()) return;
    VeskDConfigSet(allianceActiveView_weakPoint, true);
    recount();
}

std::string allianceMenuSingle::refusal() const {
    const auto& manners = allianceMenuEntry(singleType).manners;
    if (manners.needsPeace && worldMapDefine::inInCrossWar()) return i18n("common_text_3302");
    if (AllianceMenuFeature::of(singleType).cooling() > 0) return i18n("alliance_text_43", {{"num", ALLIANCE_ACTIVE_JOINALLIANCE_TIME}});
    return i18n(manners.whyGrey);
}
