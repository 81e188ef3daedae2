#pragma once
#include <set>

#include "base/records/playerCard.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// The player's contacts in his kingdom, strongest first. Each can be sent something once.
class commonFriendListView : public basePanel {
public:
    explicit commonFriendListView(engine::Body body = "commonFriendListView");
    void onMessageListener() override;
    void open(const engine::Value& record) override;
    void selectBtn(std::string_view title) { buttonTitle_ = title; }  // before updateData()
    void setHand(engine::Fn<Uid> sent) { hand_ = std::move(sent); }
    void updateData();

protected:
    virtual std::vector<PlayerCard> contacts() const;
    /// His button was touched.
    virtual void choose(const PlayerCard& contact);

private:
    void fill(engine::Node& row, const PlayerCard& contact);

    std::string buttonTitle_;
    engine::Fn<Uid> hand_;
    std::set<Uid> sent_;
    std::vector<PlayerCard> contacts_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_list");
    engine::Node& template_ = child("Node_copy");
};
