#include "screens/league/pyramidBattleFieldIntegral.h"

#include "base/constants/guideDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/worldmap.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/league/leagueEntry.h"
#include "state/guide/guideCtrl.h"
#include "state/league/allianceWarCtrl.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/follow.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/asking.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/rankMarks.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(pyramidBattleFieldIntegral)

using engine::Text;

static constexpr float foldedHeight = 105, unfoldedHeight = 170;

pyramidBattleFieldIntegral::pyramidBattleFieldIntegral()
    : basePanel("pyramidBattleFieldIntegral"), list_(child<engine::VirtualList>("Top_ScrollView_rank")) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_integral").setTitle(i18n("common_text_3135"));
    constexpr std::pair<const char*, const char*> headings[] = {{"Text_headRank", "common_text_2193"},
                                                                {"Text_headName", "common_text_2037"},
                                                                {"Text_headPower", "common_text_090"},
                                                                {"Text_headPoints", "common_text_1764"}};
    for (const auto& [heading, key] : headings) child<Text>(heading).setText(i18n(key));
    exit_.setTitle(i18n("common_text_3351"));
    prizes_.setTitle(i18n("common_text_2078"));
    onPress(exit_, [this] { btnExitClick(); });
    onPress(prizes_, [this] { btnPriceClick(); });
    onPress(child<engine::Button>("Button_help"), leagueEntry::showRules);
    showRole();
    const int camp = Realm::seen().player<MapMode>().camp;
    if (worldMapDefine::isInPyramid()) tabs_[camp == gAllianceWarCampType::blue ? North : South].setTitle(i18n("pyramid_text_ownSide"));

    template_.setVisible(false);
    own_.setVisible(false);
    list_.setSource({.count = [this] { return int(points_.size()); },
                     .id = [this](int index) { return uint64_t(points_[size_t(index)].uid); },
                     .measure =
                         [this](int index) {
                             return engine::Size{template_.size().w, isUnfolded(index) ? unfoldedHeight : foldedHeight};
                         },
                     .make =
                         [this](int) {
                             const auto row = template_.clone();
                             row->setVisible(true);
                             onRowTap(*row, [this, made = row.operator->()] { fold(int(made->tag)); });
                             return row;
                         },
                     .fill =
                         [this](engine::Node& node, int index) {
                             auto& row = node.attach<PyramidBattleFieldIntegralSingle>();
                             row.initData(points_[size_t(index)], index + 1);
                             row.initDetails(points_[size_t(index)], isUnfolded(index));
                         }});
}

void pyramidBattleFieldIntegral::onEnterPanel() {
    showCountdown();
    choose(All);
}

void pyramidBattleFieldIntegral::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL>(this, [this](auto& answer) {
        constexpr int camps[] = {0, gAllianceWarCampType::blue, gAllianceWarCampType::red};
        if (answer.camp != camps[tabs_.chosen()]) return;  // it was for another tab, and late
        showPoints(answer.retdate);
        if (!points_.empty()) VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::PYRAMID_WAR, true);
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL_ERR>(this, [this](auto&) { closePanel(); });
    VeskDAddMessage<MESSAGE_UI_PYRAMID_REQ_EXIT_RSP>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        showRole();
    });
    VeskDAddMessage<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_STATECHANGED>(this, [this](auto&) { showCountdown(); });
    VeskDFollow(
        id(), [] { return VeskDGetCtrl<allianceWarCtrl>().getScore(worldMapDefine::currentMapKindomID); }, [this] { ask(); });
}

engine::Node* pyramidBattleFieldIntegral::gameGuide_getTarget(std::string_view itemName) {
    return itemName == "firstSingle" ? list_.cell(0) : basePanel::gameGuide_getTarget(itemName);
}

/// The list ends above the own row, or takes its place.
void pyramidBattleFieldIntegral::fitToScreen() {
    const float height = list_.position().y - own_.position().y;
    list_.setSize({list_.size().w, own_.visible() ? height : height + own_.size().h});
}

// --- Points

void pyramidBattleFieldIntegral::choose(Tab tab) {
    tabs_.choose(tab);
    unfolded_.clear();
    showPoints({});  // nobody stands under another tab's name
    list_.scrollTo(engine::ScrollView::Edge::Top);
    VeskDAskForPage(node(), [this] { ask(); });
}

void pyramidBattleFieldIntegral::ask() const {
    const int tab = tabs_.chosen();
    VeskDGetCtrl<allianceWarCtrl>().getPersonalPointsList(worldMapDefine::currentMapKindomID, tab != North, tab != South);
}

