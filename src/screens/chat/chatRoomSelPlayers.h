#pragma once
#include <set>

#include "base/records/playerCard.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"

class commonFramTitle;

/// Ticks allies to talk to: one gives a private chat, several a room. Or allies whom a room is still to get.
class chatRoomSelPlayers : public basePanel {
public:
    chatRoomSelPlayers();
    void open(const engine::Value& record) override;  // selPlayerOpType; members: who isn't offered; crid: of a room that gets new ones
    void onMessageListener() override;

private:
    void fill(engine::Node& row, const PlayerCard& ally);
    void toggle(Uid ally);
    void showChosen();
    void confirm();

    int purpose_ = 0;  // chatConst::selPlayerOpType
    int64_t crid_ = 0;
    int places_ = 0;  // that a room has left for them
    std::vector<PlayerCard> allies_;
    std::set<Uid> chosen_;
    commonFramTitle& title_ = widget<commonFramTitle>("Top_CCS_commonFramTitle_title");
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_List_players");
    engine::Node& row_ = child("Node_copy");
    engine::Text& count_ = child<engine::Text>("Text_count");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
};
