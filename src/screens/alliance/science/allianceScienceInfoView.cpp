#include "screens/alliance/science/allianceScienceInfoView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/alliance/science/allianceScienceBtn.h"
#include "screens/alliance/science/effectUI.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/science/allianceScience.h"
#include "state/alliance/science/sciences.h"
#include "ui/dialogs/commonSpeedUpBox.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonProgressBar.h"

REGISTER_VIEW(allianceScienceInfoView)

allianceScienceInfoView::allianceScienceInfoView()
    : touchBaseView("allianceScienceInfoView"),
      box_(widget<commonPopBox>("CCS_commonPopBox_bg")),
      progress_(widget<commonProgressBar>("CCS_commonProgressBar_point")) {
    scaleActTarget = &child("Center_Node");
    child<engine::Text>("Text_cur").setText(i18n("common_text_279"));
    nextCaption_.setText(i18n("common_text_280"));
    for (const auto& [button, title] : {std::pair(&recommend_, "alliance_text_01"), std::pair(&withdraw_, "alliance_text_03")}) {
        button->setTitle(i18n(title));
        VeskDAutoSizeButtonText(*button, engine::Size{210, 50});
        onPress(*button, [this, isRecommended = button == &recommend_] { recommend(isRecommended); });
    }
    for (const int type : {gAScienceDonateType::Junior, gAScienceDonateType::Middle, gAScienceDonateType::Senior}) {
        auto& button = *buttons_.emplace_back(&widget<allianceScienceBtn>("CCS_allianceScienceBtn_" + std::to_string(type)));
        button.setDonateType(type);
        button.setHandle([this](int64_t science, int chosen) { donateBtnCallBack(science, chosen); });
    }
}

void allianceScienceInfoView::open(const engine::Value& record) {
    constexpr int64_t example = 3;
    initData(VeskDGetCtrl<allianceScience>().getScienceData(record.value("id", example)));
}

void allianceScienceInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_DONATE_SUCCESS>(this, [this](auto&) { updateData(); });
    // Others gave, or it was researched.
    VeskDAddMessage<MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE, MESSAGE_ALLIANCE_SCIENCE_DATA_BACK>(this, [this](auto&) { updateData(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) { updateView(); });  // his rank
    VeskDAddMessage<MESSAGE_ALLIACNE_DONATE_CD_CLEAN_SUCCESS>(this, [this](auto&) { updateQueue(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_CONTRIBUTE_DOUBLE>(this, [this](auto& news) {
        effectUI::addAllianceScienceContributeEffect(*scaleActTarget);
        effectUI::addAllianceScienceRunDoubleAnimation(*scaleActTarget, news.bType);
    });
}

void allianceScienceInfoView::initData(const Science& scienceData) {
    science_ = scienceData;
    updateView();
}

void allianceScienceInfoView::updateData() {
    science_ = VeskDGetCtrl<allianceScience>().getScienceData(science_.id);
    updateView();
    VeskDCloseLoading(&node());
}

void allianceScienceInfoView::updateView() {
    showPublic();
    if (showFull()) return;
    showDonate();
    updateQueue();
}

/// What a science adds at a level.
static std::string effectText(int64_t science, int level) {
    const auto [displayType, value] = allianceltCtrl::getScienceValue(science, level);
    return displayType == 1 ? numberText(value * 100) + "%" : numberText(value);
}

void allianceScienceInfoView::showPublic() {
    for (allianceScienceBtn* button : buttons_) button->initData(science_);
    child<engine::Image>("Sprite_icon").setFrame(allianceDesRead::getScienceIcon(science_.id));
    box_.setTitleName(allianceDesRead::getScienceName(science_.id));
    child<engine::Text>("Text_des").setText(allianceDesRead::getScienceDes(science_.id));
    child<engine::Text>("Text_curValue").setText(effectText(science_.id, science_.lv));
    nextValue_.setText(effectText(science_.id, science_.lv + 1));
    child<engine::Text>("Text_lv").setText(i18n("common_text_420", {{"level", science_.lv}}));
    const int most = int(allianceltCtrl::scienceAttr(science_.id, gAScienceInfo::MAXSTAR));
    const bool hasNext = science_.star < most;
    stars_.show(science_.star, most, hasNext ? ScienceStars::Shine::Next : ScienceStars::Shine::All);
    arrow_.setVisible(hasNext);
    arrow_.setPosition({stars_.placeOf(science_.star + 1), arrow_.position().y});
}

/// True when it takes no donations: it waits for its research, or there is nothing left to research.
bool allianceScienceInfoView::showFull() {
    const bool isAtTop = science_.lv >= allianceltCtrl::scienceAttr(science_.id, gAScienceInfo::MAXLV);
    const bool isFull = isAtTop || science_.star >= allianceltCtrl::scienceAttr(science_.id, gAScienceInfo::MAXSTAR);
    for (engine::Node* part : std::initializer_list<engine::Node*>{&bar_, &donations_, &time_, &timePlate_}) part->setVisible(!isFull);
    notice_.setVisible(isFull);
    notice_.setText(i18n(isAtTop ? "common_text_283" : "common_text_281"));
    notice_.setPosition({notice_.position().x, isAtTop ? 396.f : 332.f});
    nextCaption_.setVisible(!isAtTop);
    nextValue_.setVisible(!isAtTop);
    if (isAtTop) stars_.hide(), arrow_.setVisible(false);
    fitBox(isFull, updateRecommend(isAtTop));
    return isFull;
}

/// True when an officer may recommend it or take that back.
bool allianceScienceInfoView::updateRecommend(bool isAtTop) {
    const bool hasRoom = !isAtTop && VeskDGetCtrl<allianceScience>().getRecommendList().size() < AllianceSciences::mostRecommended;
    const bool isOfficer = VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::ASCIENCE_RECOMMEND);
    recommend_.setVisible(isOfficer && !science_.isRecommended && hasRoom);
    withdraw_.setVisible(isOfficer && science_.isRecommended);
    recommendation_.setVisible(recommend_.visible() || withdraw_.visible());
    return recommendation_.visible();
}

/// What an officer gets to see stands at its foot, for which the box grows downwards.
void allianceScienceInfoView::fitBox(bool isFull, bool canRecommend) {
    constexpr float width = 560, whole = 650, withoutDonations = 340, withoutStars = 280, forOfficers = 70, aboveEdge = 42, wait = 40;
    const bool waits = VeskDGetCtrl<allianceScience>().queryQueue(SCIENCE_DONATE_QUEUE).has_value();
    const float height = !nextValue_.visible() ? withoutStars
                         : isFull              ? withoutDonations
                         : waits               ? whole
                                               : whole - wait,
                total = height + (canRecommend ? forOfficers : 0);
    scaleActTarget->setSize({width, total});
    scaleActTarget->setAnchor({0.5f, 1 - height / (2 * total)});
    child("Node_panelBg").setPosition({child("Node_panelBg").position().x, total - whole});
    child("Panel_touch").setSize({width, total});
    box_.setSize({width, total});
    recommendation_.setPosition({recommendation_.position().x, whole - total + aboveEdge});
}

void allianceScienceInfoView::showDonate() {
    if (const auto needed = allianceltCtrl::getSciStarLvUpNeedPoint(science_.id, science_.lv, science_.star + 1))
        progress_.setProgressDate({double(*needed), double(science_.point)});
}

// --- The wait after donations

static std::string waitInWords(bool isLocked, int64_t seconds) {
    return i18n(isLocked ? "common_text_donateAgainIn" : "common_text_donationWait",
                {{"time", VeskDConvertSecondToString(double(seconds))}});
}

void allianceScienceInfoView::updateQueue() {
    VeskDCloseLoading(&node());
    isLock_ = VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember()).donateLock;
    queue_ = VeskDGetCtrl<allianceScience>().queryQueue(SCIENCE_DONATE_QUEUE);
    const bool isShown = queue_ && donations_.visible();
    time_.setVisible(isShown);
    timePlate_.setVisible(isShown);
    time_.setColour(isLock_ ? COLOR3::RED : colours::link);
    fitBox(!donations_.visible(), recommendation_.visible());
    if (!isShown && timer_) VeskDManagerRemoveTimer(id(), *std::exchange(timer_, {}));
    if (!isShown) return;
    if (!timer_) timer_ = VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
    time_.setText(waitInWords(isLock_, queue_->remaining()));
}

void allianceScienceInfoView::openTimeUp() {
    if (!queue_ || queue_->remaining() <= 0) return updateQueue();
    time_.setText(waitInWords(isLock_, queue_->remaining()));
}

void allianceScienceInfoView::donateBtnCallBack(int64_t science, int type) {
    if (const int64_t wait = VeskDGetCtrl<memberMgr>().getWaitToDonate())
        return VeskDShowMsgTip(i18n("common_text_654", {{"time", durationInWords(wait)}}));
    if (!isLock_) {
        VeskDShowLoading(&node());
        for (allianceScienceBtn* button : buttons_) button->btnStateChange(false, true);
        return askOr([=] { VeskDGetCtrl<allianceScience>().reqDonateSci(science, type); }, [this] { updateData(); });
    }
    if (!queue_) return;
    VeskDShowSpeedUpBox(*queue_,
                        [self = engine::WeakRef<allianceScienceInfoView>(this)](int answer, int64_t) {
                            if (answer != MSGBOX_CALLBACK_SPEEDUP) return;
                            if (self.get()) VeskDShowLoading(&self.get()->node());
                            VeskDGetCtrl<allianceScience>().reqCleanDonateSciCD();
                        },
                        i18n("common_text_656"), {.speedUpName = i18n("common_text_655"), .isBySelf = false, .isAllianceTech = true});
}

void allianceScienceInfoView::recommend(bool isRecommended) {
    auto& science = VeskDGetCtrl<allianceScience>();
    if (isRecommended) science.reqAddRecommendSci(science_.id);
    else science.reqRemoveRecommendSci(science_.id);
    closePanel();
}
