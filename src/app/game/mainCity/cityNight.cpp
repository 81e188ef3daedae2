#include "app/common/effects.h"
#include "app/common/playerFacts.h"
#include "app/common/timers.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/cityBuildConstDef.h"
#include "app/constdef/factionDef.h"
#include "app/game/cityBuild/cityBuildWallDef.h"
#include "app/game/cityBuild/cityNightSkinDef.h"
#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/citySites.h"
#include "app/game/mainCity/mainCityView.h"
#include "engine/action/action.h"
#include "state/city/cityCtrl.h"

using engine::Vec2;
using namespace cityBuildConstDef::opacityType;

namespace {
constexpr engine::Colour night{90, 100, 196};  // what deep night leaves of the day's light
constexpr float turnSeconds = 3;
}  // namespace

/// Day and night by the hour, until the player turns them round. At night the city is dark and blue, and its lamps are lit.
class cityNight : public baseView {
public:
    explicit cityNight(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}

    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_TOGGLE_DARK>(this, [this](auto&) { turnTo(dark_ > 0 ? 0 : opacityDeepNight); });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_WALL_VIEW>(this, [this](auto&) { light(); });
        VeskDAddMessage<MESSAGE_CITY_CELL_CHANGED>(this, [this](auto&) { lightSoon(); });
        VeskDAddMessage<MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END>(this, [this](auto&) { lightSoon(); });
    }
    void onEnterOther() override {
        followTheHour();
        VeskdCreateTimer(id(), [this](float) { followTheHour(); });
    }

private:
    void followTheHour() {
        const int period = VeskDGetDayPeriod();
        if (std::exchange(period_, period) == period) return;
        turnTo(period == gDay::DAY_TIME ? 0 : period == gDay::DAY_NIGHT ? opacityDeepNight : opacityLightNight);
    }

    void turnTo(int dark) {
        const float share = float(dark) / opacityDeepNight;
        const auto part = [share](uint8_t full) { return uint8_t(255 - (255 - full) * share); };
        const engine::Colour light{part(night.r), part(night.g), part(night.b)};
        for (const auto& layer : city_.containerView->children()) {
            if (layer->z() >= mainCityDefine::layer::signs) continue;
            if (dark_ < 0) layer->setColour(light);  // it is shown for the first time
            else layer->run(engine::tintTo(turnSeconds, light));
        }
        dark_ = dark;
        this->light();
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_NIGHT_CFG{});
    }

    // --- Lamps

    void lightSoon() { VeskDDelayCallOnce(id(), "lamps", [this] { light(); }, 0.2f); }
    void light() {
        for (const auto& lamp : std::exchange(lamps_, {})) lamp->remove();
        if (dark_ <= 0) return;
        for (const CitySite& site : citySites::all())
            if (const auto* build = city_.getBuildByIndex(site.index)) lightBuilding(*build, site);
        struct Hung { std::string_view prop; const char* frame; float height; };
        static constexpr Hung hung[] = {{"city_lantern", "dh_lantern.png", 32}, {"wall_tower", "dh_tower.png", 60}, {"wall_x", "dh_tower.png", 30}};
        for (const auto& thing : std::vector(city_.buildings->children()))
            if (const auto* prop = dynamic_cast<engine::Sprite*>(thing.get()))
                for (const auto& [kind, frame, height] : hung)
                    if (prop->frame().starts_with(kind)) hang(glow(frame), prop->position(), {0, height});
        lightWall();
    }

    void lightBuilding(const cityBuildBaseEntity& build, const CitySite& site) {
        const int64_t bid = build.getBuildBid();
        if (bid == BUILDID::CASTLE) return hang(glow("dh_castle.png"), site.at, {-119, 60});
        const bool grows = bid == BUILDID::FARM || bid == BUILDID::SAWMILL;
        const int look = grows ? cityBuildViewDef::getViewModelByLv(build.getBuildLv(), cityBuildViewDef::tblViewModelFarm) : 1;
        const auto lamp = site.outer() ? cityNightSkinDef::getOuterLamplightByBid(bid, look) : cityNightSkinDef::getInnerLamplightByBid(bid);
        if (lamp.sprite) hang(lamp.sprite, site.at, lamp.offset);
    }
    static engine::Ref<engine::Node> glow(const char* frame) {
        auto sprite = engine::create<engine::Sprite>(frame);
        sprite->setAnchor({0.5f, 0.5f});
        VeskDMixtureGLONE(*sprite);
        return sprite;
    }
    /// Before what stands there, behind what stands nearer; the night doesn't darken it.
    void hang(engine::Ref<engine::Node> lamp, Vec2 foot, Vec2 offset) {
        lamp->setPosition(foot + offset);
        lamp->setInherit(false);
        city_.buildings->add(lamp, mainCityDefine::depthAt(foot.y) + 0.5f);
        lamps_.push_back(lamp);
    }

    void lightWall() {
        const bool byzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
        const auto& models = byzantine ? cityBuildViewDef::tblViewBZTModelWall : cityBuildViewDef::tblViewModelWall;
        auto lights = cityBuildWallDef::getChengqiangLight(cityBuildViewDef::getViewModelByLv(VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::WALLS).lv, models));
        lights->setScale(cityBuildWallDef::groundScale);
        lights->setPosition(cityBuildWallDef::groundOrigin - Vec2(0, 28));  // below the battlements
        city_.viewNodes["default"]->add(lights);
        lamps_.push_back(lights);
    }

    mainCityView& city_;
    int period_ = 0, dark_ = -1;
    std::vector<engine::Ref<engine::Node>> lamps_;
};
REGISTER_CITY_PART(cityNight)
