#pragma once
#include <optional>

#include "base/records/alliance.h"
#include "state/ctrl.h"

/// Lists and searches of alliances, and of lords who could join one. Indexes count from 1.
class allianceQuery : public Ctrl {
public:
    // --- The kingdom's other alliances, those open to the player first: MESSAGE_ALLIACNE_GET_ALLIANCE_LIST_SUCCESS

    void reqAllianceList(int language);
    /// Languages: any of these, where ALL says nothing. `isAllianceClaim`: the player meets its conditions.
    void reqAllianceListByCondition(const std::vector<int>& languageList, std::optional<bool> isFullMember,
                                    std::optional<bool> isAllianceClaim);
    /// A further page of the list that was asked for last, with its filter.
    void reqAllianceListByIndex(int startIndex);
    struct Pages {
        std::vector<Alliance> alliances;
        bool hasMore = false;
    };
    Pages getAllianceList(int startIndex) const;

    /// By a part of its name or abbreviation: MESSAGE_ALLIACNE_SEARCH_ALLIANCE_LIST_SUCCESS.
    void reqAllianceByName(const std::string& text);
    const std::vector<Alliance>& getQueryAllianceResult() const { return found_; }

    // --- One alliance: MESSAGE_ALLIANCE_REQ_INFO_BACK, and when there is none also MESSAGE_ALLIANCE_REQ_INFO_FAIL_BACK

    void reqAllianceByID(int64_t aid, const ClientData& clientData);
    void reqAllianceInfo(int64_t /*kid*/, int64_t aid, const ClientData& clientData) { reqAllianceByID(aid, clientData); }

    /// MESSAGE_ALLIACNE_GET_MEMBER_LIST_SUCCESS; allianceMgr has the lists.
    void reqMemberList(int64_t aid);
    void reqApplyList(int64_t aid);
    /// Lords without an alliance or an invitation to this one, the strongest first: MESSAGE_ALLIACNE_GET_INVITE_LIST_SUCCESS.
    void queryAllianceInviteList(int64_t aid, int64_t index, const std::optional<std::string>& name = {},
                                 const std::optional<std::string>& playerId = {});

    // Two questions that are answered at once.
    ErrCode reqCheckAllianceName(std::string_view text) const;
    ErrCode reqCheckAllianceAbbr(std::string_view text) const;

private:
    void receivePage();

    std::vector<int64_t> listed_;     // the whole list, so that its pages agree with each other
    std::vector<Alliance> received_;  // the pages so far
    size_t sent_ = 0;                 // how many of `listed_` they cover
    std::vector<Alliance> found_;
};
