#pragma once
#include "base/records/alliance.h"
#include "state/ctrl.h"

/// Whether a log that has the newer entry does without the older one: the last notice, or another plunder of the same ally within a day.
bool takesPlaceOf(const AllianceLog& newer, const AllianceLog& older);

/// The log of the player's alliance, as far as he has heard of it. rules/chronicle.h writes it.
class allianceLog : public Ctrl {
public:
    void reqAllianceLogData();  // MESSAGE_ALLIACNE_GET_LOG_SUCCESS
    /// The newest day first. Empty until it was asked for.
    const std::vector<AllianceLogDay>& getLogList() const;

    /// MESSAGE_ALLIANCE_GET_WAR_HISTORY_SUCCESS: a page of its battles, from 1.
    void reqBattleRecord(int64_t aid, int64_t index);

    /// The realm's push: puts an entry at the head and announces it, as MESSAGE_ALLIACNE_LOG_ADD_SUCCESS or, in place of the old
    /// notice, as MESSAGE_ALLIACNE_NOTICE_CHANGE_SUCCESS.
    void receive(int64_t aid, const AllianceLog& entry);

private:
    int64_t aid_ = 0;  // whose log it is
    std::vector<AllianceLogDay> days_;
};
