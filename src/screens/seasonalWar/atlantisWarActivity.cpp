#include "screens/seasonalWar/atlantisWarActivity.h"

#include "base/calendar.h"
#include "base/constants/activityDef.h"
#include "base/constants/atlantisWarDef.h"
#include "base/constants/errDef.h"
#include "base/records/activities.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/seasonalWar/atlantisTimeNode.h"
#include "state/developer/cheatCtrl.h"
#include "state/items/activityExchangeMallCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/warRoutes.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/controls/entryButton.h"

REGISTER_VIEW(atlantisWarActivity)

using engine::part;
using engine::Text;
using namespace ATLANTIS_WAR_STATE;

static constexpr Setting<bool> atlantisWarActivity_managerRedTip{"Game:atlantisWarActivity:managerRedTip~bool", engine::Scope::Player};
static constexpr Setting<std::string> atlantisWarActivity_season_round{"Game:atlantisWarActivity:season-round~string",
                                                                       engine::Scope::Player};

namespace {
constexpr int64_t warOfHub = gActivityTimeActivityID::ATLANTIS_WAR_ACTIVITY;
atlantisActivityCtrl& seasonOfHub() { return VeskDGetCtrl<atlantisActivityCtrl>(); }
void nameButton(engine::Button& button, std::string_view key) { part<Text>(button, "Text_btnTitle").setText(i18n(key)); }
}  // namespace

atlantisWarActivity::atlantisWarActivity() : basePanel("atlantisWarActivity") {
    isHideCurrentSceneView = true;
    makeButtons();
    for (const char* caption : {"Text_season", "Text_caption"}) child<Text>(caption).setText(i18n("atlantiswar_text_0358"));
    updateStateData();
    updateRedPoints();
    refreshView();
    VeskdCreateTimer(id(), [this](float) { refreshTime(); });
}

void atlantisWarActivity::makeButtons() {
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_1");
    title.setTitle(i18n("activity_name_9001366"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        VeskDOpenPanel("atlantisWarFAQ");
    });
    VeskDTestButton(node(), [] { VeskDGetCtrl<cheatCtrl>().reqCheat(cheatCtrl::Command{"season", ""}); });

    nameButton(skill_, "common_title_03");
    onPress(skill_, [] {
        if (VeskDGetCastleLv() < ATLANTIS_WAR_CASTLE_LEVEL) atlantisWarUtil::tellNeededCastle();
        else VeskDOpenPanel("atlantisSkillView");
    });
    points_ = &addSideButton("btnPoint", "icon_wjdc_questionnairet.png", "common_text_1764");
    onPress(*points_, [] {
        if (seasonOfHub().checkShowBtnPoint()) VeskDOpenPanel("atlantisBattlePointRank", {{"inOutWar", true}});
    });

    nameButton(manager_, "common_text_187");
    onPress(manager_, [this] { openManager(); });
    const auto below = [this](const char* name, const char* key, engine::Fn<> act) {
        auto& button = child<engine::Button>(name);
        nameButton(button, key);
        onPress(button, std::move(act));
    };
    below("Button_record", "atlantiswar_text_0425", [] {
        if (seasonOfHub().checkShowRecordView()) uiManager::show("AtlantisRecord");
    });
    below("Button_shop", "allianceWar_shop_title", [] { VeskDOpenPanel("atlantisShopView"); });
    below("Button_rank", "common_text_2193", [] { VeskDOpenPanel("atlantisRankView"); });
    below("Button_reward", "atlantiswar_text_0019", [] { VeskDOpenPanel("atlantisRewardView"); });
    onPress(enter_, [this] { pressEnter(); });
}

/// Below those that stand there.
engine::Button& atlantisWarActivity::addSideButton(std::string_view name, std::string_view frame, std::string_view title) {
    constexpr float step = 100;
    const auto copy = skill_.clone();
    auto& button = dynamic_cast<engine::Button&>(*copy);
    button.name = name;
    button.setFrames(frame);
    button.setPosition(skill_.position() - engine::Vec2(0, step * float(side_.children().size())));
    part(button, "Sprite_redPoint").setVisible(false);
    nameButton(button, title);
    side_.add(copy);
    return button;
}

void atlantisWarActivity::openManager() {
    if (state_ == SETTEAM || state_ == BATTLE) {
        VeskDConfigSet(atlantisWarActivity_managerRedTip, true);
        VeskDOpenPanel("atlantisManagerView");
    } else {
        VeskDShowMsgTip(i18n(state_ == FINISH ? "atlantiswar_text_0253" : "atlantiswar_text_0020"));
    }
}