void pyramidBattleFieldIntegral::showPoints(const std::vector<FieldPoints>& points) {
    points_ = points;
    const auto own = std::ranges::find(points_, gametop::getPlayerID(), &FieldPoints::uid);
    own_.setVisible(own != points_.end());
    if (own_.visible()) own_.attach<PyramidBattleFieldIntegralSingle>().initData(*own, int(own - points_.begin()) + 1);
    list_.refresh();
    fitToScreen();
}

void pyramidBattleFieldIntegral::fold(int index) {
    const Uid fighter = points_[size_t(index)].uid;
    if (!unfolded_.erase(fighter)) unfolded_.insert(fighter);
    list_.changed(index);
}

void PyramidBattleFieldIntegralSingle::initData(const FieldPoints& fighter, int rank) {
    showRankMark(child<engine::Sprite>("Sprite_rank"), child<Text>("Text_rank"), fighter.points > 0 ? rank : 0);
    child<Text>("Text_name").setText(formatPlayerName(fighter.abbr, fighter.nickName));
    child<Text>("Text_power").setText(formatnumberthousands(fighter.fc));
    child<Text>("Text_points").setText(formatnumberthousands(fighter.points));
}

void PyramidBattleFieldIntegralSingle::initDetails(const FieldPoints& fighter, bool isUnfolded) {
    constexpr float down = -90, besideArabic = 0, besideOthers = -180;
    const float height = isUnfolded ? unfoldedHeight : foldedHeight;
    node().setSize({node().size().w, height});
    engine::Node& hanging = child("Node_hanging");
    hanging.setPosition({hanging.position().x, height});
    child("Node_details").setVisible(isUnfolded);
    child("Image_arrow").setRotation(isUnfolded ? down : VeskDFIsRA() ? besideArabic : besideOthers);
    child("Image_own").setVisible(fighter.uid == gametop::getPlayerID());
    auto& camp = child<engine::Image>("Image_camp");
    if (fighter.camp == gAllianceWarCampType::red) camp.setFrame("frame_alliance_pank_01.png");
    if (fighter.camp == gAllianceWarCampType::blue) camp.setFrame("frame_alliance_pank_07.png");
    child<Text>("Text_occupied").setText(i18n("common_text_3350", {{"num", fighter.occupyCount}}));
    child<Text>("Text_killed").setText(i18n("common_text_3349", {{"power", fighter.killFc}}));
}

// --- The battle

/// Whoever only watches, or has left, has nothing to leave.
void pyramidBattleFieldIntegral::showRole() {
    if (!worldMapDefine::isPyramidKingdomID(worldMapDefine::currentMapKindomID) || worldMapDefine::isInPyramid()) return;
    exit_.setVisible(false);
    prizes_.setPosition({engine::screenSize().w / 2, prizes_.position().y});
}

void pyramidBattleFieldIntegral::showCountdown() {
    const auto war = VeskDGetCtrl<allianceWarCtrl>().getWarData(worldMapDefine::currentMapKindomID);
    if (!war.warStatus) return closeWithAllOpened();
    const int64_t left = VeskDGetCtrl<allianceWarCtrl>().getPyramidWarStatusTime();
    if (left <= 0) return;
    auto& countdown = VeskDCreateTimerLabel(child<Text>("Text_time"));
    countdown.setTimeLast(
        [key = *war.warStatus == gKingdomWarStatusType::inWar ? "common_text_3309" : "common_text_3308"](const std::string& time, double) {
            return i18n(key, {{"time", time}});
        });
    countdown.beginTime(double(left));
}

void pyramidBattleFieldIntegral::btnExitClick() {
    if (VeskDGetCtrl<kingdomMapCtrl>().isHasMassQueue()) return VeskDShowMsgTip(i18n("common_text_3262"));
    const bool isForGood = worldMapDefine::isFoughtOut(PYRAMIDWAR_ENTER_BATTLEGROUND_CDTIME);
    VeskDShowMsgBox(i18n(isForGood ? "common_text_leaveForGood" : "common_text_3353"), i18n("common_text_054"), i18n("common_text_185"),
                    [screen = engine::WeakRef(this)](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        if (const engine::Ref<pyramidBattleFieldIntegral> open = screen.get()) VeskDShowLoading(&open->node());
                        VeskDTellWhenAccepted([] { VeskDGetCtrl<allianceWarCtrl>().reqExitAllianceWar(); }, "common_text_leftBattle");
                    });
}

void pyramidBattleFieldIntegral::btnPriceClick() {
    const bool isRegular = VeskDGetCtrl<allianceWarCtrl>().getWarData().style == gSeasonType::REGULAR_SEASON;
    const bool isPinnacle = VeskDGetCtrl<pyramidWarCtrl>().curSeasonType() == gSeasonType::PINNACLE_SEASON;
    VeskDOpenPanel(isRegular ? "pyramidBattlePriceView" : isPinnacle ? "alliancePBLPrizeView" : "pyramidPlayoffsPriceView");
}
