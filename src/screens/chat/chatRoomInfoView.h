#pragma once
#include "base/records/playerCard.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"

/// Who is in a room, and what one of them may do about it: name it, add allies, leave. Whoever it belongs to may also put others out.
class chatRoomInfoView : public basePanel {
public:
    chatRoomInfoView();
    void open(const engine::Value& record) override;  // crid; without it one of his rooms
    void onMessageListener() override;

private:
    void refresh();
    void fill(engine::Node& row, const PlayerCard& member);
    void rename() const;
    void add() const;
    void leave() const;
    void remove(const PlayerCard& member) const;

    int64_t crid_ = 0;
    Uid owner_ = 0;
    std::vector<PlayerCard> members_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_List_members");
    engine::Node& row_ = child("Node_copy");
    engine::Text& name_ = child<engine::Text>("Text_room");
    engine::Text& count_ = child<engine::Text>("Text_count");
};
