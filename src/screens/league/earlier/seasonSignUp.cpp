#include "screens/league/earlier/seasonSignUp.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/descriptions/msgNotice.h"
#include "state/league/leagueErrors.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/picturePacks.h"
#include "ui/sound.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/timerLabel.h"

using engine::Text;

namespace {
constexpr float rowHeight = 115;

std::string dayOf(const pyramidWarltCtrl::MatchTime::Moment& moment) {
    return i18n("league_day_" + std::to_string(moment.week ? moment.week : 7));
}
std::string hourOf(const pyramidWarltCtrl::MatchTime::Moment& moment) {
    return std::to_string(moment.hour) + ":" + moment.min + ":" + moment.sec;
}
}  // namespace

// --- A row

void PyramidBattleSignUpSingle::initData(const pyramidWarltCtrl::MatchTime& time) {
    number_ = time.number;
    child<Text>("Text_num").setText(std::to_string(time.number));
    child<Text>("Text_rangeTime")
        .setText(i18n("common_text_3326", {{"sWeek", dayOf(time.starttime)},
                                           {"sTime", hourOf(time.starttime)},
                                           {"eWeek", dayOf(time.endtime)},
                                           {"eTime", hourOf(time.endtime)}}));
    if (const auto banner = gSignUpSingleBanner(time.number); VeskDIsFileExistByFileName(banner))
        child<engine::Image>("Image_itembg").setFrame(banner);
    count_.setText("");
    setValue(false);
}

void PyramidBattleSignUpSingle::setCallBack(engine::Fn<PyramidBattleSignUpSingle&> tapped) {
    engine::onTap(node(), [this, tapped = std::move(tapped)](engine::Touch&) {
        VeskDPlaySound();
        tapped(*this);
    });
    engine::setTouch(node(), engine::Touch::Pass);
}

void PyramidBattleSignUpSingle::setAllianceCount(int count, int most) {
    joinLord_ = count;
    count_.setText(i18n("common_text_3327", {{"num", count}}));
    count_.setColour(count >= most ? colours::missing : colours::value);
}

void PyramidBattleSignUpSingle::setValue(bool isChosen) {
    isMeSelect_ = isChosen;
    child("Image_light").setVisible(isChosen);
}

// --- The screen

seasonSignUp::seasonSignUp(const char* layout)
    : basePanel(layout),
      list_(child<engine::ScrollView>("Top_Size_ScrollView_signUp")),
      time_(VeskDCreateTimerLabel(child<Text>("Text_time"))) {
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramidSignUp");
    title.setTitle(i18n("common_text_3323"));
    title.setTitleSize();
    child<Text>("Text_content").setText(i18n("common_text_3324"));
    signUp_.setBright(false);
    child<engine::Image>("Size_Image_bg").setTiled(true);

    engine::Node& model = child("Panel_item");
    for (const auto& time : pyramidWarltCtrl::getMatchtimeList()) {
        const auto row = engine::create<PyramidBattleSignUpSingle>(*model.clone());
        row->initData(time);
        row->setCallBack([this](PyramidBattleSignUpSingle& tapped) { choose(tapped); });
        row->node().setVisible(true);
        row->node().setAnchor({0.5f, 1});
        list_.content().add(row);
        rows_.push_back(row);
    }
    model.setVisible(false);
}

void seasonSignUp::signsUpWhile(std::function<bool()> takesTimes) {
    onlyWhile(std::move(takesTimes), msgNotice::getTipCode(leagueErrors::notSigningUp));
}

/// The first row stands at the top, also in a list that is higher than its rows.
void seasonSignUp::fitToScreen() {
    const engine::Size size = list_.size();
    const float height = std::max(size.h, float(rows_.size()) * rowHeight);
    list_.setContentSize({size.w, height}, engine::ScrollView::Hold::Start);
    for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->node().setPosition({size.w / 2, height - float(i) * rowHeight});
}

void seasonSignUp::endShow() {
    basePanel::endShow();
    checkInTime();
}

void seasonSignUp::showTimeLeft(bool canSignUp, std::optional<int64_t> seconds) {
    if (!canSignUp) return closePanel();
    time_.setTimeLast([](const std::string& time, double) { return i18n("common_text_766", {{"time", time}}); });
    time_.beginTime(double(seconds.value_or(0)));
}

void seasonSignUp::confirm(engine::Fn<> agreed) {
    VeskDShowMsgBox(i18n("common_text_3694"), i18n("common_text_204"), {},
                    [screen = engine::WeakRef(this), agreed = std::move(agreed)](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES && screen.get() && !screen.get()->closesAsEnded()) agreed();
                    });
}

void seasonSignUp::succeed() {
    VeskDShowMsgTip(i18n("common_text_3328"));
    closePanel();
}

bool maySignUpForSeason(std::string_view rankTip, bool isSigningUp, bool hasSignedUp) {
    std::string_view tip;
    if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) tip = "common_text_3329";
    else if (VeskDGetCtrl<memberMgr>().getOwnRank() <= RANK_TOP_SPECIAL) tip = rankTip;
    else if (VeskDGetCtrl<pyramidWarCtrl>().pyramidWarOpenState() == gPyramidWarOpenState::NOT_OPEN || !isSigningUp) return false;
    else if (hasSignedUp) tip = "common_text_3255";
    if (!tip.empty()) VeskDShowMsgTip(i18n(tip));
    return tip.empty();
}
