#include "state/purchases/orders.h"

#include <gmock/gmock.h>

#include "base/constants/gameIDDef.h"
#include "state/items/possessions.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "state/purchases/rechargeTables.h"
#include "state/realm/disk.h"
#include "state/realm/savedRealm.h"

namespace {
struct OrdersInTheSave : SavedRealm {
    static constexpr int64_t pack = 1002;
    OrdersInTheSave() {
        VeskDAddMessage<MESSAGE_PURCHASE_ORDER>(ear, [this](auto& order) { lastOrder = order.orderID; });
        VeskDAddMessage<MESSAGE_PURCHASE_VERIFIED>(ear, [this](auto&) { forcedBeforeAnswer = filesForcedToDisk; });
        forcedAtFounding = std::exchange(filesForcedToDisk, {});
    }
    ~OrdersInTheSave() override { VeskDRemoveMessageByTarget(ear); }

    StoreReceipt pay(const std::string& number) {
        realm.perform("order", [](Realm& realm) { return placeOrder(realm, pack); });
        const std::string product = recharge_products().find(offerOf(pack)->pid)->productIdentifier;
        StoreReceipt receipt;
        receipt.proof = engine::Value{{"orderId", number}, {"developerPayload", lastOrder}, {"productId", product}}.json();
        receipt.signature = storeSignature(receipt.proof);
        return receipt;
    }
    /// The gold that it brought.
    int64_t hand(const StoreReceipt& receipt) {
        const int64_t before = ownCount(gIDDef::GOLD);
        realm.perform("verify", [&](Realm& realm) { return verifyReceipt(realm, receipt); });
        return ownCount(gIDDef::GOLD) - before;
    }

    const engine::OwnerId ear = engine::ownerKey("ordersTest");
    std::string lastOrder;
    std::vector<std::string> forcedAtFounding, forcedBeforeAnswer;
};
}  // namespace

TEST_F(OrdersInTheSave, AreOnTheDiskBeforeTheStoreHearsOfThem) {
    EXPECT_THAT(forcedAtFounding, testing::IsSupersetOf({"kingdom.db-new", "realm"}))
        << "a new save's own file, and its name in the folder";
    const StoreReceipt receipt = pay("1");
    EXPECT_GT(hand(receipt), 0);
    EXPECT_THAT(forcedBeforeAnswer, testing::Contains("kingdom.db-wal"));

    filesForcedToDisk.clear();
    perform([&] { gain(realm, realm.uid(), {{gIDDef::GOLD, 1}}); });
    EXPECT_THAT(filesForcedToDisk, testing::IsEmpty()) << "other requests don't wait";
}

TEST_F(OrdersInTheSave, AreRefusedForWhatPaysForNothing) {
    for (const int64_t useless : {14577, 19046})  // crystals outside of their war, and tokens that no shop takes
        EXPECT_NE(realm.perform("order", [=](Realm& realm) { return placeOrder(realm, useless); }), 0) << useless;
    EXPECT_EQ(lastOrder, "");
}

TEST_F(OrdersInTheSave, AreMadeGoodOnceAcrossRestarts) {
    const StoreReceipt first = pay("1"), second = pay("2");
    EXPECT_GT(hand(first), 0);
    reopen();
    EXPECT_EQ(hand(first), 0);
    EXPECT_GT(hand(second), 0);
    EXPECT_EQ(hand(second), 0);
}
