#pragma once
#include "base/records/chatRecord.h"
#include "engine/widget/widgets.h"

/// The line over a message: the sender's name, his VIP level, and a mark for the game's masters. Its width is the line's.
class playerNameBox : public engine::Node {
public:
    struct Player {
        std::string name;
        bool isVip = false, isGM = false;
        int vipLv = 0;
        int64_t kid = 0;
    };
    playerNameBox();
    void initWithData(const Player& player);

private:
    engine::Ref<engine::Image> spriteVip_;
    engine::Text& textPlayerName_;
    engine::Ref<engine::Sprite> spriteGM_;
};
