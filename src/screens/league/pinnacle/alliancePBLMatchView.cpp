#include "screens/league/pinnacle/alliancePBLMatchView.h"

#include "base/calendar.h"
#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "base/records/worldmap.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/layout/layout.h"
#include "screens/league/pinnacle/alliancePBLBigIconNode.h"
#include "screens/league/pinnacle/alliancePBLMatchSingle.h"
#include "screens/league/pinnacle/pinnacleScreens.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/navigation.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/refit.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(alliancePBLMatchView)

using engine::Text;
using namespace gPinnacleSeasonAllianceState;

namespace {
constexpr int columns = 5, firstSlots = 16, finalRound = 4, finalists = 16;
constexpr int seeds[firstSlots] = {1, 16, 8, 9, 4, 13, 5, 12, 2, 15, 7, 10, 3, 14, 6, 11};

bool isSlot(int index) { return index >= 1 && index <= firstSlots; }
int slotOf(int match, int side) { return 2 * (match - 1) + side; }

/// By first slot, the last round that its legion won: it stands in the next one.
std::array<int, firstSlots + 1> lastWonRounds(const BracketResult& result) {
    std::array<int, firstSlots + 1> won{};
    for (const auto& [round, matches] : result)
        for (const auto& [match, sides] : matches)
            for (const auto& [side, entry] : sides)
                if (isSlot(entry.index)) won[size_t(entry.index)] = std::max(won[size_t(entry.index)], round - 1);
    return won;
}
}  // namespace

alliancePBLMatchView::alliancePBLMatchView()
    : basePanel("alliancePBLMatchView"), chooser_(widget<commonDropDownBox>("CCS_commonDropDownBox_sel")) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramid")
        .setTitle(i18n("pyramid_text_47", {{"num", VeskDGetCtrl<pyramidWarCtrl>().peakSeasonNo()}}));
    widget<alliancePBLBigIconNode>("CCS_alliancePBLBigIconNode_pbl");
    video_.setVisible(false);
    pinnacleScreens::prepareChooser(chooser_, [this](int tag) { onSelDropDownBox(tag); });
    pinnacleScreens::showScheduleLink(round_, "pyramid_text_81");
    child<Text>("Text_groupTitle").setText(i18n("pyramid_text_39"));
    timeTitle_.setText(i18n("pyramid_text_52", {{"time", ""}}));
    des_.setText(i18n("pyramid_text_54"));
    choice_.setVisible(false);
    initMatchSingle();
    initLine();
    initView();
    VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
    onPress(draw_, [this] { btnClickCallBack(); });
    onPress(video_, [this] { btnVideoCallBack(); });
    VeskDGetCtrl<pyramidWarCtrl>().getWatchList();
    if (auto* motion = layoutRoot()->timeline()) motion->play(true);
    for (engine::Node* each : node().findSeries("Particle_out_", 1, 4)) each->setCull(false);
    VeskDTestButton(node(), [this] { choice_.setVisible(true); });
}

