#pragma once
#include "base/records/playerCard.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/nodes/closers.h"
#include "ui/widgets/lists/LoadMoreLine.h"

/// Lords without an alliance, whom an officer invites one by one, or all at once by a paid notice.
class allianceInviteView : public basePanel {
public:
    allianceInviteView();
    void onMessageListener() override;
    void endShow() override;

private:
    enum class SearchBy { Name, Uid };

    void requestPage(int64_t index);
    void initData(const PlayerPage& page);
    void search();
    void choose(SearchBy by);
    void setSwitcher(bool isOpen);
    void inviteMemberBack(Uid uid);
    void invite(Uid uid);
    void announce();

    const int64_t aid_;
    std::vector<PlayerCard> memberListData_;
    std::optional<std::string> keyName_, pid_;
    std::optional<int64_t> nextIndex_;
    bool goesOn_ = false;  // the awaited page belongs below those that stand there
    SearchBy curSortType_ = SearchBy::Name;
    bool switcher_ = false;

    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_list");
    engine::EditBox& searchBox_ = child<engine::EditBox>("TextField_search");
    engine::Node& border_ = child("Image_border");
    engine::Node& closer_ = addCloser(border_, [this] { setSwitcher(false); });
    engine::Button& choose_ = child<engine::Button>("Button_choose");
    engine::Button& byName_ = child<engine::Button>("Button_name");
    engine::Button& byUid_ = child<engine::Button>("Button_uid");
    engine::Button& announce_ = child<engine::Button>("Button_announce");
    LoadMoreLine more_;
};
