/*
 * Tints the city's layers by the hour or at the player's wish, and puts shining windows and lamps
 * on what stands there. The hour and the toggle message both lead to turnTo(), which colours the
 * layers, keeps the darkness in dark_ and asks for light() a little later. Messages about changed
 * buildings ask for the same pass, so light() works from dark_ and the present pictures and can
 * run again at any time. What it hangs up is kept in lamps_ until the next pass clears it.
 */
#include "base/chance.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/fileNames.h"
#include "engine/action/action.h"
#include "engine/texture/texture.h"
#include "engine/time/clock.h"
#include "screens/city/buildings/cityNightSkinDef.h"
#include "screens/city/cityParts.h"
#include "screens/city/citySites.h"
#include "screens/city/mainCityView.h"
#include "screens/city/walls/cityBuildWallDef.h"
#include "ui/nodes/effects.h"
#include "ui/playerFacts.h"
#include "ui/timers.h"

using engine::Sprite;
using engine::Vec2;
using namespace cityBuildConstDef::opacityType;

namespace {
constexpr engine::Colour night{90, 100, 196};  // what deep night leaves of the day's light
// Also the latest moment at which a window may begin to light up, so the windows come on while the
// layers are still turning.
constexpr float turnSeconds = 3;
constexpr float flickerSeconds = 0.25f;  // lamps light half the city: all flicker at once, and few frames have to draw it anew
constexpr std::string_view windowsName = "windows";
constexpr float windowDetail = 0.5f;  // of their buildings': they shine, so nobody sees their edges

/// "zhucheng_3.png" -> "zhucheng_3_lit.png": only what shines of it.
std::string litLook(std::string_view frame) { return std::string(VeskDStripExtension(frame)) + "_lit.png"; }
}  // namespace

/// Day and night by the hour, until the player turns them round. At night the city is dark and blue, its windows and lamps are lit.
class cityNight : public baseView {
public:
    explicit cityNight(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}

    void onMessageListener() override {
        // Any darkness turns to day, and day to deep night. period_ stays as it is, so the
        // player's choice holds until the next change of period.
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_TOGGLE_DARK>(this, [this](auto&) { turnTo(dark_ > 0 ? 0 : opacityDeepNight); });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_WALL_VIEW, MESSAGE_CITY_CELL_CHANGED, MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END>(
            this, [this](auto&) { lightSoon(); });
    }
    void onEnterOther() override {
        followTheHour();
        VeskdCreateTimer(id(), [this](float) { followTheHour(); });
        // flames_ moves only here, so the lamps that use it advance four times a second, whatever
        // the frame rate.
        VeskDCreateTimerEx(
            id(), [this](float) { flames_->step(flickerSeconds); }, flickerSeconds);
    }

private:
    void followTheHour() {
        const int period = VeskDGetDayPeriod();
        // Stores the new period and compares it with the old one in a single step. Without this
        // return each tick of the timer would undo the player's toggle.
        if (std::exchange(period_, period) == period) return;
        turnTo(period == gDay::DAY_TIME ? 0 : period == gDay::DAY_NIGHT ? opacityDeepNight : opacityLightNight);
    }

