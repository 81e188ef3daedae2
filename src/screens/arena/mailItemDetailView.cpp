#include "screens/arena/mailItemDetailView.h"

#include "base/calendar.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/mailDef.h"
#include "base/lists.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/chatCtrl.h"
#include "state/player/gametop.h"
#include "state/worldMap/mapUtil.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/heroes/heroShowBanner.h"

REGISTER_VIEW(mailItemDetailView)

using engine::part;
using engine::Text;

static constexpr engine::Size troopCell{304, 92};

mailItemDetailView::mailItemDetailView()
    : basePanel("mailItemDetailView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_troops")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_504"));
    share_.setTitle(i18n("screen_btn_01"));
    onPress(share_, [this] { share(); });
    list_.setSource(
        {.count = [this] { return int(std::max(report_.fight.atk.player.armyInfo.size(), report_.fight.def.player.armyInfo.size())); },
         .measure =
             [](int) {
                 return engine::Size{640, troopCell.h};
             },
         .make =
             [](int) {
                 const auto row = engine::create<engine::Node>();
                 row->setSize({640, troopCell.h});
                 for (const float x : {328.f, 8.f})
                     if (const auto cell = engine::loadLayout("mailFightTroop")) {
                         cell->setPosition({VeskDFIsRA() ? x : 640 - x - troopCell.w, 0});
                         row->add(cell);
                     }
                 return row;
             },
         .fill = [this](engine::Node& row, int index) { fillRow(row, size_t(index)); }});
}

void mailItemDetailView::open(const engine::Value&) {
    MailFightReport example{.atkName = "Samira", .defName = "Old Yusuf"};
    example.fight = {
        .atk = {.player = {.fightCapacity = 21000, .armyInfo = {{405, 4000}, {505, 2500}}},
                .lost = {{405, 700}, {505, 300}},
                .lostFc = 1300},
        .def = {.player = {.iconID = 7, .fightCapacity = 16000, .armyInfo = {{605, 5000}}}, .lost = {{605, 3800}}, .lostFc = 9000},
        .atkWin = true,
        .time = serverTime()};
    initWithData(example, "key");
    hideRightAndLeftBtn();
}

void mailItemDetailView::hideRightAndLeftBtn() {
    child("Button_left").setVisible(false);
    child("Button_right").setVisible(false);
}

void mailItemDetailView::initWithData(const MailFightReport& report, std::string_view) {
    report_ = report;
    showSide(child("Node_atk"), report.atkName, report.fight.atk, report.fight.atkWin);
    showSide(child("Node_def"), report.defName, report.fight.def, !report.fight.atkWin);
    child<Text>("Text_time").setText(directionMarks::around(dateText("%Y-%m-%d %H:%M:%S", report.fight.time)));
    const Uid player = gametop::getPlayerID();
    const bool isDefender = player == report.fight.def.player.uid, hasWon = report.fight.atkWin != isDefender;
    child<engine::Image>("Image_result").setFrame(hasWon ? "ribbon_amber" : "ribbon_grey");
    child<Text>("Text_result").setText(i18n(hasWon ? "arena_text_victory" : "arena_text_defeat"));
    share_.setVisible(isDefender || player == report.fight.atk.player.uid);
    list_.refresh(engine::VirtualList::Hold::Start);
}

/// His alliance reads whom he fought and how it ended; without one the kingdom does.
void mailItemDetailView::share() {
    const auto named = [](const std::string& name) { return engine::Value{{"uinfo", engine::Value{{"nickName", name}}}}; };
    const engine::Value brief = {{"isSelfInAttack", report_.fight.atk.player.uid == gametop::getPlayerID()},
                                 {"result", report_.fight.atkWin ? 0 : 1},
                                 {"playerInfo1", named(report_.atkName)},
                                 {"playerInfo2", named(report_.defName)}};
    const int channel = VeskDGetCtrl<allianceMgr>().hasJoinAlliance() ? gChatChannel::ALLIANCE : gChatChannel::KINGDOM;
    VeskDGetCtrl<chatCtrl>().share(
        channel, gChatSysMsgType::share_mail,
        {{"mailType", gMailType::BATTLE_REPORT}, {"source", gMailSource::ATTACT_TROOP_VICTORY}, {"brief", brief}});
    VeskDOpenPanel("chatView", {{"chatChannel", channel}});
}

void mailItemDetailView::showSide(engine::Node& place, const std::string& name, const FightReport::Side& side, bool hasWon) {
    part<Text>(place, "Text_name").setText(name);
    part<Text>(place, "Text_force").setText(i18n("arena_columntext_04", {{"pow", side.player.fightCapacity}}));
    const int64_t beaten = kingdomMapUtil::getArmyCount(side.lost), sent = kingdomMapUtil::getArmyCount(side.player.armyInfo);
    part<Text>(place, "Text_lost").setText(i18n("mail_text_beaten", {{"num", beaten}}));
    part<engine::ProgressBar>(place, "LoadingBar_lost").setPercent(sent ? float(beaten) * 100 / float(sent) : 0);
    part(place, "Image_plate").setOpacity(hasWon ? 255 : 170);
    auto& head = part(place, "Image_head").attach<commonHead>();
    head.setHeadSprite(std::max<int64_t>(1, side.player.iconID), side.player.avatar);
    head.setTouchEnabled(false);
    head.setGray(!hasWon);
    part(place, "Node_heroes").attach<heroShowBanner>().initData(side.player.heroInfo);
}

void mailItemDetailView::fillRow(engine::Node& row, size_t index) const {
    const FightReport::Side* sides[] = {&report_.fight.atk, &report_.fight.def};
    for (size_t i = 0; i < row.children().size(); ++i) {
        engine::Node& cell = *row.children()[i];
        const auto& sent = sides[i]->player.armyInfo;
        cell.setVisible(index < sent.size());
        if (index >= sent.size()) continue;
        const auto* lost = findIn(sides[i]->lost, sent[index].id, &TroopCount::id);
        cell.attach<commonArmySingle>().initData({.id = sent[index].id, .num = sent[index].num});
        part<Text>(cell, "Text_beaten").setText(lost ? i18n("mail_text_beaten", {{"num", lost->num}}) : "");
    }
}