void alliancePBLMatchView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE, MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this,
                                                                                                             [this](auto&) { initView(); });
    // The final begins or ends.
    VeskDAddMessage<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_STATECHANGED>(this, [](auto&) { VeskDGetCtrl<pyramidWarCtrl>().getWatchList(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDPOSTSEASON_WATCHLIST>(this, [this](auto& answer) { refreshBtnLook(answer.redata); });
}

void alliancePBLMatchView::fitToScreen() {
    constexpr float fullHeight = 1195, besides = 155, content = 1040, highest = 650;
    const float height = getPanelOffsetHeight(), scale = std::min(1.0f, (height - besides) / content);
    const float y = height < fullHeight ? 605 * scale + 45 : highest;
    for (engine::Node* part : {&child("Node_bracket"), &child("Node_bracketBg")}) {
        scaleToScreen(*part, scale);
        part->setPosition({part->position().x, height < fullHeight ? y : std::max(y, part->position().y)});
    }
    spread(scale);
    pinnacleScreens::layDesert(node());
}

/// A bracket that was made smaller still reaches from edge to edge.
void alliancePBLMatchView::spread(float scale) {
    constexpr float usual = 15, smallest = 13.1f;
    const float change = std::exchange(scale_, scale) / scale;
    for (const engine::Ref<engine::Node>& line : child("Node_ways").children()) {
        line->setPosition({line->position().x * change, line->position().y});
        line->setSize({line->size().w * change, line->size().h});
    }
    engine::Node& choice = child("Image_sel");
    choice.setSize({choice.size().w * change, choice.size().h});
    for (const auto& [place, single] : singles_) {
        single->node().setPosition({single->node().position().x * change, single->node().position().y});
        single->setLook(single->node().size().w * change, std::max(usual, smallest / scale));
    }
}

void alliancePBLMatchView::initMatchSingle() {
    for (int column = 1; column <= columns; ++column)
        for (int slot = 1; slot <= firstSlots >> (column - 1); ++slot)
            if (engine::Node* place = node().find("CCS_alliancePBLMatchSingle_" + std::to_string(column) + "_" + std::to_string(slot)))
                singles_[{column, slot}] = &place->attach<alliancePBLMatchSingle>();
}

void alliancePBLMatchView::initLine() {
    for (int column = 1; column < columns; ++column)
        for (int slot = 1; slot <= firstSlots >> (column - 1); ++slot)
            for (int piece = 0; piece < 3; ++piece)
                lines_[{column, slot, piece}] = &child<engine::Sprite>("Image_light_" + std::to_string(column) + "_" +
                                                                       std::to_string(slot) + "_" + std::to_string(piece));
    hiddleLine();
}

void alliancePBLMatchView::hiddleLine() {
    for (const auto& [place, line] : lines_) line->setVisible(false);
}

// --- What it shows

void alliancePBLMatchView::initView() {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    seasonState_ = league.pinnacleSeasonState();
    legionList_ = league.getLegionInfoList();
    battleResult_ = league.battleResult();
    top16Group_ = league.top16Group();
    top16GroupInfo_ = league.top16GroupInfo();
    curlegion_ = ownlegion_ = league.getOwnLegion();
    publicView();
    updateView();
    openTimeUp();
    VeskDCloseLoading(&node());
}

void alliancePBLMatchView::publicView() {
    const auto [legions, chosen] = pinnacleScreens::choiceOf(
        legionList_, [](const Legion& legion) { return legion.pinnacleCompetitionGroup == gPinnacleGroupDef::GROUP_A; },
        [](const Legion& legion) { return legion.pinnacleCompetitionIndex == 0; });
    const bool isChoice = !legions.empty() && seasonState_ != gPinnacleSeasonState::SYSTEM_LOT;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&draw_, &chooser_.node(), &des_}) part->setVisible(isChoice);
    if (!isChoice) return;
    chooser_.setChooseTag(chosen);
    chooser_.refreshData(legions);
    curlegion_ = pinnacleScreens::legionAt(legionList_, chosen);
}

void alliancePBLMatchView::onSelDropDownBox(int tag) {
    curlegion_ = pinnacleScreens::legionAt(legionList_, tag);
    updateView();
}

void alliancePBLMatchView::updateView() {
    const int legionState = curlegion_ ? curlegion_->pinnacleSeasonAllianceState : FINISH;
    group_.setVisible(false);
    if (seasonState_ == gPinnacleSeasonState::WAIT_LOT || seasonState_ == gPinnacleSeasonState::SYSTEM_LOT) {
        choice_.setVisible(true);
        draw_.setVisible(false);
        chooser_.node().setVisible(false);
        timeTitle_.setText(i18n("pyramid_text_116"));
        pinnacleScreens::showScheduleLink(round_, "pyramid_text_81");
        updateReadLine();
    } else if (legionState == WAIT_COMPETITION_LOT || legionState == COMPETITION_LOTED) {
        const bool waits = legionState == WAIT_COMPETITION_LOT;
        choice_.setVisible(true);
        timeTitle_.setText(i18n("pyramid_text_52", {{"time", ""}}));
        setUsable(draw_, waits);
        draw_.setTitle(i18n(waits ? "pyramid_btn_31" : "pyramid_text_53"));
        updateReadLine();
    } else {
        if (legionState == PREPARE || legionState == RUNNING || legionState == FINISH || legionState == APPLY_ED) showPlace();
        if (top16Group_.size() == finalists) updateLine();
        else updateReadLine();
    }
    end_.setVisible(legionState == FINISH && seasonState_ == gPinnacleSeasonState::FINISH);
    end_.setText(pinnacleScreens::textOfEnd());
    if (end_.visible()) group_.setVisible(false);  // it stands in the same place
    timeArea_.setVisible(choice_.visible());

    // With a choice the words stand above it, else below the bracket.
    constexpr engine::Size aboveChoice{366, 90}, belowBracket{570, 60};
    const bool isChoice = draw_.visible();
    child("Image_sel").setVisible(isChoice);
    child("Image_crown").setVisible(!isChoice || !choice_.visible());
    child("Image_hint").setVisible(des_.visible() && !isChoice);
    des_.setSize(isChoice ? aboveChoice : belowBracket);
    des_.setPosition({0, isChoice ? 8.f : -572.f});
}

void alliancePBLMatchView::showPlace() {
    choice_.setVisible(false);
    group_.setVisible(curlegion_ && curlegion_->pinnacleArea > 0);
    if (!group_.visible()) return;
    const int group = curlegion_->pinnacleCompetitionGroup;
    child<Text>("Text_groupName").setText(std::to_string(group) + "--" + pyramidWarltCtrl::getGroupName(group));
}

