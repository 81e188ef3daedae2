#include "screens/city/construction/builderHire.h"

#include "base/constants/constValue.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/panels/panels.h"

namespace builderHire {
static int64_t hiresFor(int64_t seconds, int64_t each) {
    const int64_t missing = seconds - VeskDGetCtrl<queueCtrl>().getBuilderStay();
    return std::max<int64_t>(1, (missing + each - 1) / each);
}

int64_t periodsFor(int64_t seconds) { return hiresFor(seconds, gConstValue::OPEN_BUILD_CHARGE_QUEUE_TIME); }

void useContracts(int64_t seconds) {
    const int64_t held = VeskDGetCtrl<backpackCtrl>().getItemCount(contract), stays = backpackltCtrl::getResult(contract).front().count;
    VeskDOpenPanel("itemSingleUse", {{"id", contract}, {"count", held}, {"bestNum", std::min(held, hiresFor(seconds, stays))}});
}
}  // namespace builderHire
