#include "state/daily/timeRewardCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/activities.h"
#include "engine/store/table.h"
#include "state/city/grownHarvest.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/periods.h"
#include "state/queues/queues.h"

namespace gDeed {
constexpr Deed CLAIM_CARGO{"claimCargo"};  // about 0: timed rewards claimed
}

namespace {
/// In the order of a day; the last one repeats.
struct Voyage {
    int64_t minutes = 0;
    std::vector<std::pair<int64_t, int64_t>> rewards;  // one of them comes
    COLUMNS(minutes, rewards)
};
const engine::Table<Voyage> voyages("timedRewards");

struct ShipsCargo {
    static constexpr std::string_view name = "timedReward";
    ItemStack reward;  // under way while the queue runs, then waiting
    Renewed<int, Period::Day> begun;
    KEPT(reward, begun)
};

bool isCargoUnderWay(const Realm& realm) { return realm.player<Queues>().find(gQueueTypeDef::time_reward); }

void sendForCargo(Realm& realm) {
    ShipsCargo& cargo = realm.player<ShipsCargo>();
    const size_t today = size_t(cargo.begun.change(realm.now())++);
    const Voyage& voyage = voyages.rows().at(std::min(today, voyages.rows().size() - 1));
    const auto [id, count] = realm.dice().pick(voyage.rewards);
    cargo.reward = grownReward(realm, realm.uid(), {{id, count}}, smallCastle).front();
    realm.player<Queues>().start(gQueueTypeDef::time_reward, voyage.minutes * span::minute, {}, realm.now());
    realm.post(MESSAGE_UPDATE_LOGIN_REWARD{});
}

const AtLogin firstCargo("firstCargo", [](Realm& realm) {
    if (!realm.has<ShipsCargo>(realm.uid())) sendForCargo(realm);
});
const QueueOwner cargoArrives({gQueueTypeDef::time_reward},
                              {.done = [](Realm& realm, const Queue&, int64_t) { realm.post(MESSAGE_UPDATE_LOGIN_REWARD{}); }});
}  // namespace

std::optional<timeRewardCtrl::Data> timeRewardCtrl::getTimeRewardData() const {
    const auto* cargo = realm().find<ShipsCargo>(realm().uid());
    if (!cargo) return {};
    return Data{isCargoUnderWay(realm()) ? counting : waiting, cargo->reward.id, cargo->reward.count};
}

void timeRewardCtrl::receiveReward() {
    request("receiveTimeReward", {}, [](Realm& realm) -> ErrCode {
        const auto* cargo = realm.find<ShipsCargo>(realm.uid());
        if (!cargo || isCargoUnderWay(realm)) return gErrDef::Err_PRECOND_NOT_REACH;
        gainShown(realm, realm.uid(), {cargo->reward});
        countDeed(realm, realm.uid(), gDeed::CLAIM_CARGO, 0);
        sendForCargo(realm);
        return gErrDef::Err_None;
    });
}
