#include "state/purchases/rechargeTables.h"

const engine::Table<PaymentBullet>& recharge_client_config() {
    static const engine::Table<PaymentBullet> table("recharge_client_config");
    return table;
}
const engine::Table<StoreProduct>& recharge_products() {
    static const engine::Table<StoreProduct> table("recharge_products");
    return table;
}
