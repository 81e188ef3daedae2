#include "screens/league/earlier/pyramidBattleMainView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/records/league.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/league/earlier/pyramidBattleSignUp.h"
#include "screens/league/leagueEntry.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/entryButton.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(pyramidBattleMainView)

using engine::Button, engine::Text;

namespace {
constexpr int opponentUnknown = 4, fights = 8;

enum Part { Enter = 1, Opponent = 2, Matches = 4, Fighters = 8, SignUp = 16 };
/// What a state of the season shows. Without a text there is no countdown, or no tip.
struct SeasonLook {
    int parts = 0;
    std::string_view countdown, tip, tipWithoutAlliance;
};
constexpr SeasonLook seasonLooks[] = {
    {0, "common_text_3307"},
    {0, {}, "common_text_3310", "common_text_3310"},
    {0, "common_text_3304"},
    {SignUp, "common_text_3305"},
    {Opponent | Fighters, "common_text_3306"},
    {Matches, "common_text_3307", "common_text_3321", "common_text_3322"},
    {Matches, "common_text_3307", "common_text_3320", "common_text_3320"},
    {Enter | Opponent | Fighters, "common_text_3308"},
    {Enter | Opponent | Fighters, "common_text_3309"},
    {0, "common_text_3307", "common_text_3322"},
    {0, {}, "common_text_3310", "common_text_3310"},
};
}  // namespace

pyramidBattleMainView::pyramidBattleMainView()
    : basePanel("pyramidBattleMainView"), time_(VeskDCreateTimerLabel(child<Text>("Text_time"))) {
    widget<commonFramTitle>("CCS_commonFramTitle_pyramid").setTitle(i18n("common_text_2517"));
    title_.setText(i18n("common_text_3303"));
    leagueEntry::healByTap(tip_);
    if (const auto light = VeskDCreatAnimation("pyramidEffectTitle")) child("Node_light").add(light);

    opponent_.setTitle(i18n("common_text_3319"));
    fighters_.setTitle(i18n("common_text_3317"));
    signUp_.setTitle(i18n("common_text_3315"));
    matches_.setTitle(i18n("common_text_3316"));
    VeskDAutoSizeButtonText(matches_, engine::Size{240, 60});

    onPress(enter_, [this] { enter(); });
    onPress(child<Button>("Button_enterTip"), [this] { enter(); });
    onPress(opponent_, [this] {
        if (shown_.state == opponentUnknown) VeskDShowMsgTip(i18n("common_text_2185"));
        else VeskDOpenPanel("pyramidBattleOppoInfo");
    });
    onPress(matches_, [] { VeskDOpenPanel("pyramidBattleOtherOppoView"); });
    onPress(fighters_, [] { VeskDOpenPanel("pyramidBattleManager"); });
    onPress(signUp_, [] {
        if (pyramidBattleSignUp::checkRight()) VeskDOpenPanel("pyramidBattleSignUp");
    });
    onPress(child<Button>("Button_history"), [] { VeskDOpenPanel("pyramidBattleHistoryView"); });
    onPress(child<Button>("Button_price"), [] { VeskDOpenPanel("pyramidBattlePriceView"); });
    onPress(child<Button>("Button_rank"), [] { VeskDOpenPanel("pyramidBattleFieldRank"); });
    onPress(child<Button>("Button_help"), leagueEntry::showRules);
    refresh();
}

void pyramidBattleMainView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE, MESSAGE_SERVER_PYRAMIDBATTLE_ALLIANCEQUIT>(this,
                                                                                                             [this](auto&) { refresh(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL>(this, [this](auto&) { VeskDCloseLoading(&node()); });
}

/// The pyramid takes what the texts above and the buttons below leave it, and stands on its dunes.
void pyramidBattleMainView::fitToScreen() {
    constexpr float around = 536, least = 316, most = 520, wide = 1.2f, horizon = 0.4f;
    const engine::Size screen = engine::screenSize();
    const float height = std::clamp(screen.h - around, least, most);
    child("Image_banner").setSize(screen);
    enter_.setSize({height * wide, height});
    child("Image_dunes").setPosition({0, height * horizon});
}

void pyramidBattleMainView::refresh() {
    shown_ = pyramidClientModule::getShowState();
    if (shown_.state >= 0 && shown_.state < std::ssize(seasonLooks)) showState();
    showSeasonEnd();
}

/// The way in always shows, but looks open only around the battle: not in the days before, when the opponent is known already.
void pyramidBattleMainView::showState() {
    constexpr engine::Colour dimmed{225, 205, 215};
    const SeasonLook& look = seasonLooks[shown_.state];
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const bool isNear = look.parts & Enter && league.regularSeasonAllianceState() != gRegularSeasonAllianceState::APPLY_ED;
    enter_.setColour(isNear ? engine::Colour{} : dimmed);
    enterTip_.setVisible(isNear);
    showEntry(child<Button>("Button_enterTip"), "common_text_3318", league.getReturnTime());
    opponent_.setVisible(look.parts & Opponent);
    matches_.setVisible(look.parts & Matches);
    fighters_.setVisible(look.parts & Fighters);
    signUp_.setVisible(look.parts & SignUp);

    const std::string_view tip = VeskDGetCtrl<allianceMgr>().hasJoinAlliance() ? look.tip : look.tipWithoutAlliance;
    const bool isBarred = look.parts & Fighters && leagueEntry::hasWounded();
    tip_.setVisible(isBarred || !tip.empty());
    if (isBarred) tip_.setMarkup(leagueEntry::woundedWarning());
    else if (!tip.empty()) tip_.setText(i18n(tip));

    const bool counts = !look.countdown.empty() && shown_.seconds;
    countdown_.setVisible(counts);
    time_.removeTime();
    if (!counts) return;
    time_.setTimeLast([key = look.countdown](const std::string& time, double) { return i18n(key, {{"time", time}}); });
    time_.beginTime(double(*shown_.seconds));
}

void pyramidBattleMainView::showSeasonEnd() {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const bool runs =
        league.pyramidWarOpenState() == gPyramidWarOpenState::OPEN && league.regularSeasonState() != gRegularSeasonState::FINISH;
    child("Image_timeSheer").setVisible(runs);
    if (runs) child<Text>("Text_warTime").setText(i18n("common_text_3401", {{"time", VeskDConverTimeStr(league.regularEndTime())}}));
}

void pyramidBattleMainView::enter() {
    if (shown_.state == fights) leagueEntry::enter(*this);
    else VeskDShowMsgTip(i18n("common_text_3313"));
}
