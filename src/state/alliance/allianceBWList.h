#pragma once
#include "base/records/alliance.h"
#include "state/ctrl.h"

/// The black and the white list of the player's alliance. A list's type is a gAllianceBWListType.
class allianceBWList : public Ctrl {
public:
    void getAllianceBWDetailList();  // MESSAGE_ALLIACNE_GET_BWLIST_SUCCESS
    BlackWhiteLists bwDetailList() const;
    std::optional<int> isInBWList(int64_t aid) const;  // on which
    int64_t getScoreCost(int listType) const;          // in the alliance's points

    void addAllianceBWList(int64_t aid, int listType);  // MESSAGE_ALLIACNE_ADD_BWLIST_SUCCESS
    void delAllianceBWList(int64_t aid, int listType);  // MESSAGE_ALLIACNE_DEL_BWLIST_SUCCESS
};
