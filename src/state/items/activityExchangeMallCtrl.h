#pragma once
#include "state/ctrl.h"

/// What the player exchanges tokens for. Each opening of an activity begins its limits anew, those of its stages' offers each stage.
class activityExchangeMallCtrl : public Ctrl {
public:
    int64_t getPurpleAgateNum() const;
    int64_t getExchangeNum(int64_t activityID, int64_t shopItemID) const;  // so much of its limit is used up
    int getRemindStatus(int64_t activityID, int64_t shopItemID) const;     // 1: he wants to be reminded of it
    struct Waiting {
        bool any = false;
        int count = 0;
    };
    Waiting getReceiveStatusAndNum(int64_t activityID) const;  // exchanges that he wanted to be reminded of and can make now

    /// MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_REFRESH, or _CLOSELOADING when nothing changed.
    void reqActivityExchange(int64_t shopItemID, int64_t times);
    void reqExchangeRemind(int64_t shopItemID, int flag);  // the same with the name "remind"
};