void atlantisWarActivity::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH>(this, [this](auto& answer) { answered(answer); });
    VeskDAddMessage<MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH>(this, [this](auto&) { updateRedPoints(); });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_STAGE>(this, [this](auto&) {
        updateRedPoints();
        refreshView();
    });
    // He may have left the battlefield.
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { nameEntry(); });
    onlyDuring([] { return clientEventMgr::judgeIsOpen(warOfHub); });
}

void atlantisWarActivity::onEnterPanel() {
    constexpr float lightens = 0.25f, settles = 0.4f, near = 1.2f;
    child("Size_Black").run(engine::sequence({engine::fadeTo(lightens, 0), engine::hide()}));
    const engine::Vec2 scale = ground_.scale();
    ground_.setScale(scale * near);
    ground_.run(engine::scaleTo(settles, scale).ease(engine::Ease::SineOut));
    VeskDShowLoading(&node());
    seasonOfHub().reqKindomRank(1);
}

void atlantisWarActivity::answered(const MESSAGE_ATLANTISWAR_REFRESH& answer) {
    VeskDCloseLoading(&node());
    switch (answer.key) {
        case SeasonAnswer::reqStateDataRsp:
            updateStateData();
            updateRedPoints();
            updateManagerMark();
            if (state_ == FINISH) seasonOfHub().reqKindomRank(1);  // who led when the hub was opened may not have won
            return refreshView();
        case SeasonAnswer::reqMatchResultRsp:
            if (const auto* kingdoms = std::get_if<std::vector<Kingdom>>(&answer.rspdata)) kingdoms_.showKingdoms(*kingdoms);
            return;
        case SeasonAnswer::reqGetManagerInfoRsp:
            return updateManagerMark();
        case SeasonAnswer::reqRankRsp:
            // The season's leader is the first row of the kingdoms' first page; the rankings above ask for others.
            if (answer.query && answer.query->list == SeasonRankQuery::List::Kingdoms && answer.query->index == 1)
                if (const auto* ranking = std::get_if<SeasonRanking>(&answer.rspdata)) showWinner(*ranking);
            return;
        case SeasonAnswer::errResetAnimation:
            return kingdoms_.resetPlaces();
        default:
            return;
    }
}

// --- Where the season stands

void atlantisWarActivity::updateStateData() {
    auto& season = seasonOfHub();
    state_ = season.getActivityCurState();
    round_ = season.getNowRound();
    season_ = season.getSeason();
    if (state_ == BATTLE) VeskDAskForPage(list_, [] { seasonOfHub().reqMatchResult(); });
    if (state_ == BATTLE || state_ == SETTEAM) season.reqGetManagerInfo();
    showWaiting();
}

/// Before the pairing nobody waits for a certain moment.
void atlantisWarActivity::showWaiting() {
    const bool waits = state_ == PREPARE;
    if (waits && !waiting_) {
        waiting_ = VeskDCreateCSBNode("atlantis_waiting");
        part<Text>(*waiting_, "Text_wait").setText(i18n("Community_text_0011"));
        waiting_->setAnchor({0.5f, 0.5f});
        time_.node().parent()->add(waiting_);
    }
    if (waiting_) waiting_->setVisible(waits);
    time_.node().setVisible(!waits);
}

void atlantisWarActivity::refreshView() {
    const bool fights = state_ == BATTLE, isOver = state_ == FINISH;
    stateParts_.setVisible(!fights);
    for (engine::Node* ofBattle : std::initializer_list<engine::Node*>{&fighting_, &list_, &fightPanel_}) ofBattle->setVisible(fights);
    winnerFlag_.setVisible(isOver);
    for (const char* number : {"BitmapFontLabel_season", "BitmapFontLabel_round"}) child<Text>(number).setText(std::to_string(season_));
    child<Text>("Text_tips")
        .setText(isOver ? i18n("atlantiswar_text_0242")
                        : i18n("atlantiswar_text_0005", {{"var", round_}, {"time", seasonOfHub().getBattleTimeStr()}}));
    const char* until = state_ == MATCH ? "atlantiswar_text_untilTeams" : state_ == SETTEAM ? "atlantiswar_text_untilBattle" : "";
    child<Text>("Text_until").setText(*until ? i18n(until) : "");
    child<Text>("Text_fightTips")
        .setText(i18n(seasonOfHub().isFoughtOut() ? "atlantiswar_text_decided" : "atlantiswar_text_0015",
                      {{"var", round_}, {"time", dateText("%H:%M", seasonOfHub().getNextEndTime())}}));
    nameEntry();

    showMovie(child<engine::Movie>("yatelds_02"), state_ == NONE || state_ == PREPARE || state_ == MATCH || state_ == SETTEAM);
    showMovie(child<engine::Movie>("yatelds_01"), isOver);
    for (const char* ofBattle : {"sp_jrzc_008", "sp_jrzc_006"}) showMovie(child<engine::Movie>(ofBattle), fights);
    showRank();
    refreshTime();
    placeMovies();
    placeTime();
}

