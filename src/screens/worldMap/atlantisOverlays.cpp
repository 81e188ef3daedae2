#include "screens/worldMap/atlantisOverlays.h"

#include <algorithm>
#include <set>

#include "base/constants/atlantisWarDef.h"
#include "base/records/mapChanges.h"
#include "base/records/marchTip.h"
#include "base/records/seasonalWar.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/worldMap/ground/worldMapTilesRolygon.h"
#include "screens/worldMap/mapOverlay.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/worldMapView.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/worldMap/cityLook.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/basePanel.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

using namespace worldMapDefine;

namespace {
bool fightsHere() { return getKingdomMapClassByKingdomId() == gKingdomClassType::atlantis && !isWatching(); }

/// Holds one of the bars and tells it what has changed.
template <class Bar>
class BarHost : public baseView {
public:
    explicit BarHost(std::string_view screen) : baseView(engine::Body(engine::create<engine::Node>())) {
        if (!findView(screen)) return;
        panel_ = VeskDCreatePanel(screen);
        node().add(panel_);
        bar_ = dynamic_cast<Bar*>(panel_.get());
    }

protected:
    Bar* bar_ = nullptr;  // null while this client lacks it

private:
    engine::Ref<baseView> panel_;
};

std::set<int64_t> waitingSkills() {
    std::set<int64_t> ids;
    for (const AtlantisBoost& boost : VeskDGetCtrl<atlantisWarCtrl>().getPlayerBuffList())
        if (ATLANTIS_WAR_BOSS_ACTIVE_BUFF(boost.effect)) ids.insert(boost.id);
    return ids;
}

class SkillBarHost : public BarHost<AtlantisSkillBar> {
public:
    SkillBarHost() : BarHost("worldMapAtlantisSkill"), shown_(waitingSkills()) {
        if (!bar_) return;
        bar_->initData();
        show(isWanted_ = holdsSkill_ = hasSkill());
        onPress(fold_, [this] {
            show(isWanted_ = !isShown_);
            if (!isWanted_) return;
            VeskDSendMessage(MESSAGE_WORLD_MAP_REMOVE_SELECTSHOWPANEL{});  // what it made room for
            VeskDSendMessage(MESSAGE_WORLD_MAP_ARMY_INFO_CLOSE{});
        });
    }
    void onMessageListener() override {
        if (!bar_) return;
        const auto slotsChanged = [this](auto&) {
            for (int slot = 1; slot <= slots; ++slot) bar_->refreshOutWarSingle(slot);
            unfoldForFirst();
        };
        VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_NOTIFY, MESSAGE_ATLANTISWAR_SKILL_LOTTERY, MESSAGE_ATLANTISWAR_SKILL_REPLACE,
                        MESSAGE_ATLANTISWAR_BUYGIFT_SUCCESS>(this, slotsChanged);
        VeskDAddMessage<MESSAGE_ATLANTISWAR_BUFF_NOTIFY>(this, [this](auto&) { skillsChanged(); });
        VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_BTNEFFECT>(this, [this](auto&) {
            fold_.run(engine::sequence({engine::scaleTo(0.2f, 1.3f), engine::scaleTo(0.3f, 1)}));
        });
        VeskDAddMessage<MESSAGE_ATLANTISWAR_STAGE>(this, [this](auto&) { skillsChanged(); });
        // On low screens a tile's menu reaches down to the bar, and a march's buttons on all.
        VeskDAddMessage<MESSAGE_WORLD_MAP_MENU_TOGGLED>(this, [this](auto& menu) { makeRoom(menu.isOpen); });
        VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED>(this, [this](auto& tip) { makeRoom(tip.isOpen); });
    }
    bool takesBack() override { return std::exchange(gAtlantisUseSkillEffect, {}).has_value(); }  // no skill waits any more

private:
    static constexpr int slots = 5;
    bool hasSkill() const { return !shown_.empty() || !VeskDGetCtrl<atlantisActivityCtrl>().getSkillData().skillSlot.empty(); }
    void show(bool isShown) { bar_->setStateShow(isShown_ = isShown); }
    void makeRoom(bool isNeeded) {
        givesRoom_ = isNeeded;
        show(isWanted_ && !givesRoom_);
    }
    void unfoldForFirst() {
        if (std::exchange(holdsSkill_, hasSkill()) || !holdsSkill_) return;
        isWanted_ = true;
        makeRoom(givesRoom_);
    }
    void skillsChanged() {
        const std::set<int64_t> now = waitingSkills(), before = std::exchange(shown_, now);
        for (const int64_t id : before)
            if (!now.contains(id)) bar_->removeInWarSingle(id);
        for (const int64_t id : now)
            if (before.contains(id)) bar_->refreshInWarSingle(id);
            else bar_->addInWarSingle(id);
        unfoldForFirst();
    }
    std::set<int64_t> shown_;
    bool holdsSkill_ = false, isWanted_ = true, isShown_ = true, givesRoom_ = false;
    engine::Button& fold_ = child<engine::Button>("Button_foldSkills");
};

class WarInfoHost : public BarHost<AtlantisWarInfoPanel> {
public:
    WarInfoHost() : BarHost("worldMapAtlantisWarInfo") {
        if (bar_) bar_->initData();
    }
    void onMessageListener() override {
        if (!bar_) return;
        VeskDAddMessage<MESSAGE_ATLANTISWAR_STAGE, MESSAGE_ATLANTISWAR_REFRESH_WARDATA>(this, [this](auto&) { bar_->refreshWarStage(); });
        VeskDAddMessage<MESSAGE_ATLANTISWAR_POINTS>(this, [this](auto&) { bar_->refreshCampMap(); });
        VeskDAddMessage<MESSAGE_WORLD_MAP_MENU_TOGGLED>(this, [this](auto& menu) { bar_->makeRoom(menu.isOpen); });
        VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED>(this, [this](auto& tip) { node().setVisible(!tip.isOpen); });
    }
};

/// Outlines the war area around the palace: grey while it is closed, red while it is fought for.
class WarArea : public baseView {
public:
    explicit WarArea(worldMapView& map) : baseView(engine::Body(engine::create<engine::Node>())) {
        const AtlantisBuild& palace = *atlantisMap::findBuild(atlantisMap::palace);
        auto area = engine::create<worldMapTilesRolygon>(palace.size + 2 * tilesAround);
        area->setPosition(mapProjection::middleOf(atlantisMap::tileOf(palace), palace.size));
        area_ = area;
        map.layer(worldMapView::Layer::Marks).add(area);
        paint();
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_ATLANTISWAR_STAGE>(this, [this](auto&) { paint(); });
    }
    void onExitOther() override {
        if (worldMapTilesRolygon* area = area_.get()) area->remove();
    }

private:
    static constexpr int tilesAround = 26;
    void paint() {
        constexpr auto open = engine::Colour::hex(0xff5a48), closed = engine::Colour::hex(0xb9b4c8);
        const bool isOpen = VeskDGetCtrl<atlantisWarCtrl>().checkInWarStatus(atlantisMap::palace);
        if (worldMapTilesRolygon* area = area_.get()) area->setRolygonColor(isOpen ? open : closed);
    }
    engine::WeakRef<worldMapTilesRolygon> area_;
};
const MapOverlay warArea{fightsHere, [](worldMapView& map) { return engine::create<WarArea>(map); }};

/// Whoever leads the team calls it to a tile: a horn stands there for a while.
class FocusMark : public baseView {
public:
    explicit FocusMark(worldMapView& map) : baseView(engine::Body(engine::create<engine::Node>())), map_(map) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_ATLANTISWAR_FOCUS_POS>(this, [this](auto& call) {
            if (call.mapId != map_.mapId()) return;
            const CityData caller = mapCtrl().getCityData(call.uid);
            VeskDShowMsgTip(i18n("map_text_called", {{"name", formatPlayerName(caller.leagueAbbrName, caller.nickName)},
                                                     {"x", std::to_string(call.tile.x)},
                                                     {"y", std::to_string(call.tile.y)}}));
            mark(call.tile);
        });
    }
    void onExitOther() override { clear(); }

private:
    void clear() {
        if (engine::Node* horn = horn_.get()) horn->remove();
    }
    void mark(Tile tile) {
        constexpr float stands = 30, size = 90, above = 60;
        clear();
        auto horn = engine::create<engine::Sprite>("map_op_call");
        horn->setScale(size / horn->size().w);
        const engine::Vec2 foot = mapProjection::middleOf(tile) + engine::Vec2(0, above);
        horn->setPosition(foot);
        horn->run(engine::forever(engine::sequence({engine::moveTo(0.5f, foot + engine::Vec2(0, 18)).ease(engine::Ease::QuadOut),
                                                    engine::moveTo(0.5f, foot).ease(engine::Ease::QuadIn)})));
        horn->run(engine::sequence({engine::delay(stands), engine::removeSelf()}));
        horn_ = horn;
        map_.layer(worldMapView::Layer::Signs).add(horn);
    }
    worldMapView& map_;
    engine::WeakRef<engine::Node> horn_;
};
const MapOverlay focusMark{fightsHere, [](worldMapView& map) { return engine::create<FocusMark>(map); }};

