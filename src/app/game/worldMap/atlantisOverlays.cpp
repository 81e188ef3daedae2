#include "app/game/worldMap/atlantisOverlays.h"

#include <algorithm>
#include <set>

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/panels.h"
#include "app/common/text/i18n.h"
#include "app/constdef/atlantisWarDef.h"
#include "app/game/basePanel.h"
#include "app/game/viewClass.h"
#include "app/game/worldMap/mapOverlay.h"
#include "app/records/seasonalWar.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/worldMapDefine.h"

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
        if (bar_) bar_->initData();
    }
    void onMessageListener() override {
        if (!bar_) return;
        const auto slotsChanged = [this](auto&) {
            for (int slot = 1; slot <= slots; ++slot) bar_->refreshOutWarSingle(slot);
        };
        VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_NOTIFY>(this, slotsChanged);
        VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_LOTTERY>(this, slotsChanged);
        VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_REPLACE>(this, slotsChanged);
        VeskDAddMessage<MESSAGE_ATLANTISWAR_BUYGIFT_SUCCESS>(this, slotsChanged);
        VeskDAddMessage<MESSAGE_ATLANTISWAR_BUFF_NOTIFY>(this, [this](auto&) { skillsChanged(); });
        VeskDAddMessage<MESSAGE_ATLANTISWAR_STAGE>(this, [this](auto&) { skillsChanged(); });
    }
    void fold() {
        if (bar_) bar_->setStateShow(isOpen_ = !isOpen_);
    }

private:
    static constexpr int slots = 5;
    void skillsChanged() {
        const std::set<int64_t> now = waitingSkills(), before = std::exchange(shown_, now);
        for (const int64_t id : before)
            if (!now.contains(id)) bar_->removeInWarSingle(id);
        for (const int64_t id : now)
            if (before.contains(id)) bar_->refreshInWarSingle(id);
            else bar_->addInWarSingle(id);
    }
    std::set<int64_t> shown_;
    bool isOpen_ = true;
};

class WarInfoHost : public BarHost<AtlantisWarInfoPanel> {
public:
    WarInfoHost() : BarHost("worldMapAtlantisWarInfo") {
        if (bar_) bar_->initData();
    }
    void onMessageListener() override {
        if (!bar_) return;
        VeskDAddMessage<MESSAGE_ATLANTISWAR_STAGE>(this, [this](auto&) { bar_->refreshWarStage(); });
        VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH_WARDATA>(this, [this](auto&) { bar_->refreshWarStage(); });
        VeskDAddMessage<MESSAGE_ATLANTISWAR_POINTS>(this, [this](auto&) { bar_->refreshCampMap(); });
    }
};

engine::WeakRef<SkillBarHost> skillBar;
const MapOverlay skills{fightsHere, [](worldMapView&) {
                            const auto host = engine::create<SkillBarHost>();
                            skillBar = host;
                            return host;
                        }};
const MapOverlay warInfo{fightsHere, [](worldMapView&) { return engine::create<WarInfoHost>(); }};

const MapSideButton miniMap{
    fightsHere, {"Button_miniMap", "map_op_miniMap", "map_btn_miniMap"}, [] { VeskDOpenPanel("atlantisWarMiniMap"); }};
const MapSideButton buildings{
    fightsHere, {"Button_buildings", "map_op_buildings", "map_btn_buildings"}, [] { VeskDOpenPanel("atlantisWarBuildingView"); }};
const MapSideButton marshal{
    fightsHere, {"Button_marshal", "map_op_marshal", "map_btn_marshal"}, [] { VeskDOpenPanel("atlantisMarshalView"); }};
const MapSideButton foldSkills{fightsHere, {"Button_skills", "map_op_skills", "map_btn_skills"}, [] {
                                   if (SkillBarHost* bar = skillBar.get()) bar->fold();
                               }};
}  // namespace

bool aimBossSkill(Tile tile) {
    if (!gAtlantisUseSkillEffect) return false;
    const auto city = mapCtrl().getObjectAt(currentMapKindomID, tile);
    if (city && city->isCity()) VeskDGetCtrl<atlantisWarCtrl>().reqUseBossSkill(*gAtlantisUseSkillEffect, city->holder);
    else VeskDShowMsgTip(i18n("map_text_tapCity"));
    gAtlantisUseSkillEffect.reset();
    return true;
}