/// Who has drawn a place, and the numbers of the others.
void alliancePBLMatchView::updateReadLine() {
    std::array<int64_t, firstSlots + 1> drawn{};
    for (const auto& [round, matches] : battleResult_)
        for (const auto& [match, sides] : matches)
            for (const auto& [side, entry] : sides)
                if (round <= finalRound && isSlot(entry.index) && top16Group_.contains(entry.legionId))
                    drawn[size_t(entry.index)] = entry.legionId;
    for (int slot = 1; slot <= firstSlots; ++slot)
        if (const auto single = singles_.find({1, slot}); single != singles_.end())
            single->second->setData(drawn[size_t(slot)], seeds[slot - 1], top16GroupInfo_, ownlegion_ ? ownlegion_->legionId : 0);
}

void alliancePBLMatchView::updateLine() {
    constexpr const char* rounds[] = {"pyramid_text_81", "pyramid_text_60", "pyramid_text_61",
                                      "pyramid_text_62", "pyramid_text_63", "pyramid_text_63"};
    const int current = std::min(int(battleResult_.size()), columns);
    hiddleLine();
    pinnacleScreens::showScheduleLink(round_, rounds[current]);
    timeTitle_.setText(i18n("pyramid_text_64", {{"time", ""}}));
    badge_.setVisible(current != columns);
    child("Image_cup").setVisible(current != columns);

    const auto lastWon = lastWonRounds(battleResult_);
    for (const auto& [column, matches] : battleResult_)
        for (const auto& [match, sides] : matches)
            for (const auto& [side, entry] : sides) {
                const int slot = slotOf(match, side);
                const auto single = singles_.find({column, slot});
                if (single == singles_.end() || !isSlot(entry.index)) continue;
                single->second->setData(entry.legionId, entry.index, top16GroupInfo_, ownlegion_ ? ownlegion_->legionId : 0);
                const int won = lastWon[size_t(entry.index)];
                single->second->setOut(won < column && column < current);
                if (won >= column || won == current - 1) light({column, slot}, column == current);
                if (const auto entrance = lines_.find({column + 1, match, 0}); won == column && entrance != lines_.end())
                    entrance->second->setVisible(true);
            }
}

/// The way that a legion has gone from there, or on which it still is.
void alliancePBLMatchView::light(Place place, bool isCurrent) {
    for (int piece = 0; piece < 3; ++piece) {
        const auto line = lines_.find({place.first, place.second, piece});
        if (line == lines_.end()) return;  // the champion has arrived
        line->second->setVisible(true);
        if (piece) line->second->setFrame(isCurrent ? "frame_jztdfs_lxtt.png" : "frame_jztdfs_hstt.png");
    }
}

void alliancePBLMatchView::openTimeUp() {
    pinnacleScreens::showTimeLeft(time_);
    if (!ownlegion_ || ownlegion_->pinnacleCompetitionGroup != gPinnacleGroupDef::GROUP_A) return;
    const int state = ownlegion_->pinnacleSeasonAllianceState;
    const bool fights = state == PREPARE || state == RUNNING;
    timeArea_.setVisible(fights || choice_.visible());
    if (!fights) return;
    const int64_t left = valueIn(ownlegion_->queue, state).ends() - serviceFunctions::systemTime();
    time_.setText(VeskDConvertSecondToString(double(std::max<int64_t>(0, left))));
    timeTitle_.setText(i18n(state == PREPARE ? "common_text_3308" : "common_text_3309", {{"time", ""}}));
}

// --- Buttons

void alliancePBLMatchView::refreshBtnLook(const std::vector<WatchEntry>& battles) {
    watchKid_.reset();
    video_.setVisible(false);
    const auto round = battleResult_.find(finalRound);
    if (round == battleResult_.end() || !round->second.contains(1) || round->second.at(1).empty()) return;
    const auto& sides = round->second.at(1);
    for (const auto& [battle] : battles) {
        if (std::ranges::none_of(sides, [&](const auto& side) { return side.second.legionId == battle.aid; })) continue;
        if (!battle.isOn(serviceFunctions::systemTime())) continue;
        watchKid_ = battle.kid;
        video_.setVisible(true);
        video_.stopActions();
        video_.setOpacity(255);
        video_.run(engine::forever(engine::sequence({engine::fadeTo(0.5f, 127.5f), engine::fadeTo(0.5f, 255)})));
    }
}

void alliancePBLMatchView::btnVideoCallBack() {
    constexpr int middle = 75;
    if (watchKid_ && VeskDGotoWorldMapPoint({.kingdomID = *watchKid_, .tilePoint = Tile{middle, middle}}, {.inPyramid = true}))
        VeskDRemoveAllPanelFromManager();
}

void alliancePBLMatchView::btnClickCallBack() {
    auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    if (!curlegion_ || league.getGroupManagerRank(curlegion_->legionIndex) < 1) {
        VeskDShowMsgTip(i18n("pyramid_tips_11"));
        return initView();
    }
    VeskDShowLoading(&node());
    league.newDrawFinallistsCompetitionReq(curlegion_->legionId);
}