    void turnTo(int dark) {
        // By day the share is 0 and the light is plain white; at opacityDeepNight it is 1 and the
        // light is night itself. Halfway, red is 255 - 165 * 0.5, cut to 172.
        const float share = float(dark) / opacityDeepNight;
        const auto part = [share](uint8_t full) { return uint8_t(255 - (255 - full) * share); };
        const engine::Colour light{part(night.r), part(night.g), part(night.b)};
        for (const auto& layer : city_.containerView->children()) {
            // Layers from signs upwards keep their colour, so they are as bright at night as by
            // day.
            if (layer->z() >= mainCityDefine::layer::signs) continue;
            if (dark_ < 0) layer->setColour(light);  // it is shown for the first time
            else layer->run(engine::tintTo(turnSeconds, light));
        }
        // Only after the loop, which needs the old value to know whether this is the first time.
        dark_ = dark;
        city_.isNight = dark > 0;
        lightSoon();  // at first the buildings are still to come
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_NIGHT_CFG{});
    }

    // --- Windows and lamps

    void lightSoon() {
        // All callers share the name "lamps" and the wait of 0.2 s.
        VeskDDelayCallOnce(
            id(), "lamps", [this] { light(); }, 0.2f);
    }
    // Lamps are hung anew in each pass, while windows stay if their picture still fits. By day the
    // pass only takes things away.
    void light() {
        for (const auto& lamp : std::exchange(lamps_, {})) lamp->remove();
        // Only the normal faction has lights that go with its wall's model. For others wall is
        // empty, and the pieces of the wall use the lit look of their own picture.
        const auto wall = VeskDGetFactionType() == FACTION_TYPE::FACTION_NORMAL
                              ? cityNightSkinDef::getWallLightDef(cityBuildWallDef::getOwnWallModel())
                              : std::nullopt;
        for (const CitySite& site : citySites::all()) {
            const auto* build = city_.getBuildByIndex(site.index);
            auto* picture = build ? build->getNode<Sprite>("buildImg") : nullptr;
            if (!picture) continue;
            const int64_t bid = build->getBuildBid();
            // Called by day too, since that is how the windows get removed. The walls' gate and
            // the turret take their frame from the wall's model; a picture "farm_2.png" would take
            // "farm_2_lit.png".
            lightWindows(*picture, wall && bid == BUILDID::WALLS    ? wall->gate
                                   : wall && bid == BUILDID::TURRET ? wall->base
                                                                    : litLook(picture->frame()));
            if (dark_ > 0) hangLamp(*build, site);
        }
        // Walks over a copy, because lightProp() may hang a lamp into city_.buildings and so
        // change the list during the loop.
        for (const auto& thing : std::vector(city_.buildings->children()))
            if (auto* prop = dynamic_cast<Sprite*>(thing.get())) lightProp(*prop, wall);
        if (dark_ > 0) hangAlongWall();
    }
    void lightProp(Sprite& prop, const std::optional<cityNightSkinDef::WallLight>& wall) {
        static constexpr std::string_view lived[] = {"house_", "garden_", "city_lantern", "city_camels", "wall_"};
        const std::string& frame = prop.frame();
        if (std::ranges::none_of(lived, [&](std::string_view kind) { return frame.starts_with(kind); })) return;
        const bool alongX = frame.starts_with("wall_x"), alongY = frame.starts_with("wall_y");
        // One lit picture of the wall serves both directions, and is mirrored for pieces along y.
        // A lit look made from the piece's own frame name needs no mirroring.
        lightWindows(prop, wall && (alongX || alongY) ? wall->wall : litLook(frame), wall && alongY);
        if (dark_ > 0 && frame.starts_with("city_lantern")) hang(glow("dh_lantern.png"), prop, prop.position() + Vec2(0, 32));
    }

    /// People light them one after the other. They lie over their picture, and the night doesn't darken them.
    void lightWindows(Sprite& picture, const std::string& frame, bool mirrored = false) {
        // The windows are a child of the picture, found again by name. So there is no list of them
        // to keep in step when a building goes.
        auto* windows = picture.find<Sprite>(windowsName, true);
        // Takes -1 as day too, which is the value before the first turnTo().
        if (dark_ <= 0) {
            if (windows) windows->remove();
            return;
        }
        // Windows that already shine stay on. Otherwise each changed building would make the whole
        // city go dark and light up again. Another frame, as after a new look of the building,
        // replaces them.
        if (windows && windows->frame() == frame) return;
        if (windows) windows->remove();
        windows = &picture.add(engine::create<Sprite>(frame));
        windows->name = windowsName;
        windows->setAnchor({0, 0});
        // Half the size at twice the scale covers the same area with a quarter of the pixels: 400
        // x 300 becomes 200 x 150, shown as 400 x 300. prepareFrame() below gets the smaller size,
        // so it has to come after this.
        windows->setSize({windows->size().w * windowDetail, windows->size().h * windowDetail});
        windows->setScale(1 / windowDetail);
        // Turned if just one of the two holds: a flipped picture with a mirrored frame needs no
        // flip.
        windows->setFlip(picture.flippedX() != mirrored, false);
        windows->setInherit(false);
        windows->setVisible(false);
        engine::prepareFrame(frame, windows->size());
        // Hidden for a random time of 0.1 to 3 s, then faded in within half a second.
        const float when = std::uniform_real_distribution(0.1f, turnSeconds)(randomSource());
        windows->run(engine::sequence({engine::delay(when), engine::call([windows] { windows->setVisible(true), windows->setOpacity(0); }),
                                       engine::fadeTo(0.5f, 255)}));
    }

    void hangLamp(const cityBuildBaseEntity& build, const CitySite& site) {
        const int64_t bid = build.getBuildBid();
        // The castle has one glow of its own, at a fixed place, and doesn't ask the tables.
        if (bid == BUILDID::CASTLE) return hang(glow("dh_castle.png", cityNightSkinDef::glowScale), build.node(), site.at + Vec2(-119, 60));
        // Farms and sawmills change their look with their level, so their lamp has to follow it;
        // the others count as look 1. Only outer sites use the look.
        const bool grows = bid == BUILDID::FARM || bid == BUILDID::SAWMILL;
        const int look = grows ? cityBuildViewDef::getViewModelByLv(build.getBuildLv(), cityBuildViewDef::tblViewModelFarm) : 1;
        const auto lamp =
            site.outer() ? cityNightSkinDef::getOuterLamplightByBid(bid, look) : cityNightSkinDef::getInnerLamplightByBid(bid);
        // Where the definitions give no sprite, the building stays without a lamp.
        if (lamp.sprite) hang(lamp.sprite, build.node(), site.at + lamp.offset);
    }
    static engine::Ref<engine::Node> glow(const char* frame, float scale = 1) {
        auto sprite = engine::create<Sprite>(frame);
        sprite->setScale(scale);
        sprite->setAnchor({0.5f, 0.5f});
        VeskDMixtureGLONE(*sprite);
        return sprite;
    }
    /// Before what it belongs to, behind what stands nearer.
    void hang(engine::Ref<engine::Node> lamp, const engine::Node& thing, Vec2 at) {
        lamp->setPosition(at);
        lamp->setInherit(false);
        lamp->useClock(flames_, true);
        // The lamp is added beside the thing, not to it, so its position is one among the
        // buildings and only the depth comes from the thing. At depth 10 it gets 10.5: before the
        // thing, behind what stands at 11.
        city_.buildings->add(lamp, thing.z() + 0.5f);
        // Whatever is hung up has to be entered here, or the next pass can't take it down and it
        // would shine by day.
        lamps_.push_back(lamp);
    }

    void hangAlongWall() {
        auto lights = cityBuildWallDef::getChengqiangLight(cityBuildWallDef::getOwnWallModel());
        lights->setScale(cityBuildWallDef::groundScale);
        lights->setPosition(cityBuildWallDef::groundOrigin - Vec2(0, 6));  // on the battlements
        lights->useClock(flames_, true);
        city_.viewNodes["default"]->add(lights);
        lamps_.push_back(lights);
    }

    mainCityView& city_;
    // dark_ is -1 until the first turnTo(), then 0 by day and up to opacityDeepNight at night.
    int period_ = 0, dark_ = -1;
    std::vector<engine::Ref<engine::Node>> lamps_;
    engine::Ref<engine::Clock> flames_ = engine::create<engine::Clock>();
};
REGISTER_CITY_PART(cityNight)
