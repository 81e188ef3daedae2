/*
 * Lays out the rewards of a beast's level as item cells and shows an item's tip while its cell is
 * held. The cells are made on demand and kept, so a later show hides them all and then reuses as
 * many as it needs.
 */
#include "screens/alliance/beast/beastRewards.h"

#include "base/constants/edition.h"
#include "engine/list/scrollView.h"
#include "screens/items/itemSingleView.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "ui/panels/itemTips.h"
#include "ui/sound.h"
#include "ui/timers.h"

static constexpr int MAX_REWARD = 8, perRow = 4;

int BeastRewards::show(int64_t petType, int lv) {
    const std::vector<int64_t> rewards = alliancePetRead::getRewards(petType, lv);
    const size_t fields = byEdition(2, 3);
    // The list is flat, with two or three numbers to a reward by edition. An incomplete reward and
    // an odd last one are dropped: 21 numbers in threes are 7 rewards, of which 6 are shown.
    const int count = std::min(int(rewards.size() / fields) / 2 * 2, MAX_REWARD);
    for (itemSingleView* cell : itemList) cell->node().setVisible(false);
    for (int i = 0; i < count; ++i) {
        // Six rewards leave the corners of the upper row free: two stand at x 215 and 325, over a
        // full row of four.
        constexpr int slotsOfSix[] = {1, 2, 4, 5, 6, 7};
        constexpr float left = 105, across = 110, down = 100;
        const int slot = count == 6 ? slotsOfSix[i] : i;
        itemSingleView& reward = cell(size_t(i));
        const ItemId id = rewards[size_t(i) * fields];
        reward.node().setVisible(true);
        reward.node().setPosition({left + across * float(slot % perRow), firstRow_ - down * float(slot / perRow)});
        reward.initData({.itemData = BagItem{.id = id, .count = rewards[size_t(i) * fields + 1]}});
        reward.setItemClickCallback([this, id](engine::Button& button, engine::Phase phase) { touched(button, id, phase); });
    }
    return count;
}

itemSingleView& BeastRewards::cell(size_t index) {
    // Makes at most one cell, the next one, so indices have to be asked for in rising order from
    // 0, as show does.
    if (index == itemList.size()) {
        itemSingleView& made = *itemList.emplace_back(&holder_.add(engine::create<itemSingleView>()));
        made.node().setScale(0.65f);
        made.node().setAnchor({0.5f, 0.5f});
    }
    return *itemList[index];
}

void BeastRewards::touched(const engine::Node& cell, ItemId id, engine::Phase phase) {
    constexpr float holdTime = 0.2f;
    // The tip waits for the hold time. Letting go sooner removes the timer, so a short tap shows
    // none.
    if (phase == engine::Phase::Began)
        waiting_ = VeskDCreateDelayTimer(
            screen_.id(), [&cell, id] { VeskDShowCommonTips(cell, id); }, holdTime);
    if (phase != engine::Phase::Ended && phase != engine::Phase::Cancelled) return;
    VeskDPlaySound();
    if (waiting_) VeskDManagerRemoveTimer(screen_.id(), *std::exchange(waiting_, {}));
    VeskDCloseCommonTips();
}
