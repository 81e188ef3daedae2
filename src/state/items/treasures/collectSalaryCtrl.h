#pragma once
#include "base/records/tile.h"
#include "state/ctrl.h"
#include "state/items/treasures/collectSalaryRead.h"

/// Treasure maps that are made from fragments: asking for one, giving one, composing, and the search for the treasure.
/// All answers are told by MESSAGE_COLLECT_RANK_MESSAGE.
class collectSalaryCtrl : public Ctrl {
public:
    int64_t getLastRequireTime(ItemId fragmentId) const;                                // 0: he never asked for it
    int getAlreadyRequestNums() const;                                                  // today
    std::vector<ItemStack> getPrizes(const collectSalaryRead::TreasureMap& map) const;  // that its treasure may hold
    /// Where the copy leads whose search ends then, counted from 1.
    Tile getTaskInfo(ItemId mapId, int64_t time) const;

    void reqGetComposeData(ItemId mapID);
    struct Search {
        bool isWish = false;  // longer, for gold
        ItemId itemID = 0;
        int64_t createTime = 0;  // the unused copy's end
    };
    void reqGetBeginTaskData(const Search& search);
    void reqGetRequestData(ItemId fragmentID);

    // For a wish in the chat, by its number.
    bool isOpenWish(int64_t indexID) const;  // it can still be granted
    void reqGetSendData(Uid recUid, ItemId fragmentID, int64_t indexID);
    /// MESSAGE_COLLECT_SEND_CHECK when he may still grant it.
    void reqGetSendCheckData(Uid recUid, ItemId fragmentID, int64_t indexID);
};
