#include "state/city/npcTipClient.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/mainCity.h"
#include "state/city/city.h"
#include "state/items/possessions.h"

static int64_t thanksFor(int64_t bid, int level) { return bid * 1000 + level; }

bool npcTipClient::isWaiting(int64_t bid, int level) const {
    const City& city = player<City>();
    return level > 1 && city.levelOf(bid) >= level && !std::ranges::count(city.thanked, thanksFor(bid, level));
}

void npcTipClient::reqTipReward(int64_t bid, int level) {
    request("reqTipReward", {bid, level}, [=](Realm& realm) -> ErrCode {
        if (!VeskDGetCtrl<npcTipClient>().isWaiting(bid, level)) return gErrDef::ERR_AWARD_HAVE_GET;
        City& city = realm.player<City>();
        city.thanked.push_back(thanksFor(bid, level));
        const std::vector<ItemStack> reward{{gIDDef::FOOD, 100 * level}, {gIDDef::WOOD, 100 * level}};
        gain(realm, realm.uid(), reward);
        realm.post(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{reward});
        realm.post(MESSAGE_MAINCITYVIEW_REMOVE_NPC_TOP_TIP{bid});
        return gErrDef::Err_None;
    });
}
