#pragma once
#include "base/records/chat.h"
#include "base/records/tile.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// What the menu acts on: a player, and the message that he wrote, if it was opened from one.
struct OperatedPlayer {
    Uid playerId = 0;
    std::optional<int64_t> kid;
    std::string nickName, allianceAbbr, avatarUrl;
    int64_t allianceId = 0;
    std::string content, chatId;
    std::vector<Tile> coordinates;     // that stand in the message
    std::vector<ChatPartner> players;  // whom it names
    int64_t mid = 0;                   // of the battle report that it shares
    int64_t sysBubbleId = 0;           // in which it stands
    ChatRecordRef data;                // the message itself
};

/// A column of buttons about a player, by the ids of chatConst::OpId. Who is blocked already is offered to be heard again.
class chatPopupMenu : public touchBaseView {
public:
    chatPopupMenu();
    void initData(std::string_view name, std::vector<int> data, OperatedPlayer other);
    void open(const engine::Value& record) override;
    /// Hears of what was chosen, and does what the menu itself doesn't.
    void setHandle(engine::Fn<int> handle) { handle_ = std::move(handle); }
    engine::Button* getBtnByTag(int id) const;

private:
    std::string labelOf(int id, size_t coordinateIndex) const;
    void choose(int id, size_t coordinateIndex);
    void act(int id, size_t coordinateIndex);
    void expel();

    std::vector<engine::Ref<engine::Button>> tableBtnList_;
    engine::Fn<int> handle_;
    OperatedPlayer other_;
    engine::Node& panel_ = child("Panel_touch");
    engine::Image& plate_ = child<engine::Image>("Image_bg");
    engine::Node& title_ = child("Node_title");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Button& button_ = child<engine::Button>("Button_1");
};
