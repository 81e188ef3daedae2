#include "base/constants/chatClientDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/wholeDefine.h"
#include "sensibleLord.h"
#include "state/alliance/activeness/activeness.h"
#include "state/alliance/hunt/hunts.h"
#include "state/alliance/store/allianceStore.h"
#include "state/alliance/store/stock.h"
#include "state/alliance/treasure/digs.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/chat/rules/speaking.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/descriptions/equipDesRead.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "state/heroes/heroes.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopltCtrl.h"
#include "state/items/storesCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/masteries/masteries.h"
#include "state/masteries/specializationRead.h"
#include "state/trade/auctions.h"
#include "state/trade/fbTreasureCtrl.h"
#include "state/warGems/warGems.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

static constexpr double few = 0.2;  // of his soldiers

void SensibleLord::doTask(const newPlayerTaskRead::Task& task) {
    using namespace worldMapDefine;
    constexpr ItemId speedUp = 510102;
    const std::string_view ask = task.ask;
    const auto isRuin = [](const MapObject& object) { return object.type == gMapObjTypeDef::mapObjTypeRelics; };
    const auto isMine = [&](const MapObject& object) {
        return object.type == gMapObjTypeDef::mapObjTypeResource && kindOf(object).resource == task.about;
    };
    if (ask == "mastery")
        for (const auto& entry : specializationRead::getMasteryList())
            act([&](Realm& realm) { return unlockMastery(realm, entry.mastery); });
    if (ask == "gem")
        for (const auto& [gem, count] : gemsBeside(realm_, me_, 1))
            act([&](Realm& realm) { return moveGem(realm, me_, 1, {}, GemMove::Mount, gem); });
    if (ask == "bid")
        for (const Listing& listing : auctions::listingsOf(realm_, auctions::newer))
            if (listing.ownUid != me_ && act([&](Realm& realm) { return auctions::bid(realm, me_, listing.shopID, listing.nextPrice()); }))
                break;
    if (ask == "spend") VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(shopltCtrl::getShopItemByItemID(speedUp)->shopItemID, 1);
    if (ask == "arenaFight") fightInArena();
    if (ask == "buyDress") buyCastle();
    if (ask == "talk") act([&](Realm& realm) { return speak(realm, me_, gChatChannel::KINGDOM, {.text = "Hello"}); });
    if (ask == "proclaim") act([&](Realm& realm) { return proclaim(realm, me_, "Hello", countOf(realm, me_, hornItem) > 0); });
    if (ask == "trade") buyFromMerchant();
    if (ask == "friendChest") openFriendsChest();
    if (ask == "explore") send(worldMapTipButtonType_tansuo, isRuin, few);
    if (ask == "reachField") send(worldMapTipButtonType_caiji, isMine, few);
    if (ask == "reinforce") visitAlly({.purpose = worldMapTipButtonType_shibingYuabzhu});
    if (ask == "transport") visitAlly({.purpose = worldMapTipButtonType_ziyuanYuanzhu, .resources = {{gIDDef::FOOD, 1000}}});
    if (ask == "allianceHunt")
        act([&](Realm& realm) { return beginHunt(realm, me_, huntRankingFor(realm, me_).rankInfo.back().uid, 0, 1); });
    if (ask == "spendHonour")
        for (const AllianceGood& good : VeskDGetCtrl<allianceStore>().getItemList())
            if (act([&](Realm& realm) { return buyFromAlliance(realm, me_, good.itemID, 1); })) break;
    if (ask == "activeTask")
        for (const auto& offer : activeBoardOf(realm_, allianceIdOf(realm_, me_)).published)
            if (act([&](Realm& realm) { return acceptActiveTask(realm, me_, offer.index); })) break;
    if (ask == "allianceDig") act([&](Realm& realm) { return digTreasure(realm, me_, treasureOfferedTo(realm, me_).front().index); });
    if (ask == "endlessDig") VeskDGetCtrl<endlessTreasureCtrl>().reqDig(1);
    if (ask == "refine") VeskDGetCtrl<stuffWorkshopCtrl>().sendRefinery(equipDesRead::getFactoryList(gQualityDef::WHITE).front().mid);
    if (ask == "preset") VeskDGetCtrl<armyCtrl>().setArmyCompile({{realm_.read<Army>(me_).healthy.begin()->first, 1}}, 1, {}, {});
    if (ask == "defence") VeskDGetCtrl<armyCtrl>().setDefendCompileInfo(1, {}, bestHeroesOf(realm_, me_));
    if (ask == "promote") promoteSomebody();
    await();
}

void SensibleLord::buyFromMerchant() {
    auto& merchant = VeskDGetCtrl<storesCtrl>();
    for (const StoreOffer& offer : merchant.getShopItemArray())
        if (offer.price <= spareOf(offer.pricetype)) return merchant.purchase(offer);
}

/// His friends come soon after he has called them.
void SensibleLord::openFriendsChest() {
    friendNetwork::connect();
    await();
    std::string ids;
    for (const SocialFriend& each : friendNetwork::joinedFriends(realm_).friendList) ids += each.fID + ",";
    friendNetwork::callForHelp(ids);
    VeskDGetCtrl<fbTreasureCtrl>().sendGetReward();
}

void SensibleLord::promoteSomebody() {
    for (const auto& [kind, count] : realm_.read<Army>(me_).healthy)
        if (count > 0 && armyLogic::promotionOf(kind)) return VeskDGetCtrl<armyCtrl>().promoteArmyReq(kind, 1, OPERATE_MODE::NORMAL);
}

void SensibleLord::visitAlly(MarchOrder order) {
    const auto [mapId, tile] = cityPlaceOf(realm_, me_);
    const auto city = nearestObject(
        realm_, mapId, tile,
        [&](const MapObject& object) { return object.isCity() && object.holder != me_ && areAllies(realm_, object.holder, me_); }, 500);
    if (!city) return;
    order.goal = city->id;
    act([&](Realm& realm) { return order.resources.empty() ? sendBestTroops(realm, me_, order, few) : startMarch(realm, me_, order); });
}
