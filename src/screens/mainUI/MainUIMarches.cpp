#include "screens/mainUI/MainUIMarches.h"

#include "base/constants/activityDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/news.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/worldMap/marches/marchActions.h"
#include "screens/worldMap/marches/marchWords.h"
#include "state/army/resurrectionCtrl.h"
#include "state/city/buildLogic.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/marches/marchReports.h"
#include "ui/navigation.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(MainUIMarches)

MainUIMarches::MainUIMarches(engine::Body body) : baseView(furnished(std::move(body), "MainUIMarches")) {
    auto& pattern = child<engine::Button>("Button_march");
    for (int i = 0; i < MAX_MARCH_TROOP; ++i) {
        auto& row = static_cast<engine::Button&>(node().add(pattern.clone()));
        row.name += std::to_string(i + 1);
        row.setPosition(pattern.position() - engine::Vec2(0, float(i) * pattern.size().h));
        row.onClick([&row] {
            VeskDPlaySound();
            onOwnMap([id = row.tag] { VeskDGotoWorldMoveLine(id); });
        });
        rows_.push_back(&row);
    }
    pattern.remove();
}

void MainUIMarches::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_WORLD_MAP_EVENT_LSIT_INFO_NEW>(this, [this](auto&) { refresh(); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_REPORT>(this, [this](auto&) { tellOfMarch(); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_CITY_RAIDED>(this, [this](auto&) { tellOfRaids(); });
}

void MainUIMarches::onEnterOther() {
    VeskDCreateTimerEx(
        id(),
        [this](float) {
            if (rows_.front()->visible()) refresh();
        },
        marchWords::tickSeconds);
    refresh();
    // What has happened in his absence.
    tellOfRaids();
    tellOfMarch();
}

namespace {
/// While the springs flow for him, who mourns hears that some can be brought back; once, however much he reads.
void comfort(int64_t dead) {
    const bool flow = VeskDGetCtrl<lifeWaterCtrl>().getResurrectionState() == gResurrectionActivityState::OPEN &&
                      buildLogic::isBuildingUnlock(cityBuildConstDef::fixedBuildDef::ResurrectionHall, 0);
    if (dead && flow) VeskDSendMessage(MESSAGE_MAINSCEN_NEWS{[] { return i18n("march_text_springs"); }});
}

/// Of many at once, as after a night, what weighs most, and what the others cost and brought.
std::string takeMarchNews() {
    const auto news = unreadMarchNews();
    if (!news) return {};
    markMarchNewsRead();
    comfort(news->losses().dead);
    return marchWords::newsOf(*news);
}

std::string takeRaids() {
    const std::vector<CityRaid> raids = mapCtrl().getUnreadRaids();
    if (raids.empty()) return {};
    mapCtrl().markRaidsRead();
    int64_t dead = 0;
    for (const CityRaid& raid : raids) dead += raid.losses.dead;
    comfort(dead);
    return marchWords::raidsOf(raids);
}
}  // namespace

/// Hunters come and go all day: what cost nobody passes as quickly as other notices. On the map he sees them fight first.
void MainUIMarches::tellOfMarch() {
    constexpr float soon = 0.001f, fight = 1.2f;
    VeskDDelayCallOnce(
        id(), "report",
        [] {
            const auto news = unreadMarchNews();
            if (!news) return;
            const Losses losses = news->losses();
            VeskDSendMessage(MESSAGE_MAINSCEN_NEWS{takeMarchNews, losses.dead + losses.wounded + losses.traps > 0});
        },
        VeskDCurrentSceneShowView("worldMapView") ? fight : soon);
}

void MainUIMarches::tellOfRaids() {
    if (mapCtrl().getUnreadRaids().empty()) return;
    VeskDDelayCallOnce(id(), "raids", [] { VeskDSendMessage(MESSAGE_MAINSCEN_NEWS{takeRaids, true}); });
}

float MainUIMarches::height() const {
    return rows_.front()->size().h * float(std::ranges::count_if(rows_, [](const engine::Button* row) { return row->visible(); }));
}

void MainUIMarches::refresh() {
    const Marches own = mapCtrl().getOwnMarches();
    for (size_t i = 0; i < rows_.size(); ++i) {
        rows_[i]->setVisible(i < own.size());
        if (i < own.size()) show(*rows_[i], *own[i]);
    }
}

void MainUIMarches::show(engine::Button& row, const MarchRecord& march) {
    row.tag = march.id;
    auto& bar = engine::part<engine::ProgressBar>(row, "ProgressBar_time");
    bar.setPercent(marchWords::percentOf(march));
    bar.setFrame(march.isMoving() ? "bar_amber" : "bar_blue");
    engine::part<engine::Text>(row, "Text_doing").setText(marchWords::doingOf(march));
    engine::part<engine::Text>(row, "Text_left").setText(marchWords::timeOf(march));
}
