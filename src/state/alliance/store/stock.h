#pragma once
#include "base/records/territory.h"
#include "state/realm/realm.h"

// The alliance's store: officers stock it with the alliance's points, members buy there with their honour. allianceltCtrl has the prices.

/// By the alliance's aid.
struct AllianceStock {
    static constexpr std::string_view name = "allianceStock";
    static constexpr int64_t mostAtOnce = 9999;  // of a good that officers put in
    enum Deed { Bought, Stocked, Returned, Expired };
    struct Record {
        int64_t time = 0;
        std::string name;  // of the member
        ItemId item = 0;
        int64_t count = 0, score = 0;
        KEPT(time, name, item, count, score)
    };
    std::map<ItemId, int64_t> stock;
    std::map<int, std::vector<Record>> records;  // by deed, the newest last
    KEPT(stock, records)
    void found(const Realm& realm, int64_t aid);
};

/// What a member bought, by good, and when he last gave something back. By his uid.
struct StoreCustomer {
    static constexpr std::string_view name = "allianceCustomer";
    struct Purchase {
        int64_t count = 0, time = 0;  // on the day of `time`
        KEPT(count, time)
    };
    std::map<ItemId, Purchase> bought;
    int64_t returnedAt = 0;
    KEPT(bought, returnedAt)
    int64_t boughtToday(ItemId item, int64_t now) const;
};

/// The records of a gAllianceStoreRecordType, the newest first.
std::vector<StoreLog> storeLogOf(const Realm& realm, int64_t aid, int kind);

// All three: MESSAGE_ALLIACNE_GET_STORE_LIST_SUCCESS.
ErrCode buyFromAlliance(Realm& realm, Uid lord, ItemId item, int64_t count);
ErrCode stockAllianceStore(Realm& realm, Uid officer, ItemId item, int64_t count);
ErrCode returnFromStore(Realm& realm, Uid officer, ItemId item, int64_t count);
