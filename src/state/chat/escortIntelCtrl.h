#pragma once
#include "state/ctrl.h"

/// News of escorts.
class escortIntelCtrl : public Ctrl {
public:
    /// So many from that place on, the newest being 1: MESSAGE_SERVER_ESCORT_LOG_GET_MSG_SUCCESS says that they can be had.
    void getKingdomMsgs(int begin, int count);
    void getAllianceMsgs(int begin, int count);
    std::vector<engine::Value> getMsgs(int chatChannel, int begin, int count) const;
};