void atlantisWarActivity::nameEntry() {
    const bool isThere = worldMapDefine::isInAtlantis();
    showEntry(enter_, isThere ? "remains_btn_09" : "common_text_4413", isThere ? 0 : seasonOfHub().getReturnTime(),
              [this] { nameEntry(); });
    points_->setVisible(!isThere && seasonOfHub().checkShowBtnPoint());  // there the score stands over the map
    if (!kingdoms_.isPlaying()) kingdoms_.showGlows(state_ == BATTLE && enter_.enabled() && enter_.bright());
}

void atlantisWarActivity::showRank() {
    constexpr int lastShown = 50;
    const int rank = seasonOfHub().getKindomRank();
    const bool isRanked = rank >= 1 && rank <= lastShown;
    const engine::Markup line =
        isRanked ? i18n_html("atlantiswar_text_0006", {{"var", rank, {.colour = colours::value}}}) : i18n_html("common_text_827");
    for (const char* text : {"Text_rank", "Text_fightRank"}) child<Text>(text).setMarkup(line);
}

void atlantisWarActivity::showWinner(const SeasonRanking& ranking) {
    const bool isOver = state_ == FINISH;
    child<Text>("BitmapFontLabel_season").setText(std::to_string(season_));
    showRank();
    engine::Node& frame = child("Image_winner");
    auto& line = child<Text>("Text_winner");
    if (!isOver) {
        frame.setVisible(false);
        line.setVisible(false);
    }
    if (ranking.rankingList.empty()) return;
    const Kingdom& winner = ranking.rankingList.front().kingdom;
    allianceDesRead::getFlagWithParticle(winner.flag, winnerFlag_);
    if (!isOver) return;
    frame.setVisible(true);
    line.setVisible(true);
    line.setText(i18n("atlantiswar_text_0017", {{"var", serviceFunctions::getKingdomFormatName(winner.kingdomName, winner.kid)}}));
}

void atlantisWarActivity::refreshTime() { time_.setTime(seasonOfHub().getNextEndTime()); }

// --- Marks

void atlantisWarActivity::updateRedPoints() {
    const auto waiting = VeskDGetCtrl<activityExchangeMallCtrl>().getReceiveStatusAndNum(warOfHub);
    shopMark_.updateRedPoint(waiting.any ? waiting.count : 0);
    engine::Node& ofSkills = part(skill_, "Sprite_redPoint");  // seen once, it stays away
    if (ofSkills.visible()) ofSkills.setVisible(seasonOfHub().getSkillRedStatus());
}

void atlantisWarActivity::updateManagerMark() {
    const bool wasOpened = VeskDConfigGet(atlantisWarActivity_managerRedTip).value_or(false);
    const bool isTeamTime = state_ == SETTEAM || state_ == BATTLE;
    part(manager_, "Sprite_redPoint").setVisible(isTeamTime && seasonOfHub().isManager() && !wasOpened);
}

// --- Into the battle and out of it

void atlantisWarActivity::pressEnter() {
    if (kingdoms_.isPlaying()) return;
    if (worldMapDefine::isInAtlantis()) {
        const bool isForGood = worldMapDefine::isFoughtOut(ATLANTIS_WAR_QUITFILED_CD);
        VeskDShowMsgBox(i18n(isForGood ? "common_text_leaveForGood" : "atlantiswar_text_0016"), i18n("common_text_204"), {},
                        [self = engine::WeakRef<atlantisWarActivity>(this)](int answer, commonPromptBox&) {
                            // The battle may have ended while the question stood.
                            if (answer == MSGBOX_CALLBACK_YES && self.get() && worldMapDefine::isInAtlantis()) self.get()->leave();
                        });
        return;
    }
    if (atlantisWarUtil::checkEnterBattleField() != gErrDef::Err_None) return;
    askBeforeCityLeaves([self = engine::WeakRef<atlantisWarActivity>(this)] {
        if (self.get()) self.get()->setOut();
    });
}

