#include "screens/league/pyramidBattleNewWinPopView.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/list/scrollView.h"
#include "engine/render/render.h"
#include "engine/scene/part.h"
#include "screens/league/leagueEntry.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidwarShopCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/login.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/labels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonShareButton.h"

REGISTER_VIEW(pyramidBattleNewWinPopView)

using engine::part;
using engine::Text;

namespace {
constexpr float screenWidth = 640;

/// The player's side decides. Who watched sees the better one win.
bool hasAttackerWon(const LeagueResult& result) {
    const int64_t own = VeskDGetCtrl<allianceMgr>().getOwnAid();
    if (own && own == result.attacker.aid) return result.isWin;
    if (own && own == result.defender.aid) return !result.isWin;
    return result.attacker.point > result.defender.point;
}

/// Where nobody stood.
LeagueResult::Camp known(const LeagueResult::Camp& camp) {
    return camp.aid ? camp : LeagueResult::Camp{.kid = 1, .allianceAbbr = "N/A", .allianceName = "N/A"};
}

LeagueResult exampleResult() {
    return {.attacker = {.kid = 10,
                         .aid = 1,
                         .allianceAbbr = "SUN",
                         .allianceName = "Desert Wolves",
                         .point = 18400,
                         .topInfo = {{"Dune Fox", 5200, 2}, {"Amira", 4100, 5}, {"Khalid", 3300, 3}}},
            .defender = {.kid = 12,
                         .aid = 2,
                         .allianceAbbr = "OAS",
                         .allianceName = "Night Falcons",
                         .point = 12750,
                         .topInfo = {{"Silent Storm", 4800, 4}, {"Layla", 2900, 6}}},
            .isWin = true,
            .points = 3300,
            .rewards = {{300603, 5}, {510104, 4}, {300703, 3}, {300803, 2}, {300605, 1}}};
}
}  // namespace

pyramidBattleNewWinPopView::pyramidBattleNewWinPopView()
    : touchBaseView("pyramidBattleNewWinPopView"), rewards_(child<engine::ScrollView>("Top_Size_ScrollView_items")) {
    constexpr float patience = 15;
    commonPromptTip::holdNews(node());
    enableTouchCloseSelf = true;
    auto& ok = child<engine::Button>("Button_ok");
    ok.setTitle(i18n("common_text_204"));
    onPress(ok, [this] { btnOkClick(); });
    clipBanner("Image_left", true);
    clipBanner("Image_right", false);
    for (const char* row : {"Node_leftSingle", "Node_rightSingle"}) child(row).setVisible(false);
    commonShareButton::createSnapshootWithButton(child<engine::Button>("Button_share"), commonShareButton::BattleResult);
    VeskDCreateTimerEx(
        id(), [this](float dt) { endTime(dt); }, patience);
}

/// The two banners meet in a slanted line.
void pyramidBattleNewWinPopView::clipBanner(const char* banner, bool isLeft) {
    constexpr float below = -312;
    engine::Node& image = child(banner);
    const auto shape = engine::create<engine::Shapes>();
    if (isLeft) shape->polygon({{0, 0}, {0, 106}, {337, 106}, {300, 0}}, {});
    else shape->polygon({{-337, 0}, {0, 0}, {0, 106}, {-300, 106}}, {});
    const auto clip = engine::create<engine::ClipNode>();
    clip->setShape(shape);
    clip->name = std::string(banner) + "_clip";
    clip->setPosition({isLeft ? 0 : screenWidth, below});
    image.setAnchor({1, 0});
    image.setPosition({0, 0});
    image.setScale({isLeft ? -1.f : 1.f, 1});
    clip->add(image.detach());
    top_.add(clip, -1);
}

void pyramidBattleNewWinPopView::open(const engine::Value&) {
    initData(VeskDGetCtrl<pyramidWarCtrl>().getWarResult().value_or(exampleResult()));
    prepare4Action();
    start2Action();
}

/// What was won stands where a high screen has more room than the lists take.
void pyramidBattleNewWinPopView::fitToScreen() {
    constexpr float listsAndFoot = 850, foot = 128, least = 240, usual = 320;
    const float room = getPanelOffsetHeight() - listsAndFoot;
    engine::Node& prize = child("Node_prize");
    prize.setVisible(room >= least);
    prize.setScale(std::min(room / usual, 1.4f));
    prize.setPosition({prize.position().x, foot + room / 2});
}

void pyramidBattleNewWinPopView::initData(const LeagueResult& result) {
    const bool attackerWon = hasAttackerWon(result);
    showSide({"left", known(result.attacker), attackerWon});
    showSide({"right", known(result.defender), !attackerWon});
    child<Text>("Text_title").setText(i18n("common_text_4404", {{"score", result.points}}));
    const auto [got, most] = VeskDGetCtrl<pyramidwarShopCtrl>().getEarnedThisMonth(result.style);
    child<Text>("Text_tip").setText(i18n(got < most ? "common_text_4403" : "pyramid_text_monthFull"));
    showRewards(result.rewards);
    showEnd(result.isWin);
}

