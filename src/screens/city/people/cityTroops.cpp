#include "base/constants/cityBuildConstDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/lists.h"
#include "base/records/army.h"
#include "base/records/mainCity.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityDefine.h"
#include "screens/city/mainCityView.h"
#include "screens/city/people/cityBuildSoldierPool.h"
#include "screens/city/people/cityBuildSoldiersMatrix.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/timers.h"

using engine::Ref;
using engine::Vec2;

/// The player's soldiers: they stand before the gate, and whoever is trained walks there through the streets.
class cityTroops : public baseView {
public:
    explicit cityTroops(mainCityView& city);
    void onMessageListener() override;
    void onEnterOther() override;
    void onExitOther() override { cityBuildSoldierPool.removeAll(); }

private:
    struct Ground {
        int type;
        Vec2 at;
        float scale;
    };
    static constexpr Ground parade{cityBuildConstDef::matrixType::normal, {1303, 312}, 0.67f},
        plaza{cityBuildConstDef::matrixType::elite, {1592, 424}, 0.6f};
    Ref<cityBuildSoldiersMatrix> standing(const Ground& ground);
    std::map<int64_t, int64_t> count() const;
    void countsChanged();
    bool march(int64_t bid, int64_t number);
    void show();
    void showPromoted();

    mainCityView& city_;
    Ref<cityBuildSoldiersMatrix> ordinary_, elite_;
    Ref<cityBuildTroopsMatrix> promoted_;
    std::map<int64_t, int64_t> known_;  // by training building
    std::vector<Ref<engine::Node>> marching_;
};
REGISTER_CITY_PART(cityTroops)

cityTroops::cityTroops(mainCityView& city)
    : baseView(Ref<engine::Node>(engine::create<engine::Node>())), city_(city), ordinary_(standing(parade)), elite_(standing(plaza)) {}

Ref<cityBuildSoldiersMatrix> cityTroops::standing(const Ground& ground) {
    const auto view = engine::create<cityBuildSoldiersMatrix>(ground.type);
    view->node().setPosition(ground.at);
    view->node().setScale(ground.scale);
    city_.buildings->add(view, mainCityDefine::depthAt(ground.at.y));
    return view;
}

void cityTroops::onMessageListener() {
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { countsChanged(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_SOLDIER_MATRIXS>(this, [this](auto&) { show(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_FLAG_ARMY>(this, [this](auto&) { showPromoted(); });
}

void cityTroops::onEnterOther() {
    known_ = count();
    show();
    showPromoted();
    VeskdCreateTimer(
        id(),
        [this](float) {
            std::erase_if(marching_, [](const auto& group) { return !group->parent(); });
            for (const auto& group : marching_) cityParts::keepDepth(*group);
        },
        true);
}

std::map<int64_t, int64_t> cityTroops::count() const {
    std::map<int64_t, int64_t> numbers;
    for (const auto& kinds : {armyLogic::getArmyCateCount(), armyLogic::getEliteArmyCateCount()})
        for (const auto& kind : kinds) numbers[kind.bid] = kind.number;
    return numbers;
}

/// New soldiers are shown when they have arrived; those who left are gone at once.
void cityTroops::countsChanged() {
    const auto before = std::exchange(known_, count());
    bool allWalk = true;
    for (const auto& [bid, number] : known_) {
        const int64_t more = number - valueIn(before, bid);
        if (more) allWalk &= more > 0 && march(bid, more);
    }
    for (const auto& [bid, number] : before) allWalk &= known_.contains(bid);
    if (!allWalk) show();
}

bool cityTroops::march(int64_t bid, int64_t number) {
    const auto index = city_.getBuildIndexByBid(bid);
    auto route = index ? cityBuildFunction::GetTroopCCPointsByIndex(*index) : std::vector<engine::Vec3>{};
    if (route.size() < 3) return false;  // the elite is too large for the streets
    const auto [before, at] = ordinary_->getLastSoldierMatrixPosArrayByBid(bid);
    for (const Vec2 point : {before, at}) route.emplace_back(parade.at + point * parade.scale, 1);
    const auto group = engine::create<cityBuildTroopsMatrix>(
        bid, cityBuildTroopsMatrix::March{.realSoldierNumber = number, .targetPointsArray = route, .speed = 75});
    group->node().name = "march_" + std::to_string(bid);
    group->node().setScale(parade.scale);
    city_.buildings->add(group);
    marching_.push_back(&group->node());
    group->troop();
    return true;
}

void cityTroops::show() {
    ordinary_->updateMatrixs();
    elite_->updateMatrixs();
}

/// Who is being promoted waits at the flag.
void cityTroops::showPromoted() {
    if (const auto old = std::exchange(promoted_, nullptr)) old->recycleSoldiers(), old->node().remove();
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(int64_t(gQueueTypeDef::prompt_army));
    const auto* troop = queue && queue->remaining() > 0 ? armyltCtrl::troop(queue->data.toArmyID) : nullptr;
    if (!troop) return;
    promoted_ = engine::create<cityBuildTroopsMatrix>(troop->barrackID, cityBuildTroopsMatrix::getConvertedSoldierNumber(queue->data.count),
                                                      cityBuildTroopsMatrix::Field{});
    const Vec2 flag = city_.footOf(cityBuildConstDef::buildIndexDef::index_TroopFlag);
    promoted_->node().setPosition(flag);
    promoted_->node().setScale(parade.scale);
    city_.buildings->add(promoted_, mainCityDefine::depthAt(flag.y));
}
