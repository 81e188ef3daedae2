#include "screens/alliance/beast/alliancePetReduceTimeView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/SDKDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "screens/alliance/beast/beastWords.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "ui/costs.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(alliancePetReduceTimeView)

using engine::Text;

static alliancePetCtrl& waitingBeast() { return VeskDGetCtrl<alliancePetCtrl>(); }

alliancePetReduceTimeView::alliancePetReduceTimeView()
    : basePanel("alliancePetReduceTimeView"), remainTime_(VeskDCreateTimerLabel(child<Text>("text_remainTime"))) {
    widget<commonFramTitle>("CCS_commonFramTitle_pet").setTitle(i18n("alliance_beast_text_31"));
    widget<commonGoldTop>("CCS_commonGoldTop_gold");
    child<Text>("Text_title").setText(i18n("alliance_beast_text_35"));
    child<Text>("text_warning").setText(i18n("alliance_beast_text_37") + "\n" + i18n("alliance_beast_text_38"));
    template_.setVisible(false);
    onPress(child<engine::Button>("btn_donate"), [this] { reduce(); });
    onPress(child<engine::Button>("Button_help"), [] { userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_PET_REDUCE); });
    remainTime_.setTimeLast([](const std::string& time, double) { return i18n("common_text_725", {{"time", time}}); });
    remainTime_.setTimeUpdateListener(
        [this](double left) { progress_.setPercent(float(100 * left / double(std::max<int64_t>(1, totalTime_)))); });
    remainTime_.setTimeEndListener([this] { openSelection(); });
    restartCountdown();
    VeskDAskForPage(node(), [] { waitingBeast().sendReqPetInfo(); });
}

void alliancePetReduceTimeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_REQ_INFO_BACK>(this, [this](auto& answer) { showData(answer.alliancePetData); });
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_DONATE_BACK>(this, [this](auto& answer) {
        reduceNum_ = answer.alliancePetData.reduceNum;
        waitingBeast().sendReqReducePetCDList();
        VeskDShowLoading(&node());
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_DONATE_LIST_BACK>(this, [this](auto& answer) { showData(answer.alliancePetData); });
    // An ally was faster, or the wait is over: the step and its price are shown anew.
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_NORMAL_ERR>(this, [this](auto&) { showData(waitingBeast().getAlliancePetData()); });
    closeWithoutAltar(*this);
}

void alliancePetReduceTimeView::fitToScreen() {
    const float height = engine::screenSize().h;
    child("text_warning").setVisible(!engine::isLowestScreen());
    // On a high screen the beast is larger, and all below it stands lower.
    constexpr float usual = 960, share = 0.4f, beastHome = 690, beastShare = 0.58f, beastScale = 0.9f, larger = 1200, aboveList = 590,
                    belowList = 20;
    const float lower = share * std::max(0.f, height - usual);
    engine::Node &beast = child("Sprite_beast"), &list = child("Top_Size_ScrollView_list"), &words = child("Node_words");
    beast.setScale(beastScale + std::max(0.f, height - usual) / larger);
    beast.setPosition({beast.position().x, beastHome - beastShare * lower});
    words.setPosition({words.position().x, -lower});
    list.setPosition({list.position().x, height - aboveList - lower});
    list.setSize({list.size().w, list.position().y - belowList});
}

void alliancePetReduceTimeView::showData(const PetData& data) {
    VeskDCloseLoading(&node());
    reduceList_ = data.reduceList;
    std::ranges::stable_sort(reduceList_, {}, [](const PetWaitCut& cut) { return cut.opTime ? cut.opTime : cut.time; });
    reduceNum_ = data.reduceNum;
    refresh();
}

void alliancePetReduceTimeView::refresh() {
    const auto* step = alliancePetRead::getReduction(std::min(reduceNum_ + 1, alliancePetRead::getReductionCount()));
    if (step) {
        child<Text>("text_donateTime")
            .setText(i18n("alliance_beast_text_36", {{"Time", VeskDConvertSecondToString(double(step->Reduce))}}));
        child<Text>("text_gold").setText(formatnumberthousands(step->Cost));
    }
    child<engine::Button>("btn_donate").setBright(reduceNum_ < alliancePetRead::getReductionCount());
    refreshRows();
    if (waitingBeast().getAlliancePetCallTimeCD() > 0) restartCountdown();
    else openSelection();
}

/// As many as there are, within the screen.
void alliancePetReduceTimeView::refreshRows() {
    std::vector<PetWaitCut> shown = reduceList_;
    std::erase_if(shown, [](const PetWaitCut& cut) { return cut.name.empty(); });
    auto& list = child("Top_Size_ScrollView_list").attach<commonAutoScrollList>();
    list.setSingleCreate([this] { return shownCopy(template_); });
    engine::setEmptyNotice(list.node(), shown.empty() ? i18n("alliance_beast_nobodyYet") : "");
    list.updateScrollView({600, 35}, shown, [](engine::Node& row, const PetWaitCut& cut) {
        const std::string time = i18n("time_short_s", {{"count", cut.time}});
        engine::part<Text>(row, "text_name").setText(cut.name);
        engine::part<Text>(row, "text_reduceTime").setText(i18n("alliance_beast_text_34", {{"Name", ""}, {"Time", time}}));
    });
}

void alliancePetReduceTimeView::restartCountdown() {
    totalTime_ = waitingBeast().getAlliancePetTotalTime();
    remainTime_.beginTimeNode([] { return double(waitingBeast().getAlliancePetCallTimeCD()); });
}

/// What he has opened above it comes first.
void alliancePetReduceTimeView::openSelection() {
    if (!node().inScene()) return;  // it has gone already
    if (VeskDCurrentTopPanelFromManager() != this) {
        VeskDDelayCallOnce(
            id(), "selection", [this] { openSelection(); }, 0.2f);
        return;
    }
    const bool isHere = waitingBeast().getAlliancePetState() != gAlliancePetState::CALL;  // an officer was quick
    closePanel();
    VeskDOpenPanel(isHere ? "alliancePetMainView" : "alliancePetSelectView");
}

void alliancePetReduceTimeView::reduce() {
    const auto* step = alliancePetRead::getReduction(reduceNum_ + 1);
    if (!step) return VeskDShowMsgTip(i18n("alliance_beast_text_39"));
    if (VeskDGetGold() < step->Cost)
        return void(VeskDShowMsgBox(i18n("common_text_430"), i18n("common_text_054"), {}, [](int answer, commonPromptBox&) {
            if (answer == MSGBOX_CALLBACK_YES) VeskDOpenPanel("rechargeView");
        }));
    const std::string left = durationInWords(waitingBeast().getAlliancePetCallTimeCD());
    VeskDShowMsgBox(i18n("alliance_beast_text_33", {{"Time", left}, {"Gold", step->Cost}}), i18n("common_text_054"), {},
                    [self = engine::WeakRef<alliancePetReduceTimeView>(this), price = step->Cost](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES || !self.get()) return;
                        waitingBeast().sendReqReducePetCD(price);
                        VeskDShowLoading(&self.get()->node());
                    })
        .onlyWhile([] { return waitingBeast().getAlliancePetCallTimeCD() > 0; });
}
