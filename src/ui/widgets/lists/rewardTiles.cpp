#include "ui/widgets/lists/rewardTiles.h"

#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonItemAward.h"

float showRewardTiles(engine::Node& place, const std::vector<ItemStack>& rewards, const RewardTiles& look) {
    constexpr size_t most = 5;
    const size_t count = look.oneLine ? std::min(most, rewards.size()) : rewards.size();
    while (place.children().size() < count) place.add(engine::create<commonItemAward>()).node().setAnchor({0.5f, 0.5f});
    for (size_t i = 0; i < place.children().size(); ++i) {
        engine::Node& tile = *place.children()[i];
        tile.setVisible(i < count);
        if (!tile.visible()) continue;
        auto& award = tile.attach<commonItemAward>();
        award.cleanNode();
        award.setScale(look.scale);
        if (look.screen) award.setOwnView(*look.screen);
        award.initData(rewards[i].id, rewards[i].count);
    }
    const GridAlign align = !look.fromStart ? GridAlign::Centred : VeskDFIsRA() ? GridAlign::FromRight : GridAlign::FromLeft;
    const size_t lines = (count + most - 1) / most, perLine = look.fromStart || lines < 2 ? most : (count + lines - 1) / lines;
    return VeskDautoSortPos(place, int(perLine), align, look.pitch, !VeskDFIsRA());
}
