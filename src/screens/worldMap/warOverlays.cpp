// What lies over the battlefields. The wars' screens are asked for by name: a bar that this client lacks stays away.
#include "base/constants/mapDef.h"
#include "base/records/mapChanges.h"
#include "base/text/i18n.h"
#include "screens/worldMap/mapOverlay.h"
#include "state/league/allianceWarCtrl.h"
#include "state/remains/anchorCtrl.h"
#include "state/worldMap/warPlaces.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/basePanel.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/secondTap.h"
#include "ui/scenes.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/warRoutes.h"

using namespace worldMapDefine;

namespace {
bool shows(int kingdomClass) { return getKingdomMapClassByKingdomId() == kingdomClass; }
bool fightsInAtlantis() { return shows(gKingdomClassType::atlantis) && !isWatching(); }
bool watchesRemains() { return shows(gKingdomClassType::remains) && isWatching(); }
bool watchesLeague() { return shows(gKingdomClassType::pyramid) && !isInPyramid(); }
bool mayChooseWhatToWatch() { return VeskDIsAnchor(true) && !isWatching() && !isInWar(); }

MapOverlay::Make named(std::string_view view) {
    return [view](worldMapView&) -> engine::Ref<baseView> {
        if (!findView(view)) return nullptr;
        const engine::Ref<baseView> made = VeskDCreatePanel(view);
        made->open({});
        return made;
    };
}

/// Opens the war's announcements one after the other, whenever no panel stands. They go with the battlefield.
class WarAnnouncements : public baseView {
public:
    WarAnnouncements() : baseView(engine::Body(engine::create<engine::Node>())) {}

    void onEnterOther() override {
        VeskdCreateTimer(id(), [this](float) { openNext(); });
    }
    void onExitOther() override {
        for (const std::string_view name : {opened_, std::string_view("atlantisBattleAreaAttack")})  // which follows the area's opening
            if (basePanel* panel = name.empty() ? nullptr : VeskDSearchPanelFromManagerByName(name)) panel->closePanel();
    }

private:
    void openNext() {
        using enum MESSAGE_WORLD_MAP_WAR_NEWS::Kind;
        const auto news = VeskDCurrentTopPanelFromManager() ? std::nullopt : takeWarNews();
        if (!news) return;
        const auto [kind, boss] = *news;
        VeskDSendMessage(MESSAGE_WORLD_MAP_REMOVE_SELECTSHOWPANEL{});  // it would show through
        opened_ = kind == AreaOpen ? "atlantisBattleAreaOpen" : kind == BossBeaten ? "atlantisBossResultView" : "atlantisBossAppear";
        VeskDOpenPanel(opened_, {{"bossClassID", boss}, {"isAppear", kind == BossHere}});
        passOverHastyTaps();
    }

    std::string_view opened_;
};

/// Whoever turns to another map stops watching.
class WatchEnd : public baseView {
public:
    WatchEnd() : baseView(engine::Body(engine::create<engine::Node>())), mapId_(VeskDGetCtrl<anchorCtrl>().getWatchedMap()) {}
    void onExitOther() override {
        auto& watched = VeskDGetCtrl<anchorCtrl>();
        if (mapId_ == watched.getWatchedMap()) watched.reqStopWatching();
    }

private:
    int64_t mapId_;
};

/// Whoever watches a match of the league is told when it is over, and sees his own city again.
class MatchEnd : public baseView {
public:
    MatchEnd() : baseView(engine::Body(engine::create<engine::Node>())) {}
    void onEnterOther() override {
        if (!isFought()) return;  // opened as an example
        VeskdCreateTimer(id(), [](float) {
            // What he has open ends first, and who is on his way elsewhere gets there.
            if (isFought() || VeskDCurrentTopPanelFromManager() || VeskDGetCurSwitcherView()) return;
            VeskDShowMsgTip(i18n("pyramid_text_matchOver"));
            VeskDGotoPlaceAtHome(ownCity());
        });
    }

private:
    static bool isFought() { return VeskDGetCtrl<allianceWarCtrl>().getWarData(currentMapKindomID).warStatus.has_value(); }
};

const MapOverlay announcements{fightsInAtlantis, [](worldMapView&) { return engine::create<WarAnnouncements>(); }};
const MapOverlay spectatorsPrompt{mayChooseWhatToWatch, named("anchorSelectTip")};
const MapOverlay spectatorsTop{watchesRemains, named("anchorTopView")};
const MapOverlay spectatorsBottom{watchesRemains, named("anchorBottomView")};
const MapOverlay watchEnd{watchesRemains, [](worldMapView&) { return engine::create<WatchEnd>(); }};
const MapOverlay matchEnd{watchesLeague, [](worldMapView&) { return engine::create<MatchEnd>(); }};

const MapSideButton scoreBoard{[] { return shows(gKingdomClassType::pyramid); },
                               {"Button_score", "map_op_score", "map_btn_score"},
                               [] { VeskDOpenPanel("pyramidBattleFieldIntegral"); }};
/// He arrives among his comrades, far from what the battle is about.
const MapSideButton pyramid{[] { return shows(gKingdomClassType::pyramid); },
                            {"Button_pyramid", "map_op_pyramid", "map_name_greatPyramid"},
                            [] {
                                if (const auto tile = heartOfBattlefield("pyramid"))
                                    VeskDGotoWorldMapPoint({.kingdomID = currentMapKindomID, .tilePoint = *tile, .isSelected = true});
                            }};
}  // namespace