void pyramidBattleNewWinPopView::showSide(const Side& side) {
    constexpr float rowHeight = 100;
    constexpr engine::Colour winnersName{214, 194, 156};
    constexpr size_t most = 3;
    const std::string name = side.name;
    const bool isLeft = name == "left";
    auto &alliance = child<Text>("Text_" + name + "Name"), &points = child<Text>("Text_" + name + "Point");
    alliance.setText(leagueEntry::nameOfLegion(side.camp.allianceAbbr, side.camp.allianceName, side.camp.kid));
    points.setText(formatnumberthousands(side.camp.point));
    if (side.hasWon) alliance.setColour(COLOR3::WHITE), points.setColour(COLOR3::YELLOW);
    counted_.emplace_back(&points, side.camp.point);

    engine::Node& single = child("Node_" + name + "Single");
    for (size_t i = 0; i < std::min(most, side.camp.topInfo.size()); ++i) {
        const auto& fighter = side.camp.topInfo[i];
        engine::Node& row = fighters_.add(single.clone());
        row.name = name + std::to_string(i + 1);
        row.setVisible(true);
        row.setPosition({isLeft ? 0 : screenWidth, fighters_.size().h - float(i) * rowHeight - rowHeight / 2});
        part<Text>(row, "Text_name").setText(fighter.nickName);
        part<Text>(row, "Text_int").setText(formatnumberthousands(fighter.point));
        if (side.hasWon) part<Text>(row, "Text_name").setColour(winnersName), part<Text>(row, "Text_int").setColour(COLOR3::YELLOW);
        auto& head = part(row, "CCS_commonHead_head").attach<commonHead>();
        head.setHeadSprite(fighter.iconID, fighter.avatar);
        head.setBgLightVisible(false);
        entrances_.push_back({&row, {isLeft ? -screenWidth / 2 : screenWidth / 2, 0}, float(i + 1) * 0.1f, 0.2f});
    }
}

void pyramidBattleNewWinPopView::showRewards(const std::vector<ItemStack>& rewards) {
    constexpr size_t inLine = 6;
    constexpr float step = 100, margin = 20;
    const size_t lines = (rewards.size() + inLine - 1) / inLine;
    rewards_.setContentSize({rewards_.size().w, float(lines) * step}, engine::ScrollView::Hold::Start);
    const float height = rewards_.contentSize().h;
    for (size_t i = 0; i < rewards.size(); ++i) {
        const auto cell = engine::create<commonItemAward>();
        cell->initData(rewards[i].id, rewards[i].count);
        cell->setBaseScale(0.95f);
        cell->setOwnView(node());
        rewards_.content().add(cell);
        cell->node().setAnchor({0.5f, 0.5f});
        cell->node().setPosition({margin + float(i % inLine) * step + step / 2, height - float(i / inLine + 1) * step + step / 2});
    }
}

void pyramidBattleNewWinPopView::showEnd(bool isWin) {
    child("Node_cup").setVisible(isWin);
    child("Node_camp").setVisible(!isWin);  // where he rests
    const auto motion = VeskDCreatAnimation(isWin ? "animationKingWarWin" : "animationKingWarLose", false);
    if (!motion) return;
    if (isWin) {
        for (const engine::Ref<engine::Node>& piece : part(*motion, "Node_action").children())
            piece->setVisible(piece->name == "image_zdwin_14_1" || piece->name == "image_zdwin_11_2");
    } else {
        for (const char* ofKings : {"Node_butiao", "Image_1", "Image_2", "Image_3", "Image_4"}) part(*motion, ofKings).setVisible(false);
    }
    child("Node_action").add(motion);
    VeskDPlaySound("epicControl", isWin ? 5 : 2);
}

void pyramidBattleNewWinPopView::prepare4Action() {
    const engine::Vec2 fromLeft{-screenWidth / 2, 0}, fromRight{screenWidth / 2, 0}, fromAbove{0, 300}, fromBelow{0, -500};
    for (const char* left : {"Image_left_clip", "Text_leftName", "Text_leftPoint"}) entrances_.push_back({&child(left), fromLeft});
    for (const char* right : {"Image_right_clip", "Text_rightName", "Text_rightPoint"}) entrances_.push_back({&child(right), fromRight});
    entrances_.push_back({&child("Image_title"), fromAbove});
    entrances_.push_back({&child("Node_title"), {screenWidth, 0}});
    entrances_.push_back({&rewards_, fromBelow});
    entrances_.push_back({&child("Node_bottom"), fromBelow});
    for (const Entrance& entrance : entrances_) entrance.part->setPosition(entrance.part->position() + entrance.from);
}

void pyramidBattleNewWinPopView::start2Action() {
    for (const auto& [label, points] : counted_) VeskDCreateScoreLabel(*label, true).runScoreAnimation(1, points, 1);
    for (const Entrance& entrance : std::exchange(entrances_, {}))
        entrance.part->run(engine::sequence({engine::delay(entrance.delay), engine::moveBy(entrance.seconds, -entrance.from)}));
}

/// Not from the battlefield, and once: a login that fails asks by itself whether to try again.
void pyramidBattleNewWinPopView::leave() {
    if (worldMapDefine::isInPyramid() || std::exchange(isLeaving_, true)) return;
    VeskDQuickLogin();
}

void pyramidBattleNewWinPopView::onExitPanel() { VeskDGetCtrl<pyramidWarCtrl>().resetPyramidWarEnd(); }
