#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/LoadMoreLine.h"

class allianceMemberSingle;

/// The player chooses who gets a present: an ally, or a lord whom he finds by name.
class searchInKingdomView : public basePanel {
public:
    searchInKingdomView();
    void open(const engine::Value& record) override;
    void onMessageListener() override;

    void initData(const std::string& name = {});
    void setTitleText(std::string_view name);
    void showAbbr(bool isShow);

private:
    void widenSearch();
    void search();
    void requestPage(int64_t index);
    void add(const std::vector<AllianceMember>& lords);
    void updateMembers();
    void updateSearch(const PlayerPage& page);
    void fill(allianceMemberSingle& card, const AllianceMember& member);
    void pick(const PlayerCard& player);

    int64_t aid_;  // 0 once somebody was looked for
    std::vector<AllianceMember> entries_;
    std::optional<std::string> key_;
    std::optional<int64_t> nextIndex_;
    bool goesOn_ = false;  // the next answer is a further page
    bool isAbbr_ = false;
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_list");
    engine::EditBox& searchBox_ = child<engine::EditBox>("TextField_search");
    LoadMoreLine more_;
};