void atlantisWarActivity::setOut() {
    const std::string now = std::to_string(season_) + "_" + std::to_string(round_);
    if (VeskDConfigGet(atlantisWarActivity_season_round) == now) return enter();
    VeskDConfigSet(atlantisWarActivity_season_round, now);
    kingdoms_.playEntry([this] { enter(); });
}

/// Who gets in leaves the hub.
void atlantisWarActivity::enter() {
    VeskDShowLoading(&node());
    askOr([] { seasonOfHub().reqEnterBattlefield(); }, [this] { kingdoms_.resetPlaces(); });
}

void atlantisWarActivity::leave() {
    VeskDShowLoading(&node());
    leave_.ask([] { seasonOfHub().reqQuitBattlefield(); }, [this](bool) { VeskDCloseLoading(&node()); });
}

// --- Places

void atlantisWarActivity::fitToScreen() {
    constexpr float standard = 960, high = 1136;
    const float height = getPanelOffsetHeight(), more = std::max(0.f, height - high);
    const bool isLow = height < standard;
    ground_.stopActions();
    ground_.setPosition({ground_.position().x, height / 2});
    ground_.setScale(std::max(1.f, height / standard));
    stateParts_.setPosition({stateParts_.position().x, height / 2});
    for (const auto& [line, below] : {std::pair("Node_Season", 16.f), {"Node_Tips", 82.f}, {"Node_Rank", 256.f}}) {
        child(line).setPosition({0, -below * spread()});
        child(line).setScale(lineScale());
    }

    constexpr float panelAt = 196, panelMost = 250, lowPanel = 0.85f;
    fightPanel_.setPosition({fightPanel_.position().x, std::min(panelAt + more, panelMost)});
    fightPanel_.setScale(isLow ? lowPanel : 1);

    constexpr float listAt = 400, lowListAt = 284, listHeight = 264, mostList = 440, listScale = 0.8f, lowScale = 0.9f, highScale = 1,
                    foot = 62;
    const float scale = isLow ? listScale * lowScale : std::lerp(listScale, highScale, std::min(1.f, more / 250));
    list_.setPosition({list_.position().x, isLow ? lowListAt : listAt + more / 4});
    list_.setClip(height < high);
    const float rows = listHeight * scale / listScale;
    list_.setSize({list_.size().w, std::clamp(listHeight + height - standard, rows, mostList)});
    const float content = list_.size().h;
    list_.setContentSize({list_.size().w, content}, engine::ScrollView::Hold::Start);
    engine::Node& group = child("Node_KingdomList");
    group.setScale(scale);
    group.setPosition({group.position().x, (content - rows) / 2 + foot * scale});
    placeMovies();
    placeTime();
}

/// How much farther apart than usual the lines between the palace and the lower bar stand, and how much larger.
float atlantisWarActivity::spread() const {
    constexpr float standard = 960, lowerBar = 130;
    return std::max(1.f, (getPanelOffsetHeight() / 2 - lowerBar) / (standard / 2 - lowerBar));
}
float atlantisWarActivity::lineScale() const { return std::min(spread(), 1.1f); }

/// On a low screen they make room for the heading, which the battle has elsewhere.
void atlantisWarActivity::placeMovies() {
    constexpr float highEnough = 1060, aboveMiddle = 230, mostDown = 80;
    const float height = getPanelOffsetHeight(), down = state_ == BATTLE ? 0 : std::clamp((highEnough - height) / 2, 0.f, mostDown);
    engine::Node& films = child("Node_Movies");
    films.setPosition({films.position().x, height / 2 + aboveMiddle - down});
}

/// Beside the battle's heading, else among the lines in the middle.
void atlantisWarActivity::placeTime() {
    constexpr float besideHeading = 191, underTop = 134, inBattle = 0.7f, belowMiddle = 168;
    const float height = getPanelOffsetHeight();
    const engine::Vec2 middle{320, height / 2 - belowMiddle * spread()};
    if (waiting_) {
        waiting_->setPosition(middle);
        waiting_->setScale(lineScale());
    }
    time_.node().setScale(state_ == BATTLE ? inBattle : lineScale());
    time_.node().setPosition(state_ == BATTLE ? VeskDFPoint({besideHeading, height - underTop}) : middle);
}
