#pragma once
#include "screens/chat/legacyRows/royalLooks.h"

/// A sender's head in a square frame, with his cap and his rank, or his alliance's flag in its place.
class playerAvatarBox : public engine::Node {
public:
    struct Player {
        Uid playerId = 0;  // 0: nobody's profile opens
        int64_t imageId = 0;
        std::string avatar, imgPlayer;  // imgPlayer: a frame for who has no head
        std::optional<int> chatType;    // of a row, which answers taps itself
        int alv = 0;                    // his rank in his alliance
        std::optional<int64_t> flag;    // over his head
        bool isRobot = false;
        RoyalTitles titles;
    };

    playerAvatarBox();
    void initWithData(const Player& player);
    void initWithAllianceData(Uid playerId, int chatType, int64_t allianceFlag);
    bool getIsTouchPointInPlayer(engine::Vec2 world) const { return btnPlayer_.contains(world); }
    void setBtnTouchEnabled(bool enabled);
    void showGM();
    void hideGM();
    /// The rank as the mail's rows show it.
    void setMailR(int alv);

private:
    void showHead(const Player& player);
    void showFlag(int64_t flag, float width);
    void showCap(const RoyalTitles& titles);
    void showRank(int alv);
    void btnPlayerEvent();
    engine::Image& picture(std::string_view frame, float side, float z);

    Player player_;
    engine::Image &imgPlayerFrmBg_, &imgPlayer_, &imgPlayerBg_;
    engine::Node& btnPlayer_;
    engine::Ref<engine::Node> spriteFlag_;
    engine::Ref<engine::Image> imgKing_, alvBg_, alvIcon_, spriteGM_;
};
