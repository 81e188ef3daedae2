#include "state/purchases/rechargeTables.h"

void PaymentBullet::read(const engine::Cells& cells) {
    cells("rid", rid);
    cells("pid", pid);
    cells("isActive", isActive);
    cells("device", device);
    cells("pIndex", pIndex);
    cells("gold", gold);
    cells("days", days);
    cells("goods", goods);
}
void StoreProduct::read(const engine::Cells& cells) {
    cells("key", key);
    cells("productIdentifier", productIdentifier);
    cells("token", token);
    cells("pid", pid);
    cells("notFor", notFor);
}
const engine::Table<PaymentBullet>& recharge_client_config() {
    static const engine::Table<PaymentBullet> table("recharge_client_config");
    return table;
}
const engine::Table<StoreProduct>& recharge_products() {
    static const engine::Table<StoreProduct> table("recharge_products");
    return table;
}
