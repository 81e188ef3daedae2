#include "screens/alliance/science/allianceScienceSingle.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/effects.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/alliance/science/allianceScienceInfoView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/science/allianceScience.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceScienceSingle)

allianceScienceSingle::allianceScienceSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceScienceSingle")) {
    notice_.setText(i18n("common_text_283"));
    onRowTap(child("Panel_touch"), [this] { btnClickCallBack(); });
    onPress(study_, [this] { btnStudyingClickCallBack(); });
}

void allianceScienceSingle::open(const engine::Value& record) {
    initData({VeskDGetCtrl<allianceScience>().getScienceData(record.value("id", int64_t{1}))});
}

void allianceScienceSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_DONATE_SUCCESS, MESSAGE_ALLIANCE_STUDY_BACK, MESSAGE_ALLIANCE_STUDY_END>(
        this, [this](auto& news) { updateData(news.sciid); });
    VeskDAddMessage<MESSAGE_EFFECTS_CHANGED>(this, [this](auto&) { updateView(); });
}

void allianceScienceSingle::updateData(int64_t changed) {
    if (scroll_.get()) VeskDCloseLoading(scroll_.get());
    if (changed != singleData_.data.id || !singleData_.isOpened) return;
    singleData_.data = VeskDGetCtrl<allianceScience>().getScienceData(changed);
    updateView();
}

void allianceScienceSingle::initData(const SingleData& singleData) {
    singleData_ = singleData;
    updateView();
}

void allianceScienceSingle::updateView() {
    const Science& science = singleData_.data;
    stopTimer();
    stars_.hide();
    for (engine::Node* hidden : std::initializer_list<engine::Node*>{&barPlate_, &time_, &next_, &notice_, &study_})
        hidden->setVisible(false);
    recommended_.setVisible(science.isRecommended);
    name_.setText(allianceDesRead::getScienceName(science.id));
    for (engine::Node* plate : {&current_, &next_}) {
        auto& icon = engine::part<engine::Image>(*plate, "Image_icon");
        icon.setFrame(allianceDesRead::getScienceIcon(science.id));
        VeskDSetGray(icon, !singleData_.isOpened);
    }
    engine::part<engine::Text>(current_, "Text_curLv").setText(i18n("common_text_420", {{"level", singleData_.isOpened ? science.lv : 0}}));
    if (singleData_.isOpened) showProgress();
}

void allianceScienceSingle::showProgress() {
    const Science& science = singleData_.data;
    const int most = int(allianceltCtrl::scienceAttr(science.id, gAScienceInfo::MAXSTAR));
    queue_ = VeskDGetCtrl<allianceScience>().queryQueue(SCIENCE_RESEARCH_QUEUE);
    if (science.lv >= allianceltCtrl::scienceAttr(science.id, gAScienceInfo::MAXLV)) notice_.setVisible(true);
    else if (science.star < most) stars_.show(science.star, most, ScienceStars::Shine::Next);
    else if (isResearched()) showQueue();
    else {
        stars_.show(science.star, most, queue_ ? ScienceStars::Shine::None : ScienceStars::Shine::All);
        if (VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::RESEARCH_TECH)) showStudyButton();
    }
}

void allianceScienceSingle::showStudyButton() {
    const auto time = VeskDGetCtrl<allianceScience>().getScienceTechTime(singleData_.data.id);
    const std::string usual = VeskDConvertSecondToString(double(time.usual));
    const bool isShortened = time.usual != time.now;
    study_.setVisible(true);
    studyCaption_.setText(isShortened ? usual : i18n("common_text_062"));
    studyTime_.setText(usual);
    studyTime_.setVisible(!isShortened);
    newStudy_.setText(VeskDConvertSecondToString(double(time.now)));
    newStudy_.setVisible(isShortened);
    newStudyMark_.setVisible(isShortened);
}

// --- The research that runs

void allianceScienceSingle::showQueue() {
    engine::part<engine::Text>(next_, "Text_nextLv").setText(i18n("common_text_420", {{"level", singleData_.data.lv + 1}}));
    for (engine::Node* shown : std::initializer_list<engine::Node*>{&next_, &barPlate_, &time_}) shown->setVisible(true);
    timer_ = VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
    openTimeUp();
}

void allianceScienceSingle::openTimeUp() {
    const auto left = queue_ ? queue_->remaining() : 0;
    if (left <= 0) return hiddleQueue();
    bar_.setPercent(100 * float(queue_->totaltime - left) / float(queue_->totaltime));
    time_.setText(VeskDConvertSecondToString(double(left)));
}

void allianceScienceSingle::hiddleQueue() {
    stopTimer();
    for (engine::Node* hidden : std::initializer_list<engine::Node*>{&barPlate_, &time_, &next_, &notice_, &study_})
        hidden->setVisible(false);
}

void allianceScienceSingle::stopTimer() {
    if (timer_) VeskDManagerRemoveTimer(id(), *std::exchange(timer_, {}));
}

// --- Taps

void allianceScienceSingle::btnClickCallBack() {
    if (!singleData_.isOpened) return VeskDShowMsgTip(i18n("notice_0081"), "", &node());
    const auto detail = engine::create<allianceScienceInfoView>();
    detail->initData(singleData_.data);
    detail->show();
}

void allianceScienceSingle::btnStudyingClickCallBack() {
    if (VeskDGetCtrl<allianceScience>().queryQueue(SCIENCE_RESEARCH_QUEUE)) return VeskDShowMsgTip(i18n("common_text_653"), "", &study_);
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) return;
    const int64_t science = singleData_.data.id;
    VeskDShowMsgBox(i18n("common_text_859", {{"tech", allianceDesRead::getScienceName(science)}}), i18n("common_text_204"), {},
                    [science, list = scroll_](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        if (list.get()) VeskDShowLoading(list.get());
                        VeskDGetCtrl<allianceScience>().reqResearchSci(science);
                    })
        .onlyWhile([] { return !VeskDGetCtrl<allianceScience>().queryQueue(SCIENCE_RESEARCH_QUEUE); }, "common_text_653");
}
