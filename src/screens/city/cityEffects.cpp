#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "engine/action/action.h"
#include "engine/particle/particles.h"
#include "engine/scene/overlaps.h"
#include "engine/text/text.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/cityBuildNodeCreator.h"
#include "screens/city/buildings/cityBuildSpritePool.h"
#include "screens/city/cityParts.h"
#include "screens/city/citySites.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/cityBuildLvTip.h"
#include "screens/city/ring/cityBuildWorker.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/publicRead.h"
#include "ui/nodes/animations.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/widgets/commonResourcesMenu.h"

using engine::Vec2;

/// What moves over the buildings for a while: builders, boosts, locks, fireworks, goods that fly to the numbers above.
class cityEffects : public baseView {
public:
    explicit cityEffects(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override;
    void onExitOther() override { cityBuildSpritePool.removeAll(); }

private:
    /// One of each kind for a site; asking twice changes nothing. What stands on the ground is hidden by the buildings before it.
    void put(std::string_view kind, int64_t index, Vec2 at, engine::Ref<engine::Node> (*make)(), bool onGround = false);
    void take(std::string_view kind, int64_t index);
    void lock(int64_t index, Vec2 at);
    engine::Node* find(std::string_view kind, int64_t index) const {
        const std::string name = std::string(kind) + std::to_string(index);
        engine::Node* over = city_.getBufferNodeByName(name);
        return over ? over : city_.buildings->find(name, true);
    }
    void float_(const MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING& harvest);
    void fly(ItemId resource, Vec2 from);
    engine::Node& flying();
    void preview(int64_t index, int64_t bid);

    mainCityView& city_;
    engine::Ref<cityBuildBaseEntity> preview_;
};
REGISTER_CITY_PART(cityEffects)

namespace {
template <class View>
engine::Ref<engine::Node> nodeOf() {
    return engine::Ref<engine::Node>(&engine::create<View>()->node());
}
engine::Ref<engine::Node> makeWatchman() {
    const auto worker = engine::create<cityBuildWorker>();
    worker->setIsHideHammer(true);
    return engine::Ref<engine::Node>(&worker->node());
}
engine::Ref<engine::Node> makeBoost() { return engine::Particles::load("rise"); }
engine::Ref<engine::Node> makeLock() { return engine::create<engine::Sprite>("city_lock.png"); }

const commonResourcesMenu* resourcesIn(const engine::Node& root) {
    if (const auto* menu = root.attached<commonResourcesMenu>()) return menu;
    for (const auto& child : root.children())
        if (const auto* menu = child->visible() ? resourcesIn(*child) : nullptr) return menu;
    return nullptr;
}
}  // namespace

void cityEffects::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_BUILD_ANIM_WORKER>(this, [this](auto& wish) {
        put("build_worker_", wish.buildIndex, city_.footOf(wish.buildIndex), wish.isHideHammer ? makeWatchman : nodeOf<cityBuildWorker>,
            true);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD_ANIM_WORKER>(this, [this](auto& wish) { take("build_worker_", wish.buildIndex); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_BUILD_ANIM_BOOST>(
        this, [this](auto& wish) { put("build_boost_", wish.buildIndex, city_.footOf(wish.buildIndex), makeBoost, true); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD_ANIM_BOOST>(this, [this](auto& wish) { take("build_boost_", wish.buildIndex); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_BUILD_WORK_DONE_EFFECT>(
        this, [this](auto& wish) { put("build_done_", wish.buildIndex, city_.headOf(wish.buildIndex), nodeOf<cityBuildWorkDoneEffect>); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD_WORK_DONE_EFFECT>(this, [this](auto& wish) { take("build_done_", wish.buildIndex); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_BUILD_LOCK>(
        this, [this](auto& wish) { lock(wish.buildIndex, city_.footOf(wish.buildIndex) + Vec2(0, 34)); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_HIDE_BUILD_LOCK>(this, [this](auto& wish) { take("build_lock_", wish.buildIndex); });
    VeskDAddMessage<MESSAEG_MANCITYYVIEW_SHOW_TURRET_LOCK>(this,
                                                           [this](auto& wish) { lock(wish.buildIndex, city_.headOf(wish.buildIndex)); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_HDIE_TURRET_LOCK>(this, [this](auto& wish) { take("build_lock_", wish.buildIndex); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_BUILD_EFFECT_UPGRADE>(this, [this](auto& end) {
        const Vec2 at = city_.footOf(end.buildIndex) + end.posEtUpgradeOffset;
        for (const auto name : {"sunburst", "confetti"}) {
            auto& burst = city_.marks->add(engine::Particles::load(name), 1000);
            burst.name = mainCityView::fireworksNodeName;
            burst.setPosition(at);
            burst.setRemoveWhenDone(true);
            const auto end = [burst = &burst] { burst->stop(), burst->name.clear(); };
            burst.run(engine::sequence({engine::delay(1.2f), engine::call(end), engine::delay(2), engine::removeSelf()}));
        }
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD_EFFECT>(this, [this](auto& wish) { take("build_done_", wish.buildIndex); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING>(this, [this](auto& harvest) { float_(harvest); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_BUILD_PREVIEW>(this, [this](auto& wish) { preview(wish.index, wish.bid); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD_PREVIEW>(this, [this](auto&) { preview(0, 0); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD>(this, [this](auto& gone) {
        for (const auto kind : {"build_worker_", "build_boost_", "build_done_", "build_lock_"}) take(kind, gone.index);
    });
}

void cityEffects::put(std::string_view kind, int64_t index, Vec2 at, engine::Ref<engine::Node> (*make)(), bool onGround) {
    const auto* build = city_.getBuildByIndex(index);
    if (!build || find(kind, index)) return;
    auto& effect = onGround ? city_.buildings->add(make(), build->node().z() + 0.5f) : city_.marks->add(make(), -2);
    effect.name = std::string(kind) + std::to_string(index);
    effect.setPosition(at);
}
void cityEffects::take(std::string_view kind, int64_t index) {
    if (auto* effect = find(kind, index)) effect->remove();
}

/// With the castle's level that opens it.
void cityEffects::lock(int64_t index, Vec2 at) {
    put("build_lock_", index, at, makeLock);
    engine::Node* padlock = find("build_lock_", index);
    const auto* build = city_.getBuildByIndex(index);
    const auto* kind = build ? cityltCtrl::building(build->getBuildBid()) : nullptr;
    if (!padlock || !padlock->children().empty() || !kind || kind->opens < 2 || kind->opens > CASTLE_MAXLV_NOWAR) return;
    const auto level = engine::create<cityBuildLvTip>();
    level->setLv(kind->opens);
    level->node().setAnchor({0.5f, 0.5f});
    padlock->add(level).node().setPosition({padlock->size().w / 2, 0});
}

// --- Goods

void cityEffects::float_(const MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING& harvest) {
    const auto* build = city_.getBuildByIndex(harvest.index);
    const auto* row = build ? cityltCtrl::building(build->getBuildBid()) : nullptr;
    if (!row) return;
    std::vector<ItemStack> goods;
    if (harvest.isResReturnBack) {
        if (const auto* level = cityltCtrl::level(row->bid, build->getBuildLv() + 1)) goods = level->costRes;
    } else if (harvest.count && row->yields) {
        goods = {{row->yields, *harvest.count}};
    }
    const Vec2 from = city_.headOf(harvest.index);
    float delay = 0;
    for (const ItemStack& stack : goods) {
        if (!harvest.isResReturnBack) {
            auto line = engine::create<engine::Text>();
            line->setStyle({.size = 26,
                            .colour = colours::cream,
                            .align = engine::Align::Centre,
                            .bold = true,
                            .outline = 2,
                            .lower = colours::value});
            line->setText("+" + formatnumberthousands(stack.count));
            line->setAnchor({0.5f, 0.5f});
            line->setPosition(from);
            line->run(engine::sequence({engine::together({engine::moveBy(1.1f, {0, 70}).ease(engine::Ease::QuadOut),
                                                          engine::sequence({engine::delay(0.7f), engine::fadeTo(0.4f, 0)})}),
                                        engine::removeSelf()}));
            city_.marks->add(line, 2000);
        }
        VeskDCreateDelayTimer(
            id(), [this, resource = stack.id, from] { fly(resource, from); }, delay);
        delay += 0.15f;
    }
}

/// A handful of it, to its number in the main interface; without one up and away.
void cityEffects::fly(ItemId resource, Vec2 from) {
    const auto* menu = resourcesIn(engine::scene());
    const auto target = menu ? menu->getResWorldPos(resource) : std::nullopt;
    const Vec2 start = city_.marks->toWorld(from), end = target.value_or(start + Vec2(0, 260));
    static const std::map<ItemId, const char*> motions = {{gIDDef::FOOD, "animation_food"},
                                                          {gIDDef::WOOD, "animation_wood"},
                                                          {gIDDef::IRON, "animation_iron"},
                                                          {gIDDef::MITHRIL, "animation_steel"},
                                                          {gIDDef::CRYSTAL, "animation_crystal"}};
    const auto motion = motions.find(resource);
    cityBuildSpritePool.init();
    for (int i = 0; i < 6; ++i) {
        const auto goods = cityBuildSpritePool.getSprite(0);
        if (motion == motions.end()) goods->setFrame(publicRead::getIcon(resource));
        else goods->run(engine::forever(*cityBuildSpritePool.getAnimation(motion->second)));
        const Vec2 aside{float(i % 3 - 1) * 34, float(i / 3) * 26 - 10};
        goods->setScale(36 / std::max(1.f, goods->size().w));
        goods->setPosition(start);
        goods->run(engine::sequence(
            {engine::moveTo(0.2f, start + aside).ease(engine::Ease::QuadOut), engine::delay(0.05f * float(i)),
             engine::bezierTo(0.55f, start + aside + Vec2(60, 120), (start + end) / 2.f + Vec2(90, 60), end).ease(engine::Ease::QuadIn),
             engine::call([goods = goods.get()] {
                 goods->stopActions();
                 cityBuildSpritePool.addToSpritePool(goods);
                 goods->detach();
             })}));
        flying().add(goods);
    }
}

/// Over the main interface, whose numbers the goods fly to.
engine::Node& cityEffects::flying() {
    if (auto* known = engine::scene().find(CityBuildSpritePool::collectNode, true)) return *known;
    auto& layer = engine::scene().add(engine::create<engine::Node>(), 0.96f);
    layer.name = std::string(CityBuildSpritePool::collectNode);
    engine::setOverlaps(layer);
    return layer;
}

/// A building as it would stand there, until another is chosen.
void cityEffects::preview(int64_t index, int64_t bid) {
    if (const auto old = std::exchange(preview_, nullptr)) old->node().remove();
    const CitySite* site = citySites::find(index);
    if (!site || !bid || city_.getBuildByIndex(index)) return;
    preview_ = cityBuildCreator::createBuild(bid);
    preview_->hideZAnimation();  // nobody could be at work yet
    preview_->node().name = "build_preview";
    preview_->node().setPosition(site->at);
    preview_->node().setOpacity(170);
    preview_->node().run(engine::forever(engine::sequence({engine::fadeTo(0.7f, 110), engine::fadeTo(0.7f, 190)})));
    city_.buildings->add(preview_, mainCityDefine::depthAt(site->at.y));
}