const MapOverlay skills{fightsHere, [](worldMapView&) { return engine::create<SkillBarHost>(); }};
const MapOverlay warInfo{fightsHere, [](worldMapView&) { return engine::create<WarInfoHost>(); }};

const MapSideButton miniMap{
    fightsHere, {"Button_miniMap", "map_op_miniMap", "map_btn_miniMap"}, [] { VeskDOpenPanel("atlantisWarMiniMap"); }};
const MapSideButton buildings{
    fightsHere, {"Button_buildings", "map_op_buildings", "map_btn_buildings"}, [] { VeskDOpenPanel("atlantisWarBuildingView"); }};
const MapSideButton marshal{
    fightsHere, {"Button_marshal", "map_op_marshal", "map_btn_marshal"}, [] { VeskDOpenPanel("atlantisMarshalView"); }};
}  // namespace

bool aimBossSkill(Tile tile) {
    if (!gAtlantisUseSkillEffect) return false;
    const auto city = mapCtrl().getObjectAt(currentMapKindomID, tile);
    if (city && city->isCity()) VeskDGetCtrl<atlantisWarCtrl>().reqUseBossSkill(*gAtlantisUseSkillEffect, city->holder);
    else VeskDShowMsgTip(i18n("map_text_tapCity"));
    gAtlantisUseSkillEffect.reset();
    return true;
}
