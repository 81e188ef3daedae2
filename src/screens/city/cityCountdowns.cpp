#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/items.h"
#include "screens/city/buildings/kinds/cityBuildWishingWell.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/cityBuildCoolingTip.h"
#include "state/queues/queueCtrl.h"
#include "ui/timers.h"

using namespace BUILD_COOLING_TYPE;
using cityBuildConstDef::buildIndexDef::index_Castle;
using cityBuildConstDef::buildIndexDef::index_TroopFlag;

/// The countdowns over the buildings. Those of one building stand above each other.
class cityCountdowns : public baseView {
public:
    explicit cityCountdowns(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override;
    void onEnterOther() override {
        VeskdCreateTimer(id(), [this](float) { endWhatRanOut(); });
        showPromotion();
    }

private:
    using Key = std::pair<int64_t, int>;  // site, kind
    void show(int64_t index, int kind, cityBuildCoolingTip::Data data = {});
    void follow(int64_t index, int kind, const std::optional<Queue>& queue, cityBuildCoolingTip::Data data = {});
    void showPromotion();
    void end(Key key, bool cancelled = false);
    void drop(Key key);
    void arrange(int64_t index);
    void endWhatRanOut();
    void queueEnded(const MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END& queue);
    void forgetQueues();

    mainCityView& city_;
    std::map<Key, engine::Ref<cityBuildCoolingTip>> bars_;
};
REGISTER_CITY_PART(cityCountdowns)

void cityCountdowns::onMessageListener() {
    const auto on = [this]<class M>(int kind, std::optional<Queue> (cityBuildBaseEntity::*queue)() const) {
        VeskDAddMessage<M>(this, [this, kind, queue](auto& change) {
            if (auto* build = city_.getBuildByIndex(change.buildIndex)) follow(change.buildIndex, kind, (build->*queue)());
        });
    };
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_BUILD_COOLING_PANEL>(this, [this](auto& wish) { show(wish.buildIndex, BUILD_ALL); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD_COOLING_PANEL>(this, [this](auto& wish) { drop({wish.buildIndex, BUILD_ALL}); });
    on.operator()<MESSAGE_MAINCITYVIEW_UPDATE_BUILDSTAR_COOLING_PANEL>(BUILD_STAR, &cityBuildBaseEntity::getBuildStarQueue);
    on.operator()<MESSAGE_MAINCITYVIEW_UPDATE_BUILDSTAR_SECOND_QUEUE_COOLING_PANEL>(BUILD_STAR_SECOND,
                                                                                    &cityBuildBaseEntity::getBuildStarSecondQueue);
    on.operator()<MESSAGE_MAINCITYVIEW_UPDATE_STATUEBRAVE_COOLING_PANEL>(BUILD_STATUE_BRAVE,
                                                                         &cityBuildBaseEntity::getBuildStatueBraveQueue);
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_ENDLESSTREASURE_COOLING_PANEL>(this, [this](auto& change) {
        const auto* well = dynamic_cast<const cityBuildWishingWell*>(change.buildEntity);
        follow(change.buildIndex, DIG_TREASURE, well && well->isShowDig() ? well->getBuildDiggingQueue() : std::nullopt);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_MASTERY_COOLING_PANEL>(this, [this](auto& change) {
        const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::build_mastery);
        follow(change.buildIndex, BUILD_MASTERY, queue, {.bid = queue ? queue->data.bid : 0, .lev = queue ? queue->data.currentLevel : 0});
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_FLAG_COOLING_PANEL>(this, [this](auto&) { showPromotion(); });
    VeskDAddMessage<MESSAGE_ITEM_SPEED_UP_BACK>(this, [this](auto&) { forgetQueues(); });
    VeskDAddMessage<MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END>(this, [this](auto& queue) { queueEnded(queue); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD>(this, [this](auto& gone) {
        for (int kind = BUILD_ALL; kind <= BUILD_STATUE_BRAVE; ++kind) drop({gone.index, kind});
    });
}

void cityCountdowns::show(int64_t index, int kind, cityBuildCoolingTip::Data data) {
    auto& bar = bars_[{index, kind}];
    if (!bar) {
        bar = engine::create<cityBuildCoolingTip>();
        bar->node().name = "build_cooling_" + std::to_string(index) + "_" + std::to_string(kind);
        bar->node().setAnchor({0.5f, 0});
        city_.marks->add(bar, -1);
    }
    data.index = index, data.buildEntity = city_.getBuildByIndex(index), data.coolingType = kind;
    bar->initData(data);
    bar->beginCooling();
    arrange(index);
}

void cityCountdowns::follow(int64_t index, int kind, const std::optional<Queue>& queue, cityBuildCoolingTip::Data data) {
    if (queue && queue->remaining() > 0) show(index, kind, std::move(data));
    else drop({index, kind});
}

void cityCountdowns::showPromotion() {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(int64_t(gQueueTypeDef::prompt_army));
    follow(index_TroopFlag, PROMPT_ARMY, queue, {.armyid = queue ? queue->data.toArmyID : 0, .armycount = queue ? queue->data.count : 0});
}

void cityCountdowns::drop(Key key) {
    const auto found = bars_.find(key);
    if (found == bars_.end()) return;
    const auto bar = found->second;
    bars_.erase(found);
    bar->node().remove();
    arrange(key.first);
}

/// The building moves on; what was cancelled celebrates nothing.
void cityCountdowns::end(Key key, bool cancelled) {
    const auto found = bars_.find(key);
    if (found == bars_.end()) return;
    const auto bar = found->second;
    bars_.erase(found);
    if (bar->buildEntity && cancelled) bar->buildEntity->setIsCancel(true);
    bar->endCooling();
    bar->node().remove();
    arrange(key.first);
}

void cityCountdowns::endWhatRanOut() {
    std::vector<Key> over;
    for (const auto& [key, bar] : bars_) {
        const auto queue = bar->getQueue();
        if (!queue || queue->remaining() <= 0) over.push_back(key);
    }
    for (const Key& key : over) end(key);
}

void cityCountdowns::queueEnded(const MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END& queue) {
    forgetQueues();
    const auto index = city_.getBuildIndexByBid(queue.bid, queue.iid);
    auto* build = index ? city_.getBuildByIndex(*index) : nullptr;
    const bool isUnderWork = build && build->getState() != "working" && build->getBuildQueue();  // while other hospitals heal
    if (!build || isUnderWork) return;
    end({*index, BUILD_ALL}, queue.optype == QUEUE_OPERATE_TYPE::CANCLE);
}

/// The buildings keep what they asked for, and hospitals share their work.
void cityCountdowns::forgetQueues() {
    for (auto* build : city_.buildsOf(0)) build->setQueueDirty(true);
}

void cityCountdowns::arrange(int64_t index) {
    float y = index == index_Castle ? -34 : 0;  // clear of its level
    for (const auto& [key, bar] : bars_) {
        if (key.first != index) continue;
        bar->node().setPosition(city_.footOf(index) + engine::Vec2(0, y));
        y += 54;
    }
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_COUNTDOWNS_ARRANGED{index});
}
