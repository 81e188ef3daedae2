#include "base/records/wardrobe.h"

#include "base/records/serverTime.h"

void DressRecord::update() {
    const int64_t now = serverTime();
    if (ends) remainTime = std::max<int64_t>(0, ends - now);
    if (!saleEnds) return;
    saleTime = saleEnds - now;
    if (*saleTime > 0) return;
    saleTime.reset(), saleGold.reset();
    saleEnds = 0;
}
